// A monkey has the phone: it taps, swipes and shakes, while clocks jump, the backend fails and the process
// dies. For more, and for the same dice again:
//
//   RINGSPELL_MONKEYS=1000 RINGSPELL_ACTIONS=1000 ./test -R Monkey
//   RINGSPELL_SEED=417 RINGSPELL_MONKEYS=1 RINGSPELL_ACTIONS=1000 build/debug/game_tests
//   --gtest_filter='*Monkey*'

#include <fmt/format.h>

#include <deque>
#include <random>

#include "crossword/level/Progress.h"
#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/Crossword.h"
#include "economy/Economy.h"
#include "economy/resources/ResourceModel.h"
#include "engine/core/Clock.h"
#include "engine/core/Random.h"
#include "engine/drawing/Graphic.h"
#include "modes/campaign/Campaign.h"
#include "plate/level/LevelSettingButtonCell.h"
#include "plate/plate/AlphaPlateConfig.h"
#include "plate/plate/PlateTilePanel.h"
#include "save/SessionFixture.h"
#include "services/experiments/Experiments.h"
#include "stage/Flaws.h"
#include "stage/Setting.h"
#include "stage/Touchable.h"
#include "ui/home/Home.h"
#include "ui/root/ViewManager.h"

namespace {

constexpr int BURST = 125;  // actions between two checks

class Monkey : public SessionFixture, public testing::WithParamInterface<int> {
 protected:
  Monkey() : m_dice(GetParam()) { Random::Seed(GetParam()); }

  void TearDown() override {
    if (HasFailure())
      fmt::print("RINGSPELL_SEED={} repeats this. The last actions:\n  {}\n", GetParam(),
                 fmt::join(m_diary, "\n  "));
  }

  /// At any point of the game, on any day, poor or rich.
  void Begin() {
    Clock::SetUtcNow(DateTime(2027, 1, 1) + TimeSpan::Seconds(Roll(60 * 86400)));
    if (Roll(4) == 0) AssignVariant("PlayStyle", "Collect");
    if (Roll(3) == 0) AssignVariant("Ads", "All");
    if (Roll(4) == 0) Device::Profile().language = "German";
    Start();
    if (Roll(8) == 0) return;

    Roll(6) == 0 ? Progress::GoToLeague() : Progress::GoToLevel(1 + Roll(280));
    SetAmount("Premium", Roll(2) ? Roll(60) : 3000);
    SetAmount("TimedCrossToken", Roll(4));
    if (Roll(2)) Home::SkipOpening(stage);
    Home::Load(stage);
    if (GetParam() % 8 == 0) Campaign::Play(stage, Roll(3), Roll(6));  // no control of a player's leads there
  }

  void Act() {
    const struct {
      const char* name;
      int weight;
      void (Monkey::*perform)();
    } actions[] = {{"taps a control", 400, &Monkey::TapControl},
                   {"taps twice", 60, &Monkey::TapTwice},
                   {"taps with two fingers", 40, &Monkey::TapWithTwoFingers},
                   {"taps anywhere", 80, &Monkey::TapAnywhere},
                   {"drags", 40, &Monkey::Drag},
                   {"swipes words", 160, &Monkey::SwipeWords},
                   {"waits", 120, &Monkey::Wait},
                   {"goes back", 30, &Monkey::GoBack},
                   {"pauses", 10, &Monkey::Pause},
                   {"resizes the window", 6, &Monkey::Resize},
                   {"moves the clock", 10, &Monkey::MoveClock},
                   {"upsets the backend", 6, &Monkey::UpsetBackend},
                   {"kills the game", 4, &Monkey::KillAndLaunch}};
    int total = 0;
    for (const auto& action : actions) total += action.weight;
    int roll = Roll(total);
    const auto* chosen = actions;
    while ((roll -= chosen->weight) >= 0) ++chosen;

    Note(chosen->name);
    (this->*chosen->perform)();
    LaunchIfItHasQuit();
  }

  void ExpectAGameThatGoesOn() {
    Server().Recover();
    FindWay("home", "MainMenu|HomeButton|CloseButton|MenuButton",
            [] { return IsAtRest() && HomeScreen::GetActive(); });
    for (const auto& [name, resource] : User().GetUser()->resources) EXPECT_GE(resource->amount, 0) << name;
    for (const auto& [name, count] : User().GetUser()->items) EXPECT_GE(count, 0) << name;

    FindWay("into a crossword", "Play|League|ComicTapArea|HomeTab|MainMenu|HomeButton|CloseButton", [] {
      const auto* screen = World::Find<BaseCrossLevelScreen>();
      return IsAtRest() && screen && screen->state() == LevelScreenState::Playing && !screen->IsBusy() &&
             !FindTilesOf(Crossword::NextWord()).empty();
    });
    const Ref<BaseCrossLevelScreen> screen = Crossword::Screen();
    const std::string word = Crossword::NextWord();
    Swipe(FindTilesOf(word));
    stage.WaitUntil(
        [&] { return !screen || !IsAtRest() || screen->IsSpellingWords() || Crossword::NextWord() != word; },
        word + " to count");
  }

 private:
  int Roll(int sides) { return int(m_dice() % sides); }
  Vector2 AnyPoint() {
    return {float(Roll(int(World::ScreenSize().x))), float(Roll(int(World::ScreenSize().y)))};
  }
  void Note(const std::string& line) {
    m_diary.push_back(line);
    if (m_diary.size() > 40) m_diary.pop_front();
  }

  Vector2 AnyControl() {
    const auto touchables = FindTouchables();
    if (touchables.empty()) return AnyPoint();
    const Touchable& chosen = touchables[Roll(int(touchables.size()))];
    Note("  " + chosen.object->Path());
    return chosen.point;
  }

  /// Where the tiles of a word lie; none unless all can be reached.
  static std::vector<Vector2> FindTilesOf(const std::string& word) {
    const auto* plate = World::Find<PlateTilePanel>();
    std::vector<Vector2> points;
    for (const auto& tile : plate ? plate->GetTilesOfWord(word) : PlateTiles()) {
      const Drawing::Item* hit =
          Drawing::ItemAt(points.emplace_back(tile->Place().ToWorld(tile->Place().GetRect().Center())));
      if (!hit || !hit->graphic->Owner().IsChildOf(tile->Owner())) return {};
    }
    return points;
  }

  void Swipe(const std::vector<Vector2>& points) {
    if (points.empty()) return;
    stage.Press(points.front());
    for (const Vector2 point : points) stage.Enter(point);
    stage.Release();
  }

  // --- what it does

  void TapControl() {
    stage.Tap(AnyControl());
    if (Roll(2)) stage.Wait(0.35f);
  }
  void TapTwice() {
    const Vector2 point = AnyControl();
    stage.Tap(point).Wait(float(Roll(10)) / 60);
    stage.Tap(point);
  }
  void TapWithTwoFingers() {
    const Vector2 first = AnyControl(), second = AnyControl();
    stage.Frame([&] { Input::PointerDown(0, first), Input::PointerDown(1, second); });
    stage.Frame([&] { Input::PointerUp(0, first), Input::PointerUp(1, second); });
  }
  void TapAnywhere() { stage.Tap(AnyPoint()); }
  void Drag() {
    const Vector2 from = AnyPoint();
    stage.Drag(from, AnyPoint() - from, 0.1f);
  }
  void SwipeWords() {
    for (int count = 1 + Roll(5); count > 0; --count) {
      const auto* plate = World::Find<PlateTilePanel>();
      if (!plate || !plate->plateEntry() || !plate->plateEntry()->plateConfig()) return;
      const auto& words = plate->plateEntry()->plateConfig()->words;
      const bool isAiming = World::Find<BaseCrossLevelScreen>() && Roll(4) > 0;
      Swipe(FindTilesOf(isAiming ? Crossword::NextWord() : words[Roll(int(words.size()))]));
      stage.Wait(float(Roll(30)) / 60);
    }
  }
  void Wait() { stage.Wait(float(Roll(90)) / 60); }
  void GoBack() { stage.Key(Key::Escape); }
  void Pause() {
    stage.Pause();
    if (Roll(2)) MoveClock();
    stage.Resume();
  }
  void Resize() { stage.Resize({float(320 + Roll(1000)), float(480 + Roll(2000))}); }
  void MoveClock() {
    constexpr int LEAPS[] = {60, 3600, 86400, 86400, 7 * 86400, 40 * 86400, -3600, -86400};
    Clock::SetUtcNow(Clock::UtcNow() + TimeSpan::Seconds(LEAPS[Roll(std::size(LEAPS))]));
  }
  void UpsetBackend() {
    constexpr Code CODES[] = {Code::ConnectionError, Code::ExpiredAuthToken, Code::InternalError};
    auto& mishap = Server().OnAny().Times(1 + Roll(5));
    Roll(3) ? mishap.Refuse(CODES[Roll(std::size(CODES))]) : Roll(2) ? mishap.Delay(2) : mishap.DropAnswer();
  }
  void KillAndLaunch() {
    Kill();
    stage.Launch().Wait(float(Roll(180)) / 60);
  }
  void LaunchIfItHasQuit() {
    if (!GameManager::quitting) return;
    stage.WaitUntil(World::HasQuit, "the game to quit");
    World::Clear();
    stage.Launch();
  }

  // --- the way out

  static bool IsAtRest() {
    return GameManager::IsReady() && !ViewManager::instance().activeDialog() &&
           !ViewManager::instance().loadingScreen();
  }

  /// With a finger alone: it takes the first of the named controls that it can reach, else any.
  void FindWay(const std::string& goal, const std::string& signposts, const std::function<bool()>& isThere) {
    for (int step = 0; !isThere(); ++step) {
      if (step == 1500) throw StageError("there is no way " + goal + "; " + DescribeTouchables());
      const auto touchables = FindTouchables();
      const auto rank = [&](const Touchable& touchable) {
        const auto* entry = touchable.object->GetComponent<LevelSettingButtonCell>();
        return ('|' + signposts + '|').find('|' + (entry ? entry->GetId() : touchable.object->name) + '|');
      };
      const auto best = std::ranges::min_element(touchables, {}, rank);
      const bool follows = best != touchables.end() && rank(*best) != std::string::npos && Roll(5) > 0;
      stage.Tap(follows ? best->point : Roll(6) > 0 ? AnyControl() : AnyPoint()).Wait(0.4f);
      LaunchIfItHasQuit();
    }
  }

  std::mt19937 m_dice;
  std::deque<std::string> m_diary;
};

TEST_P(Monkey, LeavesAGameThatGoesOn) {
  Begin();
  for (int done = 1; done <= Setting("RINGSPELL_ACTIONS", 2 * BURST) && !HasFailure(); ++done) {
    Act();
    EXPECT_THAT(FindMissingContent(), testing::IsEmpty());
    if (done % BURST == 0) ExpectAGameThatGoesOn();
  }
}

const int FIRST_SEED = Setting("RINGSPELL_SEED", 1);
INSTANTIATE_TEST_SUITE_P(Seeds, Monkey,
                         testing::Range(FIRST_SEED, FIRST_SEED + Setting("RINGSPELL_MONKEYS", 8)),
                         testing::PrintToStringParamName());

}  // namespace
