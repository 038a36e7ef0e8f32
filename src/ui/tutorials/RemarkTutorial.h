#pragma once

#include "ui/tutorials/PointerGuidedNarratorTutorial.h"

class NarratorRemark;

/// Quill says one thing, and what he asks for can be done meanwhile. It is over when his remark leaves: the
/// player taps it away, or the dialog that it waits for, whose template holds it, sees that it was
/// understood.
///
/// Its configuration asks for no narrator steps, which would open a dialog.
class RemarkTutorial : public PointerGuidedNarratorTutorial {
 public:
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(RemarkTutorial, (PointerGuidedNarratorTutorial), (), (), ())

 protected:
  void Say(NarratorRemark& remark);

  bool CheckCanInitialize() override;
  void PreInitialize() override;
  bool CheckIsFinished() override { return initialized() && !m_remark; }

 private:
  Ref<NarratorRemark> m_remark;
};
