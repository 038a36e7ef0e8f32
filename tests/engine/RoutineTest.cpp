/*
 * Runs coroutines on Player components and steps the world frame by frame to pin down when
 * routines start, resume, end and lose their locals. Routines leave text in a string as they go,
 * so a test reads the order of events from it. Often player runs the routine under test while
 * other waits for it through the handle that StartRoutine returns.
 */
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"
#include "stage/Expect.h"

namespace {

struct Player : Component {
  std::string heard;
  struct Trace {  // tells when a routine's locals are destroyed
    std::string& heard;
    ~Trace() { heard += "~"; }
  };

  Routine Say(std::string text) {
    for (char c : text) {
      heard += c;
      co_await NextFrame();
    }
  }
  Routine SayTwice(std::string text) {
    co_await Say(text);
    co_await Say(text);
    heard += "!";
  }
  Routine Silent() { co_return; }
  Routine Fail() {
    co_await NextFrame();
    throw std::runtime_error("out of letters");
  }
  // StopRoutines does not cut the body short: it runs on to the next co_await or to its end. The
  // "~" shows that the locals are destroyed either way.
  Routine StopMyself(bool returnFirst) {
    Trace trace{heard};
    StopRoutines();
    heard += "a";
    if (returnFirst) co_return;
    // Silent has nothing to wait for, yet awaiting it is enough to keep a stopped routine from
    // going further.
    co_await Silent();
    heard += "never";
  }
  Routine WaitFor(RoutineHandle handle) { heard += co_await handle ? "done" : "failed"; }

  BOOST_DESCRIBE_CLASS(Player, (Component), (heard), (), ())
};

struct RoutineTest : testing::Test {
  Player& player = SceneObject::Create("player").AddComponent<Player>();
  Player& other = SceneObject::Create("other").AddComponent<Player>();
  void Frames(int count, float seconds = 0.1f) {
    while (count-- > 0) World::Step(seconds);
  }
};

}  // namespace

REGISTER_TYPE(Player)

TEST_F(RoutineTest, RunAtOnceToTheFirstWait) {
  const auto handle = player.StartRoutine(player.Say("ab"));
  EXPECT_EQ(player.heard, "a");
  Frames(1);
  EXPECT_EQ(player.heard, "ab");
  Frames(1);
  EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, AwaitedOnesArePartOfTheOuter) {
  const auto handle = player.StartRoutine(player.SayTwice("ab"));
  // The start gives "a" and the first frame "b". In the second frame the first Say ends and the
  // next one begins at once, which gives "aba".
  Frames(2);
  EXPECT_EQ(player.heard, "aba");
  player.Owner().SetActive(false);
  player.Owner().SetActive(true);
  Frames(5);
  EXPECT_EQ(player.heard, "aba");
  EXPECT_FALSE(handle.IsRunning());
}

TEST_F(RoutineTest, WaitersGoOnInTheFrameOfTheEnd) {
  const auto handle = player.StartRoutine(player.Say("ab"));
  other.StartRoutine(other.WaitFor(handle));
  other.StartRoutine(other.WaitFor(handle));
  Frames(1);
  EXPECT_EQ(other.heard, "");
  Frames(1);
  EXPECT_EQ(other.heard, "donedone");
}

TEST_F(RoutineTest, AnExceptionGivesFalseToTheWaiter) {
  ExpectError("out of letters");
  other.StartRoutine(other.WaitFor(player.StartRoutine(player.Fail())));
  Frames(2);
  EXPECT_EQ(other.heard, "failed");
}

TEST_F(RoutineTest, WhoWaitsForAStoppedOneIsNeverResumed) {
  const auto handle = player.StartRoutine(player.Say("ab"));
  const auto waiting = other.StartRoutine(other.WaitFor(handle));
  player.StopRoutines();
  Frames(3);
  EXPECT_EQ(other.heard, "");
  EXPECT_TRUE(waiting.IsRunning());
}

TEST_F(RoutineTest, StoppingItselfRunsOnToTheNextAwait) {
  // StopMyself has already run as far as it goes when WaitFor begins. If it was stopped, its
  // waiter hangs; if it returned, the waiter gets "done" without a frame between.
  other.StartRoutine(other.WaitFor(player.StartRoutine(player.StopMyself(false))));
  EXPECT_EQ(player.heard, "a~");
  EXPECT_EQ(other.heard, "");
  player.heard.clear();
  other.StartRoutine(other.WaitFor(player.StartRoutine(player.StopMyself(true))));
  EXPECT_EQ(player.heard, "a~");
  EXPECT_EQ(other.heard, "done");
}

TEST_F(RoutineTest, AConditionMayStopTheRoutineThatWaitsForIt) {
  const auto wait = [](Ref<Player> player) -> Routine {
    co_await Until([player, asked = false]() mutable {
      // The first check only returns false, so the routine is truly waiting when the second one
      // switches its object off. The true that follows must not resume it.
      if (!std::exchange(asked, true)) return false;
      player->Owner().SetActive(false);
      return true;
    });
    player->heard += "never";
  };
  const auto handle = player.StartRoutine(wait(player));
  Frames(5);
  EXPECT_FALSE(handle.IsRunning());
  EXPECT_EQ(player.heard, "");
}

TEST_F(RoutineTest, WaitsKeepToTheirClocks) {
  Clock::Drive(DateTime(2026, 1, 1));
  Clock::SetTimeScale(0);
  std::string heard;
  bool open = false;
  // The captures live in this lambda and not in the coroutine, so it must outlive the routines.
  // The parameters are copied into each of them.
  const auto wait = [&](detail::Wait until, std::string name) -> Routine {
    co_await until;
    heard += name;
  };
  player.StartRoutine(wait(Seconds(0.15f), "game "));
  player.StartRoutine(wait(RealSeconds(0.15f), "real "));
  player.StartRoutine(wait(Until([&] { return open; }), "open "));
  player.StartRoutine(wait(EndOfFrame(), "end "));
  Frames(1);
  // At 0.1 seconds a frame, real time passes 0.15 in the second frame. Game time moves only from
  // the third on and passes 0.15 in the fourth.
  EXPECT_EQ(heard, "end ");
  Frames(1);
  EXPECT_EQ(heard, "end real ");
  open = true;
  Clock::SetTimeScale(1);
  Frames(2);
  EXPECT_EQ(heard, "end real open game ");
}

TEST_F(RoutineTest, AreRefusedOnInactiveObjects) {
  player.Owner().SetActive(false);
  EXPECT_FALSE(player.StartRoutine(player.Say("a")).IsRunning());
  EXPECT_EQ(player.heard, "");
  EXPECT_TRUE(HasLogged("Cannot start routine"));
}

TEST_F(RoutineTest, KeepTheObjectWhoseMemberTheyAre) {
  // The routine runs on other but writes to player's string, so it still needs that component
  // after player's object is destroyed.
  other.StartRoutine(player.SayTwice("abc"));
  player.Owner().DestroyNow();
  Frames(20);  // the sanitizer would tell
}
