/*
 * Adds a pointer and a polled goal to the narrator's messages. Initialize waits until the subclass
 * allows a start, then runs the narrator; from then on OnFrame checks at intervals whether the
 * goal is met, and otherwise keeps the pointer on its current target.
 */
#include "ui/tutorials/PointerGuidedNarratorTutorial.h"

#include "content/assets/TemplateManager.h"
#include "engine/core/Describe.h"
#include "ui/tutorials/TutorialsConfig.h"

REGISTER_TYPE(PointerGuidedNarratorTutorial)

Routine PointerGuidedNarratorTutorial::Initialize() {
  if (CheckIsFinished()) {
    // The goal was met beforehand, so the flag is saved but no finish is tracked.
    OnFinished(/*track=*/false);
    co_return;
  }
  while (!CheckCanInitialize()) co_await Seconds(0.1f);
  PreInitialize();
  co_await NarratorTutorial::Initialize();
}

void PointerGuidedNarratorTutorial::OnFrame() {
  if (!initialized() || !m_refreshClock.IsDue(REFRESH_INTERVAL)) return;
  if (CheckIsFinished())
    OnFinished(/*track=*/true);
  else
    RefreshButtonPointer();
}

void PointerGuidedNarratorTutorial::RefreshButtonPointer() {
  SceneObject* target = GetButtonPointerTarget();
  if (!target) return DestroyButtonPointer();

  if (!m_buttonPointer)
    m_buttonPointer =
        TemplateManager::instance().AddChildTemplate(target, config()->buttonPointerTemplateName);
  if (!m_buttonPointer) return;
  // The target may change between refreshes; the same pointer then moves over.
  if (m_buttonPointer->Parent() != target) m_buttonPointer->SetParent(target);
  PlaceButtonPointer();
  m_buttonPointer->SetActive(true);
}

void PointerGuidedNarratorTutorial::PlaceButtonPointer() {
  const Vector3 &offset = config()->buttonPointerOffset, &scale = config()->buttonPointerScale;
  m_buttonPointer->placement.SetLocalPosition({offset.x, offset.y});
  if (scale != Vector3()) m_buttonPointer->placement.SetScale({scale.x, scale.y});
}

void PointerGuidedNarratorTutorial::DestroyButtonPointer() {
  if (!m_buttonPointer) return;
  m_buttonPointer->SetActive(false);
  // The reference is cleared as well, so the next refresh with a target makes a new pointer.
  std::exchange(m_buttonPointer, nullptr)->Destroy();
}
