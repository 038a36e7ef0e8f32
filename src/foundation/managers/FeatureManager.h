#pragma once

#include <memory>
#include <vector>

#include "foundation/managers/BaseManager.h"

class IPrerequisite;

/// The manager of a feature that has a document of its own, "config/<its class>", and conditions in it. It
/// owns the steps of start-up and restart; a feature says only what is its own:
///
///   class TraitManager : public FeatureManager<TraitManager, TraitsConfig> {
///    public:
///     static constexpr const char* LOAD_ERROR = "Unable to load traits config.";
///
///     BOOST_DESCRIBE_CLASS(TraitManager, (FeatureManager), (), (), ())
///
///    private:
///     void BuildState() override;   // from the player save
///     void ClearState() override;   // before a restart builds it anew
///   };
///
///   REGISTER_FEATURE(TraitManager)   // in its source file, by RegisterFeature.h
template <class T, class Config>
class FeatureManager : public BaseManager<T> {
 public:
  using Document = Config;

  // --- what a feature may say of its document
  static constexpr const char* LOAD_ERROR = nullptr;  ///< set by those that give up without it
  static constexpr const char* NO_CONFIG = "Cannot get config; config is null.";
  static constexpr bool IS_CONFIG_OPTIONAL = false;  ///< then nobody complains when there is none

  /// Configuration, and all that needs no player save.
  virtual Routine PreInitialize();
  /// State from the player save.
  virtual Routine Initialize();
  /// Forgets the state, then runs Initialize or PreInitialize.
  virtual Routine Reset(bool initialize);

  const std::shared_ptr<Config>& config() const { return m_config; }
  std::shared_ptr<Config> GetConfig() const;  ///< with a warning when there is none
  std::vector<std::shared_ptr<IPrerequisite>> GetPrerequisites() const;
  virtual bool IsEnabled() const;  ///< also without a document
  bool IsReady() const { return this->initialized && IsEnabled(); }

  BOOST_DESCRIBE_CLASS(FeatureManager, (BaseManager<T>), (PreInitialize, Initialize, Reset), (), ())

 protected:
  virtual void ReadConfig() {}                ///< makes of the document what the feature needs
  virtual Routine ReadFiles() { return {}; }  ///< for what takes several frames
  virtual void BuildState() {}
  virtual void ClearState() {}

  std::shared_ptr<Config> m_config;
};
