// Real processes of the game, on several devices at once and against one backend, are killed, restarted,
// paused and handed from player to player while the backend fails. For a longer run, or the same dice again:
//
//   RINGSPELL_LIVES=3000 RINGSPELL_SEED=7 build/debug/game_tests --gtest_filter='NothingIsLost.*'

#include "save/endurance/Ledger.h"
#include "save/endurance/Trial.h"
#include "stage/Expect.h"

namespace {

TEST(NothingIsLost, WhateverHappensToTheGameAndItsBackend) {
  auto tally = RunTrial(24);
  for (const char* kind : {"kills", "load", "change", "confirmed", "rescue"})
    EXPECT_GT(tally[kind], 0) << kind;
}

TEST(NothingIsLost, TheLedgerSeesEachKindOfHarm) {
  const std::string before =
      "signin Ann\nload Ann A1\nchange 1\nsaved\nchange 2\nsignin Bob\nload Bob B2\nchange 3\n";
  const std::pair<const char*, const char*> cases[] = {
      {"load Ann A1 1", ""},
      {"load Ann A1 1 2", ""},
      {"load Ann A1", "Ann lost 1 saved changes"},
      {"load Ann A1 1 3", "Ann has foreign changes"},
      {"load Ann C3", "Ann lost the account A1"},
      {"load guest A1 1", "guest is in the account of Ann"},
      {"load Cy C3 3", "Cy starts with another's changes"},
      {"load guest G1\nload guest G2", "guest lost the guest's account G1"},
      {"load guest G1\nsignin Cy\nlink Cy\nsignin guest\nload guest G2\nload guest G3",
       "guest lost the guest's account G2"},
      // A link that the game never heard of, from before it opened.
      {"signin guest\nsignin Cy\nsignin guest\nload guest G1\nload guest G2", ""},
  };
  for (const auto& [line, fault] : cases) {
    Ledger ledger;
    ledger.Read(before + line + '\n');
    EXPECT_THAT(ledger.faults.empty() ? "" : ledger.faults[0],
                *fault ? testing::Matcher<std::string>(testing::StartsWith(fault)) : testing::Eq(""));
  }

  Ledger linked;  // Ann had signed in before the guest was seen, and has that account since
  linked.Read("signin Ann\nload guest G1\nload Ann G1\nsignin guest\nload guest G2\n");
  EXPECT_THAT(linked.faults, testing::IsEmpty());
}

}  // namespace
