#pragma once

#include <optional>

#include "ui/cells/IconAndLabelBehaviour.h"

/// An icon and a number that counts to each new value within `iconTweenTime`, in a colour of its own
/// meanwhile. The icon pulses when it grows.
class IconAndIntegerAmountBehaviour : public IconAndLabelBehaviour {
 public:
  bool tweenAmount = false;  ///< without it every value shows at once, as the first one always does
  Color amountIncrementColor, amountDecrementColor;

  void OnCreate() override;

  void RefreshAmount(int newAmount);
  void SetAmount(int newAmount);                         ///< at once: the count of something new
  int currentAmount() const { return m_currentAmount; }  ///< as it is shown

  BOOST_DESCRIBE_CLASS(IconAndIntegerAmountBehaviour, (IconAndLabelBehaviour),
                       (tweenAmount, amountIncrementColor, amountDecrementColor), (), ())

 protected:
  virtual void RefreshDisplayAmount();

 private:
  void Count(int from, int to);
  void ShowAmount(int amount);

  std::optional<int> m_endAmount;
  int m_currentAmount = 0;
  Color m_amountOriginalColor;
  Tween m_count;
};
