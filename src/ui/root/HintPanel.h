#pragma once

#include "engine/scene/Component.h"

class Group;
class Label;

/// Shows two different loading tips, drawn anew whenever it is switched on.
class HintPanel : public Component {
 public:
  static constexpr int MAX_HINTS = 30;  ///< the keys "LoadingText_Default_0" and on; there may be gaps

  Ref<Group> card;  ///< around the tips: comes into sight with them, once the texts are loaded
  Ref<Label> hint1Label, hint2Label;

  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(HintPanel, (Component), (card, hint1Label, hint2Label), (), ())

 private:
  Routine Populate();
  void FadeInFirstHint();
};
