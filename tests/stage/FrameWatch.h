#pragma once

#include <functional>

/// Sees each frame that the stage has played, as long as it lives. What it throws comes out of the call that
/// played the frame: so whatever a test does can be cut off in the midst of it.
///
///   FrameWatch watch([&] { if (--framesLeft == 0) throw CutOff(); });
class FrameWatch {
 public:
  explicit FrameWatch(std::function<void()> onFrame);
  ~FrameWatch();
  FrameWatch(const FrameWatch&) = delete;

  static void FrameIsOver();  ///< for the stage

 private:
  std::function<void()> m_onFrame;
  FrameWatch* const m_before;
};
