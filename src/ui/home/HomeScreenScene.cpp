/*
 * Plays the animator states of one scene and runs the comic that introduces a new stage.
 * TryPlayStage with revealStage opens the comic and marks the reveal as running; taps then come in
 * through TryNextReveal, which turns the pictures and at the end clears the mark and loads the
 * level screen. Thought bubbles are separate from that: TryPlayThoughtBubble empties the holder of
 * the stage and puts a new bubble there.
 */
#include "ui/home/HomeScreenScene.h"

#include <fmt/core.h>

#include "content/animation/AnimatorUtil.h"
#include "content/assets/TemplateManager.h"
#include "crossword/level/ProgressionManager.h"
#include "engine/core/Describe.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "services/ads/BannerAdsManager.h"
#include "ui/narrator/ComicsPanel.h"
#include "ui/narrator/SceneThoughtBubble.h"
#include "ui/root/ViewManager.h"

REGISTER_TYPE(HomeScreenScene)

class CoreCrossLevelScreen;

static constexpr int REVEAL_STEP = 3;  // the only one that scenes have
static constexpr float DROP_FOR_BANNER = 200;
static constexpr float HURRY_SPEED = 6;

void HomeScreenScene::OnCreate() {
  if (!BannerRoom::IsNeededBy(*this)) return;
  BannerAdsManager::bannerAdDisplayEvent.Add(*this, &HomeScreenScene::BannerAdDisplayed);
  BannerAdsManager::bannerAdHideEvent.Add(*this, &HomeScreenScene::BannerAdHidden);
}

std::string HomeScreenScene::GetStateName(int stageIndex, bool revealStage, int revealStep) {
  // Stage 10 gives "Stage0A" and stage 16 gives "Stage10"; a reveal of stage 10 with step 3 gives
  // "Stage0A_Reveal03".
  const std::string stage = fmt::format("{}{:02X}", STAGE_STATE_PREFIX, stageIndex);
  return revealStage ? fmt::format("{}{}{:02X}", stage, REVEAL_STATE_SUFFIX, revealStep) : stage;
}

bool HomeScreenScene::TryPlayLevel() {
  return AnimatorUtil::TryPlayState(targetAnimator, LEVEL_STATE);
}

bool HomeScreenScene::TryPlayStage(int stage, bool revealStage) {
  // A call without reveal also ends one that was running, since TryNextReveal turns taps away once
  // this flag is down.
  m_isRevealing = revealStage;
  m_lastStateName = GetStateName(stage, revealStage, REVEAL_STEP);
  if (revealStage) OpenComic(stage);
  return AnimatorUtil::TryPlayState(targetAnimator, m_lastStateName);
}

void HomeScreenScene::OpenComic(int stage) {
  if (!comicsPanel)
    comicsPanel = ComponentUtil::GetComponent<ComicsPanel>(
        TemplateManager::instance().AddChildTemplate(&Owner(), "ComicsPanel"));
  if (!comicsPanel) return;

  comicsPanel->SetActive(true);
  comicsPanel->Populate();
  PutThingsIntoComic(stage);
  // A new player is one tap away from the first word.
  auto& progression = ProgressionManager::instance();
  if (progression.GetWorld() == 1 && progression.GetScene() == 1 && stage == 1) comicsPanel->SetFinalReveal();
  comicsPanel->ShowNextPanel();
}

/// Its first picture shows the place with all that the stages before have brought back.
void HomeScreenScene::PutThingsIntoComic(int stage) {
  if (!comicsPanel->place) return;
  // For stage 3 these are Thing1 and Thing2, counted in decimal unlike the states; stage 1 has
  // none. A thing that the scene lacks is left out.
  for (int done = 1; done < stage; ++done)
    if (const SceneObject* thing = Owner().Find(fmt::format("Stage/Now/Picture/Story/Thing{}", done)))
      SceneObject::Copy(*thing, comicsPanel->place.get()).SetActive(true);
}

bool HomeScreenScene::TryNextReveal() {
  if (!m_isRevealing) return false;
  if (comicsPanel && comicsPanel->ShowNextPanel()) return true;

  // A load that was refused would leave the page without comic and without buttons.
  auto& views = ViewManager::instance();
  // The reveal stays open here, so a later tap can try the load again. Once the flag below is
  // cleared, further taps cannot start a second load.
  if (views.loadingScreen()) return true;
  m_isRevealing = false;
  views.LoadScreen<CoreCrossLevelScreen>(nullptr, /*playTransition=*/true, /*showTransitionElements=*/true);
  return true;
}

bool HomeScreenScene::HasShownStage() const {
  // Without an animator there is nothing to wait for, so the stage counts as shown and no routine
  // waits on it forever.
  return !targetAnimator || targetAnimator->NormalisedTime() >= 1;
}

Routine HomeScreenScene::HurryStage() {
  if (!targetAnimator) co_return;
  targetAnimator->speed = HURRY_SPEED;
  co_await Until([this] { return HasShownStage(); });
  // Asked again because the animator may have gone during the wait.
  if (targetAnimator) targetAnimator->speed = 1;
}

void HomeScreenScene::TryPlayThoughtBubble(int world, int scene, int stage) {
  const auto refuse = [this](const std::string& reason) {
    Log::Warning("Cannot play thought bubble; " + reason + ".", this);
  };
  const SceneThoughtBubble* original = GetThoughtBubbleTemplate();
  if (!original) return refuse("thoughtBubbleTemplateToUse is null");
  if (thoughtBubbleHolders.empty()) return refuse("thoughtBubbleHolders are null");
  // Stages count from 1, holders from 0: with three holders, stage 3 takes the last one, and
  // stages 0 and 4 are refused.
  if (stage < 1 || stage > int(thoughtBubbleHolders.size()))
    return refuse(fmt::format("cannot find thoughtBubbleHolder for stage {}", stage));
  const Ref<SceneObject> holder = thoughtBubbleHolders[stage - 1];
  if (!holder) return refuse(fmt::format("thoughtBubbleHolder for stage {} is null", stage));

  holder->SetActive(true);
  // At once: a bubble that goes gives the holder its scale back, and the new one has to find it so.
  SceneObjectUtil::DestroyChildren(holder, /*immediate=*/true);
  SceneObjectUtil::AddChildComponent(holder, original)->Populate(world, scene, stage);
}

const SceneThoughtBubble* HomeScreenScene::GetThoughtBubbleTemplate() const {
  if (thoughtBubbleTemplate) return thoughtBubbleTemplate.get();
  // Reached only without a template of the scene's own. If the usual one lacks its object or its
  // component, the caller gets null and refuses the bubble.
  const Template<SceneThoughtBubble> usual = TemplateManager::instance().GetTemplate("SceneThoughtBubble");
  if (!usual.Object())
    Log::Warning("Unable to get default thought bubble template.", this);
  else if (!usual)
    Log::Warning("Default thought bubble template does not have a SceneThoughtBubble component.", this);
  return usual.get();
}

void HomeScreenScene::BannerAdDisplayed() {
  // Moves the object of the first animator found, even an inactive one; BannerAdHidden takes the
  // move back.
  if (const auto* container = GetComponentInChildren<Animator>(/*includeInactive=*/true))
    m_bannerRoom.Lift(container->Owner(), -DROP_FOR_BANNER);
}
