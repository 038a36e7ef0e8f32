#pragma once

#include <string>
#include <string_view>

/// What the tables of texts and of sprites have in common: an entry may stand for another, as "[[Key]]".
namespace References {

inline constexpr std::string_view OPEN = "[[", CLOSE = "]]";

/// Counts how deep references lead, while it lives. Tables come from content packs too, and their references
/// may go round in a circle.
class Depth {
 public:
  explicit Depth(int& count) : m_count(++count) {}
  ~Depth() { --m_count; }
  Depth(const Depth&) = delete;

  bool Exceeds(int limit) const { return m_count > limit; }

 private:
  int& m_count;
};

/// For a key like "ResourceIcon_Premium" with its prefix, the key that the running event's theme makes of it.
std::string ThemedResourceKey(std::string_view prefix, std::string key);

}  // namespace References
