#pragma once

#include <memory>
#include <string>

#include "foundation/managers/BaseBehaviour.h"
#include "ui/widgets/Pulse.h"

/// An icon beside a text. The icon can pulse.
class IconAndLabelBehaviour : public BaseBehaviour {
 public:
  Ref<Image> icon;
  Ref<Label> label;
  bool tweenIcon = false;  ///< whether TweenIcon does anything
  Ease iconTweenType = Ease::QuadOut;
  float iconTweenScale = 1;  ///< at the top of the pulse
  float iconTweenTime = 1;   ///< real seconds, there and back

  void OnCreate() override;

  void Populate(std::shared_ptr<Sprite> iconSprite, std::string labelText);
  void TweenIcon();

  std::shared_ptr<Sprite> iconSprite() const;
  void SetIconSprite(std::shared_ptr<Sprite> sprite) { SetSprite(icon, std::move(sprite)); }
  std::string labelText() const;
  void SetLabelText(std::string text) { SetText(label, std::move(text)); }
  Color labelColor() const;
  void SetLabelColor(const Color& color) { SetColor(label, color); }
  Vector2 iconScale() const;
  void SetIconScale(Vector2 scale);

  BOOST_DESCRIBE_CLASS(IconAndLabelBehaviour, (BaseBehaviour),
                       (icon, label, tweenIcon, iconTweenType, iconTweenScale, iconTweenTime), (), ())

 private:
  Pulse m_pulse;
};
