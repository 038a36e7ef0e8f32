/*
 * Fills the page with the player's world, scene and stage, and chooses between a plain view and
 * the reveal of a new stage. Populate goes from texts to scene to play buttons and then starts the
 * animation, whose outcome decides whether the stored reveal flag stays. During a reveal OnClick
 * hands the taps to the scene, and the flag is cleared when the comic ends or the page is left.
 * Apart from that, a delayed routine may show a shop offer, and OnFrame keeps the ad reward button
 * in step with the play buttons.
 */
#include "ui/home/MainHomeScreenPanel.h"

#include "content/assets/TemplateManager.h"
#include "content/texts/LocalizationManager.h"
#include "content/texts/OwnText.h"
#include "crossword/level/ProgressionManager.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "engine/text/Label.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "shop/core/ShopInterstitialManager.h"
#include "shop/views/ShopInterstitialFeatureButton.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/features/FeatureButtonsPanel.h"
#include "ui/home/HomeScreen.h"
#include "ui/home/HomeScreenPanelGroup.h"
#include "ui/home/HomeScreenScene.h"
#include "ui/home/NewAtHomeTutorial.h"
#include "ui/home/StageProgress.h"
#include "ui/narrator/ComicsPanel.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"
#include "ui/widgets/ProgressBarBehaviour.h"

REGISTER_TYPE(MainHomeScreenPanel)
REGISTER_TYPE(MainHomeScreenPanelFeatureButton)
REGISTER_TYPE(MainHomeScreenPanelFeatureBadge)

namespace {

constexpr const char* ORIGIN = "MainHomeScreenPanel";

/// A button or a group of them, if the template has it.
template <class T>
void Refresh(const Ref<T>& buttons) {
  if (buttons) buttons->Refresh();
}

template <class T>
int CountBadges(const Ref<T>& buttons) {
  return buttons ? buttons->GetBadgeCount() : 0;
}

bool CanBePlayed(const Ref<BaseFeatureButton>& button) {
  // Both are needed: the object has to be switched on, and the button's own state has to be
  // Active.
  return button && button->IsActive() && button->state() == FeatureButtonState::Active;
}

}  // namespace

// --- set-up

Routine MainHomeScreenPanel::Populate(int index) {
  co_await BaseHomeScreenPanel::Populate(index);
  const auto progress = StageProgress::OfPlayer();
  PopulateProgress(progress);
  PopulateScene(progress.world, progress.scene);
  // Off for the plain view; BeginStageReveal switches it on again for a comic.
  if (clickRect) clickRect->SetActive(false);
  PopulatePlayButtons();

  const bool revealStage = ProgressionManager::instance().GetRevealStage();
  PlayStageAnimation(progress, revealStage);
  // The flag can be set without a reveal coming of it, as when there is no scene or the league's
  // picture was played instead. It is dropped then, so that the next Populate does not find it
  // again.
  if (!IsRevealing()) ForgetReveal();

  PopulateSideButtons();
  TutorialManager::instance().TryActivateTutorial("LeagueEnabled");
  // Goes by the value read above, since ForgetReveal may have cleared the stored one.
  if (!revealStage) NewAtHomeTutorial::TryActivateAny();
  co_await NextFrame();
}

void MainHomeScreenPanel::PopulateProgress(const StageProgress& progress) {
  const auto& texts = LocalizationManager::instance();
  const std::string world = std::to_string(progress.world);
  if (worldNameText) worldNameText->SetText(texts.GetPrefixedText("WorldName_", world));
  if (stageNameText)
    stageNameText->SetText(OwnText(*this, "StageName",
                                   {{"world", world},
                                    {"scene", std::to_string(progress.scene)},
                                    {"stage", std::to_string(progress.stage)}}));
  if (!stageProgressBar) return;
  progress.ShowOn(*stageProgressBar);
  stageProgressBar->SetIconSprite(StageProgress::LoadIcon());
}

void MainHomeScreenPanel::PopulateScene(int worldIndex, int sceneIndex) {
  if (!sceneContainer) return Log::Warning("Cannot attach scene; sceneContainer is null.", this);
  SceneObjectUtil::DestroyChildren(sceneContainer);
  // Cleared before the checks, so that a missing template leaves no old scene behind; the later
  // steps test for null.
  m_currentScene = nullptr;

  const Template<HomeScreenScene> scene =
      TemplateManager::instance().GetSceneTemplate(worldIndex, sceneIndex);
  if (!scene.Object()) return Log::Warning("Cannot attach scene; sceneTemplate is null.", this);
  if (!scene) return Log::Warning("Cannot attach scene; sceneComponent is null.", this);
  m_currentScene = scene.Copy(sceneContainer.get());
}

void MainHomeScreenPanel::PopulatePlayButtons() {
  Refresh(crossFeatureButton);
  if (crossFeatureButtonText) {
    // The level to be played next, not the last one done: after 41 completed levels the text gets
    // 42.
    const int level =
        StatisticManager::instance().GetStatisticValue(StatisticName::CROSS_LEVELS_COMPLETED) + 1;
    crossFeatureButtonText->SetText(LocalizationManager::instance().GetText(
        "CoreCrossFeatureButton", {{"level", std::to_string(level)}}));
    SetActive(crossFeatureButtonText, ProgressionManager::instance().IsUsingLevelsAsMarks());
  }
  Refresh(leagueFeatureButton);
  Refresh(mapFeatureButton);
}

void MainHomeScreenPanel::PopulateSideButtons() {
  Refresh(leftFeatureButtonsPanel);
  PopulateShopOffer();
  Refresh(rightFeatureButtonsPanel);
  Refresh(adHocAdRewardWatchButton);
  Refresh(trophiesFeatureButton);
}

int MainHomeScreenPanel::GetBadgeCount() const {
  // With 2 badges on the left, none on the right and 1 on the map, the page reports 3. A group
  // that the template lacks counts as 0.
  return CountBadges(leftFeatureButtonsPanel) + CountBadges(rightFeatureButtonsPanel) +
         CountBadges(mapFeatureButton);
}

// --- the scene and its comic

void MainHomeScreenPanel::PlayStageAnimation(const StageProgress& progress, bool revealStage) {
  if (!m_currentScene) return Log::Warning("Cannot play scene stage animation; currentScene is null.", this);
  // The last stage is never left, but what it brought back belongs in the picture.
  if (ProgressionManager::instance().IsLeagueOpen() &&
      m_currentScene->TryPlayStage(progress.stage + 1, false))
    return;

  // Reached when the league is closed or the scene has no state for the stage after this one. In
  // stage 5 that would be "Stage06"; without it, the picture of stage 5 is played.
  if (!m_currentScene->TryPlayStage(progress.stage, revealStage)) return;
  if (revealStage)
    BeginStageReveal();
  else
    m_currentScene->TryPlayThoughtBubble(progress.world, progress.scene, progress.stage);
}

void MainHomeScreenPanel::BeginStageReveal() {
  // The ad reward button needs no place in this list: with both play buttons switched off, OnFrame
  // hides it as well.
  const Ref<Component> buttons[] = {crossFeatureButton, leagueFeatureButton, leftFeatureButtonsPanel,
                                    rightFeatureButtonsPanel, mapFeatureButton};
  for (const auto& hidden : buttons) SetActive(hidden, false, /*suppressDebugLog=*/true);
  if (clickRect) clickRect->SetActive(true);
  StartRoutine(NameStageWithItsComic());
  RestartRevealTextTimer();
}

/// Before that, the scene still shows what the last stage has brought back.
Routine MainHomeScreenPanel::NameStageWithItsComic() {
  SetActive(worldNameText, false);
  SetActive(stageNameText, false);
  // A scene that goes away ends the wait too, so the names do not stay hidden for want of it.
  co_await Until([this] { return !m_currentScene || m_currentScene->HasShownStage(); });
  SetActive(worldNameText, true);
  SetActive(stageNameText, true);
}

void MainHomeScreenPanel::OnClick() {
  if (IsRevealing() && m_currentScene->comicsPanel) ContinueStageReveal();
}

void MainHomeScreenPanel::ContinueStageReveal() {
  m_currentScene->comicsPanel->SetContinueTextVisibility(false);
  // After the last picture this clears the scene's own mark, and the check below then clears the
  // stored flag. A tap that only turned a picture leaves both as they are.
  m_currentScene->TryNextReveal();
  RestartRevealTextTimer();
  if (!IsRevealing()) ForgetReveal();
}

/// Who turns to another page in the middle of a comic does not have to see it again.
void MainHomeScreenPanel::OnHide() {
  BaseHomeScreenPanel::OnHide();
  ForgetReveal();
}

/// Until then, who closes the game in the middle of a comic sees it the next time.
void MainHomeScreenPanel::ForgetReveal() {
  auto& progression = ProgressionManager::instance();
  // OnHide comes here whenever the page is left, so the test keeps the user from being saved when
  // there is no flag to clear.
  if (progression.GetRevealStage()) progression.SetRevealStage(false, /*saveUser=*/true);
}

bool MainHomeScreenPanel::IsRevealing() const {
  return m_currentScene && m_currentScene->isRevealing();
}

void MainHomeScreenPanel::RestartRevealTextTimer() {
  // The old timer is stopped first, so only the latest tap counts: with a delay of 5 seconds, taps
  // at 0 and 3 bring the text at 8.
  m_revealContinueTextRoutine.Stop();
  m_revealContinueTextRoutine = StartRoutine(TimeRevealText());
}

Routine MainHomeScreenPanel::TimeRevealText() {
  co_await Seconds(ProgressionManager::instance().GetComicRevealContinueDelayTime());
  // The comic may have ended, or the scene gone, during the delay.
  if (IsRevealing() && m_currentScene->comicsPanel)
    m_currentScene->comicsPanel->SetContinueTextVisibility(true);
}

// --- offers

void MainHomeScreenPanel::PopulateShopOffer() {
  if (!shopInterstitialFeatureButton) return;
  const auto offer = ShopInterstitialManager::instance().GetActiveShopInterstitialConfigForOrigin(ORIGIN);
  // A tap shows the offer that the button holds at that time, so nothing found here has to be kept
  // for it.
  shopInterstitialFeatureButton->Populate(offer, [](const auto& button) {
    DialogHelper::DisplayInterstitialDialog(button.interstitialConfig(), ORIGIN);
  });
  if (offer && offer->CheckPromptPrerequisites()) StartRoutine(TryShowInterstitialDialog());
}

MainHomeScreenPanel* MainHomeScreenPanel::GetActive() {
  const HomeScreen* home = HomeScreen::GetActive();
  if (!home || !home->homeScreenPanelGroup) return nullptr;
  // Gives null for a page of another class and also before a page is shown, as dynamic_cast passes
  // null on.
  return dynamic_cast<MainHomeScreenPanel*>(home->homeScreenPanelGroup->activePanel());
}

/// Never under a transition: a comic ends in one, and the offer would count as seen.
bool MainHomeScreenPanel::IsFreeForOffers() {
  const auto* page = GetActive();
  const auto& views = ViewManager::instance();
  return page && !page->IsRevealing() && !views.activeDialog() && !views.loadingScreen();
}

Routine MainHomeScreenPanel::TryShowInterstitialDialog() {
  co_await Seconds(SHOP_INTERSTITIAL_DELAY_TIME);
  // There is no time limit. The test asks for the main page that is active, so a player who has
  // turned to another page gets the offer after coming back.
  co_await Until(IsFreeForOffers);
  // Once more: the player may have opened it by its button.
  const auto offer = ShopInterstitialManager::instance().GetActiveShopInterstitialConfigForOrigin(ORIGIN);
  if (offer && offer->CheckPromptPrerequisites()) DialogHelper::DisplayInterstitialDialog(offer, ORIGIN);
}

void MainHomeScreenPanel::OnFrame() {
  UpdateAdHocRewardButton();
  Refresh(trophiesFeatureButton);
}

void MainHomeScreenPanel::UpdateAdHocRewardButton() {
  if (!adHocAdRewardWatchButton) return;
  // Hiding does not wait for m_pace, but Refresh does, so the button goes at once and may come
  // back a little later than the play buttons.
  if (!CanDisplayAdHocRewardButton()) return adHocAdRewardWatchButton->SetActive(false);

  if (m_pace.IsDue()) adHocAdRewardWatchButton->Refresh();
}

bool MainHomeScreenPanel::CanDisplayAdHocRewardButton() const {
  return CanBePlayed(crossFeatureButton) || CanBePlayed(leagueFeatureButton);
}
