/*
 * Answers questions about an offer from its configuration: whether its dialog may open unasked,
 * how many seconds to show on its countdown, and which offers belong to a screen.
 */
#include "shop/core/ShopInterstitialConfig.h"

#include <algorithm>

#include "content/texts/LocalizationManager.h"
#include "economy/conditions/time/StartEndPrerequisite.h"
#include "economy/conditions/time/TimerPrerequisite.h"
#include "engine/core/Describe.h"
#include "shop/core/ShopManager.h"

REGISTER_TYPE(ShopInterstitialConfig)
REGISTER_TYPE(ShopInterstitialsConfig)

bool ShopInterstitialConfig::CheckPromptPrerequisites() const {
  return PrerequisiteHelper::CheckPrerequisites(promptPrereqs);
}

int64_t ShopInterstitialConfig::GetSecondsUntilExpiration() const {
  auto timers = Entries::AllOf<TimerPrerequisite>(prereqs);
  // Keeps only the timer that starts when this offer is first seen; the list may hold timers with
  // other keys.
  std::erase_if(timers, [this](const auto& timer) { return timer->key != FIRST_SEEN_PREFIX + name; });
  const auto windows = Entries::AllOf<StartEndPrerequisite>(prereqs);

  if (timers.empty()) return windows.empty() ? 0 : windows.back()->GetSecondsRemaining();
  const int64_t seconds = timers.back()->GetSecondsRemaining();
  // The sooner end counts: with 3600 seconds left on the timer and 600 in the window, this gives
  // 600. Of several timers or windows, the last in the list is taken.
  return windows.empty() ? seconds : std::min(seconds, windows.back()->GetSecondsRemaining());
}

std::string ShopInterstitialConfig::LocalizeDescription() const {
  return LocalizationManager::instance().GetPrefixedText("ShopInterstitialDescription_", name);
}

std::vector<std::string> ShopInterstitialsConfig::GetInterstitialNames(const std::string& origin) const {
  return origin.empty() ? std::vector<std::string>() : Entries::Find(interstitialNamesByOrigin, origin);
}
