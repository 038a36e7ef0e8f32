#pragma once

#include <string>

#include "engine/core/OrderedMap.h"
#include "ui/tutorials/BaseTutorial.h"

class BaseDialog;
class NarratorDialog;

/// The narrator says a few things; the tutorial is over when the last is tapped away.
class NarratorTutorial : public BaseTutorial {
 public:
  bool IsInescapable() const override;
  bool IsNarratorFinished() const;  ///< it has come to its last message

  BOOST_DESCRIBE_CLASS(NarratorTutorial, (BaseTutorial), (), (), ())

 protected:
  Routine Initialize() override;
  virtual void OnNarratorDialogClose();
  /// The key is the stem of the messages' keys; empty for the tutorial's name.
  void DisplayNarratorDialog(const std::string& localizationKey = "",
                             const OrderedMap<std::string, std::string>& localizationReplacements = {});

 private:
  void OnHeardOut();
  void OnDialogClosedEarly(BaseDialog& dialog);

  Ref<NarratorDialog> m_narratorDialog;
};
