/*
 * Shows a whole number and lets it count from one target to the next. m_endAmount holds the target
 * and m_currentAmount what the label shows, so the two differ while a count runs.
 */
#include "ui/cells/IconAndIntegerAmountBehaviour.h"

#include "engine/core/Describe.h"
#include "engine/core/Event.h"
#include "foundation/text/Numbers.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(IconAndIntegerAmountBehaviour)

void IconAndIntegerAmountBehaviour::OnCreate() {
  IconAndLabelBehaviour::OnCreate();
  m_amountOriginalColor = labelColor();
}

void IconAndIntegerAmountBehaviour::RefreshAmount(int newAmount) {
  // Compared with the last target, not the shown number: 25 sent twice leaves a count from 10 to
  // 25 running.
  const std::optional<int> before = std::exchange(m_endAmount, newAmount);
  if (!tweenAmount || !before) {
    m_count.Finish();
    ShowAmount(newAmount);
  } else if (newAmount != *before) {
    Count(*before, newAmount);
  }
}

void IconAndIntegerAmountBehaviour::SetAmount(int newAmount) {
  // With no earlier target RefreshAmount takes the direct path, even with tweenAmount on.
  m_endAmount.reset();
  RefreshAmount(newAmount);
}

void IconAndIntegerAmountBehaviour::Count(int from, int to) {
  if (from < to) TweenIcon();
  SetLabelColor(from < to ? amountIncrementColor : amountDecrementColor);

  // From 100 to 200, a part of 0.25 shows 125. A double holds every int exactly, which a float
  // does not.
  const auto show = [=, this](float part) { ShowAmount(ToInt(Lerp<double>(from, to, part))); };
  m_count.Cancel();
  m_count = Tween::Value(Owner(), 0, 1, iconTweenTime, Bound(*this, show));
  m_count.OnComplete(Bound(*this, [this] { SetLabelColor(m_amountOriginalColor); }));
}

void IconAndIntegerAmountBehaviour::ShowAmount(int amount) {
  m_currentAmount = amount;
  RefreshDisplayAmount();
}

void IconAndIntegerAmountBehaviour::RefreshDisplayAmount() {
  SetLabelText(Quorvane::StringUtil::FormatInt(m_currentAmount));
}
