/*
 * Sets prices and rewards to known values and checks that what a player does reaches the save as a
 * whole. Kept() is the common measure: the save as text, without the fields that run by
 * themselves. ExpectOneChange compares it frame by frame during one run. CutOffEverywhere instead
 * copies the data folder, repeats a deed on fresh copies, ends the game in chosen frames and
 * compares what comes back after a launch. The game has to be closed whenever the folder beneath
 * it is exchanged.
 */
#include "modes/ModeFixture.h"

#include <fmt/format.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>

#include "engine/assets/Asset.h"
#include "engine/core/Clock.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/system/Files.h"
#include "stage/FrameWatch.h"
#include "stage/Setting.h"
#include "stage/TempFolder.h"

static std::string Reward(int gems) {
  return fmt::format(R"({{ "$type": "ResourceReward", "resourceName": "Premium", "amount": {} }})", gems);
}

static std::string Cost(int gems) {
  return fmt::format(R"({{ "$type": "ResourceCost", "resourceName": "Premium", "amount": {} }})", gems);
}

// Doubled braces stand for single ones in fmt, so Offer(15, 20) becomes an amount of 15 with a
// nested cost of 20 gems.
static std::string Offer(int amount, int gems) {
  return fmt::format(R"({{ "amount": {}, "cost": {} }})", amount, Cost(gems));
}

static void FixBlitz(Stage& stage) {
  // The milestones are set to null before the next amendment names 3 and 5, so that none of the
  // game's own are left to pay as well.
  stage.Amend("data/config/BlitzConfig.json", R"({ "milestoneRewards": null })");
  stage.Amend("data/config/BlitzConfig.json",
              fmt::format(R"({{ "startingTime": 60, "additionalTime": 10, "maxTime": 120,
                                "extendAmountCosts": [{}, {}, {}], "milestoneRewards": {{ "3": [{}], "5": [{}] }} }})",
                          Offer(15, 20), Offer(30, 35), Offer(60, 60), Reward(5), Reward(10)));
  stage.Amend("data/config/BlitzLeaderboardConfig.json",
              fmt::format(R"({{ "unlockLevel": 3, "periodicTiers": [
                  {{ "minPosition": 1, "maxPosition": 3, "reward": {} }},
                  {{ "minPosition": 4, "maxPosition": 10, "reward": {} }} ] }})",
                          Reward(60), Reward(30)));
}

/// As in the game, the last level pays for the whole day.
static void FixDailyChallenge(Stage& stage) {
  stage.Amend(
      "data/config/DailyChallengesConfig.json",
      fmt::format(R"({{ "levels": [{{ {0} }}, {{ {0} }}, {{ {0} }}, {{ {0} }}, {{ {0}, "rewards": [{1}] }}],
                                "moveAmountCost": {2}, "replayCost": {3} }})",
                  R"("moves": 8, "plateSize": 6, "minWordLength": 3, "pointsPercentage": 0.55)", Reward(10),
                  Offer(3, 10), Cost(10)));
}

static void FixEventMilestones(Stage& stage) {
  // Starts from the game's own list and writes it back whole. Sets with other names keep their
  // rewards, and the two for events get 10 and 15 gems.
  ValueList sets =
      *ReadJsonValue(Assets::Load<TextAsset>("data/config/RewardsConfig")->text)["rewardSets"].List();
  for (Value& set : sets)
    for (const auto& [name, gems] : {std::pair{"EventMilestone1", 10}, {"EventMilestone2", 15}})
      if (set["name"] == Value(name)) (*set.Map())["rewards"] = ValueList{ReadJsonValue(Reward(gems))};
  stage.Amend("data/config/RewardsConfig.json", WriteJson(Value(ValueMap{{"rewardSets", sets}})));
}

ModeFixture::ModeFixture() {
  FixBlitz(stage);
  FixDailyChallenge(stage);
  FixEventMilestones(stage);
  stage.Amend("data/config/CrossLevelsConfig.json", R"({
      "timedCrossLevelSeconds": 60, "costToPlayTimedLevel": { "amount": 1 }, "timedCrossLevelResourceMechanicAmount": 1,
      "leagueCrossLevelResourceMechanicAmount": 1 })");
}

// --- nothing is lost

/// Takes the members of these names out, at any depth.
static void Erase(const std::set<std::string>& names, Value& value) {
  if (value.List()) {
    for (Value& entry : *std::get<std::shared_ptr<ValueList>>(value.GetData())) Erase(names, entry);
  } else if (value.Map()) {
    // The named members go before the walk over the rest, so nothing is taken out of a map while
    // it is being iterated.
    for (const std::string& name : names) value.Map()->erase(name);
    for (auto& [key, member] : *value.Map()) Erase(names, member);
  }
}

std::string ModeFixture::Kept(const std::string& save) {
  Value user = ReadJsonValue(save);
  // Names count at any depth, so a field called like one of these is ignored wherever it stands. A
  // new field that ticks by itself has to be added here, or ExpectOneChange will count each of its
  // steps as a change.
  Erase({"timers", "tags", "ts", "playId", "playStart", "timeSpentInMode", "SessionsWithin24Hours",
         "Resource_BlitzPoint_BlitzMode_Earned"},  // counted as they are shown, and lost with the run
        user);
  return WriteJson(user);
}

static std::string WhereTheyDiffer(const std::string& one, const std::string& other) {
  // The comparison stops at the end of the shorter text, so neither substr can begin beyond its
  // string. With the first difference at 200, both excerpts run from 140 to 259.
  const size_t place = std::ranges::mismatch(one, other).in1 - one.begin();
  const size_t begin = place < 60 ? 0 : place - 60;
  return one.substr(begin, 120) + "  /  " + other.substr(begin, 120);
}

void ModeFixture::ExpectOneChange(const std::string& what, const std::function<void()>& deed) {
  SCOPED_TRACE(what);
  // Begins with the state before the deed and adds one whenever a frame ends up different from the
  // last. Changes within the same frame count as one, while a value that goes away and comes back
  // counts as two. The deed must let a frame pass after its change, or the watch does not see it.
  std::vector<std::string> states{Kept()};
  const FrameWatch watch([&] {
    if (std::string now = Kept(); now != states.back()) states.push_back(std::move(now));
  });
  deed();
  // Has to be an ASSERT, since the message of the next check reads states[1].
  ASSERT_GT(states.size(), 1u) << "nothing has changed";
  EXPECT_EQ(states.size(), 2u) << "in between: " << WhereTheyDiffer(states[1], states.back());
}

/// What a phone and its backend hold at one moment.
class PhoneCopy {
 public:
  PhoneCopy() {
    const std::string folder = Files::DataFolder();
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder))
      if (file.is_regular_file())
        m_files[file.path().lexically_relative(folder)] = Files::Read(file.path()).value();
  }
  // Writes a new folder on each call, so that a run cannot alter the copy for the runs after it.
  std::unique_ptr<TempFolder> MakePhone() const {
    auto phone = std::make_unique<TempFolder>();
    for (const auto& [path, content] : m_files) phone->Write(path, content);
    return phone;
  }
  bool operator==(const PhoneCopy&) const = default;

 private:
  std::map<std::string, std::string> m_files;
};

ModeFixture::~ModeFixture() {
  if (m_phone) World::Clear();  // while the game still has its files
}

void ModeFixture::Use(std::unique_ptr<TempFolder> phone) {
  // This lets go of the folder used so far, which is why the game must be closed by now.
  m_phone = std::move(phone);
  Files::SetDataFolder(m_phone->path);
}

void ModeFixture::StartOn(const PhoneCopy& phone) {
  Use(phone.MakePhone());
  Start();
}

void ModeFixture::EndGame(const std::string& way) {
  if (way == "quit") return void(stage.Quit());
  // The pause gives the game its chance to save before it is killed. Any way other than these two
  // is a plain kill.
  if (way == "background") stage.Pause();
  Kill();
}

namespace {

/// The frames of it, counted from 1, in which the save changes; and after these, how many there are.
std::vector<int> FindChanges(const std::function<void()>& deed,
                             const std::function<std::string()>& getState) {
  std::vector<int> frames;
  int frame = 0;
  std::string last = getState();
  const FrameWatch watch([&] {
    // Counted before the comparison, so the first frame is 1, as in IsCutOffIn. A deed of 200
    // frames that changes the save in 40 and 95 yields 40, 95, 200.
    ++frame;
    if (const std::string now = getState(); now != std::exchange(last, now)) frames.push_back(frame);
  });
  deed();
  frames.push_back(frame);
  return frames;
}

struct Cut {
  int frame;
  const char* way;
};

/// Kills need none, since a phone shows in each frame what one would leave. Several processes share a long
/// run when each takes every so many frames, and another RINGSPELL_FIRST_CUT.
std::vector<Cut> ChooseCuts(const std::vector<int>& changes) {
  std::vector<Cut> cuts;
  // With a step of 5, a first cut of 2 and 12 frames, the cuts fall in frames 2, 7 and 12, each in
  // both ways.
  if (const int step = Setting("RINGSPELL_CUTS", 0)) {
    for (int frame = Setting("RINGSPELL_FIRST_CUT", 1); frame <= changes.back(); frame += step)
      for (const char* way : {"quit", "background"}) cuts.push_back({frame, way});
    return cuts;
  }
  // The last entry is the number of frames, not a change, and is left out. For 40, 95, 200 the
  // game is quit in 39 and 94 and put away in 120. A change in frame 1 is cut in 1, since
  // IsCutOffIn would not stop at 0.
  for (size_t i = 0; i + 1 < changes.size(); ++i) cuts.push_back({std::max(1, changes[i] - 1), "quit"});
  cuts.push_back({(changes.front() + changes.back()) / 2, "background"});
  return cuts;
}

}  // namespace

bool ModeFixture::IsCutOffIn(int frame, const std::function<void()>& deed) {
  struct CutOff {};
  const FrameWatch watch([&] {
    // The exception leaves the deed from wherever it is waiting. Its type is local, so other
    // failures pass through the catch below.
    if (--frame == 0) throw CutOff();
  });
  try {
    deed();
  } catch (const CutOff&) {
    return true;
  }
  return false;
}

void ModeFixture::CutOffEverywhere(const Deed& deed) {
  SCOPED_TRACE(deed.name);
  const auto getReady = [&] {
    Random::Seed(1);  // it is the same deed each time
    deed.getReady();
    Save();  // what has been queued may be lost with a kill, but as a whole
  };
  stage.Quit();
  const PhoneCopy phone;
  Start();
  getReady();
  stage.Quit();
  Start();
  // Read after a relaunch, as the state after the deed is, so that both are what a launch brings
  // back and not what was in memory.
  const std::string before = Kept();

  stage.Quit();
  StartOn(phone);
  getReady();
  std::vector<PhoneCopy> killed;  // whatever the frame, it would leave one of these
  const std::vector<int> changes = FindChanges(deed.perform, [&] {
    // Copies the files in each frame but keeps a copy only if it differs from the last. The
    // returned text is the state in memory, so the changes found may precede the files that hold
    // them.
    if (PhoneCopy now; killed.empty() || now != killed.back()) killed.push_back(std::move(now));
    return Kept();
  });
  stage.Quit();
  const PhoneCopy done;
  Start();
  const std::string after = Kept();
  // With equal states the checks below would accept anything.
  EXPECT_NE(after, before);

  const auto expectWhole = [&] {
    const std::string now = Kept();
    EXPECT_TRUE(now == before || now == after)
        << "before: " << WhereTheyDiffer(before, now) << "\nafter: " << WhereTheyDiffer(after, now);
    if (deed.comeBack) deed.comeBack();
  };
  for (const PhoneCopy& left : killed) {
    SCOPED_TRACE("killed");
    stage.Quit();
    StartOn(left);
    expectWhole();
  }
  const std::vector<Cut> cuts = ChooseCuts(changes);
  const DateTime today = Clock::UtcNow();
  for (const auto& [frame, way] : cuts) {
    SCOPED_TRACE(fmt::format("{} in frame {}", way, frame));
    stage.Quit();
    Clock::SetUtcNow(today);  // many cuts take hours, in which prizes arrive
    StartOn(phone);
    getReady();
    IsCutOffIn(frame, deed.perform);
    EndGame(way);
    Start();
    // Before the first change either state may come back. From that frame on the way out must save
    // the complete deed, even when more changes were to follow.
    if (frame >= changes.front()) EXPECT_EQ(Kept(), after) << "it was not saved on the way out";
    expectWhole();
  }
  fmt::print("{}: {} frames, killed with {} different phones, cut off {} times\n", deed.name, changes.back(),
             killed.size(), cuts.size());
  stage.Quit();
  StartOn(done);
}
