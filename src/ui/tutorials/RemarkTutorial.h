#pragma once

#include "ui/tutorials/PointerGuidedNarratorTutorial.h"

class NarratorRemark;

/// Quill says one thing, and what he asks for can be done meanwhile. It is over when his remark leaves. That
/// stands in the template of the dialog that the tutorial waits for: the player taps it away, or does what it
/// says, and the dialog sends it away.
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
