#pragma once

#include <string>

#include "engine/scene/Component.h"

class BaseScreen;

/// The canvas's lowest layer: the active screen, between the strips that a notch and the banner ad take.
class ScreenPanel : public Component {
 public:
  Ref<SceneObject> topBufferContainer, bottomBufferContainer;
  Ref<SceneObject> screenContainer;
  Ref<SceneObject> bannerAdContainer;

  void OnCreate() override;
  void OnDestroyed() override;

  /// A new screen from the template of that name; null, with a warning, when there is none.
  BaseScreen* AddScreen(const std::string& name);

  BOOST_DESCRIBE_CLASS(ScreenPanel, (Component),
                       (topBufferContainer, bottomBufferContainer, screenContainer, bannerAdContainer), (),
                       ())

 private:
  void ShowBufferOnNotchedPhone(const Ref<SceneObject>& buffer, const std::string& side);
  void BannerAdDisplayed();
  void BannerAdHidden();
};
