/*
 * Changes the game from the outside at random: a player's experiment variant, a number in the
 * rules, or a gift in the inbox. Each choice comes from the dice handed in and is noted as a line
 * before it takes effect, so the notes tell what was done. Documents are always rebuilt from their
 * shipped text and the factors remembered for them, while gifts are remembered by account until
 * ExpectGifts looks for them.
 */
#include "game/Studio.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/assets/Asset.h"
#include "engine/core/Json.h"
#include "rewards/inbox/Post.h"
#include "save/backend/PlayFabManager.h"
#include "services/experiments/Experiments.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

namespace {

constexpr float FACTORS[] = {0.5f, 1, 2};

/// What saves hold a part of, or count towards. A list of objects is cut to that part of its length.
constexpr struct {
  // The document's path below data/config, without its ending, and the name of a member that is
  // tuned wherever it occurs in it.
  const char *document, *member;
} RULES[] = {{"ProgressionConfig", "worlds"},
             {"ProgressionConfig", "scenes"},
             {"ProgressionConfig", "stages"},
             {"ProgressionConfig", "amountRequired"},
             {"CollectProgressionConfig", "worlds"},
             {"CollectProgressionConfig", "stages"},
             {"CollectProgressionConfig", "amountRequired"},
             {"CrossLevelsConfig", "maxCombo"},
             {"CrossLevelsConfig", "timedCrossLevelSeconds"},
             {"DailyChallengesConfig", "levels"},
             {"DailyChallengesConfig", "moves"},
             {"DailyChallengesConfig", "pointsPercentage"},
             {"BlitzConfig", "startingTime"},
             {"user_events/Fireflies", "meterValue"},
             {"user_events/Kites", "meterValue"},
             {"user_events/Kites", "checkPointLevelInterval"},
             {"DailyScratchConfig", "closePeriod"},
             {"TrophiesConfig", "categoryFiles"},
             {"trophies/DefaultTrophies", "objectives"},
             {"trophies/DefaultTrophies", "value"},
             {"trophies/DailyTrophies", "trophies"}};

Value Tuned(const Value& value, float factor) {
  if (value.IsNumber()) {
    const double tuned = value.ToDouble() * factor;
    return value.ToDouble() == value.ToInt() ? Value(std::max(1, int(tuned))) : Value(std::min(0.9, tuned));
  }
  if (!value.List()) return value;
  ValueList entries = *value.List();
  for (Value& entry : entries)
    if (entry.IsNumber()) entry = Tuned(entry, factor);
  // The first entry tells what kind of list it is. Five objects times 0.5 leave the first three,
  // as the length is rounded up and a list never becomes empty; a factor of 1 or 2 leaves the list
  // as long as it was.
  if (!entries.empty() && !entries[0].IsNumber() && factor < 1)
    entries.resize(size_t(std::ceil(float(entries.size()) * factor)));
  return entries;
}

/// With every member of that name, at any depth, tuned.
Value Tuned(const Value& document, const std::string& member, float factor) {
  if (const ValueList* list = document.List()) {
    ValueList entries;
    for (const Value& entry : *list) entries.push_back(Tuned(entry, member, factor));
    return entries;
  }
  if (!document.Map()) return document;
  ValueMap members;
  // A member that matches is tuned as a whole and not searched any deeper; the others are searched
  // for the name.
  for (const auto& [name, value] : *document.Map())
    members[name] = name == member ? Tuned(value, factor) : Tuned(value, member, factor);
  return members;
}

}  // namespace

Studio::Studio(Stage& stage, Dice roll, Diary note)
    : m_stage(stage), m_roll(std::move(roll)), m_note(std::move(note)) {}

void Studio::ChangeVariant() {
  static constexpr const char* VARIANTS[][2] = {
      {"PlayStyle", "Collect"}, {"PlayStyle", "Combos"}, {"Ads", "All"}, {"Ads", "Videos"}};
  const auto& [experiment, variant] = VARIANTS[m_roll(std::size(VARIANTS))];
  m_note(fmt::format("{} is {}", experiment, variant));
  AssignVariant(experiment, variant);
}

void Studio::ChangeDocument() {
  const auto& [document, member] = RULES[m_roll(std::size(RULES))];
  const float factor = FACTORS[m_roll(std::size(FACTORS))];
  m_note(fmt::format("{} of {} times {}", member, document, factor));

  const std::string path = fmt::format("data/config/{}", document);
  std::string& shipped = m_shipped[document];
  // Read once, before the first tuned version is provided under the same path, so that this stays
  // the shipped text.
  if (shipped.empty()) shipped = Assets::Load<TextAsset>(path)->text;
  // Replaces the member's earlier factor instead of multiplying it: 2 and later 0.5 give half of
  // what was shipped.
  m_tuned[document][member] = factor;
  Value tuned = ReadJsonValue(shipped);
  // Applies the factors of all members changed so far, not just the latest, as the provided
  // document replaces the whole.
  for (const auto& [name, by] : m_tuned[document]) tuned = Tuned(tuned, name, by);
  m_stage.Provide(path + ".json", WriteJson(tuned));
}

void Studio::SendGift() {
  const std::string& account = PlayFabManager::instance().playFabId;
  m_note("sends a gift to " + account);
  // The number is unique across accounts and goes into the gift as its timestamp, by which
  // ExpectGifts knows it again.
  const int number = *m_gifts[account].insert(++m_lastGift).first;
  // One roll in four sends a reward of a type named LaterReward; the others send a gift made with
  // an amount from 1 to 20.
  Post::AddGift(m_roll(4) == 0
                    ? fmt::format(R"({{"reward": {{"$type": "LaterReward"}}, "awardTimestamp": {}}})", number)
                    : Post::Gift(1 + m_roll(20), number));
}

/// Others may have come along with a guest.
void Studio::ExpectGifts() const {
  const auto sent = m_gifts.find(PlayFabManager::instance().playFabId);
  if (sent == m_gifts.end()) return;
  std::set<int> found;
  // Without an inbox nothing is found, and the check below fails for whoever was sent a gift.
  if (const InboxItems* inbox = InboxManager::instance().GetInbox(InboxType::Admin))
    for (const auto& gift : *inbox) found.insert(int(gift->awardTimestamp));
  // Needs both ranges sorted, which sets are. Gifts beyond those sent to this account do no harm.
  EXPECT_TRUE(std::ranges::includes(found, sent->second))
      << sent->first << " lacks a gift of " << fmt::format("{}", fmt::join(sent->second, ", "));
}
