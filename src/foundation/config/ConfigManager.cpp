/*
 * Finds a configuration document, turns it into an object and keeps that for later requests.
 * GetConfig looks in the cache and otherwise calls Load, which tries the published document and
 * then the built-in one. Both go through ReadOnce, which remembers the documents that failed.
 */
#include "foundation/config/ConfigManager.h"

#include "content/assets/AssetManager.h"
#include "foundation/config/JsonUtil.h"

REGISTER_TYPE(ConfigManager)

static std::shared_ptr<TextAsset> FindBuiltIn(const std::string& directory, const std::string& key) {
  auto& assets = AssetManager::instance();
  const std::string path = directory + '/' + key;
  // For "config" and "TimeConfig" this tries "data/config/TimeConfig" first, then
  // "config/TimeConfig".
  if (auto document = assets.LoadAssetFromResources<TextAsset>("data/" + path)) return document;
  return assets.LoadAssetFromResources<TextAsset>(path);
}

/// None, with an error in the log, when it is unreadable.
static std::shared_ptr<void> ReadOwnDocument(const Type& type, const Method& read,
                                             const TextAsset& document) {
  try {
    const JsonDocument json(document.text);
    const JsonView root = json.Root();
    auto object = type.make();
    // The object is returned only after the whole read, so a JsonError halfway discards the partly
    // filled one.
    read.Call(object.get(), &root);
    return object;
  } catch (const JsonError& error) {
    Log::Error("Failed to deserialize config " + document.name + ": " + error.what());
    return nullptr;
  }
}

static std::shared_ptr<void> Read(const Type& type, const TextAsset& document) {
  if (document.text.empty()) return nullptr;  // which is an error only in a published one
  if (const Method* read = type.FindMethod("ReadDocument")) return ReadOwnDocument(type, *read, document);
  return JsonUtil::DeserializeObject(&type, document.text);
}

std::shared_ptr<void> ConfigManager::ReadOnce(const Type& type, const std::shared_ptr<TextAsset>& document) {
  // Documents are told apart by pointer, so a freshly loaded one gets a new try. The set owns the
  // failed ones, which keeps their addresses from being reused by another document.
  if (!document || m_unreadable.contains(document)) return nullptr;
  auto object = Read(type, *document);
  if (!object) m_unreadable.insert(document);
  return object;
}

/// A slip in a published document must not lock the player out: the pack that corrects it comes after the
/// login.
std::shared_ptr<void> ConfigManager::Load(const Type& type, const std::string& directory,
                                          const std::string& key, bool suppressError) {
  const auto published = AssetManager::instance().LoadAsset<TextAsset>(key);
  // Read passes over an empty text silently, so the error is raised here. It must precede
  // ReadOnce, which puts the document into the set and so limits the message to one.
  if (published && published->text.empty() && !m_unreadable.contains(published))
    Log::Error("Failed to deserialize config " + key + ": it is empty");
  if (auto object = ReadOnce(type, published)) return object;

  const auto builtIn = FindBuiltIn(directory, key);
  if (!published && !builtIn && !suppressError) Log::Error("Failed to load config " + key, this);
  return ReadOnce(type, builtIn);
}

std::shared_ptr<void> ConfigManager::GetConfig(const Type& type, const std::string& directory,
                                               const std::string& key, bool suppressError) {
  // A failed load leaves the entry without an object, so the next request goes through Load again.
  AnyObject& cached = m_cache[directory][key];
  if (!cached.object) {
    cached = {Load(type, directory, key, suppressError), &type};
    if (!cached.object) return nullptr;
  }
  // The key doesn't include the type, so a later caller may ask for another one than the first
  // did. The returned pointer shares ownership of the whole object but points to the requested
  // part.
  if (void* part = cached.type->Cast(cached.object.get(), type)) return {cached.object, part};
  Log::Error("Failed to deserialize config " + key + ": a " + cached.type->name + " is no " + type.name,
             this);
  return nullptr;
}
