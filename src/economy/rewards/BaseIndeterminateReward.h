#pragma once

#include <optional>
#include <string>

#include "economy/rewards/BaseReward.h"

/// A reward of which the player learns what is in it only by getting it.
class BaseIndeterminateReward : public BaseReward {
 public:
  std::string infoKey;  ///< of the text that says what may be in it

  /// Both are about the last application.
  std::string Summarize() const override;
  void DisplayMessage() const override;
  virtual void DisplayInfo() const;

  BOOST_DESCRIBE_CLASS(BaseIndeterminateReward, (BaseReward), (infoKey), (), ())

 protected:
  /// The end of Apply: keeps what was applied, shows it when asked to, and hands it on.
  Rewards Conclude(Rewards appliedRewards, bool displayMessage);

  std::optional<Rewards> m_appliedRewards;
};
