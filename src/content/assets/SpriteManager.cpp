#include "content/assets/SpriteManager.h"

#include <optional>
#include <sstream>

#include "content/assets/AssetManager.h"
#include "content/assets/References.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(SpriteManager)

namespace {

constexpr int DEEPEST_REFERENCE = 8;

/// The key between the outermost brackets, in the last line that has some.
std::optional<std::string> FindReference(const std::string& value) {
  std::optional<std::string> key;
  std::istringstream lines(value);
  for (std::string line; std::getline(lines, line);) {
    const size_t open = line.find(References::OPEN), close = line.rfind(References::CLOSE);
    if (open < close && close != line.npos)
      key = line.substr(0, close).substr(open + References::OPEN.size());
  }
  return key;
}

}  // namespace

void SpriteManager::OnCreate() {
  AssetManager::assetsUpdatedEvent.Add(*this, &SpriteManager::OnAssetsUpdated);
}

void SpriteManager::OnAssetsUpdated() {
  m_updatedSprites.clear();
}

Routine SpriteManager::Initialize() {
  if (IsAlreadyInitialized()) co_return;

  for (const auto& sprite : m_sprites)
    if (sprite && !m_spritesByName.try_emplace(sprite->name, sprite).second)
      Log::Warning("Duplicate sprite " + sprite->name, this);
  co_await NextFrame();

  if (!missingSprite) Log::Warning("No missing sprite is undefined.", this);
  if (!m_spritesCSV) {
    GiveUp("sprites CSV is empty.");
    co_return;
  }
  LoadCSV(*m_spritesCSV);
  initialized = true;
  co_await NextFrame();
}

// --- names by key

void SpriteManager::LoadCSV(const TextAsset& asset) {
  LoadKeyTable(m_spriteNamesByKey, asset, "sprites", "sprite");
}

std::string SpriteManager::GetSpriteName(const std::string& key, bool suppressDebugLog) const {
  const auto entry = m_spriteNamesByKey.find(key);
  if (entry == m_spriteNamesByKey.end() || m_referenceDepth > DEEPEST_REFERENCE) {
    if (!suppressDebugLog) Log::Warning("Sprite key not found " + key, this);
    return "";
  }
  if (entry->second.empty() && !suppressDebugLog) Log::Warning("Sprite value is empty for " + key, this);
  return ReplaceTokens(entry->second);
}

std::string SpriteManager::GetPrefixedSpriteName(const std::string& prefix, const std::string& key,
                                                 bool suppressDebugLog) const {
  return GetSpriteName(prefix + key, suppressDebugLog);
}

std::string SpriteManager::ReplaceTokens(const std::string& spriteName) const {
  constexpr std::string_view ICON = "ResourceIcon_";

  const auto key = FindReference(spriteName);
  if (!key) return spriteName;
  const References::Depth depth(m_referenceDepth);
  return GetSpriteName(key->starts_with(ICON) ? References::ThemedResourceKey(ICON, *key) : *key);
}

// --- sprites by name

std::shared_ptr<Sprite> SpriteManager::LoadSprite(const std::string& spriteName, bool suppressDebugLog) {
  if (spriteName.empty()) return missingSprite;

  CheckBundlesForSprite(spriteName);
  if (const auto entry = m_spritesByName.find(spriteName); entry != m_spritesByName.end())
    return entry->second;
  if (!suppressDebugLog) Log::Warning("Missing sprite " + spriteName, this);
  return missingSprite;
}

std::shared_ptr<Sprite> SpriteManager::LoadPrefixedSprite(const std::string& prefix, const std::string& key,
                                                          bool suppressDebugLog) {
  const std::string name = GetPrefixedSpriteName(prefix, key, suppressDebugLog);
  return name.empty() ? nullptr : LoadSprite(name, suppressDebugLog);
}

bool SpriteManager::HasPrefixedSprite(const std::string& prefix, const std::string& key) {
  const auto sprite = LoadPrefixedSprite(prefix, key, /*suppressDebugLog=*/true);
  return sprite && sprite != missingSprite;
}

void SpriteManager::CheckBundlesForSprite(const std::string& spriteName) {
  if (!m_updatedSprites.insert(spriteName).second) return;
  if (auto sprite = AssetManager::instance().LoadAsset<Sprite>(spriteName))
    m_spritesByName[spriteName] = std::move(sprite);
}
