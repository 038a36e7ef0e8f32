/*
 * Registers three views of effects over the plate: pictures flying to a target, two texts rising,
 * and a bar draining. Each waits a fraction of a second, so that the effect is seen partway.
 */
#include "engine/drawing/Sprite.h"
#include "plate/flights/BonusProgressBar.h"
#include "plate/flights/UIFlyUp.h"
#include "plate/plate/PlateOnStage.h"
#include "stage/Script.h"
#include "ui/root/ViewManager.h"

static const StageView g_doobers("DooberPanel", [](Stage& stage) {
  PlateOnStage plate(stage);
  ViewManager::instance().AddDoobers("Resource_Premium", Sprite::Load("GemBlue"), 25, &plate.panel.Owner(),
                                     nullptr);
  stage.Wait(0.75f);
});

static const StageView g_flyUp("UIFlyUp", [](Stage& stage) {
  // The PlateOnStage is a temporary, so the screen object has to outlive it.
  SceneObject& screen = PlateOnStage(stage).screen.Owner();
  UIFlyUp::CreateAndAttachBonus(screen, {.text = "+25", .iconSprite = Sprite::Load("GemBlue")}, "UIFlyUp");
  // The offset keeps this text clear of the first.
  UIFlyUp::CreateAndAttachBonus2(screen, {.text = "+5 s", .offset = {0, 200}}, "UIFlyUp");
  stage.Wait(0.3f);
});

static const StageView g_bonusBar("BonusProgressBar", [](Stage& stage) {
  auto& bar = Template<BonusProgressBar>("BonusProgressBar").Copy(&PlateOnStage(stage).screen.Owner());
  bar.Populate(/*decrementPerSecond=*/10);
  // At 10 a second, 70 last seven seconds, so the bar is still well filled after half a second.
  bar.IncrementCurrentValue(70);
  stage.Wait(0.5f);
});
