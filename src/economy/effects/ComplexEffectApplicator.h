/*
 * Bundles several applicators under one effect, id and count.
 */
#pragma once

#include <memory>
#include <string>

#include "economy/effects/BaseEffectApplicator.h"

/// Several applicators that come and go together.
class ComplexEffectApplicator : public BaseEffectApplicator {
 public:
  ComplexEffectApplicator(std::shared_ptr<IEffect> effect, std::string id,
                          EffectApplicators effectApplicators, int applicationCount)
      : BaseEffectApplicator(std::move(effect), std::move(id), applicationCount),
        m_effectApplicators(std::move(effectApplicators)) {}

 private:
  void ApplyInternal() override;
  void RemoveInternal() override;

  // Applied directly by this object, which does not enter them in EffectManager's list; lookups
  // there see the bundle's own effect instead.
  EffectApplicators m_effectApplicators;
};
