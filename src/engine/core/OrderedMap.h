#pragma once

#include <bit>
#include <cstdint>
#include <initializer_list>
#include <list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <tuple>
#include <utility>
#include <vector>

/// A map that keeps the order in which its keys were added, through save and load.
/// Entries stay where they are in memory until they are erased.
template <class Key, class Value>
class OrderedMap {
 public:
  using key_type = Key;
  using mapped_type = Value;
  using value_type = std::pair<const Key, Value>;
  using iterator = typename std::list<value_type>::iterator;
  using const_iterator = typename std::list<value_type>::const_iterator;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<value_type> entries) {
    for (const value_type& entry : entries) insert_or_assign(entry.first, entry.second);
  }
  OrderedMap(const OrderedMap& other) {
    for (const value_type& entry : other) insert_or_assign(entry.first, entry.second);
  }
  OrderedMap(OrderedMap&& other) noexcept { swap(other); }
  OrderedMap& operator=(OrderedMap other) noexcept {
    swap(other);
    return *this;
  }
  void swap(OrderedMap& other) noexcept {
    m_entries.swap(other.m_entries);
    m_slots.swap(other.m_slots);
  }

  iterator begin() { return m_entries.begin(); }
  iterator end() { return m_entries.end(); }
  const_iterator begin() const { return m_entries.begin(); }
  const_iterator end() const { return m_entries.end(); }
  size_t size() const { return m_entries.size(); }
  bool empty() const { return m_entries.empty(); }

  iterator find(const Key& key) {
    if (empty()) return end();
    const Slot& slot = m_slots[PlaceOf(key, HashOf(key))];
    return slot.hash ? slot.entry : end();
  }
  const_iterator find(const Key& key) const { return const_cast<OrderedMap*>(this)->find(key); }
  bool contains(const Key& key) const { return find(key) != end(); }
  size_t count(const Key& key) const { return contains(key); }

  Value& operator[](const Key& key) { return try_emplace(key).first->second; }
  Value& at(const Key& key) {
    auto it = find(key);
    if (it == end()) throw std::out_of_range("OrderedMap::at");
    return it->second;
  }
  const Value& at(const Key& key) const { return const_cast<OrderedMap*>(this)->at(key); }

  template <class... Args>
  std::pair<iterator, bool> try_emplace(Key key, Args&&... args) {
    reserve(size() + 1);
    const uint64_t hash = HashOf(key);
    Slot& slot = m_slots[PlaceOf(key, hash)];
    if (slot.hash) return {slot.entry, false};
    slot = {hash, m_entries.emplace(end(), std::piecewise_construct, std::forward_as_tuple(std::move(key)),
                                    std::forward_as_tuple(std::forward<Args>(args)...))};
    return {slot.entry, true};
  }
  void insert_or_assign(Key key, Value value) {
    try_emplace(std::move(key)).first->second = std::move(value);
  }

  size_t erase(const Key& key) {
    const auto it = find(key);
    if (it == end()) return 0;
    erase(it);
    return 1;
  }
  iterator erase(const_iterator it) {
    size_t place = PlaceOf(it->first, HashOf(it->first));
    m_slots[place] = {};
    // Those behind the gap may have had to pass it.
    while (m_slots[place = After(place)].hash) Put(std::exchange(m_slots[place], {}));
    return m_entries.erase(it);
  }
  void reserve(size_t count) {
    if (2 * count <= m_slots.size()) return;
    for (const Slot& slot : std::exchange(m_slots, std::vector<Slot>(std::bit_ceil(2 * count + 6))))
      if (slot.hash) Put(slot);
  }
  void clear() {
    m_slots.clear();
    m_entries.clear();
  }

  bool operator==(const OrderedMap& other) const { return m_entries == other.m_entries; }

 private:
  /// The index is one block, at most half full, in which a key takes the first free slot from its own on.
  /// Word files have tens of thousands of keys: a second node for each would double their loading time.
  struct Slot {
    uint64_t hash = 0;  // 0 in a free one
    iterator entry;
  };

  static uint64_t HashOf(const Key& key) { return std::hash<Key>()(key) * 0x9e3779b97f4a7c15 | 1; }
  size_t Home(uint64_t hash) const { return (hash >> 32) & (m_slots.size() - 1); }
  size_t After(size_t place) const { return (place + 1) & (m_slots.size() - 1); }

  /// Where the key is, or would go.
  size_t PlaceOf(const Key& key, uint64_t hash) const {
    size_t place = Home(hash);
    while (m_slots[place].hash && (m_slots[place].hash != hash || m_slots[place].entry->first != key))
      place = After(place);
    return place;
  }
  void Put(const Slot& slot) { m_slots[PlaceOf(slot.entry->first, slot.hash)] = slot; }

  std::list<value_type> m_entries;
  std::vector<Slot> m_slots;
};
