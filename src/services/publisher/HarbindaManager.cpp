/*
 * Connects the game to the publisher's service, waits until it says who plays, and turns its
 * events into the game's own. PreInitialize loads the settings that Initialize needs. While
 * Initialize waits, OnFrame must keep running, as it alone raises the time-out that ends a wait
 * without an answer. After that, account changes reach the stored identity through OnEvent. Reset
 * stops the routines and clears the state, so that Initialize can run again.
 */
#include "services/publisher/HarbindaManager.h"

#include <fmt/core.h>

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "foundation/config/ConfigManager.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/PlatformUtil.h"
#include "save/analytics/CrashlyticsManager.h"
#include "services/publisher/HarbindaCommonPropsHelper.h"
#include "services/publisher/HarbindaConfig.h"
#include "services/publisher/HarbindaSettings.h"
#include "services/publisher/HarbindaZorbsManager.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(HarbindaManager)

namespace PlatformUtil = Quorvane::PlatformUtil;

// --- start-up

Routine HarbindaManager::PreInitialize() {
  config = ConfigManager::instance().GetConfig<HarbindaConfig>("config", "HarbindaConfig");
  if (!config) {
    GiveUp("Unable to load harbinda config.");
    co_return;
  }
  m_environment = EnvironmentManager::instance().GetConfigValue("harbinda");
  // A null environment makes Initialize return without starting anything, so `initialized` stays
  // false.
  if (m_environment.IsNull()) GiveUp("Failed to load harbinda environment config.");
}

Routine HarbindaManager::Initialize() {
  // A call during or after another one waits a frame and changes nothing, so the publisher is not
  // started twice.
  if (m_initializing || initialized || m_environment.IsNull()) {
    co_await NextFrame();
    co_return;
  }
  m_initializing = true;
  // A period of zero or less keeps the default of 10 seconds.
  if (const float period = float(m_environment["timeoutPeriod"].ToDouble()); period > 0)
    m_timeoutPeriod = period;

  StartPublisher();
  if (PlatformUtil::isEditor())
    UseTestUser();
  else
    co_await WaitForIdentity();

  initialized = true;
  m_initializing = false;
}

void HarbindaManager::StartPublisher() {
  const PublisherSettings settings = ReadPublisherSettings(m_environment);
  m_gameId = settings.gameId;
  // Without attribution in web mode, the names of its events come out empty.
  m_adjust = settings.webMode ? Value() : m_environment["adjust"];
  // Decides whether FindResource may fall back to the service's resources.
  m_hasPipeline = !settings.deltaEnvKey.empty();
  if (!PlatformUtil::isEditor()) Log::Info(fmt::format("gameId: {}", m_gameId));

  Publisher& publisher = Publisher::Current();
  publisher.Start(settings, {.onEvent = Bound(*this, [this](const std::string& name) { OnEvent(name); }),
                             .onParameters = Bound(
                                 *this, [this](const ValueMap& fields) { OnDeltaParameterUpdate(fields); }),
                             .getCommonProps = HarbindaCommonPropsHelper::GetCommonProps});
  // They belong to the account that played before; the login that follows brings its own.
  publisher.ClearFilterTypes();
}

void HarbindaManager::UseTestUser() {
  const Value& testUser = m_environment["testUser"];
  // With the test user off, the editor plays as a default identity, which is not the same object
  // as NOBODY.
  m_identity = {};
  if (testUser["enabled"].ToBool())
    m_identity = {.isGuest = false,
                  .userId = testUser["userId"].ToInt64(),
                  .username = testUser["username"].ToText(),
                  .authToken = testUser["authToken"].ToText()};
}

Routine HarbindaManager::WaitForIdentity() {
  // Both waits share this start: with 10 seconds in all, a service that is ready after 7 leaves 3
  // for the ticket.
  m_timeOutStartTime = Clock::UnscaledTime();
  co_await Until([this] { return m_timedOut || Publisher::Current().IsReady(); });
  // After one long frame the time may be up and the service ready, both at once.
  if (!Publisher::Current().IsReady()) {
    Log::Error(
        fmt::format("Harbinda API connection timed out after waiting for {} seconds.", m_timeoutPeriod),
        this);
    co_return;
  }

  // All of the identity is read each time: a ticket never goes with the id of who was signed in before it.
  const auto isComplete = [this] {
    m_identity = Publisher::Current().GetIdentity();
    // Only a signed-in player with a positive id has to wait for a ticket; for guests and for ids
    // of 0 or less the identity is complete without one.
    return isGuest() || userId() <= 0 || !authToken().empty();
  };
  co_await Until([&] { return m_timedOut || isComplete(); });
  // Asked again because a time-out ends the wait without reading the identity; a ticket that came
  // in the last frame still counts.
  if (!isComplete()) Log::Error("Harbinda error retrieving authToken", this);
  SetCrashKeys();
}

// Counts only during Initialize. Started at 100 with a period of 10, the flag goes up in the first
// frame past 110 and stays up until Reset.
void HarbindaManager::OnFrame() {
  if (m_initializing && m_timeOutStartTime && Clock::UnscaledTime() > *m_timeOutStartTime + m_timeoutPeriod)
    m_timedOut = true;
}

void HarbindaManager::SetCrashKeys() const {
  auto& crashlytics = CrashlyticsManager::instance();
  crashlytics.SetKeyValue("harbindaId", std::to_string(userId()));
  crashlytics.SetKeyValue("harbindaIsGuest", isGuest() ? "True" : "False");
  // Not GetSessionId, which has no answer until `initialized`.
  crashlytics.SetKeyValue("hSessionId", Publisher::Current().GetSessionId());
  crashlytics.SetUserName(username());
}

void HarbindaManager::Reset() {
  // Comes first, so that an Initialize still waiting cannot resume and set `initialized` after the
  // state is cleared.
  StopRoutines();
  initialized = m_initializing = m_timedOut = false;
  m_timeOutStartTime.reset();
  m_identity = NOBODY;
}

bool HarbindaManager::IsReady() const {
  // Both are needed: after a time-out `initialized` is true though the service has not answered.
  return initialized && Publisher::Current().IsReady();
}

// May return null, after a warning, so callers test the result before they read from it.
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

// Other names are logged and otherwise ignored. For the panel, the main camera is switched before
// the listeners run, so they already find it in its new state.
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
  // Outside the web the event has no effect beyond the log: the waiting routine asks the publisher
  // itself whether it is ready.
  if (PlatformUtil::isWeb()) HarbindaZorbsManager::instance().OnHarbindaAPILoaded();
}

void HarbindaManager::OnGameAuthChanged() {
  // During start-up WaitForIdentity reads the identity itself, so earlier changes need no handling
  // here.
  if (!initialized) return;
  m_identity = Publisher::Current().GetIdentity();
  // Needs the new identity, since guests get nothing, and runs before the listeners, who then find
  // the rewards already applied if they were due.
  TryGrantLoginRewards();
  GameAuthChangedListeners();
}
