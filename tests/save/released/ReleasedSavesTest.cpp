// Saves that players of an earlier release have, as that release wrote them. Each is loaded whole, whenever
// the game is cut off while it does so or soon after.

#include <filesystem>

#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/Crossword.h"
#include "engine/assets/Asset.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/system/Files.h"
#include "modes/ModeFixture.h"
#include "modes/daily/Daily.h"
#include "modes/events/Events.h"
#include "services/experiments/Experiments.h"
#include "shop/Shop.h"
#include "shop/core/IAPManager.h"
#include "shop/core/ShopManager.h"
#include "stage/Setting.h"
#include "stage/TempFolder.h"
#include "ui/home/MoreHomeScreenPanel.h"

namespace {

using testing::IsEmpty;

struct ReleasedSaves : ModeFixture {
  static std::string Read(const std::string& name) {
    // canonical resolves links, so the parent of the data folder is the source tree even where the
    // resource folder only links to it.
    const auto sources = std::filesystem::canonical(Assets::ResourceFolder() + "/data").parent_path();
    return Files::Read(sources / "tests/save/released" / (name + ".json")).value();
  }

  /// A new phone, whose player has played until then on another one.
  void Inherit(const std::string& name) {
    const std::string save = Read(name);
    // The new folder comes first, so that the GUID made next belongs to the new phone. The account
    // is registered under that GUID and holds the save before the first start, which then finds it
    // by logging in as a guest.
    Use(std::make_unique<TempFolder>());
    const std::string account =
        Server().Store().AddPlayer(Credential::Guest(SessionManager::GetGuid(/*createIfNullOrEmpty=*/true)));
    Server().Store().UpdateUserData(account, {{"user", save}});
    // One minute after the save was written, so that nothing in it has run out merely because the
    // file is old.
    Clock::SetUtcNow(DateTime::FromUnixTime(ReadJsonValue(save)["timers"]["SavedAt"].ToInt64() + 60));
  }

  /// The paths of what one document has and the other lacks or has otherwise.
  static void FindMissing(const Value& document, const Value& other, const std::string& path,
                          std::vector<std::string>& missing) {
    // Walks the document alone, so what the other has in addition is no loss. Lists are compared
    // by position and leaves by their JSON text, so a changed counter reads "/counters/Stars = 3,
    // not 2". An empty map or list has no leaf and adds nothing.
    if (const ValueMap* members = document.Map()) {
      for (const auto& [name, member] : *members)
        FindMissing(member, other[name], path + '/' + name, missing);
    } else if (const ValueList* entries = document.List()) {
      for (size_t i = 0; i < entries->size(); ++i)
        FindMissing((*entries)[i], other[i], path + '/' + std::to_string(i), missing);
    } else if (WriteJson(document) != WriteJson(other)) {
      missing.push_back(path + " = " + WriteJson(document) + ", not " + WriteJson(other));
    }
  }
  // Compares the released save with what is kept now, both in the form that Kept gives them. An
  // empty result means that nothing was lost; tests that let parts of the save change filter it by
  // the start of the paths.
  static std::vector<std::string> FindLost(const std::string& name) {
    std::vector<std::string> missing;
    FindMissing(ReadJsonValue(Kept(Read(name))), ReadJsonValue(Kept()), "", missing);
    return missing;
  }
};

TEST_F(ReleasedSaves, AreLoadedWholeHoweverOftenTheLoginIsCutOff) {
  for (const char* name : {"first", "evening", "league", "weekend", "christmas", "christmas_league"}) {
    SCOPED_TRACE(name);
    Inherit(name);
    Start();
    EXPECT_THAT(FindLost(name), IsEmpty());
    // By default the login is cut off in frames 1, 46, 91 and so on. If a start needs 100 frames,
    // the try at 136 isn't cut off: frame becomes -45, the round is still finished, and the step
    // brings it to 0, which ends the loop. A smaller step searches finer and takes longer.
    for (int frame = 1, step = Setting("RINGSPELL_CUTS", 45); frame > 0; frame += step) {
      SCOPED_TRACE(frame);
      Kill();
      // Each try gets a new phone and a new account, so that no cut meets what an earlier one left
      // behind.
      Inherit(name);
      if (!IsCutOffIn(frame, [&] { Start(); })) frame = -step;
      Kill();
      // No Inherit comes between, so this start has to recover with the folder and the account
      // that the cut left.
      Start();
      EXPECT_THAT(FindLost(name), IsEmpty());
    }
  }
}

/// A screen that refuses a saved level puts a new one in its place.
TEST_F(ReleasedSaves, GoOnWithTheLevelOfEachMode) {
  // The record is the start of the paths that FindLost gives. Play may change other parts of the
  // save, so only this part has to come through untouched.
  const struct {
    const char *name, *record;
    std::function<void()> play;
  } levels[] = {
      {"evening", "/crossLevel", [&] { Crossword::Play(stage); }},
      {"evening", "/userEvents", [&] { Events::Play(stage); }},
      {"league", "/leagueCrossLevel", [&] { Crossword::WaitUntilPlayable(stage.Tap("League")); }},
      {"christmas", "/crossLevel", [&] { Crossword::Play(stage); }},
      {"christmas", "/userEvents", [&] { Events::Play(stage); }},
      {"christmas", "/dailyChallengeLevel", [&] { Daily::Play(stage); }},
      {"christmas_league", "/leagueCrossLevel", [&] { Crossword::WaitUntilPlayable(stage.Tap("League")); }},
  };
  for (const auto& level : levels) {
    SCOPED_TRACE(level.record);
    Inherit(level.name);
    Start();
    level.play();
    EXPECT_THAT(FindLost(level.name), testing::Each(testing::Not(testing::StartsWith(level.record))));
    Kill();
  }
}

/// Both ask for different amounts in every stage and chest.
TEST_F(ReleasedSaves, ComeBackFromTheOtherStyleOfPlayAsTheyWere) {
  // Position and the maxed flag, entries 0 and 3, have to hold in either style. Marks and chest
  // amount, entries 1 and 2, depend on what a style asks for, so they are compared only at the
  // end.
  const auto standing = [] {
    const auto& progression = ProgressionManager::instance();
    return std::tuple(progression.GetPosition(), progression.GetMarks(), progression.GetRewardChestAmount(),
                      progression.ProgressionMaxed());
  };
  for (const char* name : {"evening", "league", "christmas", "christmas_league"}) {
    SCOPED_TRACE(name);
    Inherit(name);
    Start();
    const auto before = standing();
    // Combos has to come last: the closing check includes marks and chest amount, which can match
    // only in the style in which they were first read.
    for (const char* style : {"Collect", "Combos"}) {
      AssignVariant("PlayStyle", style);
      stage.Quit();
      Start();
      EXPECT_EQ(std::get<0>(standing()), std::get<0>(before)) << style;
      EXPECT_EQ(std::get<3>(standing()), std::get<3>(before)) << style;
    }
    EXPECT_EQ(standing(), before);
    Kill();
  }
}

TEST_F(ReleasedSaves, KeepWhatWasPlayedThroughAStartWithADateFarAhead) {
  Inherit("evening");
  const DateTime now = Clock::UtcNow();
  // A start this far ahead could take the running periods and events for long over and clear them.
  Clock::SetUtcNow(now.AddDays(1000));
  Start();
  stage.Wait(5);
  stage.Quit();
  // The date goes back before the second start, which has to find the records that the first one
  // might have thrown away.
  Clock::SetUtcNow(now);
  Start();
  for (const char* records : {"/blitzPeriods", "/dailyChallengeProgress", "/userEvents"})
    EXPECT_THAT(FindLost("evening"), testing::Each(testing::Not(testing::StartsWith(records))));
}

TEST_F(ReleasedSaves, GoOnWithTheirLevelThroughAWordAPurchaseAndAClaim) {
  Inherit("evening");
  Start();
  const auto order = [](const char* item) {
    ShopManager& shop = ShopManager::instance();
    shop.PurchaseShopItem(shop.GetShopItemConfig(item), {{"origin", "Test"}});
  };
  // getReady brings the game to where the action can begin, and perform is the action itself.
  // Preparation belongs in the former, or the cuts would be spent on it.
  CutOffEverywhere({.name = "a word",
                    .getReady = [&] { Crossword::Play(stage); },
                    .perform = [&] { Crossword::Find(stage, Crossword::NextWord()); }});
  CutOffEverywhere({.name = "a purchase for gems",
                    .getReady = [] {},
                    .perform =
                        [&] {
                          // A purchase for gems asks for a confirmation, and the wait gives the
                          // dialog time to take the tap.
                          order("Duo");
                          stage.Wait(0.5f);
                          stage.Tap("AcceptButton").Wait(1);
                        }});
  CutOffEverywhere({.name = "a purchase in the store",
                    .getReady = [] {},
                    .perform =
                        [&] {
                          order("GemHandful");
                          Shop::Pay(stage);
                          // The action lasts until nothing is pending, so that it also covers the
                          // time between the payment and the end of the purchase.
                          stage.WaitUntil([] { return !IAPManager::instance().HasPendingPurchase(); },
                                          "the purchase to end");
                        }});
  CutOffEverywhere({.name = "a claim",
                    .getReady =
                        [&] {
                          Home::Open<MoreHomeScreenPanel>(Home::SkipOpening(stage));
                          stage.Tap("InboxButton");
                          stage.Wait(0.5f);
                        },
                    .perform = [&] { stage.Tap("ClaimButton").Wait(1); }});
}

}  // namespace
