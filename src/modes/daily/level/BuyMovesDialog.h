#pragma once

#include <functional>
#include <memory>
#include <string>

#include "ui/dialogs/BaseDialog.h"

class ICost;
class ILevelScreen;

/// Offers more moves to a level that has run out of them.
class BuyMovesDialog : public BaseDialog {
 public:
  Ref<Label> messageText, costText;
  Ref<Image> costIconImage;

  /// The callback runs once the dialog has closed, with or without a purchase.
  void Populate(ILevelScreen& levelScreen, std::shared_ptr<ICost> cost, int moves,
                std::function<void()> closeCallback, std::string trackingOrigin, std::string trackingContent);

  void OnBuyMoves();

  BOOST_DESCRIBE_CLASS(BuyMovesDialog, (BaseDialog), (messageText, costText, costIconImage, OnBuyMoves), (),
                       ())

 private:
  bool TryPurchaseMoves();

  Ref<ILevelScreen> m_levelScreen;
  std::shared_ptr<ICost> m_cost;
  int m_moves = 0;
  std::string m_trackingOrigin, m_trackingContent;
};
