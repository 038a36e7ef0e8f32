/*
 * Keeps the stack of open dialogs, makes them from templates and removes them again. The list runs
 * from the bottom to the top, and a closing dialog stays in it until its motion ends. StackDialog
 * creates, shows and then lists a dialog; CloseDialog takes it off, destroys it and brings back
 * the one below. Each change to the stack ends in Refresh, which derives covering, taps and the
 * panel's own activity from the list. OnFrame repeats that and fades the background.
 */
#include "ui/dialogs/DialogPanel.h"

#include "content/assets/TemplateManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/layout/LayoutGroup.h"
#include "foundation/scene/ComponentUtil.h"
#include "foundation/util/Lists.h"
#include "ui/dialogs/BaseDialogFrame.h"
#include "ui/dialogs/IBlockForceEscapableDialog.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(DialogPanel)

static bool IsEscapable(const Ref<BaseDialog>& dialog) {
  return dialog && !dynamic_cast<const IBlockForceEscapableDialog*>(dialog.get());
}

void DialogPanel::OnCreate() {
  if (!dialogContainer) Log::Error("DialogPanel has an empty dialogContainer!", this);
}

void DialogPanel::OnFrame() {
  Refresh();  // one may have begun to close, or have been destroyed without a close
  if (!activeDialog() || !background) return;
  // Closing dialogs do not count, so the background starts to fade along with the last one.
  const bool isNeeded = std::any_of(m_displayList.begin(), m_displayList.end(),
                                    [](const auto& dialog) { return dialog && !dialog->IsClosing(); });
  background->interactable = isNeeded;
  const float step = Clock::UnscaledDelta() / BaseDialog::TWEEN_TIME;
  // It fades in twice as fast as out: a frame of 0.03 s gives a step of 0.1, so alpha rises by 0.2
  // or falls by 0.1. That is 0.15 s in and 0.3 s out.
  background->alpha = std::clamp(background->alpha + (isNeeded ? 2 * step : -step), 0.f, 1.f);
}

void DialogPanel::OnDeactivated() {
  // No frames run the fade to its end once the panel is off, so the next dialog would otherwise
  // start with a leftover shade.
  if (background) background->alpha = 0;
}

// --- the stack

BaseDialog* DialogPanel::activeDialog() const {
  // Skips entries whose dialog has been destroyed. A closing dialog still counts as the top.
  for (auto dialog = m_displayList.rbegin(); dialog != m_displayList.rend(); ++dialog)
    if (*dialog) return dialog->get();
  return nullptr;
}

BaseDialog* DialogPanel::GetDialogInDisplayList(const Type& dialogType) const {
  // The type must match exactly; a derived dialog is not found. With several, the lowest wins.
  for (const Ref<BaseDialog>& dialog : m_displayList)
    if (dialog && &dialog->GetType() == &dialogType) return dialog.get();
  return nullptr;
}

BaseDialog* DialogPanel::StackDialog(const Type& dialogType, bool hideCurrentDialog) {
  // Taken before the new dialog's hooks can change the stack, and held as a Ref because they might
  // destroy it.
  const Ref<BaseDialog> below = activeDialog();
  Owner().SetActive(true);  // first, so that the new dialog's hooks find it active
  BaseDialog* dialog = DisplayDialog(dialogType);
  if (dialog) {
    // Only once the new dialog exists, so a failed attempt leaves the current one in view.
    if (below && hideCurrentDialog) below->Hide();
    m_displayList.push_back(dialog);
  }
  Refresh();
  return dialog;
}

void DialogPanel::BringToTop(BaseDialog& dialog) {
  // A dialog that is not in the stack is left alone. List and sibling order must change together.
  if (std::erase(m_displayList, &dialog) == 0) return;
  m_displayList.push_back(dialog);
  dialog.root().SetSiblingIndex(dialogContainer->ChildCount() - 1);
  Refresh();
}

void DialogPanel::CloseDialog(BaseDialog& dialog) {
  // Asked before the erase. In a stack A, B, C, closing C shows B again, while closing B leaves C
  // as it is.
  const bool wasTop = activeDialog() == &dialog;
  std::erase(m_displayList, &dialog);
  RemoveDialog(dialog);
  if (BaseDialog* top = activeDialog(); top && wasTop) top->Show(true);
  Refresh();
}

// Without the flag this goes on until the stack is empty, so dialogs that open during the closing
// are closed as well.
void DialogPanel::CloseAllDialogs(bool escapeKeyForceClose) {
  if (escapeKeyForceClose) return CloseForBackKey();
  while (BaseDialog* top = activeDialog()) CloseAtOnce(*top);
}

/// What opens because another one has closed is new to the player, and stays. So does an offer below others,
/// such as the one that has led to the shop: the key would decline it unseen.
void DialogPanel::CloseForBackKey() {
  // A copy, so dialogs opened meanwhile are not visited. With A, an offer B and the shop C on top,
  // C closes, then B ends the walk and A stays too. B counts as below by its place in this copy,
  // even after C has gone.
  const std::vector<Ref<BaseDialog>> open = m_displayList;
  for (auto dialog = open.rbegin(); dialog != open.rend(); ++dialog) {
    if (!*dialog) continue;
    const bool isOfferBelow = dialog != open.rbegin() && (*dialog)->afterClosing;
    if (isOfferBelow || !IsEscapable(*dialog)) return;
    CloseAtOnce(**dialog);
  }
}

void DialogPanel::CloseEscapableDialogs() {
  for (;;) {
    // Searched afresh each time, as a close changes the list and invalidates iterators. Dialogs
    // that block escaping are passed over here, and those beneath them still close.
    const auto dialog = std::find_if(m_displayList.rbegin(), m_displayList.rend(), IsEscapable);
    if (dialog == m_displayList.rend()) return;
    CloseAtOnce(**dialog);
  }
}

void DialogPanel::CloseAtOnce(BaseDialog& dialog) {
  dialog.Close(true);
  // The loops above rely on this: a dialog left in the list would be found again forever.
  if (Contains(m_displayList, &dialog)) CloseDialog(dialog);  // its OnClosed has failed to
}

void DialogPanel::DiscardAllDialogs() {
  // The list is emptied first, so nothing that runs during removal finds a half-discarded stack.
  // No dialog below is shown again.
  for (const Ref<BaseDialog>& dialog : std::exchange(m_displayList, {})) {
    if (!dialog) continue;
    dialog->Abandon();
    RemoveDialog(*dialog);
  }
  Refresh();
}

void DialogPanel::OnBackgroundClick() {
  // While the top one is closing, the tap is dropped and not handed to the one below.
  if (BaseDialog* top = activeDialog(); top && !top->IsClosing()) top->OnBackgroundPanelClick();
}

/// One that closes lets the light through to those below at once, but no taps: the second of a double tap on
/// an alert would answer the next one unread.
void DialogPanel::Refresh() {
  // The loop below dereferences each entry unchecked, so the empty ones must go first.
  std::erase(m_displayList, nullptr);
  bool covered = false;
  for (auto dialog = m_displayList.rbegin(); dialog != m_displayList.rend(); ++dialog) {
    (*dialog)->SetCovered(covered);
    // With A, B and a closing C on top, B is uncovered and A stays covered by B. If C has
    // staysOnClose, B remains covered until C is gone.
    const bool isLeaving = (*dialog)->IsClosing() && !(*dialog)->staysOnClose;
    covered |= (*dialog)->coversDialogsBelow && !isLeaving;
  }
  const BaseDialog* top = activeDialog();
  if (dialogContainer)
    ComponentUtil::GetOrCreateComponent<Group>(dialogContainer)->catchesTaps = !(top && top->IsClosing());
  Owner().SetActive(top != nullptr);
}

// --- making and removing

BaseDialog* DialogPanel::DisplayDialog(const Type& dialogType) {
  BaseDialog* dialog = CreateDialog(dialogType);
  if (!dialog) return nullptr;

  // Before the steps below, because root() then means the frame, and the layer and size limits
  // belong on what is outermost.
  if (dialog->frameTemplate) PutInFrame(*dialog);
  ComponentUtil::GetOrCreateComponent<Layer>(dialog->root())->confines = true;  // below the next dialog
  CapSize(*dialog, Axis::Horizontal, dialog->maxWidth);
  CapSize(*dialog, Axis::Vertical, dialog->maxHeight);
  dialog->Show(false);
  // Set before the caller can fill the dialog, so a title given in Populate replaces it.
  dialog->SetDefaultTitleText();
  return dialog;
}

BaseDialog* DialogPanel::CreateDialog(const Type& dialogType) {
  const auto refuse = [this](const std::string& reason) {
    Log::Warning(reason, this);
    return nullptr;
  };
  if (!dialogContainer) return refuse("Dialog container is empty!");
  const Template<BaseDialog> original = GetDialogTemplate(dialogType);
  // Tested apart from the component, so the warning tells a missing template from one with the
  // wrong contents.
  if (!original.Object()) return refuse("Unable to load dialog template: " + dialogType.name);
  if (!original || !original->GetType().Is(dialogType))
    return refuse("Dialog does not have a " + dialogType.name + " component.");

  BaseDialog& dialog = original.Copy(dialogContainer.get());
  dialog.Owner().name = dialogType.name;
  return &dialog;
}

/// One like "ShopDialog@Landscape" goes before the plain one.
void DialogPanel::PrepareDialog(const Type& dialogType) const {
  const Template<BaseDialog> dialog = GetDialogTemplate(dialogType);
  if (!dialog) return;
  Image::PrepareAll(*dialog.Object());
  // The frame is a template of its own, so its images are prepared separately.
  if (const auto& frame = dialog->frameTemplate.Object()) Image::PrepareAll(*frame);
}

Template<BaseDialog> DialogPanel::GetDialogTemplate(const Type& dialogType) const {
  auto& templates = TemplateManager::instance();
  const std::string orientation = CodecFor<CanvasType>::ToText(ViewManager::instance().canvasType());
  // Chosen by the canvas at the time of the call. PrepareDialog and CreateDialog both come through
  // here and so agree on the template while the canvas type stays the same.
  if (auto variant = templates.GetTemplate(dialogType.name + '@' + orientation, true)) return variant;
  return templates.GetTemplate(dialogType.name);
}

void DialogPanel::PutInFrame(BaseDialog& dialog) {
  SceneObject& object = dialog.frameTemplate.Copy(dialogContainer.get());
  if (auto* frame = object.GetComponent<BaseDialogFrame>())
    frame->Populate(dialog);
  else
    Log::Warning(
        "Dialog frame resource was loaded but does not have a component of sub-class BaseDialogFrame.", this);
  // Populate sets dialog.frame only if it has a content panel. Otherwise the dialog stays directly
  // in the container, unframed.
  if (!dialog.frame) object.Destroy();  // nobody would ever take it away
}

void DialogPanel::CapSize(BaseDialog& dialog, Axis axis, float limit) const {
  // A limit of 800 in a container 1200 wide sets a preferred width of 800; in one 700 wide nothing
  // is changed, as the container is already narrower.
  if (limit <= 0 || Along(dialogContainer->placement.Size(), axis) <= limit) return;

  auto& element = *ComponentUtil::GetOrCreateComponent<LayoutElement>(dialog.root());
  // Starts from the current value so that capping the height keeps the width set just before.
  Vector2 preferred = element.Preferred();
  Along(preferred, axis) = limit;
  element.SetPreferred(preferred);
  ComponentUtil::GetOrCreateComponent<SizeFitter>(dialog.root())->SetFit(axis, SizeFitter::Fit::Preferred);
}

void DialogPanel::RemoveDialog(BaseDialog& dialog) {
  SceneObject& root = dialog.root();
  // A root that is no longer in the container was removed already or belongs elsewhere. Detaching
  // it below makes a second call end here.
  if (!dialogContainer || root.Parent() != dialogContainer.get()) return;
  root.SetParent(nullptr, true);
  root.Destroy();
}
