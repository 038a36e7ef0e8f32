#pragma once

#include <string>
#include <vector>

#include "economy/statistics/StatisticManager.h"
#include "engine/core/Json.h"
#include "engine/text/Label.h"
#include "plate/level/PracticeLevel.h"
#include "plate/plate/Spelling.h"
#include "platform/LocalPublisher.h"
#include "stage/Expect.h"
#include "stage/Override.h"
#include "stage/Stage.h"

/// A game in the middle of a practice level.
struct LevelFixture : testing::Test {
  /// After whatever the test provides.
  void Play() {
    stage.Start();
    screen = PracticeLevelScreen::Open(stage);
  }
  std::string TextOf(const std::string& path) const { return stage.Find<Label>(path).GetText(); }
  static int Statistic(const std::string& name, StatisticContext context = StatisticContext::Game) {
    return StatisticManager::instance().GetStatisticValue(name, context);
  }
  /// The rows of an analytics table that have this text anywhere in them, as JSON.
  static std::vector<std::string> SentRows(const std::string& table, const std::string& text) {
    std::vector<std::string> rows;
    for (const Value& event : LocalPublisher::instance().Events(table))
      if (std::string row = WriteJson(event); row.find(text) != std::string::npos) rows.push_back(row);
    return rows;
  }

  Stage stage;
  Ref<PracticeLevelScreen> screen;
};
