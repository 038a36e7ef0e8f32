#pragma once

#include "foundation/time/RefreshClock.h"
#include "ui/tutorials/NarratorTutorial.h"

/// The narrator speaks, and a hand points at something until the player has done what was asked. A subclass
/// says when it may begin, where to point and when it is over.
class PointerGuidedNarratorTutorial : public NarratorTutorial {
 public:
  static constexpr float REFRESH_INTERVAL = 0.2f;  ///< real seconds

  SceneObject* buttonPointer() const { return m_buttonPointer.get(); }

  void OnFrame() override;
  void OnDestroyed() override { DestroyButtonPointer(); }

  BOOST_DESCRIBE_CLASS(PointerGuidedNarratorTutorial, (NarratorTutorial), (), (), ())

 protected:
  Routine Initialize() override;
  void OnNarratorDialogClose() override {}

  virtual bool CheckCanInitialize() { return false; }
  virtual bool CheckIsFinished() { return false; }
  virtual void PreInitialize() {}  ///< it may begin
  virtual SceneObject* GetButtonPointerTarget() { return nullptr; }

 private:
  void RefreshButtonPointer();
  void PlaceButtonPointer();
  void DestroyButtonPointer();

  Ref<SceneObject> m_buttonPointer;
  RefreshClock m_refreshClock;
};
