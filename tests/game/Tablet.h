#pragma once

#include <functional>

#include "engine/audio/Audio.h"
#include "stage/TempFolder.h"

/// The player's other device: the same backend, and the same people are signed in there. It plays in a
/// process of its own while the phone is off, or sleeps.
///
///   stage.Pause();
///   tablet.Play([&] { stage.Start(), owner.PlayStory(1), stage.Quit(); });
///   stage.Resume();
class Tablet {
 public:
  using Dice = std::function<int(int sides)>;

  /// Before the first sound: the thread of a sound device might hold a lock when the process is split.
  Tablet() { Mixer::Record(0); }

  /// From now on it has the documents of the last release, in which the story is a world, a scene or a stage
  /// shorter and some of the trophies are unknown.
  void MissUpdate(const Dice& roll) const;

  /// Knows all that the test does, but what it learns stays there, except for failures.
  void Play(const std::function<void()>& play) const;

 private:
  [[noreturn]] void Live(const std::string& backendFile, const std::function<void()>& play) const;

  TempFolder m_files, m_documents;
};
