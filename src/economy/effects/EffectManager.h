#pragma once

#include <memory>
#include <string>
#include <typeindex>

#include "economy/effects/IEffect.h"
#include "foundation/managers/BaseManager.h"

/// Puts effects in force and knows which are. Nothing of it is saved: items and abilities apply theirs at
/// every start, keep the applicators, and hand them back.
class EffectManager : public BaseManager<EffectManager> {
 public:
  using Applicator = std::shared_ptr<IEffectApplicator>;

  Applicator ApplyEffect(const std::shared_ptr<IEffect>& effect, const std::string& id, int applicationCount);
  /// Each with the id "source-ClassName".
  EffectApplicators ApplyEffects(const Effects& effects, const std::string& source, int applicationCount);
  void RemoveEffect(Applicator applicator);
  void RemoveEffects(EffectApplicators applicators);
  void Clear();

  void RefreshEffect(Applicator applicator);  ///< takes it back and applies it again
  void RefreshAdditiveEffect(const IAdditiveEffect* effect);

  Applicator GetEffectApplicatorById(const std::string& id) const;  ///< the earliest of several
  EffectApplicators GetEffectApplicatorsByType(std::type_index effectType) const;  ///< of exactly that class
  bool HasAppliedEffect(std::type_index effectType) const;

  BOOST_DESCRIBE_CLASS(EffectManager, (BaseManager), (), (), ())

 private:
  void PutInForce(const Applicator& applicator);
  void OnEffectChanged(const IEffectApplicator& applicator);

  EffectApplicators m_effectApplicators;  ///< in the order in which they were applied; a handful at most
};
