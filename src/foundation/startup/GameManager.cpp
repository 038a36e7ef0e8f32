#include "foundation/startup/GameManager.h"

#include "content/audio/AudioManager.h"
#include "economy/grants/GrantHelper.h"
#include "engine/core/Describe.h"
#include "engine/core/Utf8.h"
#include "engine/system/App.h"
#include "engine/system/Device.h"
#include "foundation/config/EnvironmentManager.h"
#include "foundation/device/LocalPrefsHelper.h"
#include "foundation/log/LogManager.h"
#include "foundation/performance/FPSCounter.h"
#include "foundation/performance/PerformanceManager.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/startup/KeyboardShortcuts.h"
#include "foundation/startup/StartUpLists.h"
#include "foundation/time/TimeHelper.h"
#include "foundation/time/TimeManager.h"
#include "rewards/scratch/DailyScratchManager.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/CrashlyticsManager.h"
#include "save/session/SessionManager.h"
#include "services/achievements/PlatformAchievementManager.h"
#include "services/notifications/NotificationManager.h"
#include "services/publisher/HarbindaManager.h"
#include "shop/core/IAPManager.h"
#include "ui/home/MainHomeScreenPanel.h"
#include "ui/root/GameBackgroundPanel.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(GameManager)

bool GameManager::IsReady() {
  return exists() && instance().initialized && !instance().restarting;
}

// --- hooks

void GameManager::OnCreate() {
  instance();  // IsReady knows only of one that has been looked up
  SingletonBehaviours::instanceAddedEvent.Add(*this, &GameManager::OnSingletonBehaviourAdded);

  TimeManager::instance().Initialize();
  EnvironmentManager::instance().Initialize();
  if (!EnvironmentManager::instance().initialized) return;

  CrashlyticsManager::instance().Initialize();
  LogManager::instance().Initialize();
  LogManager::instance().AddBreadcrumb("GameManager:OnCreate");
  Quorvane::QualitySettingsHelper::DetectQualitySettings();
  Device::KeepScreenOn(true);
  // An alert may stand for hours.
  App::HurryWhile(
      [] { return !IsReady() && !(ViewManager::exists() && ViewManager::instance().activeDialog()); });
  if (!m_keyboardShortcuts) m_keyboardShortcuts = Owner().AddComponent<KeyboardShortcuts>();
}

void GameManager::OnStart() {
  if (!EnvironmentManager::instance().initialized) return;
  if (LocalPrefsHelper::GetBool(Quorvane::FPSCounter::SETTING)) Owner().AddComponent<Quorvane::FPSCounter>();
  StartRoutine(Initialize());
}

Routine GameManager::OnAppQuit() {
  quitting = true;
  return {};
}

void GameManager::OnDestroyed() {
  // A manager that is looked up while the scene goes down is not to be hung under a dying object.
  SingletonBehaviours::instanceAddedEvent.Remove(*this);
}

void GameManager::OnSingletonBehaviourAdded(Component& instance) {
  SingletonBehaviours::HangSorted(Owner(), instance, m_singletonBlacklist);
}

// --- start-up

Routine GameManager::Initialize() {
  if (initializing || initialized) {
    Log::Warning("GameManager is already initializing or initialized.", this);
    co_return;
  }
  initializing = true;

  co_await ExecuteManagerActions(StartUpLists::BeforeInterface());
  co_await ViewManager::instance().PreInitialize();
  if (gameBackground) gameBackground->Deactivate();
  co_await ExecuteManagerActions(StartUpLists::BeforeLogin());
  co_await ExecuteManagerActions(StartUpLists::SessionAndFeatures());
  FinishInitializing();
}

void GameManager::FinishInitializing() {
  PerformanceManager::instance().InitializeTracking();
  IAPManager::instance().ProcessPendingProvisions();
  NotificationManager::instance().ScheduleAllFeatureLocalNotifications();
  initializing = false;
  initialized = true;

  SessionManager::instance().SaveUserImmediately();
  Quorvane::AnalyticsHelper::TrackAppInitialized();
  AudioManager::instance().TurnOnExistingMusicSources();
  HarbindaManager::instance().TryGrantLoginRewards();
  StartRoutine(OfferWhenMainPageIsFree());
  StartRoutine(PlatformAchievementManager::instance().UpdatePlatformAchievementStatus());
}

/// A new stage's comic comes first. Nothing is given until then, so whoever leaves before has it another
/// time.
Routine GameManager::OfferWhenMainPageIsFree() {
  co_await Until([] { return !IsReady() || MainHomeScreenPanel::IsFreeForOffers(); });
  if (IsReady()) TryDisplayInterstitial();  // else a restart has begun, which offers anew
}

bool GameManager::TryDisplayInterstitial() {
  return GrantHelper::TryGrantUser() || DailyScratchManager::instance().TryDisplayInterstitialDialog();
}

// --- restarts

Routine GameManager::PreRestart() {
  currentStep = totalSteps = 0;
  if (restarting) {
    Log::Warning("GameManager is already restarting.", this);
    co_return;
  }
  restarting = true;
  co_await ExecuteManagerActions({{"ViewManager", ManagerMethodName::Reset, false}});
}

/// One that overtakes another finds the loading panel up, and what has opened over it: an alert that is no
/// longer true, or a home screen half filled from a save that is gone.
Routine GameManager::BeginRestart() {
  return restarting ? ExecuteManagerActions({{"ViewManager", ManagerMethodName::Reset, false}})
                    : PreRestart();
}

Routine GameManager::SoftRestart(bool resetSession) {
  co_await BeginRestart();
  LogManager::instance().AddBreadcrumb("GameManager:SoftRestart");
  co_await ExecuteManagerActions(StartUpLists::SoftRestart(resetSession));
  restarting = false;
  // A purchase may have been waiting for this very player.
  if (auto& store = IAPManager::instance(); !store.HasPendingPurchase()) store.ProcessPendingProvisions();
  HarbindaManager::instance().TryGrantLoginRewards();  // a guest may have signed in with an expired login
  StartRoutine(OfferWhenMainPageIsFree());
}

void GameManager::Halt() {
  if (!IsReady()) StopRoutines();
}

Routine GameManager::HardRestart(bool updateDLC) {
  // A start-up or a soft restart would go on until the reload, and might declare the game ready without a
  // save. They are stopped before the routine begins, which would be stopped too.
  StopRoutines();
  return ReloadFirstScene(updateDLC);
}

Routine GameManager::ReloadFirstScene(bool updateDLC) {
  co_await BeginRestart();
  LogManager::instance().AddBreadcrumb("GameManager:HardRestart");
  if (updateDLC) co_await ExecuteManagerActions({{"ContentPackManager", ManagerMethodName::Reset}});
  World::Reload();
}

// --- steps

Routine GameManager::ExecuteManagerActions(Batch actions) {
  totalSteps += int(actions.size());
  for (const ManagerAction& action : actions) {
    co_await ExecuteManagerAction(action);
    ++currentStep;
  }
}

Routine GameManager::ExecuteManagerAction(ManagerAction action) {
  const std::string method = CodecFor<ManagerMethodName>::ToText(action.methodName);
  const std::string key = method + '_' + action.managerType;
  if (!Device::Profile().isEditor) Log::Info(key);
  ViewManager::instance().UpdateLoadingProgress(key, currentStep, totalSteps);

  co_await InvokeManagerInstanceMethod(action.managerType, method, action.methodParameters);

  if (action.trackStat)
    Quorvane::AnalyticsHelper::TrackLoadingEndsEvent(TimeHelper::GetTimeSinceGameStart(),
                                                     Utf8::ToLower(action.managerType + '_' + method));
}

static bool Takes(const Method& method, std::optional<bool> argument) {
  return method.argumentType ? argument && *method.argumentType == typeid(bool) : !argument;
}

Routine GameManager::InvokeManagerInstanceMethod(std::string managerType, std::string methodName,
                                                 std::optional<bool> methodParameters) {
  const Type* type = Type::Find(managerType);
  if (!type || !type->instance) {
    Log::Warning(managerType + " does not have an instance property.", this);
    co_return;
  }
  Component& manager = type->instance();
  const Method* method = manager.GetType().FindMethod(methodName);
  if (!method || !Takes(*method, methodParameters)) {
    Log::Warning(managerType + " does not have a " + methodName + " method.", this);
    co_return;
  }
  // The routine is the manager's own, so that the manager can stop it.
  const RoutineHandle step = manager.Call(*method, methodParameters ? &*methodParameters : nullptr);
  co_await Until([&] { return !step.IsRunning(); });  // one that gives up is stopped
}

void GameManager::AddAnalyticsLogs(std::string logMessage) {
  analyticsLogs.push_back(std::move(logMessage));
  if (analyticsLogs.size() > MAX_ANALYTICS_LOGS) analyticsLogs.erase(analyticsLogs.begin());
}
