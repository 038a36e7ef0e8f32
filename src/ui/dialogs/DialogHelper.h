#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "ui/dialogs/ConfirmDialog.h"
#include "ui/narrator/NarratorConfirmDialog.h"
#include "ui/narrator/NarratorDialog.h"

class GameHelpDialog;
class ShopDialog;
class ShopInterstitialConfig;
class ShopInterstitialDialog;
class TrophiesDialog;

/// Opens the common dialogs, and decides which buttons they have: an alert only accept, an accept dialog also
/// close, a confirmation also cancel. Each gives the dialog, or null when it could not be made.
///
///   DialogHelper::DisplayConfirmDialog({.messageText = question, .acceptButtonCallback = buy}, false);
namespace DialogHelper {

/// Alerts leave the current dialog visible, and must be answered: a tap beside them does nothing.
ConfirmDialog* DisplayAlertDialog(const std::string& title, const std::string& message,
                                  std::function<void()> onAccept);
/// With the texts "AlertTitle_" + key and "AlertMessage_" + key.
ConfirmDialog* DisplayAlertDialog(const std::string& key,
                                  const OrderedMap<std::string, std::string>& replacements,
                                  std::function<void()> onAccept);
ConfirmDialog* DisplayAcceptDialog(ConfirmDialog::Options options, bool hideCurrentDialog);
ConfirmDialog* DisplayConfirmDialog(ConfirmDialog::Options options, bool hideCurrentDialog);

NarratorConfirmDialog* DisplayNarratorAlertDialog(NarratorConfirmDialog::Options options,
                                                  bool hideCurrentDialog);
NarratorConfirmDialog* DisplayNarratorAlertDialog(
    const std::string& message, std::shared_ptr<const NarratorPanel::Options> narratorOptions,
    std::function<void()> onAccept, bool hideCurrentDialog);
NarratorConfirmDialog* DisplayNarratorAcceptDialog(NarratorConfirmDialog::Options options,
                                                   bool hideCurrentDialog);
NarratorConfirmDialog* DisplayNarratorConfirmDialog(NarratorConfirmDialog::Options options,
                                                    bool hideCurrentDialog);

ShopDialog* DisplayShopDialog(const std::vector<std::string>& shopCategories, const std::string& origin,
                              bool hideCurrentDialog, bool closeAfterSuccessfulPurchase);
/// The offer then counts as seen. Nothing opens without one, or while offers are switched off.
ShopInterstitialDialog* DisplayInterstitialDialog(const std::shared_ptr<ShopInterstitialConfig>& offer,
                                                  const std::string& origin);

NarratorDialog* DisplayNarratorDialog(NarratorDialog::Options options, bool hideCurrentDialog);
TrophiesDialog* DisplayTrophiesDialog(const std::string& origin, const std::vector<std::string>& categories,
                                      bool hideCurrentDialog);
GameHelpDialog* DisplayGameHelpDialog(const std::string& page, bool disablePagination);

}  // namespace DialogHelper
