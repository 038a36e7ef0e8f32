/*
 * Opens dialogs through ViewManager in one pattern: stack a dialog of the wanted type, fill it if
 * it was made, and return it or null. The message dialogs share Display, which also sets their
 * button flags; the others have their own Populate arguments and call ViewManager directly.
 * Nothing is kept here between calls. When no dialog is made, the options are dropped and none of
 * their callbacks runs.
 */
#include "ui/dialogs/DialogHelper.h"

#include "content/texts/LocalizationManager.h"
#include "rewards/trophies/TrophiesDialog.h"
#include "shop/core/ShopInterstitialManager.h"
#include "shop/views/ShopDialog.h"
#include "shop/views/ShopInterstitialDialog.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/GameHelpDialog.h"

namespace DialogHelper {

namespace {

// Each value adds one button to the one before: accept, then close, then cancel.
enum class Buttons { Accept, AcceptAndClose, All };

// Dialog supplies its own Options type, so the plain and the narrator dialogs share these steps.
// The argument list cannot reveal Dialog, so callers name it.
template <class Dialog>
Dialog* Display(typename Dialog::Options options, Buttons buttons, bool hideCurrentDialog) {
  Dialog* dialog = ViewManager::instance().StackDialog<Dialog>(hideCurrentDialog);
  if (!dialog) return nullptr;
  // These two flags overwrite whatever the caller put in the options, and must be set before
  // Populate reads them. Accept gives cancel false and close false, AcceptAndClose gives false and
  // true, All gives true and true.
  options.cancelButtonVisible = buttons == Buttons::All;
  options.closeButtonVisible = buttons != Buttons::Accept;
  dialog->Populate(std::move(options));
  return dialog;
}

}  // namespace

ConfirmDialog* DisplayAlertDialog(const std::string& title, const std::string& message,
                                  std::function<void()> onAccept) {
  // The title is always set here, so an empty one shows as an empty title and does not bring back
  // the dialog's default. With forceClose and only the accept button, accepting is the way out
  // that the player is offered.
  return Display<ConfirmDialog>({.titleText = title,
                                 .messageText = message,
                                 .acceptButtonCallback = std::move(onAccept),
                                 .forceClose = true},
                                Buttons::Accept, false);
}

ConfirmDialog* DisplayAlertDialog(const std::string& key,
                                  const OrderedMap<std::string, std::string>& replacements,
                                  std::function<void()> onAccept) {
  // Both lookups get the same replacements, so one map serves title and message. The result goes
  // through the overload above, which makes this an alert with the same rules.
  const auto& texts = LocalizationManager::instance();
  return DisplayAlertDialog(texts.GetPrefixedText("AlertTitle_", key, replacements),
                            texts.GetPrefixedText("AlertMessage_", key, replacements), std::move(onAccept));
}

ConfirmDialog* DisplayAcceptDialog(ConfirmDialog::Options options, bool hideCurrentDialog) {
  // The caller still decides forceClose, which is false unless set; only the two visibility flags
  // are taken over.
  return Display<ConfirmDialog>(std::move(options), Buttons::AcceptAndClose, hideCurrentDialog);
}

ConfirmDialog* DisplayConfirmDialog(ConfirmDialog::Options options, bool hideCurrentDialog) {
  return Display<ConfirmDialog>(std::move(options), Buttons::All, hideCurrentDialog);
}

NarratorConfirmDialog* DisplayNarratorAlertDialog(NarratorConfirmDialog::Options options,
                                                  bool hideCurrentDialog) {
  return Display<NarratorConfirmDialog>(std::move(options), Buttons::Accept, hideCurrentDialog);
}

NarratorConfirmDialog* DisplayNarratorAlertDialog(
    const std::string& message, std::shared_ptr<const NarratorPanel::Options> narratorOptions,
    std::function<void()> onAccept, bool hideCurrentDialog) {
  // Only the message, the narrator and the callback are filled in. The rest keeps its defaults,
  // apart from the button flags that Display sets.
  NarratorConfirmDialog::Options options;
  options.messageText = message;
  options.narratorOptions = std::move(narratorOptions);
  options.acceptButtonCallback = std::move(onAccept);
  return DisplayNarratorAlertDialog(std::move(options), hideCurrentDialog);
}

NarratorConfirmDialog* DisplayNarratorAcceptDialog(NarratorConfirmDialog::Options options,
                                                   bool hideCurrentDialog) {
  return Display<NarratorConfirmDialog>(std::move(options), Buttons::AcceptAndClose, hideCurrentDialog);
}

NarratorConfirmDialog* DisplayNarratorConfirmDialog(NarratorConfirmDialog::Options options,
                                                    bool hideCurrentDialog) {
  return Display<NarratorConfirmDialog>(std::move(options), Buttons::All, hideCurrentDialog);
}

ShopDialog* DisplayShopDialog(const std::vector<std::string>& shopCategories, const std::string& origin,
                              bool hideCurrentDialog, bool closeAfterSuccessfulPurchase) {
  auto* dialog = ViewManager::instance().StackDialog<ShopDialog>(hideCurrentDialog);
  // The dialog is already stacked and shown when it is filled, so Populate works on a live dialog.
  if (dialog) dialog->Populate(shopCategories, origin, closeAfterSuccessfulPurchase);
  return dialog;
}

ShopInterstitialDialog* DisplayInterstitialDialog(const std::shared_ptr<ShopInterstitialConfig>& offer,
                                                  const std::string& origin) {
  auto& offers = ShopInterstitialManager::instance();
  // Checked before anything is stacked, because stacking would hide the current dialog for an
  // offer that never appears.
  if (!offer || !offers.IsEnabled()) return nullptr;
  auto* dialog = ViewManager::instance().StackDialog<ShopInterstitialDialog>(/*hideCurrentDialog=*/true);
  if (!dialog) return nullptr;
  dialog->Populate(offer, origin);
  // Only after the dialog exists and is filled, so an offer whose dialog could not be made is not
  // marked.
  offers.MarkSeen(*offer);
  return dialog;
}

NarratorDialog* DisplayNarratorDialog(NarratorDialog::Options options, bool hideCurrentDialog) {
  auto* dialog = ViewManager::instance().StackDialog<NarratorDialog>(hideCurrentDialog);
  // The options are moved only on success; they are this function's own copy, so the caller loses
  // nothing either way.
  if (dialog) dialog->Populate(std::move(options));
  return dialog;
}

TrophiesDialog* DisplayTrophiesDialog(const std::string& origin, const std::vector<std::string>& categories,
                                      bool hideCurrentDialog) {
  auto* dialog = ViewManager::instance().StackDialog<TrophiesDialog>(hideCurrentDialog);
  if (dialog) dialog->Populate(origin, categories);
  return dialog;
}

GameHelpDialog* DisplayGameHelpDialog(const std::string& page, bool disablePagination) {
  // Help always hides the dialog it was opened from; the caller has no say in it, unlike with the
  // trophies above.
  auto* dialog = ViewManager::instance().StackDialog<GameHelpDialog>(/*hideCurrentDialog=*/true);
  if (dialog) dialog->Populate(page, disablePagination);
  return dialog;
}

}  // namespace DialogHelper
