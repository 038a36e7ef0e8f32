/*
 * Shows a pooled text and icon for a short while and returns them to the pool without the caller's
 * help. Both creators go through Attach and Show; they differ in what moves the result, the tween
 * in Rise or the template's animator. AssetPoolAwake undoes what the last use left behind, so a
 * new one starts from a neutral state.
 */
#include "plate/flights/UIFlyUp.h"

#include "content/pools/AssetPoolManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/scene/SceneObjectUtil.h"

REGISTER_TYPE(UIFlyUp)

UIFlyUp* UIFlyUp::CreateAndAttachBonus(SceneObject& parent, const Options& options,
                                       const std::string& templateName) {
  UIFlyUp* flyUp = Attach(parent, templateName);
  if (!flyUp) return nullptr;
  // Places the container at the offset right away, so it already stands where Rise starts while
  // options.delay runs.
  flyUp->Show(options);
  flyUp->Rise(options);
  return flyUp;
}

// The animator makes the motion, so options.delay and delta play no part, and the release goes by
// a fixed time instead of a tween's end.
UIFlyUp* UIFlyUp::CreateAndAttachBonus2(SceneObject& parent, const Options& options,
                                        const std::string& templateName) {
  UIFlyUp* flyUp = Attach(parent, templateName);
  if (!flyUp) return nullptr;
  flyUp->Show(options);
  if (flyUp->animator) flyUp->animator->SetTrigger("FlyUp");
  AssetPoolManager::instance().ReleaseAsset(flyUp->Owner(), ANIMATED_LIFETIME);
  return flyUp;
}

// Null for an empty name, a failed load or a template without the component; both creators pass
// that on.
UIFlyUp* UIFlyUp::Attach(SceneObject& parent, const std::string& templateName) {
  if (templateName.empty()) {
    Log::Warning("Template name is null or empty.");
    return nullptr;
  }
  SceneObject* instance = AssetPoolManager::instance().LoadAsset(templateName);
  if (!instance) return nullptr;
  SceneObjectUtil::AttachChild(parent, instance);

  auto* flyUp = instance->GetComponent<UIFlyUp>();
  if (!flyUp) {
    Log::Warning("Template is missing " + NameOf<UIFlyUp>() + " component.", instance);
    // Already loaded and attached, the instance has to go back to the pool even though no caller
    // gets it.
    AssetPoolManager::instance().ReleaseAsset(instance, ANIMATED_LIFETIME);
  }
  return flyUp;
}

void UIFlyUp::AssetPoolAwake() {
  // Tweens of the last use could otherwise go on changing the new one.
  Tween::CancelAll(Owner());
  Place().SetAnchoredPosition({});
  Show({});
  // A fade in Rise leaves this at 0.
  if (alphaCanvasGroup) alphaCanvasGroup->alpha = 1;
}

void UIFlyUp::Show(const Options& options) {
  if (textLabel) {
    textLabel->SetText(options.text);
    textLabel->SetColor(options.textColor);
  }
  if (icon) {
    icon->SetSprite(options.iconSprite);
    icon->Owner().SetActive(options.iconSprite != nullptr);
  }
  MoveContainerTo(options.offset);
}

void UIFlyUp::Rise(const Options& options) {
  const bool fades = !Quorvane::QualitySettingsHelper::IsLowEndDevice();
  // The offset is copied as start, because options is a reference that may be gone when the tween
  // runs. Halfway, the container is at start + delta / 2 and, if it fades, the alpha is 0.5.
  const auto step = [this, fades, start = options.offset](float progress) {
    MoveContainerTo(start + delta * progress);
    if (fades && alphaCanvasGroup) alphaCanvasGroup->alpha = 1 - progress;
  };
  Tween::Value(Owner(), 0, 1, animationTime, step).SetDelay(options.delay).OnGameTime().OnComplete([this] {
    AssetPoolManager::instance().ReleaseAsset(Owner());
  });
}

void UIFlyUp::MoveContainerTo(Vector2 position) {
  if (containerTransform) containerTransform->placement.SetLocalPosition(position);
}
