/*
 * Applies the same random inserts, overwrites and erases to an OrderedMap and to a plain vector of
 * pairs, then compares contents and order.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/core/OrderedMap.h"

TEST(OrderedMap, BehavesLikeAPlainListOfPairs) {
  OrderedMap<int, int> map;
  std::vector<std::pair<int, int>> list;
  std::mt19937 random(1);
  for (int round = 0; round < 20000; ++round) {
    const int key = int(random() % 200) * 86400;
    const auto listed = std::ranges::find(list, key, &std::pair<int, int>::first);
    ASSERT_EQ(map.contains(key), listed != list.end()) << "in round " << round;
    if (random() % 2) {
      map[key] = round;
      (listed == list.end() ? list.emplace_back(key, 0) : *listed).second = round;
    } else if (map.erase(key)) {
      list.erase(listed);
    }
    // Goes on with a copy, so entries or order lost in copying would show in later rounds.
    if (round % 1000 == 0) map = OrderedMap(map);
  }
  EXPECT_EQ((std::vector<std::pair<int, int>>(map.begin(), map.end())), list);
}
