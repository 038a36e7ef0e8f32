#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/core/Value.h"
#include "foundation/managers/BaseManager.h"

class TextAsset;

/// The configuration documents, from an experiment's variant, a content pack or the built-in resources. Each
/// is read once until the next hard restart, and all who ask for it share one object. One that can't be read
/// is an error in the log, once, and gives way to the built-in one.
///
///   auto config = ConfigManager::instance().GetConfig<TimeConfig>("config", "TimeConfig");
///
/// A class whose document is no record of its members describes a method `void ReadDocument(const
/// JsonView&)`.
class ConfigManager : public BaseManager<ConfigManager> {
 public:
  /// None, with an error in the log, when the document is missing or unreadable; `suppressError` is for one
  /// that may be missing.
  template <class T>
  std::shared_ptr<T> GetConfig(const std::string& directory, const std::string& key,
                               bool suppressError = false) {
    return std::static_pointer_cast<T>(GetConfig(TypeOf<T>(), directory, key, suppressError));
  }

  BOOST_DESCRIBE_CLASS(ConfigManager, (BaseManager), (), (), ())

 private:
  std::shared_ptr<void> GetConfig(const Type& type, const std::string& directory, const std::string& key,
                                  bool suppressError);

  std::shared_ptr<void> Load(const Type& type, const std::string& directory, const std::string& key,
                             bool suppressError);
  std::shared_ptr<void> ReadOnce(const Type& type, const std::shared_ptr<TextAsset>& document);

  std::map<std::string, std::map<std::string, AnyObject>> m_cache;  ///< by directory and key
  std::set<std::shared_ptr<TextAsset>> m_unreadable;
};
