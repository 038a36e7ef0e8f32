#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "engine/assets/Asset.h"

/// Files that become assets when somebody asks for them: a folder of resources, or a pack.
class AssetCollection : public std::enable_shared_from_this<AssetCollection> {
 public:
  virtual ~AssetCollection() = default;
  AssetCollection(const AssetCollection&) = delete;

  /// An asset of a class, or of any; none when there is none, or when its file is malformed.
  virtual std::shared_ptr<Asset> Load(std::string_view name, const Type* type);
  virtual bool Has(std::string_view name, const Type* type) const;

  /// The pack whose asset is being made, if any: its Load finds what that asset refers to.
  static std::shared_ptr<AssetCollection> CurrentPack();

 protected:
  struct Entry {
    std::string path;  ///< below the collection, with extension
    const Type* type;
    std::shared_ptr<Asset> kept;
    std::weak_ptr<TextAsset> text;
    bool isBeingMade = false;
    bool isMalformed = false;  ///< which the log has been told once
  };

  explicit AssetCollection(bool isPack) : m_isPack(isPack) {}
  /// Null when the file is no asset.
  Entry* Add(std::string path);
  /// Where several entries answer to a name, the first one added comes first.
  void AddName(std::string_view name, Entry& entry) { m_names.emplace(name, &entry); }
  const std::multimap<std::string, Entry*, std::less<>>& Names() const { return m_names; }

  virtual std::string Read(const std::string& path) const = 0;  ///< throws when it can't
  virtual std::string DiskPathOf(const std::string& path) const { return {}; }

 private:
  Entry* Find(std::string_view name, const Type* type) const;
  std::shared_ptr<Asset> Make(const Entry& entry) const;

  const bool m_isPack;
  std::deque<Entry> m_entries;
  std::multimap<std::string, Entry*, std::less<>> m_names;
};
