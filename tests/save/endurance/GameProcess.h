#pragma once

#include <cstdint>
#include <string>

class Pursuit;

/// One process of the game, from its launch to its death, in the hands of a reckless player with a bad line.
/// It writes a diary of what that player does and sees, for the Ledger:
///
///   signin NAME           signs in with the publisher, or out as "guest"
///   load WHO ID N N …     a save appeared, of that backend account and with these changes
///   link WHO              the guest's account in use has become that player's
///   change N              changes the save
///   saved                 every change so far counts as saved
///   reset                 asks to start over
///   alert, quit, …        only counted
///   wrong TEXT            something that must never happen
struct GameProcess {
  std::string deviceFolder, backendFile, diaryFile;
  int number = 0;  ///< no two lives have the same
  uint64_t seed = 0;
  bool isAudit = false;  ///< no harm at all: it only visits every player of the device
  Pursuit* pursuit = nullptr;

  /// In a process of its own, which it ends.
  [[noreturn]] void Live() const;
};
