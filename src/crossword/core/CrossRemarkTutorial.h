#pragma once

#include <limits>
#include <memory>

#include "ui/tutorials/RemarkTutorial.h"

class BaseCrossLevelScreen;
class CrossLevelConfig;

/// Quill says one thing in a level, and the player plays on meanwhile. It is also over when it has stood long
/// enough to be read and another word is found. A level that ends before takes it away, and it comes again.
class CrossRemarkTutorial : public RemarkTutorial {
 public:
  static constexpr float READING_TIME = 3;  ///< seconds of game time

  void OnStart() override;
  void OnFrame() override;
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(CrossRemarkTutorial, (RemarkTutorial), (), (), ())

 protected:
  /// Null once the lesson's level is no longer being played.
  BaseCrossLevelScreen* GetScreen() const;
  int CountWords() const;  ///< that the player has found in this level, extra words among them

  bool CheckCanInitialize() override;
  void PreInitialize() override;
  bool CheckIsFinished() override;

 private:
  /// The remark stands before the level's stars, whose end would show between Quill and his bubble.
  void FadeStars(float alpha) const;

  Ref<BaseCrossLevelScreen> m_screen;
  std::shared_ptr<CrossLevelConfig> m_level;
  double m_readAt = std::numeric_limits<double>::infinity();  // game time
  int m_wordsWhenRead = 0;
};
