/*
 * Keeps the registry of class descriptions and answers questions about them. AddType stores just a
 * function for each class, and the description is obtained by calling it. BuildType assembles a
 * description, merges in what the bases have at shifted offsets, and files it by type_info. The
 * methods of Type then walk these lists to cast objects, relink references and find members by
 * name.
 */
#include "engine/core/Type.h"

#include <cxxabi.h>

#include <cctype>
#include <cstdlib>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

#include "engine/core/Describe.h"

namespace {

struct Registry {
  // The keys are views, so the text behind them must outlive the registry; byName owns its keys
  // because the shortened names are temporaries.
  std::unordered_map<std::string_view, const Type& (*)()> byPrettyName;
  std::unordered_map<std::string, const Type& (*)()> byName;
  std::unordered_map<std::type_index, const Type*> byClass;
  bool allDescribed = true;  // whether byClass knows every registered class
};

Registry& GetRegistry() {
  // Constructed on first use, so classes can register during static initialisation in any order.
  static Registry registry;
  return registry;
}

}  // namespace

namespace detail {

void AddType(std::string_view prettyName, const Type& (*describe)()) {
  Registry& registry = GetRegistry();
  if (!registry.byPrettyName.emplace(prettyName, describe).second)
    throw std::logic_error("Two classes are registered as " + std::string(prettyName));
  // Classes that differ only in namespace share this key, and emplace keeps the first.
  registry.byName.emplace(WithoutNamespaces(prettyName), describe);
  // Makes the next failed lookup by type_info describe the registered classes again.
  registry.allDescribed = false;
}

const Type& BuildType(std::string_view prettyName, const std::type_info& cpp, void (*fill)(Type& type)) {
  auto type = std::make_unique<Type>();
  type->name = WithoutNamespaces(prettyName);
  type->cpp = &cpp;
  fill(*type);
  // Its own methods stand first, so that one hides those of the same name in its bases.
  for (const Type::Base& base : type->bases)
    for (Method method : base.type->methods) {
      // Works on a copy, so the base keeps its own offset. A method at 8 within a base that lies
      // at 16 ends up at 24.
      method.offset += base.offset;
      type->methods.push_back(std::move(method));
    }
  const Type& kept = *type.release();  // types live as long as the process
  GetRegistry().byClass.emplace(cpp, &kept);
  return kept;
}

// Copies the base's members right away, so bases must be added before the class's own members to
// keep the promised order.
void AddBase(Type& type, const Type& base, std::ptrdiff_t offset) {
  type.bases.push_back({&base, offset});
  for (Member member : base.members) {
    member.offset += offset;
    type.members.push_back(std::move(member));
  }
}

void AddMember(Type& type, const char* name, std::ptrdiff_t offset, const Codec& codec, bool alwaysWritten) {
  type.members.push_back({name, offset, &codec, alwaysWritten});
}

void AddMethod(Type& type, const char* name, Method method) {
  method.name = name;
  type.methods.push_back(std::move(method));
}

const Type& RequireType(std::string_view prettyName) {
  const Registry& registry = GetRegistry();
  const auto it = registry.byPrettyName.find(prettyName);
  if (it == registry.byPrettyName.end())
    throw std::logic_error(std::string(prettyName) +
                           " is not described: its source file lacks REGISTER_TYPE");
  return it->second();
}

// "std::vector<game::Item>" becomes "vector<Item>": each "::" cuts the name back to wordStart,
// which is 0 for "std" and 7, just behind the "<", for "game".
std::string WithoutNamespaces(std::string_view prettyName) {
  std::string name;
  size_t wordStart = 0;
  constexpr std::string_view UNNAMED = "(anonymous namespace)::";
  for (size_t i = 0; i < prettyName.size(); ++i) {
    if (prettyName.substr(i).starts_with(UNNAMED)) {
      // One less than the length, as the loop adds the last step.
      i += UNNAMED.size() - 1;
      continue;
    }
    const char c = prettyName[i];
    if (c == ':' && i + 1 < prettyName.size() && prettyName[i + 1] == ':') {
      name.resize(wordStart);
      ++i;
      continue;
    }
    name += c;
    if (!std::isalnum(static_cast<unsigned char>(c)) && c != '_') wordStart = name.size();
  }
  return name;
}

}  // namespace detail

const Type* Type::Find(std::string_view name) {
  const Registry& registry = GetRegistry();
  const auto it = registry.byName.find(std::string(name));
  return it == registry.byName.end() ? nullptr : &it->second();
}

const Type* Type::Find(const std::type_info& cpp) {
  Registry& registry = GetRegistry();
  auto it = registry.byClass.find(cpp);
  if (it == registry.byClass.end() && !registry.allDescribed) {
    // Set before the loop, so that a lookup made while describing doesn't start the loop again.
    // Later misses return null without repeating the work until another class registers.
    registry.allDescribed = true;
    for (const auto& [name, describe] : registry.byPrettyName) describe();
    it = registry.byClass.find(cpp);
  }
  return it == registry.byClass.end() ? nullptr : it->second;
}

// Compares addresses, which relies on each class having a single description.
bool Type::Is(const Type& base) const {
  if (this == &base) return true;
  for (const Base& own : bases)
    if (own.type->Is(base)) return true;
  return false;
}

// Adds up the offsets on the way down to the base, depth first; the first path that reaches it
// wins.
void* Type::Cast(void* object, const Type& base) const {
  if (this == &base) return object;
  for (const Base& own : bases)
    if (void* found = own.type->Cast(static_cast<char*>(object) + own.offset, base)) return found;
  return nullptr;
}

// The members include those of the bases, so the bases need no walk of their own.
void Type::Relink(void* object) const {
  for (const Member& member : members)
    if (member.codec->relink) member.codec->relink(member.In(object));
}

// The first match wins, so a base's member comes before one of the same name in the class itself;
// with methods it is the other way round.
const Member* Type::FindMember(std::string_view memberName) const {
  for (const Member& member : members)
    if (member.name == memberName) return &member;
  return nullptr;
}

const Method* Type::FindMethod(std::string_view methodName) const {
  for (const Method& method : methods)
    if (method.name == methodName) return &method;
  return nullptr;
}

std::string ClassName(const std::type_info& cpp) {
  int status = 0;
  const std::unique_ptr<char, void (*)(void*)> text(
      abi::__cxa_demangle(cpp.name(), nullptr, nullptr, &status), std::free);
  return detail::WithoutNamespaces(status == 0 ? text.get() : cpp.name());
}
