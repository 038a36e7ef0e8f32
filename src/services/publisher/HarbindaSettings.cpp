/*
 * Maps the environment's section onto PublisherSettings for the platform that the game runs on.
 * The general values come first, then three helpers fill in attribution, engagement and the event
 * pipeline on the same object. The platform decides the web mode, the panel's orientation and
 * which engagement options are set.
 */
#include "services/publisher/HarbindaSettings.h"

#include "foundation/device/PlatformUtil.h"

namespace PlatformUtil = Quorvane::PlatformUtil;

static void ReadAttribution(const Value& adjust, PublisherSettings& settings) {
  // Without this section the attribution fields keep their defaults.
  if (adjust.IsNull()) return;
  settings.adjustAppToken = adjust["appToken"].ToText();
  settings.adjustEnvironment = adjust["environment"].ToText();
  // The loop variable is a std::string so that + can join texts. "sale" is read from
  // "saleEventToken" and stored under "sale".
  for (const std::string event : {"install", "sale", "session"})
    settings.adjustEventTokens[event] = adjust[event + "EventToken"].ToText();
}

static void ReadEngagement(const Value& swrve, PublisherSettings& settings) {
  settings.swrveAppId = swrve["appID"].ToInt();
  settings.swrveApiKey = swrve["apiKey"].ToText();
  // Android hands over a sender ID, iPhone turns the automatic collection of the device token off;
  // elsewhere the options keep their default.
  if (PlatformUtil::isAndroid())
    settings.swrveOptions = {{"swrve.pushEnabled", true}, {"swrve.senderId", swrve["senderId"].ToText()}};
  else if (PlatformUtil::isIPhone())
    settings.swrveOptions = {{"swrve.pushEnabled", true}, {"swrve.autoCollectDeviceToken", false}};
}

static void ReadPipeline(const Value& pipeline, PublisherSettings& settings) {
  settings.deltaEnvKey = pipeline["environmentKey"].ToText();
  settings.deltaCollectURL = pipeline["collectURL"].ToText();
  settings.deltaEngageURL = pipeline["engageURL"].ToText();
  settings.harbiAnalyticsID = pipeline["analyticsID"].ToText();
  settings.harbiAnalyticsKey = pipeline["analyticsKey"].ToText();
}

PublisherSettings ReadPublisherSettings(const Value& environment) {
  // Designated initializers must stand in the order in which PublisherSettings declares its
  // members.
  PublisherSettings settings{.gameId = environment["gameID"].ToInt64(),
                             .apiDomain = environment["apiDomain"].ToText(),
                             .apiKey = environment["apiKey"].ToText(),
                             .debug = environment["debug"].ToBool(),
                             .webMode = PlatformUtil::isWeb(),
                             .rendersNativeButton = false,
                             .panelOrientation = PlatformUtil::isAndroid() ? "" : "portraitSensor"};
  // On the web the section is not read, even if it is there.
  if (!settings.webMode) ReadAttribution(environment["adjust"], settings);
  ReadEngagement(environment["swrve"], settings);
  ReadPipeline(environment["deltaDNA"], settings);
  return settings;
}
