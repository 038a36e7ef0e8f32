/*
 * Takes a listener off all events of the mediation in one call.
 */
#include "platform/AdMediation.h"

void AdMediation::RemoveListener(const Object& listener) {
  // The events differ in their argument types, hence the generic lambda. An event that is added to
  // the class has to be listed below too.
  const auto removeFrom = [&](auto&... events) { (events.Remove(listener), ...); };
  removeFrom(rewardedVideoOpenedEvent, rewardedVideoRewardedEvent, rewardedVideoClosedEvent,
             rewardedVideoShowFailedEvent);
  removeFrom(interstitialShowSucceededEvent, interstitialClosedEvent, interstitialLoadFailedEvent,
             interstitialShowFailedEvent);
  removeFrom(bannerLoadedEvent, bannerLoadFailedEvent);
  removeFrom(offerWallOpenedEvent, offerWallClosedEvent, offerWallCreditedEvent, offerWallShowFailedEvent,
             offerWallCreditsFailedEvent);
}
