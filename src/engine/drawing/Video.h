#pragma once

#include <functional>

#include "engine/drawing/Graphic.h"

/// A film without sound: an animated WebP file.
class VideoClip : public Asset {
 public:
  std::string bytes;

  BOOST_DESCRIBE_CLASS(VideoClip, (Asset), (), (), ())
};

/// Shows a clip that fills the object's rectangle: what is too long on one side is cut off. It keeps no more
/// than one picture, however long the clip is.
class VideoPlayer : public Graphic {
 public:
  bool loops = false;
  std::function<void()> onPrepared;  ///< the first picture is there
  std::function<void()> onEnd;       ///< the clip has gone by then; never comes while it loops

  void Play(std::shared_ptr<VideoClip> clip);  ///< from its beginning; throws what is wrong with it
  bool IsPlaying() const { return m_film != nullptr; }

  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(VideoPlayer, (Graphic), (loops), (), ())

 protected:
  void BuildMesh(Mesh& mesh) const override;

 private:
  std::shared_ptr<class Film> m_film;
  double m_time = 0;  // seconds since the beginning
};
