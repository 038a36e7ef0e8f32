#pragma once

#include <memory>
#include <string>

#include "content/pools/IAssetPoolable.h"
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"

class Animator;
class Group;
class Image;
class Label;
class Sprite;

/// A short message from the pool that rises and fades.
///
///   UIFlyUp::CreateAndAttachBonus(cell.Owner(), {.text = "+5"}, "UIFlyUp");
class UIFlyUp : public Component, public IAssetPoolable {
 public:
  struct Options {
    std::string text;
    Color textColor;
    std::shared_ptr<Sprite> iconSprite;
    float delay = 0;  ///< seconds before it rises
    Vector2 offset;   ///< from its parent's middle to where it begins
  };

  static constexpr float ANIMATED_LIFETIME = 3;  ///< seconds

  Ref<Label> textLabel;
  Ref<Image> icon;
  Ref<SceneObject> containerTransform;  ///< the part that moves
  Ref<Group> alphaCanvasGroup;
  Ref<Animator> animator;
  float animationTime = 0;
  Vector2 delta;  ///< the whole rise

  /// In front of the parent's other children. Null when the template is missing or is no fly-up.
  static UIFlyUp* CreateAndAttachBonus(SceneObject& parent, const Options& options,
                                       const std::string& templateName);
  /// The same, but moved by its animator's trigger "FlyUp".
  static UIFlyUp* CreateAndAttachBonus2(SceneObject& parent, const Options& options,
                                        const std::string& templateName);

  void AssetPoolAwake() override;

  BOOST_DESCRIBE_CLASS(UIFlyUp, (Component),
                       (textLabel, icon, containerTransform, alphaCanvasGroup, animator, animationTime,
                        delta),
                       (), ())

 private:
  static UIFlyUp* Attach(SceneObject& parent, const std::string& templateName);
  void Show(const Options& options);
  void Rise(const Options& options);
  void MoveContainerTo(Vector2 position);
};
