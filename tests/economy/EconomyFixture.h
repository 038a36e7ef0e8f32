#pragma once

#include <string>

#include "economy/Economy.h"
#include "platform/LocalPublisher.h"
#include "stage/Expect.h"

/// The running game with an economy of the tests' own, on Thursday, 2026-01-01. Its player owns nothing.
///
///   resources   Premium; Coin (limit 100, loot limit 90); CharacterLeaf; Token (of events); Honey (3 a
///   minute) energies    Default (5, one in 1800 s, refilled for 10 Coin); Still (3, never recharges) items
///   Hint (limit 3); Charm (each takes 0.2 off a hint's price); Badge (limit 4, adds 0.5 to Honey) abilities
///   Sale (at most 900 s, cooldown 3600 s, halves a hint's price); Plain (no effects, no limits)
class EconomyFixture : public testing::Test {
 protected:
  EconomyFixture();

  void Provide(const std::string& document, const std::string& json);
  void Start();
  void Relaunch();
  void RestartSoftly();

  static Rewards Apply(const std::string& reward, int count = 1);
  static std::string Summarize(const Rewards& rewards);  ///< one by one: "+5 Coin, +1 Hint"
  static int CountOf(const std::string& itemName);
  static int Statistic(const std::string& name);
  static int HintPrice();                          ///< 25 without a discount
  static ValueList Rows(const std::string& type);  ///< of the economy's analytics table

  std::string TextOf(const std::string& path);
  /// Of the confirmation or alert on top, once it stands.
  std::string Message();
  void Accept();

  Stage stage;
};
