#pragma once

#include <memory>
#include <string>

#include "engine/scene/Component.h"
#include "ui/narrator/NarratorOptions.h"

class Label;

/// The place of the character who speaks in a dialog: a pooled copy of the template "Narrator_" + its name.
class NarratorPanel : public Component {
 public:
  using Options = NarratorOptions;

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
