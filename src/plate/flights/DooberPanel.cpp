/*
 * Turns a reward into a burst of icons: AddDoobers settles the target and whether anything flies,
 * and Burst then takes icons from the pool one by one and sends them off with Doober::Fly. From
 * there an icon looks after itself, landing sound and release included. Positions are converted to
 * the panel's own space, since the icons become its children.
 */
#include "plate/flights/DooberPanel.h"

#include "content/audio/AudioManager.h"
#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "plate/flights/Doober.h"
#include "ui/root/CanvasPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/widgets/IDooberTarget.h"

REGISTER_TYPE(DooberPanel)

SceneObject* DooberPanel::FindTarget(const std::string& dooberName) {
  const auto& canvas = ViewManager::instance().canvasPanel();
  if (!canvas) return nullptr;
  // Views that return null for this name are passed over; among several takers, their order
  // decides.
  for (IDooberTarget* view : canvas->Owner().GetComponentsInChildren<IDooberTarget>())
    if (SceneObject* target = view->TryGetDooberTarget(dooberName)) return target;
  return nullptr;
}

void DooberPanel::AddDoobers(const std::string& dooberName, std::shared_ptr<Sprite> sprite, int amount,
                             Ref<SceneObject> origin, Ref<SceneObject> target) {
  if (!target) target = FindTarget(dooberName);
  if (!target) return Log::Warning("Cannot add generic doobers; target transform is null.", this);

  const std::string landingSound = "Doober_" + dooberName;
  const bool flies = dooberTemplate && amount > 0 && !Quorvane::QualitySettingsHelper::IsLowEndDevice();
  // An amount of 25 sends 10 icons. As the amount is positive here, Burst never divides by a count
  // of zero.
  if (flies)
    StartRoutine(Burst(std::min(amount, MAX_DOOBERS), origin, target, std::move(sprite), landingSound));
  // Without icons the landing sound plays at once, as no Doober will land to play it.
  AudioManager::instance().PlayEffect(flies ? "Doober_SetOff" : landingSound, /*loop=*/false,
                                      /*supressWarning=*/true);
}

// Takes its arguments by value, since it outlives the call: a reference to the caller's
// landingSound would dangle after a wait.
Routine DooberPanel::Burst(int count, Ref<SceneObject> origin, Ref<SceneObject> target,
                           std::shared_ptr<Sprite> sprite, std::string landingSound) {
  const Doober::Options options = dooberTemplate->options;
  // Four icons at a spawnTime of 1 appear 0.25 seconds apart.
  const float spawnInterval = options.spawnTime / float(count);
  const Vector2 from = GetPositionOf(origin);
  Vector2 to = GetPositionOf(target);

  for (int i = 0; i < count; ++i) {
    // Checked before each icon, so a burst halts while the main camera is off and later goes on
    // with those left.
    co_await Until([] { return ViewManager::instance().IsMainCameraActive(); });
    auto* doober = AssetPoolManager::instance().LoadComponentAsset<Doober>(dooberTemplate);
    if (!doober) continue;

    SceneObjectUtil::AttachChild(Owner(), doober->Owner());
    if (sprite) doober->SetSprite(sprite);
    if (target) to = GetPositionOf(target);  // once it is gone, the rest follow the others
    // The delay grows with the index: at 0.1, the fourth icon waits 0.3 seconds more, besides
    // having appeared later.
    doober->Fly(from, to, target, float(i) * options.delayBetweenSpawns, landingSound);
    if (spawnInterval > 0) co_await Seconds(spawnInterval);
  }
}

Vector2 DooberPanel::GetPositionOf(const Ref<SceneObject>& object) const {
  return object ? Place().ToLocal(object->placement.Position()) : Vector2();
}
