#pragma once

#include <string>

#include "ui/root/FullScreenEffect.h"

/// The canvas's layer of celebrations. It plays one at a time: a new one cuts the one before short.
class FullScreenEffectPanel : public Component {
 public:
  /// From the pool; null, with a warning, when there is none of that name.
  FullScreenEffect* ShowFullScreenEffect(const std::string& effectName);
  FullScreenEffect* activeEffect() const { return m_activeEffect.get(); }

  BOOST_DESCRIBE_CLASS(FullScreenEffectPanel, (Component), (), (), ())

 private:
  void OnFullScreenEffectDone() { m_activeEffect = nullptr; }

  Ref<FullScreenEffect> m_activeEffect;
};
