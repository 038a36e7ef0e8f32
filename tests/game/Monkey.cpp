/*
 * Drives the game with random actions drawn from a weighted table. Each turn of Act notes one
 * action, performs it, launches the game again if that made it quit, and lets the books compare
 * what the player owns. A thumb on the screen, a lost network and an upset backend outlast the
 * action that began them, until a later action or LetGo ends them. The shopper, the viewer and the
 * studio roll the monkey's own dice, so that one seed governs them all.
 */
#include "game/Monkey.h"

#include <algorithm>

#include "crossword/core/CoreCrossLevelScreen.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/Crossword.h"
#include "economy/Economy.h"
#include "engine/core/Clock.h"
#include "engine/widgets/TextInput.h"
#include "foundation/startup/GameManager.h"
#include "modes/blitz/screen/BlitzLevelScreen.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/PlateTilePanel.h"
#include "platform/LocalAdMediation.h"
#include "platform/LocalStore.h"
#include "save/SessionFixture.h"
#include "stage/Sleep.h"
#include "stage/Touchable.h"

namespace {

constexpr int THUMB = 2;  // the pointer; 0 and 1 are those that tap
// Counts lines, not actions: the details that an action notes take up room as well.
constexpr size_t ACTIONS_REMEMBERED = 60;
constexpr float SILENCE_NOTICED = 12;  // seconds

// Anything but null has an entry, a config and at least one tile, which the callers use without
// asking again.
const PlateTilePanel* FindPlate() {
  const auto* plate = World::Find<PlateTilePanel>();
  const bool hasTiles = plate && plate->plateEntry() && !plate->allTiles().empty();
  return hasTiles && plate->plateEntry()->plateConfig() ? plate : nullptr;
}

}  // namespace

// The helpers' callbacks hold this monkey's address, so it must stay where it was built. They use
// only the dice and the notes, which are declared before the helpers and so exist first.
Monkey::Monkey(Stage& stage, int seed)
    : m_stage(stage),
      m_finger(stage),
      m_dice(seed),
      m_shopper([this](int sides) { return Roll(sides); },
                [this](std::string line) {
                  // Fails the test without stopping it, so the line still gets into the notes.
                  if (line.starts_with("wrong")) ADD_FAILURE() << line;
                  Note("  " + std::move(line));
                }),
      m_viewer([this](int sides) { return Roll(sides); }),
      m_studio(
          stage, [this](int sides) { return Roll(sides); },
          [this](std::string line) { Note("  " + std::move(line)); }) {}

void Monkey::Act() {
  static constexpr struct {
    const char* name;
    int weight;
    void (Monkey::*perform)();
    bool needsPlate = false;
  } ACTIONS[] = {{"taps a control", 200, &Monkey::TapControl},
                 {"explores", 250, &Monkey::Explore},
                 {"taps twice", 60, &Monkey::TapTwice},
                 {"taps with two fingers", 40, &Monkey::TapWithTwoFingers},
                 {"taps within one slow frame", 30, &Monkey::TapWithinOneFrame},
                 {"holds something meanwhile", 40, &Monkey::HoldMeanwhile},
                 {"moves its thumb", 20, &Monkey::MoveThumb},
                 {"taps anywhere", 60, &Monkey::TapAnywhere},
                 {"drags", 60, &Monkey::Drag},
                 {"types", 10, &Monkey::Type},
                 {"goes back", 25, &Monkey::GoBack},
                 {"swipes words", 160, &Monkey::SwipeWords, true},
                 {"scribbles", 80, &Monkey::Scribble, true},
                 {"plays to win", 50, &Monkey::PlayToWin, true},
                 {"plays to lose", 40, &Monkey::PlayToLose, true},
                 {"waits", 80, &Monkey::Wait},
                 {"dozes", 8, &Monkey::Doze},
                 {"pauses", 10, &Monkey::Pause},
                 {"sleeps", 10, &Monkey::Sleep},
                 {"resizes the window", 6, &Monkey::Resize},
                 {"moves the clock", 10, &Monkey::MoveClock},
                 {"loses the network", 6, &Monkey::LoseNetwork},
                 {"upsets the backend", 6, &Monkey::UpsetBackend},
                 {"upsets the store", 6, &Monkey::UpsetStore},
                 {"upsets the ads", 6, &Monkey::UpsetAds},
                 {"sees an ad", 8, &Monkey::SeeAd},
                 {"buys gems", 8, &Monkey::BuyGems},
                 {"signs in", 3, &Monkey::SignIn},
                 {"hears from the studio", 8, &Monkey::HearFromStudio},
                 {"meets new rules", 3, &Monkey::MeetNewRules},
                 {"kills the game", 4, &Monkey::KillAndLaunch},
                 {"closes the game", 3, &Monkey::CloseAndLaunch}};
  // Without a plate, the actions that need one weigh nothing and cannot be chosen, which is why
  // they may use FindPlate unchecked.
  const auto weightOf = [hasPlate = FindPlate() != nullptr](const auto& action) {
    return hasPlate || !action.needsPlate ? action.weight : 0;
  };
  int total = 0;
  for (const auto& action : ACTIONS) total += weightOf(action);
  // Walks down the table, taking off each weight until the roll falls below zero: 210 less 200 is
  // 10, less 250 is negative, so it explores. The roll is below the total, so the walk ends within
  // the table.
  int roll = Roll(total);
  const auto* chosen = ACTIONS;
  while ((roll -= weightOf(*chosen)) >= 0) ++chosen;

  // Noted before it is performed, so that the action behind a failure is in the list. Its details
  // follow, indented.
  Note(chosen->name);
  // The network's return is noticed only here, between actions, so an outage can last longer than
  // was drawn.
  if (m_networkReturns > 0 && Clock::UnscaledTime() >= m_networkReturns) RestoreNetwork();
  (this->*chosen->perform)();
  LaunchIfItHasQuit();
  m_books.Look();
}

// The services recover before the waiting, so that whatever is still under way can finish with
// their help. Only then is a game that has quit launched again and the books brought up to date.
void Monkey::LetGo() {
  LiftThumb();
  RestoreNetwork();
  LocalStore::instance().Recover();
  LocalAdMediation::instance().mishap = LocalAdMediation::Mishap::None;
  m_finger.Rest(1);  // for what its last tap has begun
  // An answer that was dropped is missed only later, and may still end in an alert and a restart.
  if (std::exchange(m_hasUpsetBackend, false)) m_finger.Rest(SILENCE_NOTICED);
  LaunchIfItHasQuit();
  m_books.Look();  // before the owner plays on: a kill may take only what came since
}

// Waits for the deliveries first, as the audits would otherwise miss what is still on its way.
void Monkey::ExpectDelivery() {
  m_shopper.AwaitDelivery(m_stage);
  m_shopper.Audit();
  m_viewer.Audit();
}

// --- on the screen

void Monkey::TapControl() {
  m_stage.Tap(AnyControl());
  if (Roll(2)) m_stage.Wait(0.35f);
}

/// Taps what it has tapped least, which takes it into the far corners of the game.
void Monkey::Explore() {
  auto touchables = FindTouchables();
  if (touchables.empty()) return TapAnywhere();
  // Of equally tapped ones min takes the first, so the shuffle makes that a matter of chance. A
  // path not seen before counts as 0 taps and goes ahead of those that have been tapped.
  std::ranges::shuffle(touchables, m_dice);
  const Touchable chosen =
      std::ranges::min(touchables, {}, [&](const Touchable& each) { return m_taps[each.object->Path()]; });
  // Counted and noted before the tap, which may take the control away.
  ++m_taps[chosen.object->Path()];
  Note("  " + chosen.object->Path());
  m_stage.Tap(chosen.point);
  m_finger.Rest(0.5f);
}

void Monkey::TapTwice() {
  const Vector2 point = AnyControl();
  // Zero to nine frames at 60 a second. The second tap goes to the same point, whatever is there
  // by then.
  m_stage.Tap(point).Wait(float(Roll(10)) / 60);
  m_stage.Tap(point);
}

void Monkey::TapWithTwoFingers() {
  const Vector2 first = AnyControl(), second = AnyControl();
  // Both fingers go down in one frame and up in the next; they may even be on the same control.
  m_stage.Frame([&] { Input::PointerDown(0, first), Input::PointerDown(1, second); });
  m_stage.Frame([&] { Input::PointerUp(0, first), Input::PointerUp(1, second); });
}

/// The phone hangs for a moment, and then hears of all of it.
void Monkey::TapWithinOneFrame() {
  std::vector<Vector2> points;
  // Two to four taps. After the first, one in three repeats an earlier point.
  for (int count = 2 + Roll(3); count > 0; --count)
    points.push_back(points.empty() || Roll(3) ? AnyControl() : Pick(points));
  // One step of 0.1 to 1.5 seconds gets all the presses and releases at once, in their order.
  World::Step(0.1 * (1 + Roll(15)), [&] {
    Input::BeginFrame();
    for (const Vector2 point : points) Input::PointerDown(0, point), Input::PointerUp(0, point);
  });
}

/// One finger presses, drags or swipes, while something else happens.
void Monkey::HoldMeanwhile() {
  const auto anywhere = [&] {
    // Half the time it looks for a tile; without a plate any control will do.
    const PlateTilePanel* plate = Roll(2) ? FindPlate() : nullptr;
    return plate ? MiddleOf(Pick(plate->allTiles())->Owner()) : AnyControl();
  };
  // The place is chosen while the callback is being made, so before the frame begins.
  const auto hold = [&](auto input) { m_stage.Frame([&, at = anywhere()] { input(0, at); }); };

  hold(Input::PointerDown);
  // Up to four steps between press and release. Half of them move the finger, a quarter let
  // something else happen, and a quarter tap with the second finger.
  for (int steps = Roll(5); steps > 0; --steps) {
    static constexpr void (Monkey::*HAPPENINGS[])() = {&Monkey::GoBack, &Monkey::Resize, &Monkey::Wait};
    if (Roll(2))
      hold(Input::PointerMove);
    else if (Roll(2))
      (this->*Pick(HAPPENINGS))();
    else
      m_stage.Frame([at = AnyControl()] { Input::PointerDown(1, at), Input::PointerUp(1, at); });
  }
  hold(Input::PointerUp);
}

void Monkey::MoveThumb() {
  // Puts the thumb down on one call and lifts it on the next, so that other actions run while it
  // rests there.
  if (m_thumb) return LiftThumb();
  m_thumb = Roll(2) ? AnyControl() : AnyPoint();
  m_stage.Frame([&] { Input::PointerDown(THUMB, *m_thumb); });
}

void Monkey::TapAnywhere() {
  m_stage.Tap(AnyPoint());
}

void Monkey::Drag() {
  const Vector2 from = AnyPoint();
  m_stage.Drag(from, AnyPoint() - from, 0.1f);
}

/// The same into every field, so that it now and then makes an account and signs in.
void Monkey::Type() {
  static constexpr const char* TEXTS[] = {"banana bread", "banana bread", "coconut milk", "<b>Größe 猿", " "};
  const std::string text = Pick(TEXTS);
  // All the points are gathered first, since tapping and typing may change what is on the screen.
  std::vector<Vector2> fields;
  for (const Touchable& touchable : FindTouchables())
    if (touchable.object->GetComponent<TextInput>()) fields.push_back(touchable.point);
  for (const Vector2 field : fields) m_stage.Tap(field).Type(text);
  m_stage.Key(Key::Enter);
}

void Monkey::GoBack() {
  m_stage.Key(Key::Escape);
}

// --- on the plate

void Monkey::SwipeWords() {
  // Looks for the plate before each swipe, because the last one may have ended the level.
  for (int count = 1 + Roll(5); count > 0 && FindPlate(); --count) {
    m_finger.Swipe(AnyWord(*FindPlate()));
    m_stage.Wait(float(Roll(30)) / 60);
  }
}

/// To and fro over the tiles, whatever covers them.
void Monkey::Scribble() {
  // Needs a plate. The points are copied before the finger goes down, so the strokes do not depend
  // on the tiles staying.
  std::vector<Vector2> tiles;
  for (const auto& tile : FindPlate()->allTiles()) tiles.push_back(MiddleOf(tile->Owner()));
  m_stage.Press(Pick(tiles));
  // Two to eight strokes, of which about one in ten leaves the tiles for any point on the screen.
  for (int strokes = 2 + Roll(7); strokes > 0; --strokes) m_stage.Enter(Roll(10) ? Pick(tiles) : AnyPoint());
  m_stage.Release();
}

/// As far as the end of the level, where the dialogs are.
void Monkey::PlayToWin() {
  PlayOn(20, [&] { m_finger.Swipe(AnyWord(*FindPlate())); });
}

/// Short words use up the moves; slips fill an event's meter, and let the clock run down.
void Monkey::PlayToLose() {
  if (World::Find<CoreCrossLevelScreen>()) return Scribble();  // the story can't be lost
  PlayOn(50, [&] {
    // Fetched anew for each move, as the plate may have changed since the last one.
    const BasePlateEntry& plate = *FindPlate()->plateEntry();
    auto words = plate.unusedWords();
    std::erase_if(words, [&](const std::string& word) { return !plate.IsWordWithinSpellLength(word); });
    if (words.empty() || World::Find<BaseCrossLevelScreen>() || World::Find<BlitzLevelScreen>())
      Scribble();
    else
      m_finger.Swipe(std::ranges::min(words, {}, &std::string::size));
    // Comes on top of the pause in PlayOn, so a move takes at least 1.6 seconds and the clock runs
    // down.
    m_finger.Rest(1);
  });
}

// Stops early when the plate is gone or a dialog is open. This is checked before each move, so the
// move itself may rely on a plate.
void Monkey::PlayOn(int moves, const std::function<void()>& move) {
  for (; moves > 0 && FindPlate() && !World::Find<BaseDialog>(); --moves) {
    move();
    m_finger.Rest(0.6f);
  }
}

// --- around the game

void Monkey::Wait() {
  m_stage.Wait(float(Roll(90)) / 60);
}

/// Long enough for a video to end, or a run against the clock.
void Monkey::Doze() {
  m_finger.Rest(float(5 + Roll(40)));
}

void Monkey::Pause() {
  m_stage.Frame(Input::CancelPointers);
  // The cancelled pointers include the thumb; if it were kept, a later lift would release a finger
  // that is no longer down.
  m_thumb.reset();
  m_stage.Pause();
  // The clock may leap while the game is paused, so that it resumes at another time.
  if (Roll(2)) MoveClock();
  m_stage.Resume();
}

/// For a minute, an hour or a night. Phones also end what is in the background.
void Monkey::Sleep() {
  static constexpr int FURTHER_SECONDS[] = {0, 3600, 9 * 3600};
  m_stage.Frame(Input::CancelPointers);
  m_thumb.reset();
  m_books.Look();  // what is there now survives
  m_stage.Pause();
  SleepFor(60);  // nothing in the game has more patience
  SkipSeconds(Pick(FURTHER_SECONDS));
  // One sleep in six ends in a kill. The books have just looked, so unlike KillAndLaunch it does
  // not let them expect a loss.
  if (Roll(6) == 0) {
    Kill();
    m_stage.Launch();
  } else {
    m_stage.Resume();
  }
}

void Monkey::Resize() {
  m_stage.Resize({float(320 + Roll(1000)), float(480 + Roll(2000))});
}

void Monkey::MoveClock() {
  // Leaps add up, as each starts from the current time. A day ahead is listed twice and so comes
  // up twice as often, and two of the eight go back.
  static constexpr int LEAPS[] = {60, 3600, 86400, 86400, 7 * 86400, 40 * 86400, -3600, -86400};
  Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::Seconds(Pick(LEAPS)));
}

/// For a moment, or on a long ride.
void Monkey::LoseNetwork() {
  static constexpr int SECONDS[] = {3, 8, 20, 120, 300};
  LocalBackend::instance().OnAny().Refuse(BackendErrorCode::ConnectionError);
  // Stays set even when the network returns by itself; only LetGo clears it, after waiting for
  // late effects.
  m_hasUpsetBackend = true;
  // Measured in unscaled time, which Act compares before its next action.
  m_networkReturns = Clock::UnscaledTime() + Pick(SECONDS);
}

void Monkey::RestoreNetwork() {
  LocalBackend::instance().Recover();
  m_networkReturns = 0;
}

void Monkey::UpsetBackend() {
  using enum BackendErrorCode;
  static constexpr BackendErrorCode CODES[] = {ConnectionError, ExpiredAuthToken, InternalError};
  m_hasUpsetBackend = true;
  // Strikes one to five requests. Two in three times they are refused, otherwise they are delayed
  // or lose their answer with equal chance.
  auto& mishap = LocalBackend::instance().OnAny().Times(1 + Roll(5));
  Roll(3) ? mishap.Refuse(Pick(CODES)) : Roll(2) ? mishap.Delay(2) : mishap.DropAnswer();
}

void Monkey::SeeAd() {
  // Before the session is ready the action does nothing, and the same goes for buying gems.
  if (GameManager::IsReady() && SessionManager::instance().initialized) m_viewer.SeeAd();
}

void Monkey::BuyGems() {
  if (GameManager::IsReady() && SessionManager::instance().initialized) m_shopper.Buy();
}

void Monkey::SignIn() {
  static constexpr const char* PLAYERS[] = {"", "Ann", "Bob"};
  const std::string player = Pick(PLAYERS);
  player.empty() ? void(LocalPublisher::instance().SignOut())
                 : void(LocalPublisher::instance().SignIn(player));
}

/// The gift waits for the next login, and the rest for the next start.
void Monkey::HearFromStudio() {
  // A gift needs a player who is logged in; without one, this half of the rolls does nothing.
  if (Roll(2))
    m_studio.ChangeVariant();
  else if (GameManager::IsReady() && PlayFabManager::instance().IsClientLoggedIn())
    m_studio.SendGift();
}

void Monkey::MeetNewRules() {
  for (int changes = 1 + Roll(3); changes > 0; --changes)
    Roll(3) ? m_studio.ChangeDocument() : m_studio.ChangeVariant();
  // One time in three, a game that is ready restarts its session within the same process.
  // Otherwise the process ends, and the next launch meets the changes.
  if (Roll(3) == 0 && GameManager::IsReady()) {
    SessionManager::instance().RestartSession(/*forceHardRestart=*/true, /*forceDLCUpdate=*/false);
    m_stage.Wait(float(Roll(180)) / 60);
  } else {
    Roll(2) ? CloseAndLaunch() : KillAndLaunch();
  }
}

void Monkey::KillAndLaunch() {
  // Must come before the kill, so that the books allow for what had not been saved.
  m_books.ExpectToForget();
  Kill();
  // Waits less than three seconds, often too little for the start to finish, so the next action
  // may meet a game that is still loading.
  m_stage.Launch().Wait(float(Roll(180)) / 60);
}

// An orderly end: the books are not told to expect any loss.
void Monkey::CloseAndLaunch() {
  m_stage.Quit();
  m_stage.Launch();
}

void Monkey::LaunchIfItHasQuit() {
  if (!GameManager::quitting) return;
  // The flag only says that quitting has begun. The old world has to be gone before the next
  // launch.
  m_stage.WaitUntil(World::HasQuit, "the game to quit");
  World::Clear();
  m_stage.Launch();
}

// --- its choices

void Monkey::LiftThumb() {
  // Emptying the thumb in the same step makes a second call harmless, and the release goes to the
  // point where it was pressed.
  if (const auto point = std::exchange(m_thumb, {})) m_stage.Frame([&] { Input::PointerUp(THUMB, *point); });
}

Vector2 Monkey::AnyPoint() {
  // Braces evaluate from left to right, so x is always rolled before y and a seed gives the same
  // point again.
  return {float(Roll(int(World::ScreenSize().x))), float(Roll(int(World::ScreenSize().y)))};
}

Vector2 Monkey::AnyControl() {
  const auto touchables = FindTouchables();
  // With nothing to touch, as during loading, it falls back to any point and notes no path.
  if (touchables.empty()) return AnyPoint();
  const Touchable chosen = Pick(touchables);
  Note("  " + chosen.object->Path());
  return chosen.point;
}

/// Mostly one that the level still wants.
std::string Monkey::AnyWord(const PlateTilePanel& plate) {
  const BasePlateEntry& entry = *plate.plateEntry();
  // One time in four, or when no word is left, it takes any word of the plate, even one already
  // used.
  if (Roll(4) == 0 || entry.unusedWords().empty()) return Pick(entry.plateConfig()->words);
  return World::Find<BaseCrossLevelScreen>() ? Crossword::NextWord() : Pick(entry.unusedWords());
}

void Monkey::Note(std::string line) {
  m_lastActions.push_back(std::move(line));
  if (m_lastActions.size() > ACTIONS_REMEMBERED) m_lastActions.pop_front();
}
