#pragma once

#include <cstdint>
#include <memory>

#include "economy/Amounts.h"
#include "foundation/managers/BaseModel.h"

class GachaBoxConfig;
class GachaBoxItemConfig;

/// How far the player has emptied a gacha box.
class GachaBoxModel : public BaseModel {
 public:
  bool completed = false;  ///< the completion item has been given
  int consecutiveCommonPulls = 0;
  int64_t lastNonCommonPullAdViewed = 0;  ///< server time
  Amounts::ByName pulledItems;

  int CountCopiesLeft(const GachaBoxItemConfig& item) const;
  int CountCopiesLeft(const GachaBoxConfig& box) const;

  /// Takes one copy out of the box, each with the same chance. None from an empty box.
  std::shared_ptr<GachaBoxItemConfig> Draw(const GachaBoxConfig& box, bool nonCommonPull);
  void TakeOut(const GachaBoxItemConfig& item, int copies);

  BOOST_DESCRIBE_CLASS(GachaBoxModel, (BaseModel),
                       (completed, consecutiveCommonPulls, lastNonCommonPullAdViewed, pulledItems), (), ())

 private:
  std::shared_ptr<GachaBoxItemConfig> PickNonCommon(const GachaBoxConfig& box) const;
  std::shared_ptr<GachaBoxItemConfig> PickAny(const GachaBoxConfig& box) const;
};
