#pragma once

#include <initializer_list>
#include <list>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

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
    m_index.swap(other.m_index);
  }

  iterator begin() { return m_entries.begin(); }
  iterator end() { return m_entries.end(); }
  const_iterator begin() const { return m_entries.begin(); }
  const_iterator end() const { return m_entries.end(); }
  size_t size() const { return m_entries.size(); }
  bool empty() const { return m_entries.empty(); }

  iterator find(const Key& key) {
    auto it = m_index.find(key);
    return it == m_index.end() ? end() : it->second;
  }
  const_iterator find(const Key& key) const {
    auto it = m_index.find(key);
    return it == m_index.end() ? end() : const_iterator(it->second);
  }
  bool contains(const Key& key) const { return m_index.contains(key); }
  size_t count(const Key& key) const { return m_index.count(key); }

  Value& operator[](const Key& key) { return try_emplace(key).first->second; }
  Value& at(const Key& key) {
    auto it = find(key);
    if (it == end()) throw std::out_of_range("OrderedMap::at");
    return it->second;
  }
  const Value& at(const Key& key) const { return const_cast<OrderedMap*>(this)->at(key); }

  template <class... Args>
  std::pair<iterator, bool> try_emplace(Key key, Args&&... args) {
    auto [slot, added] = m_index.try_emplace(key);
    if (added) {
      m_entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(std::move(key)),
                             std::forward_as_tuple(std::forward<Args>(args)...));
      slot->second = std::prev(m_entries.end());
    }
    return {slot->second, added};
  }
  void insert_or_assign(Key key, Value value) {
    auto [it, added] = try_emplace(std::move(key));
    it->second = std::move(value);
  }
  size_t erase(const Key& key) {
    auto it = m_index.find(key);
    if (it == m_index.end()) return 0;
    m_entries.erase(it->second);
    m_index.erase(it);
    return 1;
  }
  iterator erase(const_iterator it) {
    m_index.erase(it->first);
    return m_entries.erase(it);
  }
  void reserve(size_t count) { m_index.reserve(count); }
  void clear() {
    m_entries.clear();
    m_index.clear();
  }

  bool operator==(const OrderedMap& other) const { return m_entries == other.m_entries; }

 private:
  std::list<value_type> m_entries;
  std::unordered_map<Key, iterator> m_index;
};
