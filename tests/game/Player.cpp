/*
 * Plays the game through its screens as a person would: m_finger taps, swipes and waits, m_mind
 * decides which words come to mind, and m_diary records what each activity brought. The methods
 * for modes and rewards mostly find their own way from the home screen, through TurnTo and GoHome,
 * and return early when their feature is closed. Crossword play in the story, timed runs and
 * events goes through SolveGrid, while the daily challenge and blitz have loops of their own.
 * Arrive must come before LeaveForTheDay, which measures the day from the arrival.
 */
#include "game/Player.h"

#include "content/texts/Localization.h"
#include "content/texts/LocalizationManager.h"
#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/grid/CrossSlotPanel.h"
#include "crossword/level/CrossLevelManager.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/screen/Crossword.h"
#include "economy/Economy.h"
#include "economy/items/ItemManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "foundation/time/TimeHelper.h"
#include "modes/blitz/leaderboard/BlitzLeaderboardManager.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "modes/daily/DailyChallengeManager.h"
#include "modes/daily/level/DailyChallengeLevelScreen.h"
#include "modes/events/Events.h"
#include "modes/events/UserEventManager.h"
#include "modes/events/leaderboard/EventLeaderboardManager.h"
#include "modes/events/rage/UserEventRageModeLevelModel.h"
#include "modes/events/screen/EventCrossLevelScreen.h"
#include "modes/timed/TimedCrossLevelScreen.h"
#include "plate/level/LevelSettingButtonCell.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/mechanics/ItemButtonCell.h"
#include "rewards/inbox/InboxDialog.h"
#include "rewards/inbox/InboxManager.h"
#include "rewards/scratch/DailyScratchDialog.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "rewards/trophies/TrophiesDialog.h"
#include "rewards/trophies/TrophyCategoryCell.h"
#include "rewards/trophies/TrophyManager.h"
#include "save/leaderboards/LeaderboardModel.h"
#include "services/ads/Ads.h"
#include "shop/Shop.h"
#include "shop/core/ShopItemConfig.h"
#include "shop/views/ShopItemCell.h"
#include "ui/features/FeatureLockHelper.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/narrator/NarratorConfirmDialog.h"
#include "ui/root/Cover.h"
#include "ui/root/ViewManager.h"

namespace {

using enum LevelScreenState;

constexpr char STORY[] = "story", LEAGUE[] = "league", BLITZ[] = "blitz", TIMED_RUN[] = "timed runs",
               EVENT[] = "events";

constexpr int HINTS_KEPT_FOR_THE_STORY = 4;
constexpr int DAILY_TRIES = 3;  // so many lost levels end the day

ViewManager& Views() {
  return ViewManager::instance();
}

template <class Screen>
Screen* Showing() {
  return dynamic_cast<Screen*>(Views().activeScreen());
}

// A lock that is merely ready to open counts as open too, because the way into a mode can go
// through its lock.
bool IsLockOpen(const char* name) {
  const auto lock = FeatureLockHelper::GetFeatureLockConfigByName(name);
  return FeatureLockHelper::IsUnlocked(lock) || FeatureLockHelper::IsReadyToUnlock(lock);
}

// The first unused word stands for the whole plate: if it can be swiped, the plate is taken to be
// free. The check for emptiness must stay ahead of front().
bool IsPlateFree(const BasePlateEntry& plate) {
  return !Views().activeDialog() && !plate.unusedWords().empty() &&
         Finger::CanSwipe(plate.unusedWords().front());
}

bool IsTimeUp(const BaseCrossLevelScreen& screen) {
  // For a screen that is not a timed run the cast gives null, so its time is never up.
  const auto* run = dynamic_cast<const TimedCrossLevelScreen*>(&screen);
  return run && run->clock().secondsRemaining() <= 0;
}

bool IsReadyForAWord(const BaseCrossLevelScreen* screen) {
  // Accepts a null screen, for which both the cast and the answer come to nothing. In a timed run
  // the clock must be running as well, so no word is swiped before the time counts.
  const auto* run = dynamic_cast<const TimedCrossLevelScreen*>(screen);
  return screen && screen->state() == Playing && !screen->isTransitioningLevel() && !screen->IsBusy() &&
         IsPlateFree(screen->plateEntry()) && (!run || run->clock().isTiming());
}

/// The back key asks much the same about the whole game.
bool AgreesToLeaveLevel(SceneObject& object) {
  if (object.name != "AcceptButton") return false;
  const auto* question = object.GetComponentInAncestors<NarratorConfirmDialog>();
  // The question is told apart by its text in the current language, as the button and the dialog
  // are the same for both.
  return question && question->messageText->GetText() !=
                         LocalizationManager::instance().GetText("ConfirmMessage_ExitGame");
}

/// An item that waits for its target is lifted out of the dark, and a tap puts it back.
bool CancelsWaitingItem(SceneObject& object) {
  const auto* layer = object.GetComponent<Layer>();
  return object.GetComponent<ItemButtonCell>() && layer && layer->overrides;
}

std::vector<ShopItemCell*> Shelves() {
  // Needs the home screen to be active; the callers turn to the shop's tab first.
  return HomeScreen::GetActive()->Owner().GetComponentsInChildren<ShopItemCell>();
}

}  // namespace

Player::Player(Stage& stage, int seed) : m_stage(stage), m_finger(stage), m_mind(seed) {
  // The game's own random numbers get the same seed as the mind, so that one seed fixes both the
  // player's choices and the game's.
  Random::Seed(seed);
}

bool Player::IsOpen(Feature feature) {
  switch (feature) {
    case Feature::Trophies:
      return TrophyManager::instance().IsEnabled();
    case Feature::Cards:
      return DailyScratchManager::instance().IsReady();
    case Feature::DailyChallenge:
      return IsLockOpen("DailyChallenge");
    case Feature::Blitz:
      return IsLockOpen("BlitzMode");
    case Feature::Friends:
      return IsLockOpen("Characters");
    case Feature::Events:
      return IsLockOpen("EventMode");
    case Feature::League:
      // There is no lock to ask here: the league opens when the story's progression is at its end,
      // and PlayStory switches its books on the same answer.
      return ProgressionManager::instance().ProgressionMaxed();
  }
  return false;
}

void Player::NoteNewFeatures() {
  using enum Feature;
  const std::pair<Feature, const char*> features[] = {
      {Trophies, "trophies"}, {Cards, "cards"},   {DailyChallenge, "daily"}, {Blitz, "blitz"},
      {Friends, "friends"},   {Events, "events"}, {League, "league"}};
  // The first sighting is kept. A feature seen open after 12 story levels stays at 12, however
  // many levels follow.
  for (const auto& [feature, name] : features)
    if (IsOpen(feature) && !m_diary.openedAt.contains(name)) m_diary.openedAt[name] = m_diary.storyLevels;
}

// --- coming and going

void Player::Arrive() {
  // Taken before the start, so that the time spent in the game counts towards the day.
  m_arrival = Clock::UtcNow();
  m_stage.Start();
  m_finger.Rest(1);
  m_diary.Book("welcome");
}

void Player::LeaveForTheDay() {
  m_diary.worthByDay.push_back(Diary::InHand().Worth());
  m_stage.Quit();
  // Skips what is left of 24 hours since the arrival. Someone who came at 9:00 and leaves at 9:40
  // skips 84,000 seconds, and comes back at 9:00 the next day.
  SkipSeconds(m_arrival.AddDays(1).ToUnixTime() - Clock::UtcNow().ToUnixTime());
}

/// Where a dialog leads only on to the next level, they go there and leave at once.
void Player::GoHome() {
  const auto quit = Signpost::ToCell<LevelSettingButtonCell>(LevelSettingsPanel::BUTTON_NAME_MENU);
  m_finger.Follow({"HomeButton", "NextButton", "SkipAdButton", Signpost(AgreesToLeaveLevel), "PauseButton",
                   quit, "MenuButton", Signpost(CancelsWaitingItem)},
                  "the home screen", HomeScreen::GetActive);
  // The home screen can be active while a dialog or a cover still lies over it, and a tap on a tab
  // would then miss.
  m_finger.WaitFor("a home screen without dialogs",
                   [] { return !Views().activeDialog() && !IsGameCovered(); });
}

void Player::TurnTo(const std::string& tab) {
  GoHome();
  m_finger.Tap(tab);
  // The home screen is looked up anew at each check, and a page that still slides is not yet there
  // to be tapped.
  m_finger.WaitFor("the page of " + tab, [] {
    const HomeScreen* home = HomeScreen::GetActive();
    return home && !home->homeScreenPanelGroup->isAnimating();
  });
}

std::vector<Signpost> Player::WayInto(const std::string& card) {
  // Covers both states that IsLockOpen accepts: a mode that can be played, and one whose lock
  // still has to be tapped.
  return {card + "/PlayButton", card + "/Lock"};
}

/// A comic hides its buttons, and ends in a level.
void Player::TurnToMainPage() {
  TurnTo("HomeTab");
  // Without a comic the page is already as it should be. With one, the way out ends in a
  // crossword, hence the second trip home.
  if (Signpost("ComicTapArea").FindUsable().empty()) return;
  m_finger.Follow({"ComicTapArea"}, "the end of the comic", Showing<CoreCrossLevelScreen>);
  GoHome();
}

template <class Dialog>
Dialog& Player::Open(const Signpost& button) {
  m_finger.Follow({button}, NameOf<Dialog>(), [] { return Views().IsActiveDialog<Dialog>(); });
  m_finger.Rest(1);  // Quill may have something to say
  m_finger.WaitFor(NameOf<Dialog>(), [] { return Views().IsActiveDialog<Dialog>(); });
  // The wait just above has seen this dialog active, which is what the cast rests on.
  return static_cast<Dialog&>(*Views().activeDialog());
}

// --- crosswords

void Player::PlayStory(int levels) {
  for (int played = 0; played < levels; ++played) {
    // Asked again for each level, because the story may come to its end halfway through the loop,
    // and the rest is then league play.
    const bool isLeague = IsOpen(Feature::League);
    const char* mode = isLeague ? LEAGUE : STORY;
    // Later rounds go on from the won level by its own buttons.
    if (played == 0) GoHome();
    m_finger.Follow({"NextButton", "SkipAdButton", "HomeButton", "ComicTapArea", "Play", "League", "HomeTab"},
                    "the next level", [] { return IsReadyForAWord(Showing<BaseCrossLevelScreen>()); });
    SolveGrid(mode);
    m_diary.Book(isLeague ? LEAGUE : "chests");
    if (isLeague) {
      ++m_diary.leagueLevels;
      continue;
    }
    ++m_diary.storyLevels;
    const CrosswordPlay& play = Crossword::Screen().play();
    // Adds at most 1 for a level, however many unfamiliar words it holds: three of them still make
    // one rare level.
    m_diary.rareLevels += std::ranges::any_of(play.foundWords(),
                                              [](const auto& word) { return !Mind::IsFamiliar(word->word); });
    m_diary.gridWords += int(play.spelledWords().size());
    m_diary.extraWords += int(play.extraWords().size());
    NoteNewFeatures();
  }
}

/// Until the one on the screen is won or lost, or the time is up.
void Player::SolveGrid(const std::string& mode) {
  const Ref<BaseCrossLevelScreen> screen = Crossword::Screen();
  // The level is remembered as it was at the start, so a win that has already brought in the next
  // one is noticed too. The null check comes first, since the screen may be gone by then.
  const auto isOver = [&, level = screen->levelConfig()] {
    return !screen || screen->levelConfig() != level || screen->state() != Playing || IsTimeUp(*screen);
  };
  m_mind.ForgetLevel();
  while (true) {
    m_finger.WaitFor("the plate", [&] { return isOver() || IsReadyForAWord(screen.get()); });
    // The wait ends for either reason, so this has to be asked before the plate is touched.
    if (isOver()) return;
    m_finger.TapWhileUsable("NarratorRemark");  // once read
    // Emptying the jar covers the plate, so the loop goes back to wait for it instead of swiping.
    if (mode == STORY && CrossLevelManager::instance().CanClaimExtraWordsRewards()) {
      EmptyJar();
      continue;
    }

    const std::string word = m_mind.GuessCrossword(*screen, /*withCare=*/mode == EVENT);
    if (word.empty()) {
      // Read before the hint is taken, since the hint may fill in letters and change which word is
      // next.
      const std::string rareWord = Crossword::NextWord();
      // Being stuck is counted when no hint could be had, and in the story alone.
      if (!TryTakeCrosswordHint(*screen, mode) && mode == STORY) ++m_diary.timesStuck;
      m_mind.WorkOut(rareWord);  // without a hint, by trying all there is
      continue;
    }
    // In the other modes nothing hangs on the clock, so thinking time is spent only here.
    if (mode == TIMED_RUN) m_finger.Rest(m_mind.SecondsToFind(word, /*isLastOne=*/false));
    m_finger.Swipe(word);
  }
}

void Player::EmptyJar() {
  // Done when there is nothing left to claim, not when the dialog opens or closes.
  m_finger.Follow({"CrossExtraWordDialog/CollectButton", "Jar"}, "the extra words' reward",
                  [] { return !CrossLevelManager::instance().CanClaimExtraWordsRewards(); });
  m_diary.Book("extra words");
}

/// What they own goes first.
bool Player::TryTakeCrosswordHint(BaseCrossLevelScreen& screen, const std::string& mode) {
  const auto owns =
      [](const char* item) {  // and the bar lets them: it keeps a great helper from a small task
        return ItemManager::instance().HasItem(item) &&
               !Signpost::ToCell<ItemButtonCell>(item).FindUsable().empty();
      };
  if (owns("HintAllWords")) {
    // This hint concerns the whole grid, so the mind is given all its words and not just the next
    // one.
    for (const auto& word : screen.slotPanel->allCrossWords()) m_mind.WorkOut(word->word);
    return TryTakeHint("HintAllWords", mode);
  }
  // The choice of a slot is used up when owned but not bought; the plain hint is the one that may
  // be paid for.
  return TryTakeHint(owns("HintChooseSlot") ? "HintChooseSlot" : "Hint", mode);
}

bool Player::TryTakeHint(const std::string& itemName, const std::string& mode) {
  const bool isOwned = ItemManager::instance().HasItem(itemName);
  // Outside the story and the league, the price of four plain hints must remain. If a plain hint
  // costs 10 and the item 30, the player needs 70 in those modes, but 30 in the story. An owned
  // item skips this check.
  const int kept = mode == STORY || mode == LEAGUE ? 0 : HINTS_KEPT_FOR_THE_STORY * Diary::PriceOf("Hint");
  if (!isOwned && AmountOf("Premium") < Diary::PriceOf(itemName) + kept) return false;

  // Booked before the tap and again after it, so that the hint's cost does not mix with what the
  // play has brought.
  m_diary.Book(mode);
  // Must be read before the tap, as the wait below recognises the hint by a change in this sum.
  const int before = Diary::InHand().Worth();
  m_finger.Tap(Signpost::ToCell<ItemButtonCell>(itemName));
  if (itemName == "HintChooseSlot") {
    const CrossSlotPanel& panel = *Crossword::Screen().slotPanel;
    const auto cells = panel.GetCells(*panel.grid().GetWord(Crossword::NextWord()));
    // Picks the first blank cell of the next word. That word must still have one, since the result
    // of the search is dereferenced unchecked.
    const CrossSlotCell& cell = **std::ranges::find_if(cells, &CrossSlotCell::IsBlank);
    m_finger.Tap(*cell.button);
    m_finger.Tap(*cell.confirmButton);
  }
  // One that wins the level may bring in the same moment what it has cost.
  m_finger.WaitFor("the hint", [&] {
    return Diary::InHand().Worth() != before ||
           World::Find<LevelScreenCore>()->state() == LevelScreenState::Won;
  });
  m_diary.Book("hints: " + mode);
  ++m_diary.hintsUsed;
  m_diary.hintsBought += !isOwned;
  return true;
}

// --- the modes

template <class Screen>
Screen& Player::EnterMode(const std::string& card) {
  TurnTo("ModesTab");
  // Ends when the screen is of the wanted type, so the dereference below finds one.
  m_finger.Follow(WayInto(card), NameOf<Screen>(), Showing<Screen>);
  return *Showing<Screen>();
}

template <class Manager>
void Player::LookAtBoard(const std::string& card) {
  Manager& boards = Manager::instance();
  TurnTo("ModesTab");
  // Asked after the turn to the tab, so the player ends up on that page even when there is no
  // board to open.
  if (!boards.IsEnabledAndUnlocked()) return;
  m_finger.Follow({card + "/Open"}, "the board", [] { return Views().activeDialog(); });
  m_finger.Rest(3);
  // A row without points is not a place worth noting. A later look overwrites the earlier place on
  // the same board.
  if (const auto row = boards.GetPeriodicCurrentUserLeaderboardEntry(); row && row->score > 0)
    m_diary.places[boards.GetCurrentLeaderboardName()] = row->position;
}

void Player::PlayDailyChallenge() {
  // Looks at the date each time it is called, so a win during the loop is seen at once.
  const auto isDone = [] {
    return DailyChallengeManager::instance().HasCompletedDay(TimeHelper::GetStudioDateTime());
  };
  if (!IsOpen(Feature::DailyChallenge) || isDone()) return;

  // A try lasts from entering the mode until a lost level or the finished day. Two losses and then
  // a full run give 2 lost levels and one day won; three losses end the attempts.
  for (int tries = 0; tries < DAILY_TRIES && !isDone(); ++tries) {
    EnterMode<DailyChallengeLevelScreen>("DailyChallengeFeatureMenuCell");
    while (!isDone() && PlayDailyLevel()) ++m_diary.dailyLevelsWon;
    m_diary.dailyLevelsLost += !isDone();
  }
  ++m_diary.dailyDaysTried;
  m_diary.dailyDaysWon += isDone();
  m_diary.Book("daily challenge");
}

/// The one on the screen, or the one after a win. True when it is won.
bool Player::PlayDailyLevel() {
  // Needs the daily screen to be showing. The Ref lets the loop notice when a lost level takes the
  // screen away.
  const Ref<DailyChallengeLevelScreen> screen = *Showing<DailyChallengeLevelScreen>();
  const auto isReady = [&] { return screen->state() == Playing && IsPlateFree(screen->plateEntry()); };
  m_finger.Follow({"NextButton", "SkipAdButton"}, "a daily level", isReady);

  m_mind.ForgetLevel();
  while (screen && screen->state() == Playing) {
    const std::string word = m_mind.ThinkOfGoodWord(screen->plateEntry());
    if (word.empty())
      for (const std::string& any : screen->plateEntry().unusedWords()) m_mind.WorkOut(any);
    m_finger.Swipe(word);
    // The null check has to come first, because isReady reads through the screen.
    m_finger.WaitFor("the next move", [&] { return !screen || screen->state() == Won || isReady(); });
  }
  // A screen that has gone means the level was lost, and the caller's loop stops on this.
  if (!screen) return false;
  // The caller asks next whether the day is complete, and would get an old answer while the level
  // is still saved as unfinished.
  m_finger.WaitFor("the win to be booked", [] { return !DailyChallengeManager::instance().GetSavedLevel(); });
  return true;
}

void Player::PlayBlitz() {
  if (!IsOpen(Feature::Blitz)) return;
  auto& screen = EnterMode<BlitzLevelScreen>("BlitzFeatureMenuCell");
  const BasePlateEntry& plate = screen.plateEntry();
  // A swiped word takes a while to resolve, and the list of unused words is not read until that is
  // over.
  const auto isReady = [&] {
    return screen.state() == Playing && !screen.IsResolvingWordSpelled() && IsPlateFree(plate);
  };

  m_mind.ForgetLevel();
  while (true) {
    // The state Won is the one way out of this loop, whatever the number of words found.
    m_finger.WaitFor("the plate", [&] { return screen.state() == Won || isReady(); });
    if (screen.state() == Won) break;

    const std::string word = m_mind.ThinkOfAnyWord(plate);
    if (!word.empty()) {
      // The last word left on the plate is passed on as such, since the mind may need another time
      // for it.
      m_finger.Rest(m_mind.SecondsToFind(word, /*isLastOne=*/plate.unusedWords().size() == 1));
      m_finger.Swipe(word);
    } else if (const std::string rareWord = plate.unusedWords().front();
               screen.remainingTime() > 10 && TryTakeHint("Hint", BLITZ)) {
      // Reached when no word came to mind, more than 10 seconds remained and the hint could be
      // had. The word was read from the plate before the hint.
      m_mind.WorkOut(rareWord);
    } else {
      // Too late or too dear for a hint, so the player sits out the clock: with 7 seconds left
      // they rest for 8, to be past the end.
      m_finger.Rest(screen.remainingTime() + 1);
    }
  }
  // The index of the plate at the end tells how far this game got.
  m_diary.blitzLevels.push_back(screen.plateEntry().index());
  m_diary.Book(BLITZ);
  LookAtBoard<BlitzLeaderboardManager>("BlitzFeatureMenuCell");
}

void Player::PlayTimedRuns() {
  if (!IsOpen(Feature::Friends)) return;
  TurnTo("FriendsTab");
  // IsOpen also accepts a lock that is only ready to open, so here it is tapped until it really is
  // unlocked.
  m_finger.Follow({"CharacterHomeScreenPanel/Lock"}, "the friends", [] {
    return FeatureLockHelper::IsUnlocked(FeatureLockHelper::GetFeatureLockConfigByName("Characters"));
  });
  m_finger.Rest(2);
  m_finger.WaitFor("Quill's gift of the first materials", [] { return !Views().activeDialog(); });
  m_finger.Rest(1);
  m_finger.TapWhileUsable("CraftButton");

  // Counts on a run using up a token; otherwise the loop would not end.
  while (AmountOf("TimedCrossToken") > 0) {
    m_finger.Follow({"PlayAgainButton", "TimedRunButton"}, "a timed run",
                    [] { return IsReadyForAWord(Showing<TimedCrossLevelScreen>()); });
    const auto& run = *Showing<TimedCrossLevelScreen>();
    // One run holds several grids. SolveGrid returns after a solved grid or when the time is up,
    // and the wait below allows for both.
    while (!IsTimeUp(run)) {
      SolveGrid(TIMED_RUN);
      m_finger.WaitFor("the next grid", [&] { return IsTimeUp(run) || IsReadyForAWord(&run); });
    }
    // Read while the run's screen is still showing, before the next round leaves it.
    m_diary.timedRunGems.push_back(run.CalculateResourceEarned());
    m_finger.Rest(1);
    m_diary.Book(TIMED_RUN);
  }
}

void Player::PlayEvent(int levels) {
  if (!IsOpen(Feature::Events) || !UserEventManager::instance().HasActivatedEvent()) return;
  const auto& screen = EnterMode<EventCrossLevelScreen>("UserEventFeatureMenuCell");

  int level = 0;
  // The count is checked in the middle, after the wait, so that the level reached by the last win
  // is still noted. With levels = 5, five grids are solved, and the sixth round reads the level
  // and stops. After a loss, the last level that could be played stands, or 0 if there was none.
  for (int played = 0;; ++played) {
    m_finger.WaitFor("the event's level", [&] { return screen.state() == Lost || IsReadyForAWord(&screen); });
    if (screen.state() == Lost) break;
    level = Events::Run()->currentLevel;
    if (played == levels) break;
    SolveGrid(EVENT);
  }
  m_diary.eventLevels.push_back(level);
  LookAtBoard<EventLeaderboardManager>("UserEventFeatureMenuCell");
  m_diary.Book(EVENT);
}

// --- rewards

void Player::ScratchCard() {
  const auto& cards = DailyScratchManager::instance();
  if (!IsOpen(Feature::Cards)) return;
  TurnToMainPage();
  // The name is fetched once, so all later questions concern the same card.
  const std::string card = cards.GetActiveDailyScratcherName();
  if (!cards.CanClaim(card) || Signpost("ScratchButton").FindUsable().empty()) return;

  // Asks before each tap whether the card can still be claimed, so cells left over after the claim
  // are not touched.
  for (const auto& cell : Open<DailyScratchDialog>("ScratchButton").GetCells())
    if (cards.CanClaim(card)) m_finger.Tap(*cell);
  m_diary.Book("cards");
}

void Player::CollectTrophies() {
  if (!IsOpen(Feature::Trophies)) return;
  for (const char* category : {"Daily", "Weekly", "Default"}) {
    const auto isCollected = [&] {
      return TrophyManager::instance().GetReadyToClaimTrophiesCount(category) == 0;
    };
    if (isCollected()) continue;
    // The dialog stays open from one category to the next, so the trip to the main page is made
    // when it is not already there.
    if (!Views().IsActiveDialog<TrophiesDialog>()) {
      TurnToMainPage();
      Open<TrophiesDialog>("TrophiesButton");
    }
    m_finger.Tap(Signpost::ToCell<TrophyCategoryCell>(category));
    m_finger.Follow({"TrophiesDialog/CollectButton"}, "the trophies", isCollected);
  }
  m_diary.Book("trophies");
}

void Player::CollectGifts() {
  TurnTo("ShopTab");
  std::vector<Ref<Button>> gifts;
  // The gifts are gathered before the first tap, because claiming one may change the shelves. A
  // button that has gone or cannot be used by its turn is passed over.
  for (const ShopItemCell* cell : Shelves())
    if (cell->shopItemConfig()->category == "Gifts") gifts.push_back(cell->buyButton);
  for (const Ref<Button>& gift : gifts)
    if (gift && !Signpost(*gift).FindUsable().empty()) m_finger.Tap(*gift);
  m_diary.Book("gifts");
}

void Player::EmptyInbox() {
  // Also asked before the trip, so that an inbox with nothing to claim is left alone.
  const auto isEmpty = [] { return !InboxManager::instance().HasUnclaimedInboxItems(); };
  if (isEmpty()) return;
  TurnTo("MoreTab");
  Open<InboxDialog>("InboxButton");
  m_finger.Follow({"InboxDialog/ClaimButton"}, "an empty inbox", isEmpty);
  m_diary.Book("inbox");
}

// --- what they are told to do

void Player::Buy(const std::string& shopItemName) {
  TurnTo("ShopTab");
  const auto cells = Shelves();
  const auto cell = std::ranges::find(cells, shopItemName, &ShopItemCell::GetId);
  // An unknown name stops the run here, before the iterator is dereferenced.
  if (cell == cells.end()) throw StageError("the shop has no " + shopItemName);

  const bool costsMoney = (*cell)->shopItemConfig()->purchaseType == ShopItemPurchaseType::IAP;
  // Read before the tap, for the purchase is recognised by a change in Premium, up or down. An
  // item that leaves Premium as it was would not end the wait.
  const int before = AmountOf("Premium");
  m_finger.Tap(*(*cell)->buyButton);
  // Real money needs a payment on the stage before the shop can go on; other items go straight to
  // the question.
  if (costsMoney) Shop::Pay(m_stage);
  m_finger.Follow({"AcceptButton"}, shopItemName, [&] { return AmountOf("Premium") != before; });
  m_diary.Book("shop");
}

void Player::WatchVideo() {
  TurnToMainPage();
  m_finger.Tap("VideoButton");
  m_finger.Tap("AcceptButton");
  // Both taps must come first: they ask for the video that is watched here.
  Ads::WatchVideo(m_stage);
  m_finger.Rest(1);
  m_diary.Book("videos");
}

void Player::ChooseLanguage(const std::string& language) {
  TurnTo("MoreTab");
  // Done when the game's language has changed, so a dialog that merely closes is not enough.
  m_finger.Follow({"ConfirmDialog/AcceptButton", "LanguageSelectDialog/" + language, "LanguageButton"},
                  language, [&] { return Localization::language() == language; });
}
