// Trophies, cards, the inbox and the calendar, for the command `open`.

#include "crossword/level/Progress.h"
#include "economy/Economy.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/widgets/Button.h"
#include "rewards/calendar/DailyRewardManager.h"
#include "rewards/inbox/Post.h"
#include "rewards/scratch/DailyScratchDialog.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "rewards/trophies/Trophies.h"
#include "rewards/trophies/TrophiesDialog.h"
#include "rewards/trophies/TrophyManager.h"
#include "save/user/UserManager.h"
#include "stage/Script.h"
#include "ui/home/Home.h"
#include "ui/home/MoreHomeScreenPanel.h"
#include "ui/tutorials/TutorialManager.h"

namespace {

// Presses the button from code and lets 0.6 seconds pass, so that callers can go on with what it
// opened.
void Open(Stage& stage, const std::string& button) {
  stage.Find<Button>(button).Click();  // on a wide screen a finger would have to scroll first
  stage.Wait(0.6f);
}

/// In the dialog that is open.
void Teach(Stage& stage, const char* lesson) {
  auto& tutorials = TutorialManager::instance();
  // The flag is cleared first, so that a lesson which was already given can be given again. The
  // lesson must exist in the config, since the result is dereferenced.
  tutorials.SetTutorialFlag(*tutorials.GetTutorialConfig(lesson), false);
  tutorials.TryActivateTutorial(lesson);
  stage.Wait(0.5f);
}

// --- trophies

void Count(const std::string& statistic, int game, int week, int day) {
  using enum StatisticContext;
  // The list takes its type from the first entry; the bare braces after it work only while
  // std::pair is spelled out there. Each number replaces the count of its context and none is
  // derived from another, so callers keep the day no higher than the week and the week no higher
  // than the game, as in 820, 140, 30.
  for (const auto& [context, value] : {std::pair(Game, game), {Week, week}, {Day, day}})
    StatisticManager::instance().SetStatisticValue(statistic, value, context, /*saveUser=*/false,
                                                   /*triggerEvent=*/false);
}

/// Without a toast.
void MakeReady(const std::string& name) {
  // Sets the flag on the trophy itself, whatever the statistics say. The trophy must be among the
  // active ones.
  const auto& trophies = TrophyManager::instance();
  trophies.GetActiveTrophy(trophies.GetTrophyCategory(name), name)->readyForClaim = true;
}

void OpenTrophies(Stage& stage, const std::string& tab) {
  // The day would keep the trophies that it began with, and those of the league are others.
  TrophyManager::instance().GetActiveTrophiesByCategory()->clear();
  // The home screen is started after the trophies were cleared and before the counts are set, so
  // the counts below apply to the trophies it begins with.
  Progress::GoToStars(20);
  Home::SkipOpening(stage).Wait(1.2f);
  Count("SpellWordCount", 820, 140, 30);
  Count("SpellWordLength_4", 330, 50, 7);
  Count("SpellWordLength_5", 20, 20, 2);
  Count("BonusWordSpelled_AllModes", 12, 12, 4);
  // Stands between the counts on purpose: the four above take part in the skipping, while
  // SpellWordLength_6 is set afterwards and remains as open progress.
  Trophies::SkipEarnedTiers();
  Count("SpellWordLength_6", 5, 5, 1);
  for (const char* name : {"DailyWords", "DailyExtraWords", "SixLetters"}) MakeReady(name);
  // Needs the flag from the loop above. One trophy is then claimed while the other two still wait,
  // so the views can show both states.
  TrophyManager::instance().ClaimTrophyRewards("Daily", "DailyExtraWords");

  Open(stage, "LeftButtons/TrophiesButton");
  // The tab is a cell of the dialog, so it can be looked up only once WaitFor has returned the
  // dialog.
  stage.Tap(*stage.WaitFor<TrophiesDialog>().trophyCategoryCellLayout->GetCell(tab)).Wait(0.5f);
}

// The steps capture nothing and are handed their stage, so no view depends on another having run.
const StageView g_daily("TrophiesDialog", [](Stage& stage) { OpenTrophies(stage, "Daily"); });
const StageView g_weekly("TrophiesDialog_Weekly", [](Stage& stage) { OpenTrophies(stage, "Weekly"); });
const StageView g_lasting("TrophiesDialog_Lasting", [](Stage& stage) { OpenTrophies(stage, "Default"); });
// Does without OpenTrophies, which would go to the stars and tap a tab. This view enters the
// league instead and keeps the tab that the dialog opens with.
const StageView g_leagueTrophies("TrophiesDialog_League", [](Stage& stage) {
  Progress::GoToLeague();
  Home::SkipOpening(stage).Wait(1.2f);
  Count("LeagueLevelsCompleted", 42, 11, 2);
  Open(stage, "LeftButtons/TrophiesButton");
});
const StageView g_firstTrophy("TrophiesDialog_First", [](Stage& stage) {
  OpenTrophies(stage, "Daily");
  Teach(stage, "Trophies");
});

// --- cards

DailyScratchDialog& OpenCard(Stage& stage, int day, const std::vector<std::pair<int, int>>& revealed) {
  Progress::GoToStars(20);
  auto& cards = DailyScratchManager::instance();
  // Loaded first, because the revealed cells below are filed under the name of the active
  // scratcher.
  cards.TryLoadNextScratcher(/*online=*/true);
  // Callers count the days from 1 and the counter starts at 0, so day 7 is stored as 6.
  UserManager::instance().SetCounter(DailyScratchManager::ACTIVE_INDEX_COUNTER, day - 1);
  // Each pair is a cell and the loot in it: {5, 3} reveals loot 3 in cell 5. This happens before
  // the dialog opens, so it finds these cells already scratched.
  for (const auto& [cell, loot] : revealed)
    cards.SetRevealedLoot(cards.GetActiveDailyScratcherName(), cell, loot);
  Open(Home::SkipOpening(stage), "ScratchButton");
  return stage.WaitFor<DailyScratchDialog>();
}

const StageView g_card("DailyScratchDialog", [](Stage& stage) {
  OpenCard(stage, 2, {{1, 1}, {5, 3}, {6, 1}, {8, 2}});
});
const StageView g_firstCard("DailyScratchDialog_First", [](Stage& stage) {
  OpenCard(stage, 1, {});
  Teach(stage, "DailyScratch");
});
const StageView g_lastCard("DailyScratchDialog_LastDay", [](Stage& stage) {
  OpenCard(stage, 7, {{1, 1}, {6, 4}, {7, 3}, {12, 2}});
});
const StageView g_lockedCard("DailyScratchDialog_Locked", [](Stage& stage) {
  // Day 3 is the active card, so tab 4 turns the dialog to a different one.
  OpenCard(stage, 3, {}).OnTabButtonClick(4);
  stage.Wait(0.4f);
});
const StageView g_wonCard("DailyScratchDialog_Won", [](Stage& stage) {
  // Loots 1, 2 and 3 each lie open twice: 1 in cells 1 and 7, 2 in cells 2 and 9, 3 in cells 3 and
  // 4. Whichever of them cell 5 turns up, the tap makes three alike.
  auto& dialog = OpenCard(stage, 3, {{1, 1}, {2, 2}, {3, 3}, {4, 3}, {7, 1}, {9, 2}});
  stage.Tap(*dialog.GetCell("5")).Wait(1);
});

// --- the inbox

void OpenInbox(Stage& stage) {
  // The inbox button is on this panel, so the panel has to be open before the button is looked
  // for.
  Home::Open<MoreHomeScreenPanel>(Home::SkipOpening(stage));
  Open(stage, "InboxButton");
}

const StageView g_emptyInbox("InboxDialog_Empty", OpenInbox);
const StageView g_inbox("InboxDialog", [](Stage& stage) {
  auto& inbox = InboxManager::instance();
  const auto trophy = TrophyManager::instance().GetTrophyConfig("DailyAll");
  // With no name or description of its own, an item gets its texts by its tags. The trophy further
  // down brings both along.
  inbox.AddInboxItem(ReadReward(R"(ItemReward "name": "HintChooseSlot", "count": 2)"), "", "",
                     {"AdminGrant", "GrantToEvent"});
  Post::Send(40, {"PeriodicBlitzReward"});
  inbox.AddInboxItem(trophy->GetRewards(1).at(0), trophy->LocalizeName(1), trophy->LocalizeDescription(1),
                     {"trophy"});
  inbox.AddInboxItem(ReadReward(R"(ResourceReward "resourceName": "CharacterClover", "amount": 4)"), "", "",
                     {"EventReward"});
  Post::Send(1200, {"OfferWallCreditReward"});
  OpenInbox(stage);
});

// --- the calendar

void OpenCalendar(Stage& stage) {
  auto& calendar = StartByHand<DailyRewardManager>(stage);
  auto& user = UserManager::instance();
  // The counter holds the last claimed day, counted from 0. With the timer exactly one period
  // back, the next day is due at once, so the dialog opens with a reward to claim.
  user.SetCounter(DailyRewardManager::REWARD_KEY, 1);
  user.SetTimer(DailyRewardManager::REWARD_KEY, ServerTime() - calendar.GetConfig()->period);
  Home::Open<MoreHomeScreenPanel>(Home::SkipOpening(stage));
  Open(stage, "DailyRewardsButton");
}

const StageView g_calendar("DailyRewardsDialog", OpenCalendar);
const StageView g_claimedCalendar("DailyRewardsDialog_Claimed", [](Stage& stage) {
  OpenCalendar(stage);
  // Works because OpenCalendar has made a day due; the view then shows the dialog after that
  // claim.
  stage.Tap("ClaimButton").Wait(1);
});

}  // namespace
