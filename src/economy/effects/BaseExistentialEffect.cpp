/*
 * Gives a purely existential effect an applicator, so that it can be listed as applied.
 */
#include "economy/effects/BaseExistentialEffect.h"

#include "economy/effects/IEffect.h"
#include "engine/core/Describe.h"

REGISTER_TYPE(BaseExistentialEffect)
REGISTER_TYPE(RemoveInterstitialAdsEffect)

std::shared_ptr<IEffectApplicator> BaseExistentialEffect::GetApplicator(const std::string& id,
                                                                        int applicationCount) {
  // shared_from_this needs the effect to be owned by a shared_ptr already.
  return std::make_shared<ExistentialEffectApplicator>(shared_from_this(), id, applicationCount);
}
