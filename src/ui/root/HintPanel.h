#pragma once

#include "engine/scene/Component.h"

class Label;

/// Shows two different loading tips, drawn anew whenever it is switched on.
class HintPanel : public Component {
 public:
  static constexpr int MAX_HINTS = 30;  ///< the keys "LoadingText_Default_0" and on; there may be gaps

  Ref<Label> hint1Label, hint2Label;

  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(HintPanel, (Component), (hint1Label, hint2Label), (), ())

 private:
  Routine Populate();
  void FadeInFirstHint();
};
