#pragma once

/// A component of a pooled object that wants to hear of its comings and goings. Nothing else resets it.
class IAssetPoolable {
 public:
  virtual ~IAssetPoolable() = default;
  virtual void AssetPoolAwake() {}    ///< it was just taken from its pool, or made
  virtual void AssetPoolStart() {}    ///< one frame later, even if it has been given back by then
  virtual void AssetPoolRelease() {}  ///< it is being given back
};
