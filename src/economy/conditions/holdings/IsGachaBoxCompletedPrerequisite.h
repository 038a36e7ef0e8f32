#pragma once

#include <memory>

#include "economy/conditions/BaseValidatablePrerequisite.h"

class GachaBoxConfig;

/// Whether the player has emptied a gacha box. While there is no such box it fails either way.
class IsGachaBoxCompletedPrerequisite : public BaseValidatablePrerequisite {
 public:
  int index = 0;
  bool completed = true;

  BOOST_DESCRIBE_CLASS(IsGachaBoxCompletedPrerequisite, (BaseValidatablePrerequisite), (index, completed), (),
                       ())

 private:
  bool IsComplete() const override { return Require(index >= 0, "index"); }
  bool Holds() const override;
  bool Force(bool passes) override;
  std::shared_ptr<GachaBoxConfig> FindBox() const;
};
