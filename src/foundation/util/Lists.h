/*
 * A linear search by == over a container or built-in array.
 */
#pragma once

#include <algorithm>
#include <iterator>

template <class List, class Item>
bool Contains(const List& list, const Item& item) {
  return std::find(std::begin(list), std::end(list), item) != std::end(list);
}
