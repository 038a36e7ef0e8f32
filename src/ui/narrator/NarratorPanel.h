#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

class Label;

namespace NarratorName {
inline constexpr const char* DEFAULT = "Default";
}

namespace NarratorStateName {
inline constexpr const char* ANGRY = "Angry";
inline constexpr const char* HAPPY = "Happy";
inline constexpr const char* NEUTRAL = "Neutral";
inline constexpr const char* SAD = "Sad";
}  // namespace NarratorStateName

/// The place of the character who speaks in a dialog: a pooled copy of the template "Narrator_" + its name.
class NarratorPanel : public Component {
 public:
  struct Options {
    std::string narratorName;                                ///< on screen: "NarratorName_" + this
    std::string narratorState = NarratorStateName::NEUTRAL;  ///< its mood: a state of its animator

    BOOST_DESCRIBE_CLASS(Options, (), (narratorName, narratorState), (), ())
  };

  Ref<Label> narratorNameText;
  std::shared_ptr<const Options> options;  ///< who is shown

  /// None stands for the default narrator. A character that is there already only changes its mood.
  void ShowNarrator(std::shared_ptr<const Options> newOptions);
  SceneObject* narrator() const { return m_narrator.get(); }

  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(NarratorPanel, (Component), (narratorNameText), (), ())

 private:
  void LoadNarrator();
  void PlayNarrator();
  void ReleaseNarrator();

  Ref<SceneObject> m_narrator;
};
