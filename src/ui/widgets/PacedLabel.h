#pragma once

#include "engine/scene/Component.h"

class Label;

/// Makes a text readable that changes many times a second: the label of its object follows an unseen one, but
/// lets each text stand for a while and fades over to the latest.
class PacedLabel : public Component {
 public:
  Ref<Label> source;
  float standTime = 0.5f, fadeTime = 0.12f;  ///< real seconds

  void OnActivated() override;

  BOOST_DESCRIBE_CLASS(PacedLabel, (Component), (source, standTime, fadeTime), (), ())

 private:
  Routine Follow(Ref<Label> shown);
};
