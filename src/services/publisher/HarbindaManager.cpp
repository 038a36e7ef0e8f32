#include "services/publisher/HarbindaManager.h"

#include <fmt/core.h>

#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/rewards/RewardHelper.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/PlatformUtil.h"
#include "foundation/startup/GameManager.h"
#include "platform/Publisher.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "save/session/SessionManager.h"
#include "save/user/UserManager.h"
#include "services/publisher/HarbindaCommonPropsHelper.h"
#include "services/publisher/HarbindaConfig.h"
#include "services/publisher/HarbindaZorbsManager.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(HarbindaManager)

namespace PlatformUtil = Quorvane::PlatformUtil;

namespace {

/// An event of this name goes to attribution instead of a table.
std::string AttributionEvent(const Value& token) {
  return "adjust." + token.ToText();
}

/// As the publisher's reports spell it.
std::string PropertyText(const Value& value) {
  if (!std::holds_alternative<bool>(value.GetData())) return value.ToText();
  return value.ToBool() ? "True" : "False";
}

void ReadEngagement(const Value& swrve, PublisherSettings& settings) {
  settings.swrveAppId = swrve["appID"].ToInt();
  settings.swrveApiKey = swrve["apiKey"].ToText();
  if (PlatformUtil::isAndroid())
    settings.swrveOptions = {{"swrve.pushEnabled", true}, {"swrve.senderId", swrve["senderId"].ToText()}};
  else if (PlatformUtil::isIPhone())
    settings.swrveOptions = {{"swrve.pushEnabled", true}, {"swrve.autoCollectDeviceToken", false}};
}

void ReadPipeline(const Value& pipeline, PublisherSettings& settings) {
  settings.deltaEnvKey = pipeline["environmentKey"].ToText();
  settings.deltaCollectURL = pipeline["collectURL"].ToText();
  settings.deltaEngageURL = pipeline["engageURL"].ToText();
  settings.harbiAnalyticsID = pipeline["analyticsID"].ToText();
  settings.harbiAnalyticsKey = pipeline["analyticsKey"].ToText();
}

}  // namespace

// --- start-up

Routine HarbindaManager::PreInitialize() {
  config = ConfigManager::instance().GetConfig<HarbindaConfig>("config", "HarbindaConfig");
  if (!config) {
    GiveUp("Unable to load harbinda config.");
    co_return;
  }
  environment = EnvironmentManager::instance().GetConfigValue("harbinda");
  if (environment.IsNull()) GiveUp("Failed to load harbinda environment config.");
}

Routine HarbindaManager::Initialize() {
  if (initializing || initialized || environment.IsNull()) {
    co_await NextFrame();
    co_return;
  }
  initializing = true;
  if (const float period = float(environment["timeoutPeriod"].ToDouble()); period > 0) timeoutPeriod = period;

  StartPublisher();
  if (PlatformUtil::isEditor())
    UseTestUser();
  else
    co_await WaitForIdentity();

  initialized = true;
  initializing = false;
  SetDirty();
}

void HarbindaManager::StartPublisher() {
  gameId = environment["gameID"].ToInt64();
  PublisherSettings settings{.gameId = gameId,
                             .apiDomain = environment["apiDomain"].ToText(),
                             .apiKey = environment["apiKey"].ToText(),
                             .debug = environment["debug"].ToBool(),
                             .webMode = PlatformUtil::isWeb(),
                             .rendersNativeButton = false,
                             .panelOrientation = PlatformUtil::isAndroid() ? "" : "portraitSensor"};
  if (!settings.webMode) ReadAttribution(settings);
  ReadEngagement(environment["swrve"], settings);
  ReadPipeline(environment["deltaDNA"], settings);
  m_hasPipeline = !settings.deltaEnvKey.empty();
  if (!PlatformUtil::isEditor()) Log::Info(fmt::format("gameId: {}", gameId));

  Publisher& publisher = Publisher::Current();
  publisher.Start(settings, {.onEvent = Bound(*this, [this](const std::string& name) { OnEvent(name); }),
                             .onParameters = Bound(
                                 *this, [this](const ValueMap& fields) { OnDeltaParameterUpdate(fields); }),
                             .getCommonProps = HarbindaCommonPropsHelper::GetCommonProps});
  // They belong to the account that played before; the login that follows brings its own.
  publisher.ClearFilterTypes();
}

void HarbindaManager::ReadAttribution(PublisherSettings& settings) {
  const Value& adjust = environment["adjust"];
  if (adjust.IsNull()) return;

  settings.adjustAppToken = adjust["appToken"].ToText();
  settings.adjustEnvironment = adjust["environment"].ToText();
  for (const std::string event : {"install", "sale", "session"})
    settings.adjustEventTokens[event] = adjust[event + "EventToken"].ToText();
  adjustOfferwall = AttributionEvent(adjust["offerwall"]);
  adjustRewardVideo = AttributionEvent(adjust["rewardvideo"]);
  cpe = adjust["cpe"];
}

void HarbindaManager::UseTestUser() {
  const Value& testUser = environment["testUser"];
  isGuest = !testUser["enabled"].ToBool();
  if (isGuest) return;
  userId = testUser["userId"].ToInt64();
  authToken = testUser["authToken"].ToText();
  username = testUser["username"].ToText();
}

Routine HarbindaManager::WaitForIdentity() {
  timeOutStartTime = Clock::RealTime();
  co_await Until([this] { return timedOut || Publisher::Current().IsReady(); });
  // A game that comes back from the background finds the time up and the service ready, both at once.
  if (!Publisher::Current().IsReady()) {
    Log::Error(fmt::format("Harbinda API connection timed out after waiting for {} seconds.", timeoutPeriod),
               this);
    co_return;
  }

  // All of the identity is read each time: a ticket never goes with the id of who was signed in before it.
  const auto isComplete = [this] {
    ReadIdentity();
    return isGuest || userId <= 0 || !authToken.empty();
  };
  co_await Until([&] { return timedOut || isComplete(); });
  if (!isComplete()) Log::Error("Harbinda error retrieving authToken", this);
  SetCrashKeys();
}

void HarbindaManager::OnFrame() {
  if (initializing && timeOutStartTime && Clock::RealTime() > *timeOutStartTime + timeoutPeriod)
    timedOut = true;
}

void HarbindaManager::ReadIdentity() {
  PublisherIdentity identity = Publisher::Current().GetIdentity();
  isGuest = identity.isGuest;
  userId = identity.userId;
  authToken = std::move(identity.authToken);
  username = std::move(identity.username);
}

void HarbindaManager::SetCrashKeys() const {
  auto& crashlytics = CrashlyticsManager::instance();
  crashlytics.SetKeyValue("harbindaId", std::to_string(userId));
  crashlytics.SetKeyValue("harbindaIsGuest", PropertyText(isGuest));
  // Not GetSessionId, which has no answer until `initialized`.
  crashlytics.SetKeyValue("hSessionId", Publisher::Current().GetSessionId());
  crashlytics.SetUserName(username);
}

void HarbindaManager::Reset() {
  StopRoutines();
  initialized = initializing = timedOut = isGuest = false;
  timeOutStartTime.reset();
  userId = 0;
  authToken.clear();
  username.clear();
  SetDirty();
}

bool HarbindaManager::IsReady() const {
  return initialized && Publisher::Current().IsReady();
}

std::shared_ptr<HarbindaConfig> HarbindaManager::GetConfig() const {
  if (!config) Log::Warning("Cannot get config; config is null.", this);
  return config;
}

void HarbindaManager::Pause() {
  if (initialized) Publisher::Current().Pause();
}

void HarbindaManager::Resume() {
  if (initialized) Publisher::Current().Resume();
}

// --- the account

bool HarbindaManager::IsHButtonVisible() const {
  return !PlatformUtil::isWeb();
}

void HarbindaManager::ShowRegistrationBox() {
  Publisher::Current().ShowAccountWindow();
}

void HarbindaManager::OnEvent(const std::string& eventName) {
  Log::Info("OnEvent " + eventName);
  if (eventName == PublisherEvent::READY) {
    OnReady();
  } else if (eventName == PublisherEvent::AUTH_CHANGED) {
    OnGameAuthChanged();
  } else if (eventName == PublisherEvent::RESOURCES_UPDATED) {
    ResourcesUpdatedEvent();
  } else if (eventName == PublisherEvent::PANEL_CLOSED) {
    ViewManager::instance().SetMainCameraEnabled(true);
    PanelClosedListeners();
  } else if (eventName == PublisherEvent::PANEL_OPENING) {
    ViewManager::instance().SetMainCameraEnabled(false);
    PanelOpeningListeners();
  } else if (eventName == PublisherEvent::SERVICE_UNAVAILABLE) {
    Log::Error(eventName, this);
  }
}

void HarbindaManager::OnReady() {
  if (PlatformUtil::isWeb()) HarbindaZorbsManager::instance().OnHarbindaAPILoaded();
}

void HarbindaManager::OnGameAuthChanged() {
  if (!initialized) return;
  ReadIdentity();
  TryGrantLoginRewards();
  GameAuthChangedListeners();
}

// --- the invitation to sign in

Prerequisites HarbindaManager::GetLoginBadgePrerequisites() const {
  return GetConfig() ? config->loginBadgePrereqs : Prerequisites();
}

std::optional<Rewards> HarbindaManager::GetLoginRewards() const {
  return GetConfig() ? config->loginRewards : std::nullopt;
}

bool HarbindaManager::ShouldShowLoginBadge() const {
  return IsReady() && GameManager::IsReady() && IsHButtonVisible() &&
         PrerequisiteHelper::CheckPrerequisites(GetLoginBadgePrerequisites());
}

bool HarbindaManager::TryGrantLoginRewards() {
  if (!initialized || !GameManager::IsReady() || isGuest) return false;
  if (!UserManager::instance().HasUser() || GetLoginRewardsGrantedFlag()) return false;
  const std::optional<Rewards> rewards = GetLoginRewards();
  if (!rewards) return false;

  Quorvane::EconomyAnalyticsEvent row;
  row.type = "HarbindaLogin";
  row.AddRewards(RewardHelper::ApplyRewards(*rewards, 1, /*displayMessages=*/true));
  SetLoginRewardsGrantedFlag(true, /*saveUser=*/false);
  SessionManager::instance().SaveUserImmediately();
  Quorvane::AnalyticsHelper::TrackEvent(row);
  return true;
}

bool HarbindaManager::GetLoginRewardsGrantedFlag() const {
  return UserManager::instance().GetFlag(LOGIN_REWARDS_GRANTED_KEY);
}

bool HarbindaManager::SetLoginRewardsGrantedFlag(bool value, bool saveUser) {
  return UserManager::instance().SetFlag(LOGIN_REWARDS_GRANTED_KEY, value, saveUser);
}

// --- remote resources

Value HarbindaManager::FindResource(const std::string& resourceId, const std::string& attributeId) const {
  if (m_deltaParams.contains(resourceId)) return m_deltaParams.at(resourceId);
  if (m_hasPipeline) return {};
  const auto resource = Publisher::Current().GetResource(resourceId, attributeId);
  return resource ? Value(*resource) : Value();
}

int HarbindaManager::GetResourceAsInt(const std::string& resourceId, const std::string& attributeId,
                                      int defValue) const {
  const Value resource = FindResource(resourceId, attributeId);
  return resource.IsNull() ? defValue : resource.ToInt();
}

std::string HarbindaManager::GetResourceAsString(const std::string& resourceId,
                                                 const std::string& attributeId,
                                                 const std::string& defValue) const {
  const Value resource = FindResource(resourceId, attributeId);
  return resource.IsNull() ? defValue : PropertyText(resource);
}

void HarbindaManager::OnSwrveAction(const std::string& action) {
  Log::Info("OnSwrveAction: " + action);
}

// --- analytics

void HarbindaManager::AddAnalyticsEvent(const std::string& collection, const ValueMap& fields) {
  if (initialized) Publisher::Current().AddEvent(collection, fields);
}

void HarbindaManager::AddAnalyticsEvent(const std::string& collection, const std::string& jsonMap) {
  const Value fields = jsonMap.empty() ? Value() : ReadJsonValue(jsonMap);
  AddAnalyticsEvent(collection, fields.Map() ? *fields.Map() : ValueMap());
}

void HarbindaManager::SubmitStat(const std::string& name, int64_t value) {
  if (initialized) Publisher::Current().SubmitStat(name, value);
}

void HarbindaManager::AddFilterType(const std::string& filterType) {
  if (initialized && !filterType.empty()) Publisher::Current().AddFilterType(filterType);
}

void HarbindaManager::GameUserUpdate(const ValueMap& props) {
  Publisher::Current().UpdateUser(props);
}

void HarbindaManager::SetUserProp(const std::string& name, const Value& value) {
  if (!name.empty() && !value.IsNull()) GameUserUpdate({{name, PropertyText(value)}});
}

std::string HarbindaManager::GetSessionId() const {
  return initialized ? Publisher::Current().GetSessionId() : "n/a";
}

std::string HarbindaManager::GetCPETokenForEvent(const std::string& eventName) const {
  const Value& token = cpe[eventName];
  return token.ToText().empty() ? "" : AttributionEvent(token);
}
