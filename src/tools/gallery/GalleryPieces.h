#pragma once

#include <string>

#include "engine/scene/Component.h"

/// Counts down the uses of the tool button beside it, and disables it after the last.
class GalleryTool : public Component {
 public:
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(GalleryTool, (Component), (), (), (m_uses))

 private:
  void SetUses(int uses);

  int m_uses = 0;
};

/// Sets one parameter of the animator beside it, as the game does to bring a piece into that state.
class GalleryState : public Component {
 public:
  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(GalleryState, (Component), (), (), (m_parameter))

 private:
  std::string m_parameter;
};

/// Makes the button beside it show a film.
class GalleryFilm : public Component {
 public:
  void OnTap(const PointerEvent& event) override;

  BOOST_DESCRIBE_CLASS(GalleryFilm, (Component), (), (), (m_path))

 private:
  std::string m_path;
};
