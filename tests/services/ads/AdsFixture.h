/*
 * Starts a session at home at level 30 with a chosen ad variant, and gives the ad tests short ways
 * to read gems, logged rows and the narrator's dialog. StartAtLevel30 comes before the helpers
 * that need a running game.
 */
#pragma once

#include "crossword/level/Progress.h"
#include "economy/Economy.h"
#include "engine/core/Json.h"
#include "save/SessionFixture.h"
#include "services/ads/AdPlatformManager.h"
#include "services/ads/Ads.h"
#include "services/experiments/Experiments.h"
#include "ui/home/Home.h"
#include "ui/narrator/NarratorConfirmDialog.h"
#include "ui/root/ViewManager.h"

/// A player at level 30, at home, in the variant with all kinds of ads.
class AdsFixture : public SessionFixture {
 protected:
  using Mishap = LocalAdMediation::Mishap;

  // The variant is assigned before the game starts. Dialogs that opened on arrival are closed at
  // the end, or QuillSays would read them and banners would stay hidden.
  void StartAtLevel30(const std::string& variant = "All") {
    AssignVariant("Ads", variant);
    Home::Start(stage);
    Progress::GoToLevel(30);
    Home::Load(stage);
    Settle();
    stage.Wait(1.5f);
    ViewManager::instance().CloseAllDialogs(/*escapeKeyForceClose=*/false);
    Frames(2);
  }
  // Counts in frames of a sixtieth of a second: Frames(30) waits half a second.
  void Frames(int count) { stage.Wait(count / 60.f); }

  static AdPlatformManager& Platform() { return AdPlatformManager::instance(); }
  static int Gems() { return AmountOf("Premium"); }
  static std::vector<std::string> Rows(const std::string& table) {
    std::vector<std::string> rows;
    for (const Value& row : Accounts().Events(table)) rows.push_back(WriteJson(row));
    return rows;
  }
  /// What Quill says in the dialog on top; empty without one.
  static std::string QuillSays() {
    const auto* dialog = dynamic_cast<NarratorConfirmDialog*>(ViewManager::instance().activeDialog());
    return dialog ? dialog->options.messageText : "";
  }
};
