#pragma once

#include <memory>
#include <string>

#include "foundation/managers/BaseBehaviour.h"

class Animator;
class ShopChannelConfig;
class ShopChannelItemConfig;
class ShopItemConfig;

/// The current offer of a channel, with a countdown that changes its look towards the end. Channels are
/// dormant: every refresh hides it.
class ShopChannelItemButton : public BaseBehaviour {
 public:
  enum class TimerState { None, Default, Expectant, Imminent };
  BOOST_DESCRIBE_NESTED_ENUM(TimerState, None, Default, Expectant, Imminent)

  static constexpr char HIDDEN_STATE_NAME[] = "Hidden";
  static constexpr char ANIMATE_IN_TRIGGER_NAME[] = "PopIn", ANIMATE_OUT_TRIGGER_NAME[] = "PopOut";

  std::string shopChannelName;
  Ref<Image> iconImage;
  Ref<Label> nameText, timerText;
  Ref<Animator> contentAnimator;
  Ref<Animator> timerAnimator;  ///< with a state for each look

  const std::shared_ptr<ShopChannelItemConfig>& shopChannelItemConfig() const { return m_offer; }
  TimerState timerState() const { return m_timerState; }

  void Populate();
  void Refresh();
  void RefreshTimer();
  void SetTimerState(TimerState state);

  bool CanShow() const { return false; }
  /// Both give false.
  bool TryAnimateIn();
  bool TryAnimateOut();
  bool IsHidden() const;             ///< and at rest
  bool TryShowInterstitial() const;  ///< only tells whether its offer is fit for one

  void OnClick();
  void OnDialogGridIndexChanged(int index);
  static void OnPurchaseComplete(const Ref<ShopChannelItemButton>& button, ShopItemConfig& item);

  BOOST_DESCRIBE_CLASS(ShopChannelItemButton, (BaseBehaviour),
                       (shopChannelName, iconImage, nameText, timerText, contentAnimator, timerAnimator,
                        OnClick, OnDialogGridIndexChanged),
                       (), ())

 private:
  void TakeCurrentOffer();
  void Trigger(const char* name);

  std::shared_ptr<ShopChannelConfig> m_channel;
  std::shared_ptr<ShopChannelItemConfig> m_offer;
  bool m_shown = false;
  TimerState m_timerState = TimerState::None;
};
