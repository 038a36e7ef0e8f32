/*
 * Takes saved trophies from in progress to ready to paid, and keeps the saved lists in step with
 * the loaded configurations. Initialize prepares the lists; after that OnFrame enlists newcomers
 * and runs UpdateActiveTrophiesState, which asks a trophy's current objective through
 * CanBeSetAsReady. ClaimTrophyRewards pays a ready tier and moves the model on, while a reset goes
 * through EmptyList, which posts unclaimed rewards before it drops the models. Models are shared
 * with the save, so setting a flag on one changes the save's data, and a call to save has to
 * follow. The letter counts per word are a cache that must be cleared when a tier or a list
 * changes.
 */
#include "rewards/trophies/TrophyManager.h"

#include <fmt/format.h>

#include <algorithm>

#include "content/assets/SpriteManager.h"
#include "economy/SavedModels.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/rewards/RewardHelper.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"
#include "foundation/startup/GameManager.h"
#include "foundation/time/TimeHelper.h"
#include "plate/objectives/BaseStatisticObjective.h"
#include "plate/objectives/IStatisticObjectiveLettersEvaluator.h"
#include "plate/objectives/LetterSetsHelper.h"
#include "rewards/inbox/InboxManager.h"
#include "rewards/inbox/InboxTag.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "save/user/UserModel.h"

REGISTER_TYPE(TrophyManager)

using TrophyCategoryName::HasResetRule;

namespace {

/// A copy: listeners and rewards may add to the save's own map.
std::vector<std::string> CategoriesOf(const TrophyManager::ActiveTrophies* lists) {
  std::vector<std::string> categories;
  if (lists)
    for (const auto& [category, list] : *lists) categories.push_back(category);
  return categories;
}

}  // namespace

void TrophyManager::OnCreate() {
  BaseManager::OnCreate();
  // Hooked up here and not in Initialize, so a reset that fires before the lists are prepared
  // still arrives and is remembered in m_categoriesResetEarly.
  StatisticManager::dailyStatisticsResetEvent.Add(*this, &TrophyManager::OnDailyStatisticsReset);
  StatisticManager::weeklyStatisticsResetEvent.Add(*this, &TrophyManager::OnWeeklyStatisticsReset);
}

Routine TrophyManager::Initialize() {
  m_wordToLetterSetUsageObjectives.clear();
  if (!m_trophyCategoryConfigsByCategory.empty() && IsEnabled())
    for (const auto& [name, category] : m_trophyCategoryConfigsByCategory) PrepareList(*category);
  // PrepareList reads these marks, so they are cleared only after the loop. Once initialized is
  // true, ResetActiveTrophyCategory refills a list by itself.
  m_categoriesResetEarly.clear();
  m_pace.ForceNext();
  initialized = true;
  co_await NextFrame();
}

Routine TrophyManager::Reset(bool initialize) {
  // Lowered first, so that OnFrame stays idle while the coroutine runs and a statistics reset in
  // the meantime is noted instead of refilled at once.
  initialized = false;
  co_await (initialize ? Initialize() : PreInitialize());
}

void TrophyManager::OnFrame() {
  if (!CanUpdate() || !m_pace.IsDue()) return;
  // CollectTrophiesCategoryAsInboxItem raises the flag and can run before the game is ready, so
  // the message waits for a due frame. The exchange lets one toaster stand for all that was posted
  // since the last one.
  if (std::exchange(m_hasSentPost, false)) EnqueueToaster("TrophyInbox", nullptr);
  EnlistNewcomers();
  if (UpdateActiveTrophiesState()) SessionManager::instance().SaveUser();
}

bool TrophyManager::CanUpdate() const {
  return initialized && m_config && GameManager::IsReady() && IsEnabled();
}

Routine TrophyManager::OnAppPause(bool paused) {
  if (paused) UpdateBeforeLeaving();
  return {};
}

Routine TrophyManager::OnAppQuit() {
  UpdateBeforeLeaving();
  return {};
}

/// By the next look the day may be over, and its statistics gone. Those that are ready may earn another one,
/// until none is left to earn. The session has had its turn to save.
void TrophyManager::UpdateBeforeLeaving() {
  // The loop relies on a trophy no longer being in progress once readyForClaim is set; otherwise
  // UpdateCategory would report it again on every pass.
  bool isAnyReady = false;
  while (CanUpdate() && UpdateActiveTrophiesState()) isAnyReady = true;
  if (isAnyReady) SessionManager::instance().SaveUserImmediately();
}

// --- the lists

void TrophyManager::PrepareList(const TrophyCategoryConfig& category) {
  const std::string& name = category.category;
  // Points into the save, so what EmptyList and Enlist do to this category below shows through it.
  const TrophyModels* list = GetActiveTrophiesInCategory(name, /*createIfEmpty=*/true);
  if (!list)
    return Warn(
        "Cannot set first time active trophies on initialization; activeTrophiesInCategory is not set "
        "for category " +
        name);

  // The reset came before Initialize and has emptied the list already. Only the conditions were
  // left to ask, which Enlist does now.
  if (m_categoriesResetEarly.contains(name)) {
    if (IsCategoryEnabled(name)) Enlist(name, Entries::Values(m_trophyConfigsByCategory[name]));
    return;
  }
  // The period is over but its statistics have yet to turn. Emptying comes before the fill below,
  // so ready trophies are posted and the new list starts from the configuration.
  if (HasResetRule(name) && CanResetTrophyCategory(name)) EmptyList(name);
  if (list->empty()) Enlist(name, category.trophies);
  for (const auto& model : *list)
    if (model) FollowTiers(*model);
}

/// The document may have gained or lost tiers since the trophy was saved. What is waiting for a claim stays.
void TrophyManager::FollowTiers(TrophyModel& model) const {
  const Trophy trophy = Entries::Find(m_trophyConfigsByName, model.name);
  if (!trophy || trophy->objectives.empty() || model.CanBeClaimed()) return;
  // A tier past the last one means complete. With achievedTier 4, a document of three tiers gives
  // 4 > 3 and sets both flags; if it gains a fourth tier, 4 > 4 fails and both flags drop, which
  // opens tier 4.
  const bool isComplete = model.achievedTier > trophy->GetMaxTier();
  if (isComplete != model.claimed) model.claimed = model.readyForClaim = isComplete;
}

/// Those that are not listed yet and whose conditions hold. False when there were none.
bool TrophyManager::Enlist(const std::string& category, const std::vector<Trophy>& trophies) {
  TrophyModels* list = GetActiveTrophiesInCategory(category, /*createIfEmpty=*/true);
  if (!list) return false;
  const size_t before = list->size();
  // The name is looked up in the growing list, so one that occurs twice in trophies is added once.
  // Conditions come last and are asked only for trophies that are not listed yet.
  for (const Trophy& trophy : trophies)
    if (trophy && !trophy->name.empty() && !Entries::Named(*list, trophy->name) &&
        PrerequisiteHelper::CheckPrerequisites(trophy->prereqs))
      list->push_back(std::make_shared<TrophyModel>(trophy->name));

  // The loop can only add, so an equal size means that nobody joined and the cached letter counts
  // remain good.
  if (list->size() == before) return false;
  m_wordToLetterSetUsageObjectives.clear();
  return true;
}

/// Trophies open in the course of play. A lasting one joins as soon as it may; a day or a week keeps those it
/// began with.
void TrophyManager::EnlistNewcomers() {
  for (const auto& [name, category] : m_trophyCategoryConfigsByCategory) {
    // Asks ListOf and not the raw list: entries kept without a configuration do not count, so a
    // day whose list holds just those can still be filled.
    if (!IsCategoryEnabled(name) || (HasResetRule(name) && !ListOf(name).empty())) continue;
    if (Enlist(name, category->trophies)) onTrophyCategoryRefresh(name);
  }
}

/// But for what another device has yet to pay, since this one's documents lack it.
void TrophyManager::EmptyList(const std::string& category) {
  // Posting has to come first, since the erasure drops the ready models that it reads. The list
  // must exist by now; both callers fetch it with createIfEmpty.
  CollectTrophiesCategoryAsInboxItem(category);
  std::erase_if(*GetActiveTrophiesInCategory(category), [this](const auto& model) {
    return !model || !model->CanBeClaimed() || m_trophyConfigsByName.contains(model->name);
  });
  m_wordToLetterSetUsageObjectives.clear();
}

TrophyModels TrophyManager::ListOf(const std::string& category) const {
  const TrophyModels* saved = GetActiveTrophiesInCategory(category);
  // The vector is a copy, but its models are the save's own. Callers can set flags through it and
  // keep looping while listeners change the saved list; adding or erasing here does not reach the
  // save.
  TrophyModels list = saved ? *saved : TrophyModels();
  std::erase_if(list,
                [this](const auto& model) { return !model || !m_trophyConfigsByName.contains(model->name); });
  return list;
}

auto TrophyManager::GetActiveTrophiesByCategory() const -> ActiveTrophies* {
  return SavedModels::GetField(&UserModel::trophyCategories);
}

TrophyModels* TrophyManager::GetActiveTrophiesInCategory(const std::string& category,
                                                         bool createIfEmpty) const {
  ActiveTrophies* lists = GetActiveTrophiesByCategory();
  // With createIfEmpty the subscript adds an empty list to the save. Without it, an unknown
  // category gives null and the save stays as it was.
  return lists && (createIfEmpty || lists->contains(category)) ? &(*lists)[category] : nullptr;
}

// --- one trophy

std::shared_ptr<TrophyModel> TrophyManager::GetActiveTrophy(const std::string& category,
                                                            const std::string& trophyName) const {
  const TrophyModels* list = GetActiveTrophiesInCategory(category);
  return list && !trophyName.empty() ? Entries::Named(*list, trophyName) : nullptr;
}

int TrophyManager::GetAchievedTier(const std::string& trophyCategory, const std::string& trophyName) const {
  const auto model = GetActiveTrophy(trophyCategory, trophyName);
  return model ? model->achievedTier : 0;
}

int TrophyManager::GetClaimedTier(const std::string& trophyCategory, const std::string& trophyName) const {
  const auto model = GetActiveTrophy(trophyCategory, trophyName);
  return model ? model->claimedTier : 0;
}

bool TrophyManager::IsReadyForClaim(const std::string& trophyCategory, const std::string& trophyName) const {
  const auto model = GetActiveTrophy(trophyCategory, trophyName);
  return model && model->CanBeClaimed();
}

bool TrophyManager::IsClaimed(const std::string& trophyCategory, const std::string& trophyName) const {
  const auto model = GetActiveTrophy(trophyCategory, trophyName);
  return model && model->IsClaimed();
}

int TrophyManager::GetReadyToClaimTrophiesCount(const std::string& category) const {
  return std::ranges::count_if(ListOf(category), [](const auto& model) { return model->CanBeClaimed(); });
}

std::shared_ptr<Sprite> TrophyManager::GetTrophyIcon(const std::string& trophyName) const {
  const Trophy trophy = trophyName.empty() ? nullptr : GetTrophyConfig(trophyName);
  if (!trophy) return nullptr;
  auto& sprites = SpriteManager::instance();
  // The clamp covers both ends: a trophy that is not active has tier 0 and shows the icon of tier
  // 1, and achievedTier 4 of three tiers shows that of tier 3.
  const int tier = trophy->ClampTier(GetAchievedTier(trophy->category, trophyName));
  const auto own = sprites.LoadPrefixedSprite("TrophyIcon_", fmt::format("{}_{}", trophyName, tier),
                                              /*suppressDebugLog=*/true);
  return own ? own : sprites.LoadPrefixedSprite("TrophyIcon_", trophy->category + "GenericTrophy");
}

// --- objectives

std::shared_ptr<IObjective> TrophyManager::GetActiveTierObjective(const std::string& trophyCategory,
                                                                  const std::string& trophyName) const {
  const auto refuse = [this](const char* missing) {
    Warn(fmt::format("Cannot get trophy objective; {} is not set", missing));
    return nullptr;
  };
  if (trophyCategory.empty()) return refuse("trophyCategory");
  if (trophyName.empty()) return refuse("trophyName");
  const Trophy trophy = GetTrophyConfig(trophyName);
  if (!trophy) return refuse("trophyCongit");
  // For a trophy that is not active the tier is 0, which GetObjective clamps to 1, so the answer
  // is its opening goal.
  return trophy->GetObjective(GetAchievedTier(trophyCategory, trophyName));
}

int TrophyManager::GetActiveTierObjectiveRequieredAmount(const std::string& trophyCategory,
                                                         const std::string& trophyName) const {
  const auto objective = GetActiveTierObjective(trophyCategory, trophyName);
  return objective ? objective->GetRequiredAmount() : 0;
}

int TrophyManager::GetActiveTierObjectiveRemainingAmount(const std::string& trophyCategory,
                                                         const std::string& trophyName) const {
  const auto objective = GetActiveTierObjective(trophyCategory, trophyName);
  return objective ? objective->GetRemainingProgress() : 0;
}

auto TrophyManager::GetActiveLetterSetStatisticObjectiveCompliedCount(const std::string& word)
    -> StatisticCounts {
  if (word.empty()) return {};
  // One call both finds and reserves the entry. A word that matches nothing keeps its empty entry,
  // so it too is evaluated once until the cache is cleared.
  const auto [entry, isNew] = m_wordToLetterSetUsageObjectives.try_emplace(word);
  StatisticCounts& counts = entry->second;
  if (!isNew) return counts;

  for (const std::string& category : CategoriesOf(GetActiveTrophiesByCategory()))
    for (const auto& model : ListOf(category)) {
      const auto objective = GetActiveTierObjective(category, model->name);
      // A failed cast gives null, and the second cast passes null on, so objectives of other kinds
      // end with a count of 0.
      const auto* statistic = dynamic_cast<const BaseStatisticObjective*>(objective.get());
      const auto* letters = dynamic_cast<const IStatisticObjectiveLettersEvaluator*>(statistic);
      const int count = letters ? LetterSetsHelper::GetLetterSetPatternCount(letters, word) : 0;
      // Assigned, not summed: if two trophies count the same statistic and the word gives 2 for
      // each, the entry is 2 and not 4.
      if (count > 0) counts[statistic->GetStatisticName()] = count;
    }
  return counts;
}

// --- becoming ready

/// Gives whether any trophy has become ready, as does UpdateCategory.
bool TrophyManager::UpdateActiveTrophiesState() {
  bool isAnyReady = false;
  // The |= below calls UpdateCategory even after an earlier category gave true; a short-circuiting
  // || would leave the later ones unchecked.
  for (const std::string& category : CategoriesOf(GetActiveTrophiesByCategory()))
    isAnyReady |= UpdateCategory(category);
  return isAnyReady;
}

bool TrophyManager::UpdateCategory(const std::string& category) {
  if (!IsCategoryEnabled(category)) return false;
  // Until the statistics have turned, yesterday's would earn a list that Initialize has made for today.
  if (HasResetRule(category) && CanResetTrophyCategory(category)) return false;

  // Gathered in full before the first event goes out, so listeners cannot affect which trophies
  // this pass finds. The flag is set ahead of the event, so they see the trophy as ready.
  TrophyModels achieved;
  for (const auto& model : ListOf(category))
    if (CanBeSetAsReady(*model)) achieved.push_back(model);
  for (const auto& model : achieved) {
    model->readyForClaim = true;
    EnqueueToaster("TrophyAchieved", model.get());
    onTrophyRefresh(model->name);
  }
  if (!achieved.empty()) onTrophyCategoryRefresh(category);
  return !achieved.empty();
}

bool TrophyManager::CanBeSetAsReady(const TrophyModel& model) const {
  const std::string category = GetTrophyCategory(model.name);
  // An entry that is listed twice, or under another category, could be ready but never claimed.
  if (GetActiveTrophy(category, model.name).get() != &model) {
    Warn("Cannot check if trophy can be claimed; no trophyCategory with name " + model.name +
         " in category " + category);
    return false;
  }
  if (!model.IsInProgress()) return false;

  // The tier is read anew from the saved model, which is why ClaimTrophyRewards can call this
  // right after UpdateTiers to judge the next tier.
  const auto objective = GetActiveTierObjective(category, model.name);
  return objective && objective->Check();
}

// --- claiming

Rewards TrophyManager::ClaimTrophyRewards(const std::string& trophyCategory, const std::string& trophyName,
                                          ValueMap context, bool displayMessages) {
  const auto model = GetActiveTrophy(trophyCategory, trophyName);
  const Trophy trophy = model && model->CanBeClaimed() ? GetTrophyConfig(trophyName) : nullptr;
  if (!trophy) return {};
  // Taken before UpdateTiers changes the model, so rewards and analytics both refer to the tier
  // that is being claimed.
  const int tier = model->achievedTier, maxTier = trophy->GetMaxTier();
  const Rewards rewards = trophy->GetRewards(tier);
  // Returns before UpdateTiers, so a tier with nothing to pay is not used up and the trophy stays
  // ready.
  if (rewards.empty()) {
    Warn(fmt::format("Cannot apply rewards; trophyRewards for {} tier {} is not set", trophyName, tier));
    return {};
  }

  context["trophyCategory"] = trophyCategory;
  context["trophyName"] = trophyName;
  context["claimedTier"] = tier;
  context["maxTier"] = maxTier;
  Quorvane::EconomyAnalyticsEvent row;
  row.type = "TrophyClaimed";
  row.context = std::move(context);
  // The analytics row and the caller get what ApplyRewards returns, not the configured list.
  const Rewards applied = RewardHelper::ApplyRewards(rewards, 1, displayMessages);
  row.AddRewards(applied);
  Quorvane::AnalyticsHelper::TrackEvent(row);

  // Claiming tier 2 of 3 goes on to the next tier; claiming tier 3 gives 3 >= 3 and completes the
  // trophy.
  model->UpdateTiers(/*isCompleted=*/tier >= maxTier);
  model->readyForClaim |= CanBeSetAsReady(*model);  // the next tier may be earned already
  m_wordToLetterSetUsageObjectives.clear();
  // Asked for once the payment and the new tier are both in place, and ahead of the listeners, so
  // it does not depend on what they do.
  SessionManager::instance().SaveUser();
  onTrophyRefresh(trophyName);
  onTrophyCategoryRefresh(trophyCategory);
  return applied;
}

void TrophyManager::ClaimAllTrophiesInCategory(const std::string& trophyCategory) {
  // The list is taken once, so a trophy whose next tier is ready right after its claim is paid for
  // one tier per call.
  for (const auto& model : ListOf(trophyCategory)) {
    const std::string which = trophyCategory + " - " + model->name;
    if (!model->CanBeClaimed())
      Log::Info("Not ready to be claim : " + which);
    else if (!ClaimTrophyRewards(GetTrophyCategory(model->name), model->name).empty())
      Log::Info("Claiming : " + which);
  }
}

void TrophyManager::ClaimAllTrophies() {
  for (const std::string& category : CategoriesOf(GetActiveTrophiesByCategory()))
    ClaimAllTrophiesInCategory(category);
}

// --- days and weeks

int64_t TrophyManager::GetTimeUntilCategoryReset(const std::string& category) const {
  if (!HasResetRule(category)) {
    if (!category.empty()) Warn("Cannot get time until reset; " + category + " is not supported");
    return 0;
  }
  const auto& statistics = StatisticManager::instance();
  return TimeHelper::GetTimeRemainingUntilEvent(
      category == TrophyCategoryName::DAILY ? statistics.dailyResetTime() : statistics.weeklyResetTime());
}

bool TrophyManager::CanResetTrophyCategory(const std::string& category) const {
  // Categories without a reset rule get 0 from this call, and 0 < 1 would make them look due at
  // every check. PrepareList and UpdateCategory therefore ask HasResetRule first.
  return GetTimeUntilCategoryReset(category) < 1;
}

void TrophyManager::ResetActiveTrophyCategory(const std::string& trophyCategory) {
  if (trophyCategory.empty()) return Warn("Cannot reset trophy category; trophyCategory is not set");
  const TrophiesByName* trophies = GetTrophyConfigsByNameInCategory(trophyCategory);
  // Without configurations there is nothing to refill from, so the saved list is left alone.
  if (!trophies) return;
  if (!GetActiveTrophiesInCategory(trophyCategory, /*createIfEmpty=*/true))
    return Warn("Cannot reset trophy category " + trophyCategory + "; activeTrophies is not set");

  // Done even before Initialize or while the category is disabled, so that what was ready is
  // posted when the statistics turn.
  EmptyList(trophyCategory);
  if (!initialized) {  // conditions may ask managers that have not had their turn
    m_categoriesResetEarly.insert(trophyCategory);
  } else if (IsCategoryEnabled(trophyCategory)) {
    Enlist(trophyCategory, Entries::Values(*trophies));
    onTrophyCategoryRefresh(trophyCategory);
  }
}

void TrophyManager::CollectTrophiesCategoryAsInboxItem(const std::string& trophyCategory) {
  // Returning here leaves m_hasSentPost as it is, so OnFrame does not announce a post that was not
  // sent.
  if (GetReadyToClaimTrophiesCount(trophyCategory) == 0) return;
  for (const auto& model : ListOf(trophyCategory)) {
    if (!model->CanBeClaimed()) continue;
    const Trophy trophy = GetTrophyConfig(model->name);
    const int tier = model->achievedTier;
    // Each reward becomes an item of its own, under the name and description of the tier that
    // earned it. The models stay ready, so a second call would post them again; EmptyList drops
    // them right afterwards.
    for (const auto& reward : trophy->GetRewards(tier))
      InboxManager::instance().AddInboxItem(reward, trophy->LocalizeName(tier),
                                            trophy->LocalizeDescription(tier), {InboxTag::TROPHY});
  }
  m_hasSentPost = true;
}
