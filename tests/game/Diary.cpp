/*
 * Keeps a running account of what a player gained and spent, by comparing what is in hand now with
 * what was in hand at the last booking. Book takes the new state from InHand, which values the
 * hints through PriceOf, and adds the difference to one source. Print lays out those sums together
 * with the public counters. The first booking compares with zeros, so its source is credited with
 * the whole starting stock.
 */
#include "game/Diary.h"

#include <fmt/format.h>

#include <algorithm>

#include "economy/Economy.h"
#include "economy/costs/ResourceCost.h"
#include "economy/crafting/CraftingManager.h"
#include "economy/crafting/CraftingRecipeConfig.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"

// The empty case has to leave first, since the smallest and largest of an empty range are
// undefined.
static std::string Spread(const std::vector<int>& values) {
  if (values.empty()) return "none";
  return fmt::format("{} times, {} to {}, median {}", values.size(), std::ranges::min(values),
                     std::ranges::max(values), Median(values));
}

// Sorts its own copy, so the caller's order stays. Of 3, 9, 5, 7 it answers 7: sorted they are 3,
// 5, 7, 9, and index 4 / 2 = 2 is the upper of the two middle ones, not their mean.
int Median(std::vector<int> values) {
  std::ranges::sort(values);
  return values.empty() ? 0 : values[values.size() / 2];
}

// The cast is to a reference, so an item with another kind of cost throws std::bad_cast instead of
// counting as free.
int Diary::PriceOf(const std::string& itemName) {
  return dynamic_cast<ResourceCost&>(*ItemManager::instance().GetItemConfig(itemName)->purchaseCost).amount;
}

Diary::Gain Diary::InHand() {
  Gain inHand{.gems = AmountOf("Premium")};
  for (const char* item : {"Hint", "HintChooseSlot", "HintAllWords"})
    inHand.helpers += ItemManager::instance().GetItemCount(item) * PriceOf(item);
  return inHand;
}

void Diary::Book(const std::string& source) {
  const Gain now = InHand(), before = std::exchange(m_booked, now);
  // Both bounds move only at a booking; a low or high between two bookings goes unnoticed.
  leastWorth = std::min(leastWorth, now.Worth());
  mostWorth = std::max(mostWorth, now.Worth());
  // Compares the two parts and not their Worth: a hint bought for 50 gems changes gems by -50 and
  // helpers by +50, which leaves the worth equal but must be booked. Leaving here also keeps
  // sources that changed nothing out of the table, as gains[source] would add a row.
  if (now.gems == before.gems && now.helpers == before.helpers) return;

  gains[source].gems += now.gems - before.gems;
  gains[source].helpers += now.helpers - before.helpers;
}

std::string Diary::Print() const {
  std::string text = fmt::format("{:22}{:>7}{:>9}\n", "", "gems", "helpers");
  for (const auto& [source, gain] : gains)
    text += fmt::format("{:22}{:7}{:9}\n", source, gain.gems, gain.helpers);

  const auto line = [&](const char* subject, const std::string& facts) {
    text += fmt::format("{:16}{}\n", subject, facts);
  };
  const auto list = [](const auto& numbersByName) {
    std::vector<std::string> entries;
    for (const auto& [name, number] : numbersByName) entries.push_back(fmt::format("{} {}", name, number));
    return fmt::format("{}", fmt::join(entries, ", "));
  };
  line("in hand", fmt::format("{} to {} gems' worth", leastWorth, mostWorth));
  line("each evening", fmt::format("{}", fmt::join(worthByDay, " ")));
  line("hints",
       fmt::format("{} used, {} of them bought; stuck {} times", hintsUsed, hintsBought, timesStuck));
  line("levels", fmt::format("{} of the story, {} of them with rare words; {} of the league", storyLevels,
                             rareLevels, leagueLevels));
  line("words", fmt::format("{} in the story's levels, and {} extra ones", gridWords, extraWords));
  line("opened after", list(openedAt));
  line("daily", fmt::format("{} of {} days won; {} levels won, {} lost", dailyDaysWon, dailyDaysTried,
                            dailyLevelsWon, dailyLevelsLost));
  line("blitz level", Spread(blitzLevels));
  line("timed run gems", Spread(timedRunGems));
  line("event level", Spread(eventLevels));
  line("places", list(places));

  OrderedMap<std::string, int> trades, materials;
  for (const auto& recipe : CraftingManager::instance().GetCraftingRecipeConfigs())
    trades[recipe->LocalizeName()] =
        StatisticManager::instance().GetStatisticValue(StatisticName::PRE_CRAFTED_NAME + recipe->name);
  for (const std::string& name : ResourceManager::instance().GetResourceNamesByCategory("Character"))
    materials[name] = AmountOf(name);
  line("trades", list(trades));
  line("materials left", list(materials));
  return text;
}
