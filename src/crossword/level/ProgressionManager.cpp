/*
 * Keeps the player's place on the crossword way, the marks in the present stage, the difficulty,
 * the reward chest and the place shown on the map. The values live in the user's progression
 * model, which the methods read and write directly, while the config supplies the requirements.
 * Added marks fill a stage and carry the rest into the next. Beside the marks and the chest
 * amount, their shares of the requirement are kept, so that BuildState can convert both when
 * requirements have changed. Position must be put right before marks, since the requirement
 * depends on the stage.
 */
#include "crossword/level/ProgressionManager.h"

#include <fmt/core.h>

#include <algorithm>

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/RegisterFeature.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "foundation/text/Numbers.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "ui/features/FeatureLockHelper.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_FEATURE(ProgressionManager)

namespace {

void SaveIf(bool saveUser) {
  if (saveUser) SessionManager::instance().SaveUser();
}

/// What was begun stays begun, and only what was full is full.
int GetPart(float share, int required) {
  // For a requirement of 3, a share of 0.1 rounds to 0 but gives 1, and 0.9 rounds to 3 but gives
  // 2. The cap is applied last, so a requirement of 1 gives 0 for a share below 1.
  const int part = RoundToInt(double(share) * required);
  return share < 1 ? std::min(required - 1, std::max(1, part)) : part;
}

/// A share that still says the same is kept: a requirement that comes back finds the very amount again.
void NoteShare(float& share, int amount, int required) {
  // 1 of 10 is a share of 0.1, which becomes 1 of 3. The share stays 0.1, so a return to 10 gives
  // 1 again; noting 1 of 3 anew would give 3.
  if (required < 1 || (share > 0 && GetPart(share, required) == amount)) return;
  share = float(amount) / float(required);
}

/// Quill tells everybody of it who comes home from the end of the story.
bool HasBeenInLeague() {
  return StatisticManager::instance().GetStatisticValue(StatisticName::LEAGUE_LEVELS_COMPLETED) > 0 ||
         UserManager::instance().GetFlag(fmt::format("{}LeagueEnabled", TutorialManager::FLAG_PREFIX));
}

}  // namespace

void ProgressionManager::BuildState() {
  FollowRequirements();
  FeatureLockHelper::RefreshFeatureLockState("Characters");
}

// --- the way

int ProgressionManager::GetWorldCount() const {
  return GetConfig() ? m_config->GetWorldCount() : 0;
}

const ProgressionWorldConfig* ProgressionManager::GetWorldConfig(int world) const {
  return GetConfig() ? m_config->GetWorldConfig(world) : nullptr;
}

int ProgressionManager::GetSceneCount(int world) const {
  return GetConfig() ? m_config->GetSceneCount(world) : 0;
}

const ProgressionSceneConfig* ProgressionManager::GetSceneConfig(int world, int scene) const {
  return GetConfig() ? m_config->GetSceneConfig(world, scene) : nullptr;
}

int ProgressionManager::GetStageCount(int world, int scene) const {
  return GetConfig() ? m_config->GetStageCount(world, scene) : 0;
}

int ProgressionManager::GetMarksRequired(int world, int scene, int stage) const {
  return GetConfig() ? m_config->GetMarksRequired(world, scene, stage) : 0;
}

int ProgressionManager::GetTotalMarksRequired(int world, int scene) const {
  return GetConfig() ? m_config->GetTotalMarksRequired(world, scene) : 0;
}

bool ProgressionManager::IsValidProgressionLevel(int world, int scene, int stage) const {
  // The upper bounds are tested from the world inwards, so the scenes of a world past the end are
  // not asked for, which would log a warning. Zero is accepted as a lower bound.
  return world >= 0 && scene >= 0 && stage >= 0 && world <= GetWorldCount() &&
         scene <= GetSceneCount(world) && stage <= GetStageCount(world, scene);
}

bool ProgressionManager::CanProgressFromLevel(int world, int scene, int stage) const {
  const ProgressionPosition next = GetNextPosition({world, scene, stage});
  return IsValidProgressionLevel(next.world, next.scene, next.stage);
}

// Does not check that the result exists: after the last stage of the last world it gives the first
// stage of a world past the end, which is how CanProgressFromLevel recognizes the end. With 3
// stages in scene 1 of 2, stage 3 leads to stage 1 of scene 2.
ProgressionPosition ProgressionManager::GetNextPosition(ProgressionPosition position) const {
  const auto [world, scene, stage] = position;
  if (stage < GetStageCount(world, scene)) return {world, scene, stage + 1};
  if (scene < GetSceneCount(world)) return {world, scene + 1, 1};
  return {world + 1, 1, 1};
}

float ProgressionManager::GetComicRevealContinueDelayTime() const {
  return GetConfig() ? m_config->comicRevealContinueDelayTime : 0;
}

bool ProgressionManager::IsUsingLevelsAsMarks() const {
  return m_config && PrerequisiteHelper::CheckPrerequisites(m_config->levelsAsMarksPrereqs);
}

// --- the player's values

std::shared_ptr<ProgressionModel> ProgressionManager::GetProgression() const {
  if (!UserManager::instance().HasUser()) return nullptr;
  auto& progression = UserManager::instance().GetUser()->progression;
  // A user without a progression gets a new one on the first question, even from a const method.
  // The pointer is to the user's own model, so writing through it changes what will be saved.
  if (!progression) progression = std::make_shared<ProgressionModel>();
  return progression;
}

// A pointer to an inherited member has the type of the base that declares it, so Part is deduced
// separately instead of being fixed to ProgressionModel. Without a user the answer is a zero
// value, with a warning.
template <class T, class Part>
T ProgressionManager::Get(T Part::*member, const char* name) const {
  if (const auto progression = GetProgression()) return (*progression).*member;
  Log::Warning(fmt::format("Cannot get {}; progression is null.", name), this);
  return {};
}

// A rejected value leaves the old one in place and saves nothing, whatever saveUser says.
template <class T, class Part>
void ProgressionManager::Set(T Part::*member, const char* name, T value, bool isValid, bool saveUser) {
  if (!isValid) return Log::Warning(fmt::format("Cannot set {}; value is invalid.", name), this);
  const auto progression = GetProgression();
  if (!progression) return Log::Warning(fmt::format("Cannot set {}; progression is null.", name), this);

  (*progression).*member = value;
  SaveIf(saveUser);
}

int ProgressionManager::GetWorld() const {
  return Get(&ProgressionModel::world, "world");
}

int ProgressionManager::GetScene() const {
  return Get(&ProgressionModel::scene, "scene");
}

int ProgressionManager::GetStage() const {
  return Get(&ProgressionModel::stage, "stage");
}

int ProgressionManager::GetMarks() const {
  return Get(&ProgressionModel::marks, "marks");
}

bool ProgressionManager::GetRevealStage() const {
  return Get(&ProgressionModel::revealStage, "reveal stage");
}

float ProgressionManager::GetDifficulty() const {
  return Get(&ProgressionModel::difficulty, "difficulty");
}

void ProgressionManager::SetPosition(ProgressionPosition position, bool saveUser) {
  SetWorld(position.world, saveUser);
  SetScene(position.scene, saveUser);
  SetStage(position.stage, saveUser);
  // The marks themselves are kept. With 2 marks and a new stage that requires 4, NoteShares then
  // notes 0.5 instead of judging them by the old share.
  if (const auto progression = GetProgression()) progression->marksShare = 0;  // which was another stage's
  NoteShares();
}

/// Whoever is put somewhere has been no further.
void ProgressionManager::SetCount(int ProgressionPosition::*member, const char* name, int value,
                                  bool saveUser) {
  const auto progression = GetProgression();
  // The same test as for the value itself, so a number that Set will reject does not erase the
  // furthest place.
  if (progression && value >= 1) progression->furthest = nullptr;
  Set(member, name, value, value >= 1, saveUser);
}

void ProgressionManager::SetWorld(int value, bool saveUser) {
  SetCount(&ProgressionPosition::world, "world", value, saveUser);
}

void ProgressionManager::SetScene(int value, bool saveUser) {
  SetCount(&ProgressionPosition::scene, "scene", value, saveUser);
}

void ProgressionManager::SetStage(int value, bool saveUser) {
  SetCount(&ProgressionPosition::stage, "stage", value, saveUser);
}

void ProgressionManager::SetMarks(int value, bool saveUser) {
  Set(&ProgressionModel::marks, "marks", value, value >= 0, saveUser);
  NoteShares();
}

void ProgressionManager::SetRevealStage(bool value, bool saveUser) {
  Set(&ProgressionModel::revealStage, "reveal stage", value, /*isValid=*/true, saveUser);
}

void ProgressionManager::SetDifficulty(float value, bool saveUser) {
  Set(&ProgressionModel::difficulty, "difficulty", value, value >= 0 && value <= 1, saveUser);
}

void ProgressionManager::IncrementDifficulty(float delta, bool saveUser) {
  // Clamping the sum keeps it within what SetDifficulty accepts: 0.95 plus 0.1 becomes 1 instead
  // of being rejected. A delta of 0 pulls a stored value back into range, which
  // SanitizeProgression uses.
  SetDifficulty(std::clamp(GetDifficulty() + delta, 0.f, 1.f), saveUser);
}

// --- marks

int ProgressionManager::GetTotalMarks() const {
  const auto [world, scene, stage] = GetPosition();
  // Adds the scenes before this one, the marks in the present stage and the earlier stages of this
  // scene. If 12 marks lead to the scene, its first stages require 3 and 4, and the player has 2
  // in stage 3, the total is 21.
  int total = GetTotalMarksRequired(world, scene) + GetMarks();
  for (int earlier = 1; earlier < stage; ++earlier) total += GetMarksRequired(world, scene, earlier);
  return total;
}

bool ProgressionManager::ProgressionMaxed() const {
  // Without a config the counts and requirements are 0, so the test below would take the player
  // for finished.
  if (!GetConfig()) return false;
  const auto [world, scene, stage] = GetPosition();
  return !CanProgressFromLevel(world, scene, stage) && GetMarks() >= GetMarksRequired(world, scene, stage);
}

bool ProgressionManager::IsLeagueOpen() const {
  const auto player = GetProgression();
  // The player stands on the last existing stage but has been further, at a stage the config now
  // lacks. Their marks need not be full for the league then.
  const bool isPastEnd = player && player->furthest && *player->furthest > *player &&
                         !CanProgressFromLevel(player->world, player->scene, player->stage);
  return isPastEnd || ProgressionMaxed();
}

int ProgressionManager::AddMarks(int marks, bool saveUser) {
  // Marks must start from a stage that exists and is not already overfull, so the stored values
  // are put right first. This happens even when the amount is then refused.
  SanitizeProgression();
  if (marks < 1) {
    Log::Warning("Cannot add marks; marksToAdd is invalid.", this);
    return 0;
  }
  const int applied = CarryMarks(marks);
  SaveIf(saveUser);
  return applied;
}

// Gives the number of marks that found room. With 2 of 3 marks, adding 4 fills the stage with 1,
// moves on and puts 3 into the next if it requires 5; the answer is 4. On the last stage a surplus
// is dropped and the answer is smaller. Saving is left to the caller.
int ProgressionManager::CarryMarks(int marks) {
  const auto player = GetProgression();
  if (!player || !IsValidProgressionLevel(player->world, player->scene, player->stage)) {
    Log::Info("Cannot add any additional marks; at max progression.", this);
    return 0;
  }

  int left = marks;
  while (left > 0) {
    const auto [world, scene, stage] = GetPosition();
    const int required = GetMarksRequired(world, scene, stage);
    // The lower bound of 0 matters when the stage already holds more than it requires: nothing is
    // taken, and the loop moves on.
    const int taken = std::clamp(required - player->marks, 0, left);
    player->marks += taken;
    left -= taken;
    // The move happens in the same round that fills the stage, so a player whose last added mark
    // completes it already stands in the next one with 0 marks. Only a stage with no successor
    // stays full.
    if (player->marks < required || !CanProgressFromLevel(world, scene, stage)) break;

    // The cast limits the assignment to the position and the reveal flag, leaving the furthest
    // place alone. Marks and share belong to the stage just left, so they are cleared separately.
    static_cast<ProgressionPlace&>(*player) = {GetNextPosition(*player), /*revealStage=*/true};
    player->marks = 0;
    player->marksShare = 0;
  }
  NoteShares();
  return marks - left;
}

void ProgressionManager::SanitizeProgression() {
  if (!GetProgression()) return;
  if (GetDifficulty() < 0 || GetDifficulty() > 1) IncrementDifficulty(0, /*saveUser=*/true);
  // Position comes first because SanitizeMarks measures the marks against the requirement of the
  // stage the player stands in.
  SanitizePosition();
  SanitizeMarks();
}

/// The stage itself, or else the last one before it.
ProgressionPosition ProgressionManager::GetWithin(ProgressionPosition position) const {
  ProgressionPosition within = position;
  const auto limit = [&](int& value, const char* name, int count) {
    if (count < 1)
      return Log::Warning(fmt::format("Cannot sanitize {0}; {0}Count is not greater than zero.", name), this);
    // Once an outer number has been lowered, the inner ones go to their last value: in a way of 3
    // worlds, world 5, scene 1 becomes the last stage of the last scene of world 3. Clamping alone
    // would put the player back at scene 1 there.
    value = within < position ? count : std::clamp(value, 1, count);
  };
  // The order matters: the scenes are counted in the world just limited, and the stages in the
  // scene just limited.
  limit(within.world, "world", GetWorldCount());
  limit(within.scene, "scene", GetSceneCount(within.world));
  limit(within.stage, "stage", GetStageCount(within.world, within.scene));
  return within;
}

/// The document may lack the player's stage. Until a start finds it again, they stand at the last one before
/// it, and the league is open to them where none comes after that.
void ProgressionManager::SanitizePosition() {
  const auto player = GetProgression();
  ProgressionPlace& place = *player;
  // The furthest place is taken back as soon as the config reaches beyond where the player stands,
  // even if it does not reach all the way. The steps below then limit it again and note what is
  // still missing. The exchange clears the record while its content is copied into the place.
  if (player->furthest && GetWithin(*player->furthest) > place)
    place = *std::exchange(player->furthest, nullptr);

  const auto within = GetWithin(place);
  if (within == place) return;
  const ProgressionPlace missing = std::exchange(place, {within});
  // Only a move backwards is noted, and a place further on that is already noted stays. A number
  // that was too low and got raised leaves no record.
  if (within < missing && (!player->furthest || *player->furthest < missing))
    player->furthest = std::make_shared<ProgressionPlace>(missing);
  SaveIf(true);
}

/// A stage that was saved full, because the document has changed since, moves on.
void ProgressionManager::SanitizeMarks() {
  const int marks = GetMarks(), required = GetMarksRequired(GetWorld(), GetScene(), GetStage());
  // Nothing can be judged without a requirement, and marks from 0 to one below it are in order.
  if (required < 1 || (marks >= 0 && marks < required)) return;
  SetMarks(0, /*saveUser=*/true);
  // Carrying the old marks from zero lets a surplus flow on: 7 marks in a stage that now requires
  // 3 move the player on with 4, if the next requires more. A full last stage is filled again to
  // its requirement, and negative marks stay at 0.
  if (marks > 0) CarryMarks(marks);
}

/// The style of play or the document may have changed since the last start: in one a stage asks for levels,
/// in the other for stars. Who was half through it still is.
void ProgressionManager::FollowRequirements() {
  const auto progression = GetProgression();
  if (!progression || !m_config) return;
  // A share of 0.5 turns 6 of 12 stars into 2 of 4 levels. Without a share or a requirement the
  // amount stays as it was saved.
  const auto follow = [](int& amount, float share, int required) {
    if (share > 0 && required > 0) amount = GetPart(share, required);
  };
  const float chestShare = progression->rewardChestShare;  // marks that move on note one of the old amount

  // The stage must exist before its requirement is looked up for the conversion below.
  SanitizePosition();
  const auto [world, scene, stage] = GetPosition();
  // An older save has no share, but nobody came to the league then before the last stage was full.
  const bool isOlder = progression->marks > 0 && progression->marksShare == 0;
  // A share of 1 makes the next step fill the stage to whatever it requires now, so a player who
  // had finished does not fall back to a partly filled last stage.
  if (isOlder && !CanProgressFromLevel(world, scene, stage) && HasBeenInLeague()) progression->marksShare = 1;
  follow(progression->marks, progression->marksShare, GetMarksRequired(world, scene, stage));
  // Comes after the conversion because a share of 1 gives a full stage, which must move on if
  // another follows it now.
  SanitizeProgression();

  progression->rewardChestShare = chestShare;
  // The chest is looked up after the marks are settled, since which chest is filling can depend on
  // their total.
  if (const auto chest = GetRewardChestConfig(/*current=*/true))
    follow(progression->rewardChestAmount, progression->rewardChestShare, chest->amountRequired);
  NoteShares();
}

// Must follow a change of the marks or of the chest amount, or the next FollowRequirements would
// convert from an outdated share. Without a config the saved shares stay untouched.
void ProgressionManager::NoteShares() {
  const auto progression = GetProgression();
  if (!progression || !m_config) return;
  NoteShare(progression->marksShare, progression->marks,
            GetMarksRequired(GetWorld(), GetScene(), GetStage()));
  if (const auto chest = GetRewardChestConfig(/*current=*/true))
    NoteShare(progression->rewardChestShare, progression->rewardChestAmount, chest->amountRequired);
}

void ProgressionManager::ResetProgression() {
  if (!UserManager::instance().HasUser()) return;
  // A new model also drops the furthest place, the shares, the chest amount and the map position.
  // The statistics are reset without saving, and the last call then saves once for the whole
  // reset.
  UserManager::instance().GetUser()->progression = std::make_shared<ProgressionModel>();
  for (const char* statistic :
       {StatisticName::CROSS_LEVELS_COMPLETED, StatisticName::CROSS_OBJECTIVE_COLLECTED})
    StatisticManager::instance().ResetStatistic(statistic, /*saveUser=*/false);
  SetRevealStage(true, /*saveUser=*/true);
}

// --- reward chests

RewardChestConfigs ProgressionManager::GetRewardChestConfigs() const {
  return m_config ? m_config->rewardChestConfigs : RewardChestConfigs();
}

std::shared_ptr<RewardChestConfig> ProgressionManager::GetRewardChestConfig(bool current) const {
  if (!m_config) return nullptr;

  // The required amounts are steps, not running totals. With chests of 5, 10 and 20, a total of 7
  // gives 10 as the current chest and 5 as the one before; a total of exactly 5 already counts the
  // first as filled. Past the end, the last chest stays the current one. Before the first is
  // filled, the one before is null.
  std::shared_ptr<RewardChestConfig> before, filling;
  int left = GetTotalRewardChestAmount();
  for (const auto& chest : m_config->rewardChestConfigs) {
    if (!chest) continue;
    before = std::exchange(filling, chest);
    left -= chest->amountRequired;
    if (left < 0) break;
  }
  return current ? filling : before;
}

int ProgressionManager::GetRewardChestAmount() const {
  const auto progression = GetProgression();
  return progression ? progression->rewardChestAmount : 0;
}

int ProgressionManager::GetTotalRewardChestAmount() const {
  // The chests follow collected objectives when levels count as marks, and otherwise the marks
  // themselves, so a change of style can change which chest is current.
  if (!IsUsingLevelsAsMarks()) return GetTotalMarks();
  return StatisticManager::instance().GetStatisticValue(StatisticName::CROSS_OBJECTIVE_COLLECTED);
}

void ProgressionManager::ModifyRewardChestAmount(int delta, bool saveUser) {
  if (const auto progression = GetProgression()) progression->rewardChestAmount += delta;
  NoteShares();
  SaveIf(saveUser);
}

void ProgressionManager::ResetRewardChestAmount(bool saveUser) {
  // Taking the amount away through ModifyRewardChestAmount renews the chest share as well.
  ModifyRewardChestAmount(-GetRewardChestAmount(), saveUser);
}

// --- the world map

ProgressionPosition ProgressionManager::GetMapPosition() const {
  // The earlier of the two places counts, because the player can have been moved back behind the
  // stored map position.
  return std::min(ProgressionPosition{GetMapWorld(), GetMapScene(), GetMapStage()}, GetPosition());
}

int ProgressionManager::GetMapWorld() const {
  return Get(&ProgressionModel::mapWorld, "map world");
}

int ProgressionManager::GetMapScene() const {
  return Get(&ProgressionModel::mapScene, "map scene");
}

int ProgressionManager::GetMapStage() const {
  return Get(&ProgressionModel::mapStage, "map stage");
}

// The three numbers are checked separately, so one below 1 is refused while the others are still
// set. Unlike SetPosition, this leaves the furthest place and the shares alone.
void ProgressionManager::SetMapPosition(ProgressionPosition position, bool saveUser) {
  SetMapWorld(position.world, saveUser);
  SetMapScene(position.scene, saveUser);
  SetMapStage(position.stage, saveUser);
}

void ProgressionManager::SetMapWorld(int value, bool saveUser) {
  Set(&ProgressionModel::mapWorld, "map world", value, value >= 1, saveUser);
}

void ProgressionManager::SetMapScene(int value, bool saveUser) {
  Set(&ProgressionModel::mapScene, "map scene", value, value >= 1, saveUser);
}

void ProgressionManager::SetMapStage(int value, bool saveUser) {
  Set(&ProgressionModel::mapStage, "map stage", value, value >= 1, saveUser);
}

bool ProgressionManager::CanProgressMap() const {
  // True while the map lags behind the player. A stored map position beyond the player's is cut to
  // theirs first and gives false.
  return GetMapPosition() < GetPosition();
}
