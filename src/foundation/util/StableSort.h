#pragma once

#include <algorithm>
#include <vector>

/// Sorts by `isBefore(a, b)` and leaves equal items in their order. Unlike the standard sorts it is safe with
/// a comparison that contradicts itself: the order is then of little use, but every item is still there.
template <class T, class IsBefore>
void StableSort(std::vector<T>& items, IsBefore isBefore) {
  if (items.size() < 2) return;

  const auto middle = items.begin() + items.size() / 2;
  std::vector<T> left(std::make_move_iterator(items.begin()), std::make_move_iterator(middle));
  std::vector<T> right(std::make_move_iterator(middle), std::make_move_iterator(items.end()));
  StableSort(left, isBefore);
  StableSort(right, isBefore);

  auto l = left.begin(), r = right.begin();
  for (T& item : items) {
    const bool takesRight = l == left.end() || (r != right.end() && isBefore(*r, *l));
    item = std::move(takesRight ? *r++ : *l++);
  }
}
