/*
 * Lets a remark inside the awaited dialog speak instead of opening a narrator dialog. The
 * inherited polling ends the tutorial once the reference to that remark is empty.
 */
#include "ui/tutorials/RemarkTutorial.h"

#include "content/texts/LocalizationManager.h"
#include "engine/core/Describe.h"
#include "ui/narrator/NarratorRemark.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialsConfig.h"

REGISTER_TYPE(RemarkTutorial)

void RemarkTutorial::OnDestroyed() {
  PointerGuidedNarratorTutorial::OnDestroyed();
  // The remark belongs to the dialog, so it would outlast the tutorial.
  if (m_remark) m_remark->Leave();
}

bool RemarkTutorial::CheckCanInitialize() {
  return ViewManager::instance().IsActiveDialog(config()->waitForDialog);
}

void RemarkTutorial::PreInitialize() {
  // CheckCanInitialize has just found this dialog active, with no wait in between, so the pointer
  // can be dereferenced.
  const BaseDialog& dialog = *ViewManager::instance().activeDialog();
  if (auto* remark = dialog.GetComponentInChildren<NarratorRemark>(/*includeInactive=*/true)) Say(*remark);
}

void RemarkTutorial::Say(NarratorRemark& remark) {
  m_remark = remark;
  const auto& speakers = config()->narratorOptions;
  remark.Say(LocalizationManager::instance().GetPrefixedText("TutorialMessage_", config()->name + "_1"),
             speakers.empty() ? nullptr : speakers.front());
}
