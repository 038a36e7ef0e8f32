/*
 * Builds a shimmer overlay once, shortly after activation, and from then on replays a sweep across
 * it at whole multiples of the interval. OnActivated starts the Initialize coroutine, which fills
 * the references that OnFrame tests before it calls Shimmer; until they are set, frames pass
 * without effect.
 */
#include "ui/widgets/ButtonShimmer.h"

#include "content/assets/AssetManager.h"
#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "foundation/scene/SceneObjectUtil.h"

REGISTER_TYPE(ButtonShimmer)

static constexpr float SET_UP_DELAY = 1;  // a view that has just been made has enough to do
static constexpr int SWEEPS = 2;

void ButtonShimmer::OnActivated() {
  m_lastShimmer = int(Clock::RealTime());
  // The overlay outlives a deactivation, so a later activation only restarts the count.
  if (m_shimmerObject) return;
  if (Quorvane::QualitySettingsHelper::IsLowEndDevice()) return Destroy();
  StartRoutine(Initialize());
}

void ButtonShimmer::OnDeactivated() {
  m_sweep.Finish();
}

Routine ButtonShimmer::Initialize() {
  co_await Seconds(SET_UP_DELAY);
  m_buttonToShimmerImage = GetComponentInChildren<Image>();
  if (!m_buttonToShimmerImage) co_return;
  m_shimmerObject = AssetManager::instance().InstantiateAsset("intro/Shimmer");
  if (!m_shimmerObject) co_return;

  SceneObjectUtil::AttachChild(Owner(), m_shimmerObject);
  m_shimmerObject->placement.Stretch();
  m_shimmerObject->SetActive(false);
  m_shimmerContainer = SceneObjectUtil::FindChild(m_shimmerObject, "ShContainer");
}

void ButtonShimmer::OnFrame() {
  // An interval below 1 switches the sweeps off; 0 would also make the remainder below divide by
  // zero.
  if (!m_shimmerContainer || !m_buttonToShimmerImage || shimmerInterval < 1) return;
  const int now = int(Clock::RealTime());
  // Many frames fall into one second, and the first test keeps them from sweeping again. With an
  // interval of 8 and a last sweep at 100, the next comes at 108, or at 116 if no frame fell into
  // that second.
  if (now == m_lastShimmer || (now - m_lastShimmer) % shimmerInterval != 0) return;
  m_lastShimmer = now;
  Shimmer();
}

void ButtonShimmer::Shimmer() {
  // An earlier sweep has to end before the strip is switched on, since its completion handler
  // switches the strip off.
  m_sweep.Finish();
  if (Image* shape = m_shimmerObject->GetComponent<Image>()) {
    shape->SetSprite(m_buttonToShimmerImage->GetSprite());
    shape->SetKind(m_buttonToShimmerImage->GetKind());
  }
  m_shimmerObject->SetActive(true);
  m_shimmerContainer->placement.SetAnchoredPosition({});

  // An image 200 wide with a length of 4 sends the strip to x = 800.
  const Vector2 end{m_buttonToShimmerImage->Place().Size().x * shimmerLength, 0};
  m_sweep = Tween::Move(*m_shimmerContainer, end, shimmerTweenTime).OnGameTime().Loop(SWEEPS);
  m_sweep.OnComplete([strip = m_shimmerObject] { strip->SetActive(false); });  // a shaped mask is costly
}
