/*
 * Asks three sources in turn and reports the game as covered once one of them says so.
 */
#include "ui/root/Cover.h"

#include "platform/StoreBilling.h"
#include "services/ads/AdPlatformManager.h"
#include "ui/root/ViewManager.h"

bool IsGameCovered() {
  return !ViewManager::instance().IsMainCameraActive() || AdPlatformManager::instance().IsShowingAd() ||
         StoreBilling::Current().IsAskingPlayer();
}
