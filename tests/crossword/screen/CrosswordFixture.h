#pragma once

#include "content/audio/AudioManager.h"
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/Progress.h"
#include "crossword/screen/Crossword.h"
#include "economy/resources/ResourceManager.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Json.h"
#include "plate/plate/Spelling.h"
#include "platform/LocalAdMediation.h"
#include "platform/LocalPublisher.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"

/// A player in the middle of the first world, for tests of the crossword screen.
class CrosswordFixture : public testing::Test {
 protected:
  enum class Style { Combos, Collect };

  /// STONE, NOES and the challenge word NEST across; SENT and ONE down.
  static constexpr char LADDER[] = "STONE/E.N../NOES./T..../...../.NEST";
  /// NET, SON and EON, which run down, leave no letter of TEN to be found. STONE stands apart.
  static constexpr char COMB[] = "N.S../E.O../TEN../.O.../.N.../...../STONE";

  static constexpr int LEVEL = 30;

  void Start(Style style = Style::Combos) {
    if (style == Style::Collect) AssignVariant("PlayStyle", "Collect");
    stage.Start();
    LocalAdMediation::instance().hasVideos = false;
    Progress::GoTo({.world = 1, .scene = 3, .stage = 1});
    StatisticManager::instance().SetAllStatisticsContexts("CrossLevelsCompleted", LEVEL - 1,
                                                          /*saveUser=*/true);
  }
  CoreCrossLevelScreen& Play(const std::string& picture, Style style = Style::Combos) {
    Start(style);
    return Crossword::Play(stage, Crossword::Draw(picture));
  }
  void Find(std::initializer_list<const char*> words) {
    for (const char* word : words) Crossword::Find(stage, word);
  }

  static int Statistic(const std::string& name) {
    return StatisticManager::instance().GetStatisticValue(name);
  }
  static int Balance(const std::string& name) { return ResourceManager::instance().GetResourceAmount(name); }
  static ValueList Rows(const std::string& table) { return LocalPublisher::instance().Events(table); }
  static bool IsHeard(const std::string& effect) {
    const AudioManager& audio = AudioManager::instance();
    const auto clip = audio.GetAudioClip(effect);
    return std::ranges::any_of(
        audio.Owner().GetComponentsInChildren<AudioSource>(),
        [&](const AudioSource* source) { return source->IsPlaying() && source->clip == clip; });
  }

  Stage stage;
};
