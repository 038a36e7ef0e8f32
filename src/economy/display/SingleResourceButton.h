/*
 * Keeps the resource, amount and callback that Populate was given, so a handler that receives the
 * button can ask it what the click costs. Neither Populate nor OnClick spends the resource.
 */
#pragma once

#include <functional>
#include <string>

#include "foundation/managers/BaseBehaviour.h"

/// A button that says what it does and what that costs.
class SingleResourceButton : public BaseBehaviour {
 public:
  using Callback = std::function<void(SingleResourceButton&)>;

  Ref<Label> actionText;
  Ref<SceneObject> resourcePanel;
  Ref<Image> resourceIconImage;
  Ref<Label> resourceAmountText;

  const std::string& resourceName() const { return m_resourceName; }
  // Kept as given, even below 1 when no cost is shown.
  int resourceAmount() const { return m_resourceAmount; }

  void Populate(const std::string& actionString, std::string resourceName, int resourceAmount,
                Callback clickCallback);
  void OnClick();

  BOOST_DESCRIBE_CLASS(SingleResourceButton, (BaseBehaviour),
                       (actionText, resourcePanel, resourceIconImage, resourceAmountText, OnClick), (), ())

 private:
  std::string m_resourceName;
  int m_resourceAmount = 0;
  // May be empty; OnClick then does nothing.
  Callback m_clickCallback;
};
