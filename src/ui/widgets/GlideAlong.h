#pragma once

#include <optional>

#include "engine/motion/Tween.h"
#include "engine/scene/Component.h"

/// For the body of a row, which rests at position 0 in it. When the list moves the row to another place, the
/// body stays behind and glides after it.
class GlideAlong : public Component {
 public:
  float delay = 0, duration = 0.35f;  ///< real seconds

  void OnLateFrame() override;
  void OnDeactivated() override;

  BOOST_DESCRIBE_CLASS(GlideAlong, (Component), (delay, duration), (), ())

 private:
  std::optional<Vector2> m_rowPosition;
  Tween m_glide;
};
