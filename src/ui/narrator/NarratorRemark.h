#pragma once

#include <memory>
#include <string>

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"
#include "ui/narrator/NarratorOptions.h"

class Label;
class NarratorPanel;

/// What the narrator says while the player plays on: it stands at the upper edge, dims nothing, and goes when
/// it is tapped.
class NarratorRemark : public Component {
 public:
  static constexpr float FADE_TIME = 0.25f;  ///< real seconds

  Ref<NarratorPanel> narratorPanel;
  Ref<Label> messageText;
  Ref<Group> group;

  void Say(const std::string& message, std::shared_ptr<const NarratorOptions> speaker);
  void Leave();  ///< fades where it stands, and is destroyed

  void OnTap(const PointerEvent&) override { Leave(); }

  BOOST_DESCRIBE_CLASS(NarratorRemark, (Component), (narratorPanel, messageText, group), (), ())

 private:
  Tween m_fade;
};
