/*
 * Sells extra moves for a running level. Populate stores the screen, the price and the number of
 * moves and shows the offer; a press on buy then tries the purchase, and its success closes the
 * dialog.
 */
#include "modes/daily/level/BuyMovesDialog.h"

#include <fmt/format.h>

#include "content/texts/LocalizationManager.h"
#include "economy/costs/ICost.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"
#include "modes/common/Extension.h"
#include "plate/level/ILevelScreen.h"

REGISTER_TYPE(BuyMovesDialog)

void BuyMovesDialog::Populate(ILevelScreen& levelScreen, std::shared_ptr<ICost> cost, int moves,
                              std::function<void()> closeCallback, std::string trackingOrigin,
                              std::string trackingContent) {
  m_levelScreen = levelScreen;
  m_cost = std::move(cost);
  m_moves = moves;
  afterClosing = std::move(closeCallback);
  m_trackingOrigin = std::move(trackingOrigin);
  m_trackingContent = std::move(trackingContent);

  if (messageText)
    messageText->SetText(LocalizationManager::instance().GetPrefixedText(
        "ConfirmMessage_", "BuyMoves", {{"amount", Quorvane::StringUtil::FormatInt(moves)}}));
  // The message is already set by now, but without a cost a later press on buy fails in
  // TryPurchaseMoves.
  if (!m_cost) return Log::Warning("Cannot populate cost; cost is null.", this);
  SetSprite(costIconImage, m_cost->GetIcon());
  SetText(costText, m_cost->LocalizeAmount(1));
}

void BuyMovesDialog::OnBuyMoves() {
  // A failed purchase leaves the dialog open, so the player can try again.
  if (TryPurchaseMoves()) Close(/*skipTween=*/false);
}

bool BuyMovesDialog::TryPurchaseMoves() {
  if (!m_levelScreen || !m_cost) {
    Log::Warning(m_levelScreen ? "Cannot purchase moves; movePurchaseConfig.cost is null."
                               : "Cannot purchase moves; levelScreen is null.",
                 this);
    return false;
  }
  const Extension moves{.type = "PurchaseMoves",
                        .summary = fmt::format("+{} Moves", m_moves),
                        .origin = m_trackingOrigin,
                        .content = m_trackingContent};
  // The moves are handed over as a callback, which leaves it to TryBuy whether they are given; its
  // result decides if the dialog closes.
  return moves.TryBuy(*m_cost, [this] { m_levelScreen->ModifyMovesLeft(m_moves); });
}
