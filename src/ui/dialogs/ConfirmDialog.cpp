/*
 * Fills a message dialog from one set of options and turns each button tap into at most one
 * answer. Populate stores the options first, and its helpers, the button handlers and OnFrame all
 * read that stored copy. The three handlers meet in Answer, which closes the dialog before it runs
 * the callback. OnFrame may call back repeatedly, and that callback may call Populate again, so
 * filling has to work on a dialog that is already filled.
 */
#include "ui/dialogs/ConfirmDialog.h"

#include "content/assets/SpriteManager.h"
#include "content/texts/LocalizationManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/startup/GameManager.h"

REGISTER_TYPE(ConfirmDialog)

namespace {

/// "GoldPillPressed" for "GoldPill"; none for a sprite without such a twin.
std::shared_ptr<Sprite> PressedFormOf(const Sprite& sprite) {
  auto& sprites = SpriteManager::instance();
  auto pressed = sprites.LoadSprite(sprite.name + "Pressed", /*suppressDebugLog=*/true);
  // A failed load gives the shared placeholder sprite, which must not show up as a pressed state.
  return pressed == sprites.missingSprite ? nullptr : pressed;
}

void ShowBackground(const Ref<Button>& button, const Ref<Image>& background,
                    const std::shared_ptr<Sprite>& sprite) {
  // Without a sprite the background stays as it is, whereas ShowIcon hides an icon that has none.
  if (!background || !sprite) return;
  background->SetSprite(sprite);
  if (button) button->SetPressedSprite(PressedFormOf(*sprite));
}

void ShowIcon(const Ref<Image>& icon, const std::shared_ptr<Sprite>& sprite) {
  if (!icon) return;
  icon->SetSprite(sprite);
  icon->Owner().SetActive(sprite != nullptr);
}

void ShowCaption(const Ref<Label>& label, const std::string& text, std::string_view defaultKey) {
  if (label) label->SetText(text.empty() ? LocalizationManager::instance().GetText(defaultKey) : text);
}

}  // namespace

void ConfirmDialog::Populate(Options newOptions) {
  options = std::move(newOptions);
  // From here on only the member is read, since the parameter has been moved from.
  forceClose = options.forceClose;
  if (options.titleText) SetTitleText(*options.titleText);
  if (messageText)
    messageText->SetText(options.messageText.empty() ? "Confirm message not defined" : options.messageText);
  PopulateAcceptButton();
  PopulateCancelButton();
  PopulateCloseButton();
  // Last, because it exchanges the backgrounds that the steps above have set.
  if (options.favoursCancel) FavourCancel();
}

void ConfirmDialog::PopulateAcceptButton() {
  ShowBackground(acceptButton, acceptButtonBackground, options.acceptButtonBackgroundSprite);
  ShowIcon(acceptButtonIcon, options.acceptButtonIconSprite);
  SetText(acceptButtonPurpose, options.acceptButtonPurpose, /*suppressDebugLog=*/true);
  SetActive(acceptButtonPurpose, !options.acceptButtonPurpose.empty(), /*suppressDebugLog=*/true);
  ShowCaption(acceptButtonText, options.acceptButtonText, "Accept");
}

void ConfirmDialog::PopulateCancelButton() {
  SetActive(Ref<Component>(cancelButton), options.cancelButtonVisible);
  ShowBackground(cancelButton, cancelButtonBackground, options.cancelButtonBackgroundSprite);
  ShowIcon(cancelButtonIcon, options.cancelButtonIconSprite);
  ShowCaption(cancelButtonText, options.cancelButtonText, "Cancel");
  if (!options.cancelButtonVisible && options.cancelButtonCallback)
    Log::Warning("Cancel button is invisible, but has a callback registered!", this);
}

void ConfirmDialog::PopulateCloseButton() {
  SetCloseButtonActive(options.closeButtonVisible);
  if (!options.closeButtonVisible && options.closeButtonCallback)
    Log::Warning("Close button is invisible, but has a callback registered!", this);
}

void ConfirmDialog::FavourCancel() {
  // First place among the siblings marks an exchange already made. Without this check, a second
  // Populate could read TealPill from the accept button and give it to the cancel button too.
  const bool isDone = cancelButton && cancelButton->Owner().SiblingIndex() == 0;
  if (isDone || !acceptButtonBackground || !cancelButtonBackground || !acceptButtonText || !cancelButtonText)
    return;
  // Read before the next line replaces it: if accept shows A, accept ends with TealPill and cancel
  // with A.
  const auto next = acceptButtonBackground->GetSprite();
  ShowBackground(acceptButton, acceptButtonBackground, SpriteManager::instance().LoadSprite("TealPill"));
  ShowBackground(cancelButton, cancelButtonBackground, next);
  cancelButtonText->SetColor(acceptButtonText->GetColor());
  cancelButton->Owner().SetSiblingIndex(0);
}

void ConfirmDialog::OnAcceptButtonClick() {
  Answer("OnAcceptButtonClick", options.acceptButtonCallback);
}

void ConfirmDialog::OnCancelButtonClick() {
  Answer("OnCancelButtonClick", options.cancelButtonCallback);
}

void ConfirmDialog::OnCloseButtonClick() {
  Answer("OnCloseButtonClick", options.closeButtonCallback);
}

// The callback is taken by value, so it survives even if the options are replaced while it runs.
void ConfirmDialog::Answer(const std::string& handler, std::function<void()> callback) {
  if (IsClosing()) return;  // a second tap must not buy twice
  AddBreadcrumb(handler);
  // Closing comes first, so the callback finds this dialog already closing, and a tap that arrives
  // meanwhile is turned away above.
  Close(false);
  if (callback) callback();
}

void ConfirmDialog::OnFrame() {
  if (options.updateInterval <= 0 || !options.updateCallback || !GameManager::IsReady()) return;
  const double now = Clock::RealTime();
  // The first call comes at once, as no time is stored yet. With an interval of 1 and a call at
  // 10.0, the next comes in the first frame after 11.0; if that is 11.02, the one after waits
  // until past 12.02.
  if (m_lastUpdateTime && now <= *m_lastUpdateTime + options.updateInterval) return;

  m_lastUpdateTime = now;
  const auto callback = options.updateCallback;  // a copy: it may fill the dialog anew
  callback(*this);
}
