#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "content/assets/KeyTable.h"
#include "engine/drawing/Sprite.h"
#include "foundation/managers/BaseManager.h"

/// Sprites by name, and their names by key. A content pack or an experiment replaces a sprite by having one
/// of the same name.
///
///   icon->SetSprite(SpriteManager::instance().LoadPrefixedSprite("LanguageIcon_", language));
///
/// In the table of keys, "[[Key]]" stands for the name that another key has.
class SpriteManager : public BaseManager<SpriteManager> {
 public:
  std::shared_ptr<Sprite> missingSprite;  ///< shown for a name without a sprite

  Routine Initialize();
  void LoadCSV(const TextAsset& asset);

  /// Empty for an unknown key.
  std::string GetSpriteName(const std::string& key, bool suppressDebugLog = false) const;
  std::string GetPrefixedSpriteName(const std::string& prefix, const std::string& key,
                                    bool suppressDebugLog = false) const;
  /// `missingSprite` for an unknown name.
  std::shared_ptr<Sprite> LoadSprite(const std::string& spriteName, bool suppressDebugLog = false);
  /// None for an unknown key.
  std::shared_ptr<Sprite> LoadPrefixedSprite(const std::string& prefix, const std::string& key,
                                             bool suppressDebugLog = false);
  bool HasPrefixedSprite(const std::string& prefix, const std::string& key);
  /// What the reference in a value of the table stands for; the value itself when it has none.
  std::string ReplaceTokens(const std::string& spriteName) const;

  const std::vector<std::shared_ptr<Sprite>>& sprites() const { return m_sprites; }

  void OnCreate() override;

  BOOST_DESCRIBE_CLASS(SpriteManager, (BaseManager), (missingSprite, Initialize), (),
                       (m_spritesCSV, m_sprites))

 private:
  void OnAssetsUpdated();
  void CheckBundlesForSprite(const std::string& spriteName);

  std::shared_ptr<TextAsset> m_spritesCSV;
  /// Loaded with the first scene. All others are found among the resources when they are first shown.
  std::vector<std::shared_ptr<Sprite>> m_sprites;
  std::unordered_map<std::string, std::shared_ptr<Sprite>> m_spritesByName;
  KeyTable m_spriteNamesByKey;
  std::unordered_set<std::string> m_updatedSprites;  ///< looked for since the packs last changed
  mutable int m_referenceDepth = 0;
};
