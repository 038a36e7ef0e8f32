/*
 * Pays points or seconds into the active run and returns what was paid. The shared code works
 * through the amount, its name and WithAmount, so the two classes differ only in these and in the
 * run's method that PayInto calls. Without an active run, or with an amount that is not above 0,
 * nothing is paid and the list is empty.
 */
#include "modes/blitz/BlitzRewards.h"

#include "content/assets/SpriteManager.h"
#include "economy/Amounts.h"
#include "engine/core/Describe.h"
#include "modes/blitz/IBlitzRun.h"

REGISTER_TYPE(BaseBlitzReward)
REGISTER_TYPE(BlitzPointsReward)
REGISTER_TYPE(BlitzTimeReward)

Rewards BaseBlitzReward::Apply(int applicationCount, bool, SceneObject* dooberOrigin) {
  if (!Require(GetAmount() > 0, GetAmountName())) return {};
  IBlitzRun* run = IBlitzRun::GetActive();
  if (!run) return {};

  PayInto(*run, applicationCount, dooberOrigin);
  // Several applications come back as one reward of the full amount: 30 applied 3 times gives one
  // of 90. Otherwise the result is this very object.
  if (applicationCount <= 1) return {shared_from_this()};
  return {WithAmount(Amounts::Product(GetAmount(), applicationCount))};
}

std::shared_ptr<Sprite> BaseBlitzReward::GetIcon() const {
  return SpriteManager::instance().LoadPrefixedSprite("RewardIcon_", ClassName(*this));
}

std::string BaseBlitzReward::LocalizeAmount(int applicationCount) const {
  return std::to_string(Amounts::Product(GetAmount(), applicationCount));
}

auto BaseBlitzReward::GetLocalizationReplacements(int applicationCount) const -> Replacements {
  return {{GetAmountName(), LocalizeAmount(applicationCount)}};
}

std::string BaseBlitzReward::Summarize() const {
  return "+" + std::to_string(GetAmount());
}

std::optional<Quorvane::ResourceAnalyticsEntry> BaseBlitzReward::GetResourceAnalyticsEntry() const {
  return {{ClassName(*this), GetAmountName(), GetAmount(), Value()}};
}

const BaseBlitzReward* BaseBlitzReward::OfSameClass(const IReward& other) const {
  // The exact types are compared, so the cast holds and points are never mixed with time.
  return typeid(other) == typeid(*this) ? static_cast<const BaseBlitzReward*>(&other) : nullptr;
}

int BaseBlitzReward::CompareTo(const IReward& other) const {
  const BaseBlitzReward* like = OfSameClass(other);
  return like ? LargerFirst(GetAmount(), like->GetAmount()) : 0;
}

std::string BaseBlitzReward::GetCombinableKey() const {
  return ClassName(*this);
}

std::shared_ptr<IReward> BaseBlitzReward::TryCombine(const IReward& reward) const {
  const BaseBlitzReward* like = OfSameClass(reward);
  // Two rewards of 20 and 30 points give a new one of 50 and stay unchanged themselves; another
  // class gives null.
  return like ? WithAmount(Amounts::Sum(GetAmount(), like->GetAmount())) : nullptr;
}

void BlitzPointsReward::PayInto(IBlitzRun& run, int applicationCount, SceneObject* dooberOrigin) {
  run.AddPoints(*this, applicationCount, dooberOrigin);
}

void BlitzTimeReward::PayInto(IBlitzRun& run, int applicationCount, SceneObject* dooberOrigin) {
  run.AddTime(*this, applicationCount, dooberOrigin);
}
