#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"

class Label;

/// The character who speaks in a dialog. So far there is one, with one face: the portrait of the template.
class NarratorPanel : public Component {
 public:
  struct Options {
    std::string narratorName;               ///< its name on screen is the text "NarratorName_" + this
    std::string narratorState = "Neutral";  ///< its mood
  };

  Ref<Label> narratorNameText;
  std::shared_ptr<const Options> options;  ///< who is shown

  /// None stands for the default narrator.
  void ShowNarrator(std::shared_ptr<const Options> newOptions);

  BOOST_DESCRIBE_CLASS(NarratorPanel, (Component), (narratorNameText), (), ())
};
