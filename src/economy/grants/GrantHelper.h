#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "economy/rewards/IReward.h"
#include "foundation/config/IPrerequisite.h"
#include "ui/narrator/CommonNarrator.h"

struct GrantConfig {
  std::string name;  ///< also of the timer that is set when it is given, which its conditions can ask about
  Rewards rewards;
  Prerequisites prereqs;
  std::shared_ptr<const NarratorOptions> narrator = CommonNarrator::DEFAULT_HAPPY;

  BOOST_DESCRIBE_CLASS(GrantConfig, (), (name, rewards, prereqs, narrator), (), ())
};

struct GrantsConfig {
  Prerequisites prereqs;
  std::vector<std::shared_ptr<GrantConfig>> grants;  ///< in the order in which they are tried

  BOOST_DESCRIBE_CLASS(GrantsConfig, (), (prereqs, grants), (), ())
};

/// Gifts that the narrator brings when the game has started.
namespace GrantHelper {

std::shared_ptr<GrantsConfig> GetConfig();
Prerequisites GetPrerequisites();
bool IsEnabled();  ///< also without the document
std::vector<std::shared_ptr<GrantConfig>> GetGrantConfigs();

/// Gives the first whose conditions pass. Accepting its alert gives the next, and so on, but none twice.
bool TryGrantUser();
void DisplayGrantAlert(const GrantConfig& grant, std::function<void()> onAccept);

}  // namespace GrantHelper
