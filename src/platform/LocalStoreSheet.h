#pragma once

#include <functional>
#include <string>

#include "engine/scene/Component.h"

class Animator;
class Image;
class Label;
struct StoreProduct;

/// Where the test store asks "Buy" or "Cancel": on a canvas of its own, above the game. It answers once, also
/// when it goes down with the scene.
class LocalStoreSheet : public Component {
 public:
  using OnAnswer = std::function<void(bool agrees)>;

  static constexpr float LEAVING_TIME = 0.2f;  ///< real seconds

  Ref<Image> picture;
  Ref<Label> titleText, priceText;
  Ref<Animator> animator;

  static LocalStoreSheet& Ask(const StoreProduct& product, const std::string& pictureName, OnAnswer onAnswer);

  void OnBuyClick() { Answer(/*agrees=*/true); }
  void OnCancelClick() { Answer(/*agrees=*/false); }
  void OnFrame() override;
  void OnDestroyed() override;

  BOOST_DESCRIBE_CLASS(LocalStoreSheet, (Component),
                       (picture, titleText, priceText, animator, OnBuyClick, OnCancelClick), (), ())

 private:
  void Answer(bool agrees);
  Routine Leave();

  OnAnswer m_onAnswer;
};
