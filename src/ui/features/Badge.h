#pragma once

#include "content/pools/IAssetPoolable.h"
#include "foundation/managers/BaseBehaviour.h"

/// The number on a button or a cell. BadgeHelper takes it from the pool and gives it back.
class Badge : public BaseBehaviour, public IAssetPoolable {
 public:
  Ref<Image> backgroundImage;
  Ref<Label> countText;

  int count() const { return m_count; }
  void SetCount(int value);

  void OnCreate() override;
  void OnActivated() override;
  void AssetPoolRelease() override;

  BOOST_DESCRIBE_CLASS(Badge, (BaseBehaviour), (backgroundImage, countText), (), ())

 private:
  void StartResizing();
  Routine ResizeBackground();

  int m_count = 0;
  float m_minWidth = 0;
};
