/*
 * Notes the states of each account's save as pages and fails the test when a loaded save follows
 * from none of them. Events of resources and items, the frame watch and direct calls all come to
 * Look, which reads the user into a page. If the user object is a new one, Open checks that page
 * against the account's book; Write then adds it if anything has changed, and drops pages that a
 * restart can no longer bring back. ExpectToForget and HearOf change what the next Open accepts.
 */
#include "game/Bookkeeper.h"

#include <fmt/format.h>

#include <algorithm>

#include "crossword/level/ProgressionModel.h"
#include "economy/items/ItemManager.h"
#include "economy/resources/ResourceManager.h"
#include "economy/resources/ResourceModel.h"
#include "economy/statistics/StatisticModel.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Clock.h"
#include "foundation/startup/GameManager.h"
#include "modes/blitz/BlitzPeriodModel.h"
#include "modes/campaign/board/CampaignLevelScreen.h"
#include "rewards/trophies/TrophyModel.h"
#include "save/backend/PlayFabManager.h"
#include "save/session/AccountData.h"
#include "save/session/RescueCopy.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"
#include "ui/root/ViewManager.h"

namespace {

/// Real seconds until a change is on the disk, with the longest frame that a monkey makes.
constexpr double LONGEST_UNKEPT = 4.5;
// Read begins the names of blitz records with this and Continues recognises them by it, so both
// have to use it.
constexpr const char* BLITZ = "blitz";
constexpr int UNKNOWN = -1;  // what a start has changed before anybody could look

// Looks one way only: a name that just the second map has goes unnoticed, which is why Continues
// asks twice. A missing name counts as 0, and UNKNOWN on either side matches any amount.
bool HoldsNoOther(const std::map<std::string, int>& belongings, const std::map<std::string, int>& found) {
  return std::ranges::all_of(belongings, [&](const auto& belonging) {
    const auto same = found.find(belonging.first);
    const int amount = same == found.end() ? 0 : same->second;
    return amount == belonging.second || amount == UNKNOWN || belonging.second == UNKNOWN;
  });
}

UserData DataOf(const UserModel& user) {
  return {{SessionManager::USER_KEY, UserModel::Serialize(user)}};
}

// The second map is a copy because looking up a missing name adds it with 0. Such names are all
// expected ones, so the second loop does not report them again.
std::string Differences(const std::map<std::string, int>& expected, std::map<std::string, int> found) {
  std::string text;
  for (const auto& [name, count] : expected)
    if (found[name] != count) text += fmt::format("  {}: {}, and not {}\n", name, found[name], count);
  for (const auto& [name, count] : found)
    if (!expected.contains(name)) text += fmt::format("  {}: {}, and not 0\n", name, count);
  return text;
}

}  // namespace

Bookkeeper::Bookkeeper() {
  // Hands on the name that changed, in case this event is the first that is heard of a new save.
  const auto lookAgain = [this](const std::string& name, int) { Look(name); };
  ResourceManager::resourceAmountModifiedEvent.Add(*this, lookAgain);
  ItemManager::itemCountModifiedCallbacks.Add(*this, lookAgain);
}

Bookkeeper::Page Bookkeeper::Read(const UserModel& user) {
  Page page{.since = Clock::RealTime()};
  // Zeros are left out, so that a balance spent to the end equals one that never was.
  for (const auto& [name, resource] : user.resources)
    if (resource->amount != 0) page.belongings[name] = resource->amount;
  for (const auto& [name, count] : user.items)
    if (count != 0) page.belongings[name] = count;

  for (const auto& [name, statistic] : user.statistics) page.records["count of " + name] = statistic->game;
  // These two count nothing: they name the level that was won last.
  page.records.erase(std::string("count of ") + StatisticName::BLITZ_COMPLETED);
  page.records.erase(std::string("count of ") + StatisticName::DAILY_CHALLENGE_COMPLETED);
  page.records.erase("count of TimeCrossMode_LevelStarted");  // saved only once the run has begun
  if (const auto trophies = user.trophyCategories.find("Default"); trophies != user.trophyCategories.end())
    for (const auto& trophy : trophies->second) page.records["trophy " + trophy->name] = trophy->claimedTier;
  for (const auto& [start, period] : user.blitzPeriods) {
    page.records[fmt::format("{} {} level", BLITZ, start)] = period->highLevel;
    page.records[fmt::format("{} {} score", BLITZ, start)] = period->totalScore;
  }
  if (const auto& story = user.progression) {
    // The document may lack the stage for a while.
    const ProgressionPosition at =
        story->furthest ? std::max<ProgressionPosition>(*story->furthest, *story) : *story;
    // World 2, scene 3, stage 4 gives 234: one number that grows along the story, as Continues and
    // Write expect of records.
    page.records["stage"] = 100 * at.world + 10 * at.scene + at.stage;
  }
  return page;
}

/// Of the blitz a save keeps only the newest periods.
bool Bookkeeper::Continues(const Page& page, const Page& found) {
  // A record has to be found again at least as high. Only one of the blitz may be missing.
  const auto holds = [&](const auto& record) {
    const auto same = found.records.find(record.first);
    return same == found.records.end() ? record.first.starts_with(BLITZ) : same->second >= record.second;
  };
  return HoldsNoOther(page.belongings, found.belongings) && HoldsNoOther(found.belongings, page.belongings) &&
         std::ranges::all_of(page.records, holds);
}

Bookkeeper::Book& Bookkeeper::CurrentBook() {
  // An account that is met for the first time gets an empty book here.
  return m_books[PlayFabManager::instance().playFabId];
}

void Bookkeeper::LookAtNewSave() {
  // Compares the objects and not their content: each loaded save is a new UserModel.
  if (UserManager::exists() && UserManager::instance().HasUser() &&
      UserManager::instance().GetUser() != m_user)
    Look();
}

void Bookkeeper::Look(const std::string& changed) {
  if (!UserManager::exists() || !UserManager::instance().HasUser()) return;
  const auto user = UserManager::instance().GetUser();
  Page page = Read(*user);
  // Remembers the new user before Open and Write run, since both take the page's data from m_user.
  // Open gets a copy, as Write needs the page too.
  if (std::exchange(m_user, user) != user) Open(page, changed);
  Write(std::move(page));
}

void Bookkeeper::Open(Page found, const std::string& changed) {
  // The change has already happened, so the amount that was loaded cannot be seen any more. Write
  // then finds the real amount different from UNKNOWN and adds it as a second page.
  if (!changed.empty()) found.belongings[changed] = UNKNOWN;
  found.data = DataOf(*m_user);
  Book& book = CurrentBook();
  // What another device has left takes the place of all pages, and is used up by this.
  if (book.elsewhere) book.pages = {*std::exchange(book.elsewhere, {})};
  // Unless the end may be lacking, only the last page may be continued. The permission holds for
  // one start.
  if (!std::exchange(book.mayLackEnd, false) && !book.pages.empty())
    book.pages.erase(book.pages.begin(), book.pages.end() - 1);

  const auto leadsHere = [&](const Page& page) {
    return Continues(page, found) || AccountData::GivesWayTo(page.data, {.data = found.data});
  };
  // Any save may open an empty book. Otherwise one page that leads here is enough; the message
  // compares with the last.
  if (!book.pages.empty() && std::ranges::none_of(book.pages, leadsHere))
    ADD_FAILURE() << "The save of " << PlayFabManager::instance().playFabId << " has changed:\n"
                  << Differences(book.pages.back().belongings, found.belongings)
                  << Differences(book.pages.back().records, found.records);
  // Done after a failure too, so that the same difference is not reported again at the next start.
  book.pages = {std::move(found)};
}

void Bookkeeper::Write(Page page) {
  auto& pages = CurrentBook().pages;
  // Serializes the user only for a page that is kept.
  const auto add = [&] {
    page.data = DataOf(*m_user);
    pages.push_back(std::move(page));
  };
  if (pages.empty()) return add();  // a restart has begun
  const Page& last = pages.back();
  // Skips names that are gone, as old blitz periods drop out of a save.
  for (const auto& [name, count] : last.records)
    if (page.records.contains(name) && page.records[name] < count)
      ADD_FAILURE() << name << " fell from " << count << " to " << page.records[name];
  // An unchanged state adds no page, so the last one keeps the time at which it was first seen.
  if (page.belongings != last.belongings || page.records != last.records) add();

  // The words of a run against the clock or of a campaign level are put on the disk with its end, and a start
  // with its own.
  const double now = Clock::RealTime();
  if (!GameManager::IsReady() || !ViewManager::MayInterrupt() || World::Find<CampaignLevelScreen>())
    m_lastUnsaved = now;
  // A page can go once the one after it is surely on the disk. At 20 seconds this is 15.5: of
  // pages from 3, 9 and 17 the first goes, and the second stays because the third is too young.
  const double kept = now - LONGEST_UNKEPT;
  while (m_lastUnsaved < kept && pages.size() > 1 && pages[1].since < kept) pages.pop_front();
}

void Bookkeeper::ExpectToForget() {
  // Puts the latest state into the book before the game is killed.
  Look();
  if (m_user) CurrentBook().mayLackEnd = true;
}

void Bookkeeper::HearOf(const std::string& playFabId, const UserModel& save) {
  const auto lastPlay = [](const UserModel& user) { return user.tags.at(RescueCopy::LAST_PLAY); };
  // The same last play means that nobody has played on elsewhere, and the pages stay as they are.
  if (!m_user || lastPlay(*m_user) == lastPlay(save)) return;
  Page page = Read(save);
  page.data = DataOf(save);
  // Goes into the book of the account that was named, which need not be the current one.
  m_books[playFabId].elsewhere = std::move(page);
}
