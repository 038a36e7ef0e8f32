/*
 * Checks how effects become trait values, from the arithmetic of one trait up to items whose count
 * drives their effects. Setting an item count applies its effects under an id, which changes the
 * modifiers of a trait; bonuses and prices are read from there. Because the id keeps sources
 * apart, one can be replaced or withdrawn without touching another.
 */
#include <typeindex>

#include "economy/EconomyFixture.h"
#include "economy/effects/AddTraitMultiplierEffect.h"
#include "economy/effects/BaseEffect.h"
#include "economy/effects/BaseExistentialEffect.h"
#include "economy/effects/EffectManager.h"
#include "economy/effects/IEffect.h"
#include "economy/effects/ModifyTraitBaseEffect.h"
#include "economy/items/ItemConfig.h"
#include "economy/items/ItemManager.h"
#include "economy/traits/Trait.h"
#include "economy/traits/TraitManager.h"
#include "economy/traits/TraitModifier.h"
#include "shop/Shop.h"
#include "stage/Expect.h"
#include "stage/Override.h"

TEST(Trait, CompoundsItsMultipliersAndThenAdds) {
  const auto modifier = [](const char* id, double value) {
    return std::make_shared<TraitModifier>(id, value);
  };
  Trait trait("Luck", 2);
  // Multipliers compound and the additive comes last: 2 × 1.5 × 1.5 + 3 = 7.5. Removing the
  // multiplier of "a" spares its additive, 2 × 1.5 + 3 = 6. With a base of 0 just the additive 3
  // remains.
  trait.AddAdditive(modifier("a", 3));
  trait.AddMultiplier(modifier("a", 0.5));
  trait.AddMultiplier(modifier("", 0.5));
  EXPECT_EQ(trait.traitValue(), 7.5);
  trait.RemoveMultipliers("a");
  EXPECT_EQ(trait.traitValue(), 6);
  trait.RemoveMultipliers(TraitModifier::DEFAULT_ID);
  trait.SetBaseValue(0);
  EXPECT_EQ(trait.traitValue(), 3);
}

TEST(Effect, FormatsItsValueForItsTrait) {
  const auto format = [](const std::string& trait, double delta, int count) {
    ModifyTraitBaseEffect effect;
    effect.trait = trait;
    effect.delta = delta;
    return effect.GetFormattedValue(count);
  };
  // A cost multiplier is shown as a percentage without its sign. Luck becomes a whole number with
  // halves going to the even neighbour, 2.5 to 2 and 7.5 to 8; 1e10, beyond the range of int,
  // gives no text.
  EXPECT_EQ(format("ItemCostMultiplier_Hint", -0.2, 2), "40%");
  EXPECT_EQ(format("Luck", 2.5, 1), "2");
  EXPECT_EQ(format("Luck", 2.5, 3), "8");
  EXPECT_EQ(format("Luck", 1e10, 1), "");
}

namespace {

struct EffectsInForce : EconomyFixture {
  static double Honey() { return TraitManager::instance().GetTraitValue("ResourceGeneratorBonus_Honey"); }
};

struct Booster : BaseAdditiveEffect {
  std::shared_ptr<IEffectApplicator> GetApplicator(const std::string& id, int count) override {
    return std::make_shared<ExistentialEffectApplicator>(shared_from_this(), id, count);
  }
  std::optional<double> GetValue(int) const override { return {}; }
  std::string GetFormattedValue(int) const override { return ""; }
  // Naming the multiplier effect here lets a Booster refresh those already in force.
  std::vector<std::type_index> GetTargetTypes() const override {
    return {typeid(AddTraitMultiplierEffect), typeid(Booster)};
  }
};

}  // namespace

TEST_F(EffectsInForce, FollowTheCountUpToTheLimitAndSpareOtherSources) {
  Start();
  auto& items = ItemManager::instance();
  auto& effects = EffectManager::instance();
  // The base is 3 and a counted badge adds 0.5 to one multiplier: 3 × (1 + 4 × 0.5) = 9, so six
  // badges count as four. With the limit at 2, three count as two and give 6.
  items.SetItemCount("Badge", 6);
  EXPECT_EQ(Honey(), 9);
  items.GetItemConfig("Badge")->applicationLimit = 2;
  items.SetItemCount("Badge", 3);
  EXPECT_EQ(Honey(), 6);
  EXPECT_EQ(effects.GetEffectApplicatorById("Item-Badge-AddTraitMultiplierEffect")->GetValue(), 1);

  // The same effects under another id outlive the badges: 3 × 1.5 = 4.5.
  effects.ApplyEffects(items.GetItemConfig("Badge")->effects, "Other", 1);
  items.SetItemCount("Badge", 0);
  EXPECT_EQ(Honey(), 4.5);
  EXPECT_FALSE(items.GetItems()->contains("Badge"));
  effects.Clear();
  EXPECT_FALSE(effects.HasAppliedEffect(typeid(RemoveInterstitialAdsEffect)));
  EXPECT_EQ(Honey(), 3);
}

TEST_F(EffectsInForce, CountOnceThroughRestartsAndPurchasesThatArriveWithThem) {
  Shop::Provide(stage, "", R"({ "name": "Charm", "androidProductId": "charm", "type": "Consumable",
                                "rewards": [{ "$type": "ItemReward", "name": "Charm" }] })");
  Start();
  ItemManager::instance().SetItemCount("Charm", 1);
  // A charm applied a second time by the restart would bring the price down to 15.
  RestartSoftly();
  EXPECT_EQ(HintPrice(), 20);

  // The purchase arrives while the saved charm is being restored. Two charms make 15; counting one
  // of them twice would make 10.
  Shop::LeaveInStore("charm");
  Relaunch();
  stage.Wait(0.1f);
  EXPECT_EQ(CountOf("Charm"), 2);
  EXPECT_EQ(HintPrice(), 15);
}

TEST_F(EffectsInForce, CanStillBeTakenBackAfterARefresh) {
  Start();
  ItemManager::instance().SetItemCount("Badge", 2);
  int changes = 0;
  TraitManager::traitChangedEvent.Add(TraitManager::instance(), [&](const std::string&) { ++changes; });
  EffectManager::instance().ApplyEffect(std::make_shared<Booster>(), "Booster", 1);
  // The refresh changes the trait twice but leaves its value at 6. The badge effect must stay
  // removable afterwards, or the trait could not return to its base of 3.
  EXPECT_EQ(changes, 2);
  EXPECT_EQ(Honey(), 6);
  ItemManager::instance().SetItemCount("Badge", 0);
  EXPECT_EQ(Honey(), 3);
}
