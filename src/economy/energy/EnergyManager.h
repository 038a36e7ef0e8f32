#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "economy/Amounts.h"
#include "engine/core/Event.h"
#include "foundation/managers/FeatureManager.h"
#include "foundation/time/RefreshClock.h"

struct EnergiesConfig;
class BalanceTexts;
class EnergyConfig;
class EnergyModel;
class ResourceCost;
class Sprite;

/// Counters that fill up by themselves, a unit in each period of server time, such as the campaign's lives. A
/// new player starts with all of them full.
class EnergyManager : public FeatureManager<EnergyManager, EnergiesConfig> {
 public:
  static constexpr const char* LOAD_ERROR = "Unable to load primary energies config.";

  using Energies = OrderedMap<std::string, std::shared_ptr<EnergyModel>>;
  using Configs = std::vector<std::shared_ptr<EnergyConfig>>;

  static constexpr char DEFAULT[] = "Default";  ///< the lives
  static constexpr char DOOBER_PREFIX[] = "Energy_";
  static constexpr float REFRESH_INTERVAL = 1;  ///< real seconds between two recharges

  inline static Event<const std::string&, int> energyAmountModifiedEvent;  ///< the name and the change

  void OnFrame() override;

  // --- amounts, with all that has recharged up to now
  int GetAmount(const std::string& name) const;
  bool HasAmount(const std::string& name, int amount) const { return GetAmount(name) >= amount; }
  bool HasAmounts(const Amounts::ByName& amounts) const;
  bool IsEnergyFull(const std::string& name) const { return GetAmount(name) >= GetMaxAmount(name); }
  int GetMissingAmount(const std::string& name) const {
    return Amounts::Room(GetAmount(name), GetMaxAmount(name));
  }
  Amounts::ByName CloneAmounts() const;

  void ModifyAmount(const std::string& name, int delta, SceneObject* dooberOrigin = nullptr);
  void ModifyAmounts(const Amounts::ByName& deltas, bool subtract);
  void AddAmount(const std::string& name, int amount, SceneObject* dooberOrigin = nullptr);
  void SubtractAmount(const std::string& name, int amount);

  int GetEnergyEarnedStatisticValue(const std::string& name) const;
  int GetEnergySpentStatisticValue(const std::string& name) const;

  // --- recharging; times are 0 while nothing recharges
  /// Write what has recharged into the save, and announce it.
  void TryRechargeAmounts();
  void TryRechargeAmount(const std::string& name);
  int GetAmountRechargedSinceTimer(const std::string& name) const;
  int64_t GetTimeElapsedSinceTimer(const std::string& name) const;
  int64_t GetLastRechargeTime(const std::string& name) const;
  int64_t GetNextRechargeTime(const std::string& name) const;
  int64_t GetFullRechargeTime(const std::string& name) const;
  int64_t GetTimeRemainingUntilNextRecharge(const std::string& name) const;
  int64_t GetTimeRemainingUntilFullRecharge(const std::string& name) const;
  /// The timer that keeps the progress towards the next unit once the recharged ones are stored.
  int64_t CalculateAdjustedTimer(const std::string& name) const;

  // --- buying a refill; `origin` tells analytics where
  void DisplayRefillConfirmationDialog(const std::string& name, const std::string& origin);
  void OnRefillConfirm(const std::string& name, const std::string& origin) { TryRefill(name, origin); }
  bool TryRefill(const std::string& name, const std::string& origin);

  // --- what is stored
  Energies* GetEnergies() const;                                          ///< null without a save
  std::shared_ptr<EnergyModel> GetEnergy(const std::string& name) const;  ///< added when it is missing
  int GetAmountValue(const std::string& name) const;
  void SetAmountValue(const std::string& name, int amount);
  int64_t GetTimerValue(const std::string& name) const;
  void SetTimerValue(const std::string& name, int64_t timer);

  // --- configuration
  std::shared_ptr<EnergyConfig> GetEnergyConfig(const std::string& name) const;
  Configs GetEnergyConfigs() const;
  Configs GetEnergyConfigsByCategory(const std::string& category) const;
  std::vector<std::string> GetEnergyNamesByCategory(const std::string& category) const;
  int GetMaxAmount(const std::string& name) const;
  int GetRechargePeriod(const std::string& name) const;
  std::shared_ptr<ResourceCost> GetRefillCost(const std::string& name) const;
  std::string GetCategory(const std::string& name) const;
  bool ShouldTrackSpend(const std::string& name) const;

  // --- texts and icons
  std::string LocalizeEnergyName(const std::string& name, bool suppressDebugLog = false) const;
  std::string LocalizeEnergyDescription(const std::string& name) const;  ///< empty when it has none
  /// The text that shows its icon in a line.
  std::string LocalizeEnergyIcon(const std::string& name, bool suppressDebugLog = false) const;
  bool HasLocalizedEnergyIcon(const std::string& name) const;
  /// Its name and its icon for the placeholders of a text.
  OrderedMap<std::string, std::string> GetReplacements(const std::string& name) const;
  std::string LocalizeEnergy(const std::string& name, int amount) const;
  std::string LocalizeEnergies(const Amounts::ByName& amounts, const std::string& separator) const;
  std::string GetEnergyIconName(const std::string& name) const;
  std::shared_ptr<Sprite> LoadEnergyIcon(const std::string& name) const;

  BOOST_DESCRIBE_CLASS(EnergyManager, (FeatureManager), (), (), ())

 private:
  void ReadConfig() override;
  void BuildState() override;

  const EnergyConfig& GetConfigOrDefaults(const std::string& name, const char* wanted) const;
  BalanceTexts GetTexts(const std::string& name) const;
  void Store(const std::string& name, int amount);
  SceneObject* DisplayAlert(const std::string& key, const std::string& name) const;
  void DisplayDoobers(const std::string& name, int amount, SceneObject& origin) const;

  std::optional<Configs> m_energyConfigs;  ///< none until the document is read
  OrderedMap<std::string, std::shared_ptr<EnergyConfig>> m_energyConfigsByName;
  RefreshClock m_refreshClock;
};
