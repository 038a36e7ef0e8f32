/*
 * Makes an asset on first demand and remembers the outcome: texts weakly, other assets for good, a
 * failure as a flag, so that a broken file isn't read again. Making one asset may load others
 * through the same functions, so g_pack and isBeingMade track what is under way.
 */
#include "engine/assets/AssetCollection.h"

#include <filesystem>

#include "engine/core/Json.h"

static const AssetCollection* g_pack = nullptr;  // whose asset is being made

std::shared_ptr<AssetCollection> AssetCollection::CurrentPack() {
  return g_pack ? std::const_pointer_cast<AssetCollection>(g_pack->shared_from_this()) : nullptr;
}

AssetCollection::Entry* AssetCollection::Add(std::string path) {
  const Type* type = Assets::KindOf(path);
  // A deque leaves its elements in place as it grows, so the pointers in m_names stay valid.
  return type ? &m_entries.emplace_back(Entry{std::move(path), type, nullptr, {}}) : nullptr;
}

AssetCollection::Entry* AssetCollection::Find(std::string_view name, const Type* type) const {
  const auto [first, last] = m_names.equal_range(name);
  for (auto it = first; it != last; ++it) {
    if (m_isPack && it->second->isBeingMade) continue;  // it extends the built-in asset of its own name
    if (!type || it->second->type->Is(*type)) return it->second;
  }
  return nullptr;
}

bool AssetCollection::Has(std::string_view name, const Type* type) const {
  const auto [first, last] = m_names.equal_range(name);
  return std::any_of(first, last, [&](const auto& named) { return !type || named.second->type->Is(*type); });
}

std::shared_ptr<Asset> AssetCollection::Load(std::string_view name, const Type* type) {
  Entry* entry = Find(name, type);
  if (!entry || entry->isMalformed) return nullptr;
  if (entry->kept) return entry->kept;
  if (auto text = entry->text.lock()) return text;
  // Only built-in resources get here, as Find passes over a pack's entry while it is being made.
  if (entry->isBeingMade) throw JsonError(entry->path + " contains itself");

  entry->isBeingMade = true;
  const auto asset = Make(*entry);
  entry->isBeingMade = false;
  entry->isMalformed = !asset;

  // The cast gives null for anything but a text, which is what then sends the asset to kept.
  entry->text = std::dynamic_pointer_cast<TextAsset>(asset);
  if (entry->text.expired()) entry->kept = asset;
  return asset;
}

std::shared_ptr<Asset> AssetCollection::Make(const Entry& entry) const {
  // A built-in resource sets null, so what it refers to isn't looked for in the pack that asked
  // for it.
  const AssetCollection* outer = std::exchange(g_pack, m_isPack ? this : nullptr);
  auto asset = Assets::Make({entry.path, std::filesystem::path(entry.path).stem(),
                             [this, &entry] { return Read(entry.path); }, DiskPathOf(entry.path)});
  g_pack = outer;
  return asset;
}
