#pragma once

#include <functional>
#include <string>

#include "engine/core/Ref.h"

class Stage;

/// The side of the reckless player that buys gems, from a store that has its bad days too. Each grant leaves
/// its order in a log of the save, so that the save itself tells what it has been given. Its lines of the
/// diary:
///
///   forgone ORDER     its buyer starts over, and may lose it
///   missing ORDER     the audit finds it paid for, and not in its buyer's save
///   grant, delivered  only counted
class RecklessShopper : public Object {
 public:
  using Dice = std::function<int(int sides)>;
  using Diary = std::function<void(std::string line)>;

  RecklessShopper(Dice roll, Diary note);

  void HarmStore();
  void Buy();          ///< in a game that is playable
  void AnswerSheet();  ///< if the store is asking
  /// Whatever went before, what was paid for arrives as soon as the store is well and the player comes back.
  void AwaitDelivery(Stage& stage);
  void ForgoAll();
  void Audit();  ///< of the loaded save, in a game that is at rest

  static bool IsBusy();
  static bool IsOwedAnything();  ///< the store still holds a purchase of the player

 private:
  void OnGranted();

  Dice m_roll;
  Diary m_note;
};
