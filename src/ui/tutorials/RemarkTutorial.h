#pragma once

#include "ui/tutorials/PointerGuidedNarratorTutorial.h"

class NarratorRemark;

/// Quill says one thing, and what he asks for can be done meanwhile. It is over when he is tapped away, or
/// earlier if the subclass says so.
///
/// Its configuration asks for no narrator steps, which would open a dialog.
class RemarkTutorial : public PointerGuidedNarratorTutorial {
 public:
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(RemarkTutorial, (PointerGuidedNarratorTutorial), (), (), ())

 protected:
  void Say(NarratorRemark& remark);  ///< when it begins
  bool CheckIsFinished() override { return initialized() && !m_remark; }

 private:
  Ref<NarratorRemark> m_remark;
};
