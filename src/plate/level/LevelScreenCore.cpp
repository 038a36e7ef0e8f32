/*
 * Holds what the level screens of all modes share: the state, the moves, the score, the running
 * mechanics and the link between tile panel and plate model. Populate() and Unpopulate() frame the
 * screen's life, and BeginLevel() resets the counters before it fills the panels for each level. A
 * swipe arrives as an event of the tile panel; the plate model decides on it first, and the panels
 * follow only if it agrees. The resolve routines only let a frame pass here, so winning and losing
 * are left to the mode. Most parts of the template are optional and are tested for null before
 * use.
 */
#include "plate/level/LevelScreenCore.h"

#include <algorithm>
#include <stdexcept>

#include "content/audio/AudioManager.h"
#include "content/pools/AssetPoolManager.h"
#include "content/texts/LocalizationManager.h"
#include "economy/statistics/StatisticManager.h"
#include "economy/statistics/StatisticName.h"
#include "engine/core/Describe.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "foundation/scene/SceneObjectUtil.h"
#include "plate/level/BaseLevelConfig.h"
#include "plate/level/LevelSettingsPanel.h"
#include "plate/level/PlateScorePanelCore.h"
#include "plate/level/ProgressPanelCore.h"
#include "plate/mechanics/IScreenMechanic.h"
#include "plate/mechanics/ItemButtonPanelCore.h"
#include "plate/plate/BasePlateEntry.h"
#include "plate/plate/PlateTile.h"
#include "plate/plate/PlateTilePanel.h"
#include "plate/plate/SpellPanel.h"
#include "rewards/trophies/TrophyManager.h"
#include "shop/core/ShopInterstitialManager.h"
#include "shop/views/ShopInterstitialFeatureButton.h"
#include "ui/dialogs/DialogHelper.h"
#include "ui/home/HomeScreenScene.h"
#include "ui/root/FullScreenEffectHelper.h"
#include "ui/root/ViewManager.h"
#include "ui/tutorials/TutorialManager.h"

REGISTER_TYPE(LevelScreenCore)

// --- the screen's life

LevelScreenCore::LevelScreenCore() : LevelScreenCore(std::make_shared<BasePlateEntry>()) {}

// The plate model must not be null, since the methods below use it without a test.
LevelScreenCore::LevelScreenCore(std::shared_ptr<BasePlateEntry> plateEntry)
    : m_plateEntry(std::move(plateEntry)) {}

Routine LevelScreenCore::Populate(std::shared_ptr<IScreenData>) {
  // No level is on the screen yet, and this also clears the animator's "Won" that an earlier win
  // has set.
  SetState(LevelScreenState::None);
  m_mechanicApplicators.clear();
  // An empty text hides the feedback at once instead of fading it.
  ShowFeedbackText("");
  // Has its counterpart in Unpopulate(), which takes the handlers off again.
  ListenToPlate();
  if (levelSettingsPanel) levelSettingsPanel->Populate(*this);
  PopulateShopInterstitialButton();
  co_await AssetPoolManager::instance().PrewarmAssets(FullScreenEffectHelper::effectNames());
  co_await NextFrame();
}

Routine LevelScreenCore::Unpopulate() {
  SetState(LevelScreenState::None);
  // The handlers come off before the tiles do, so that nothing the panel raises while it is being
  // emptied reaches the plate model.
  StopListeningToPlate();
  if (tilePanel) tilePanel->RemoveAllTiles(/*toggleShuffleButton=*/true);
  co_await NextFrame();
}

void LevelScreenCore::SetState(LevelScreenState state) {
  m_state = state;
  const bool isWon = state == LevelScreenState::Won;
  // Set on every change and not only on a win, so that leaving Won also resets the animator.
  if (screenAnimator) screenAnimator->SetBool("Won", isWon);
  if (isWon && m_progressPanel) m_progressPanel->StopCountingGems();
}

MusicName LevelScreenCore::GetOnLoadMusicName() const {
  return MusicName::None;
}

void LevelScreenCore::ListenToPlate() {
  if (!tilePanel) return;
  tilePanel->trySelectTileEvent.Add(*this, &LevelScreenCore::OnTrySelectTile);
  tilePanel->tryDeselectTileEvent.Add(*this, &LevelScreenCore::OnTryDeselectTile);
  tilePanel->tryDeselectAllTilesEvent.Add(*this, &LevelScreenCore::OnTryDeselectAllTiles);
  tilePanel->trySpellSelectedTilesEvent.Add(*this, &LevelScreenCore::OnTrySpellSelectedTiles);
}

void LevelScreenCore::StopListeningToPlate() {
  if (!tilePanel) return;
  // The screen itself is the key under which each handler was added, so this list has to match the
  // one in ListenToPlate().
  tilePanel->trySelectTileEvent.Remove(*this);
  tilePanel->tryDeselectTileEvent.Remove(*this);
  tilePanel->tryDeselectAllTilesEvent.Remove(*this);
  tilePanel->trySpellSelectedTilesEvent.Remove(*this);
}

// --- loading a level

bool LevelScreenCore::TrySetLevelConfig(std::shared_ptr<BaseLevelConfig> config) {
  // A null config is stored as well, so after a failed load the screen no longer holds the
  // previous level's. LoadLevel() then skips PopulateLevel().
  m_levelConfig = std::move(config);
  if (!m_levelConfig) Log::Warning("Unable to load level, level config is null!", this);
  return m_levelConfig != nullptr;
}

Routine LevelScreenCore::BeginLevel(std::shared_ptr<BaseLevelConfig> config) {
  m_levelConfig = std::move(config);
  StatisticManager::instance().ResetLevelStatistics(/*saveUser=*/false);
  // A forced ending of the previous level must not decide this one.
  m_forceWin = m_forceLose = false;
  // Without a config the moves stay as they were, while the score still starts from 0.
  if (m_levelConfig) m_movesLeft = m_levelConfig->moves;
  m_score = 0;

  // Comes after the counters are reset, because the panels are handed this screen and would
  // otherwise find the old level's values in it.
  PopulatePanels();
  RefreshLevelName();
  CloseLevelSettings();
  co_await NextFrame();
}

void LevelScreenCore::PopulatePanels() {
  if (m_progressPanel) m_progressPanel->Populate(*this);
  if (m_scorePanel) m_scorePanel->Populate(*this);
  // The panel shares the very model that the swipe handlers change.
  if (tilePanel) tilePanel->Populate(this, m_plateEntry);
  if (m_itemButtonPanel) m_itemButtonPanel->Populate(*this, {});
}

void LevelScreenCore::RefreshLevelName() {
  if (levelNameText) levelNameText->SetText(GetCurrentLevelName());
}

void LevelScreenCore::CloseLevelSettings() {
  if (levelSettingsPanel && levelSettingsPanel->buttonsActive()) levelSettingsPanel->SetButtonsActive(false);
}

void LevelScreenCore::PopulateScene(const Ref<const SceneObject>& sceneTemplate) {
  if (!sceneContainer) return Log::Warning("Cannot attach scene; sceneContainer is null.", this);
  // The old scene goes before the template is checked, so a missing or unsuitable template leaves
  // the container empty.
  SceneObjectUtil::DestroyChildren(sceneContainer);
  if (!sceneTemplate) return Log::Warning("Cannot attach scene; sceneTemplate is null.", this);
  const auto* scene = sceneTemplate->GetComponent<HomeScreenScene>();
  if (!scene) return Log::Warning("Cannot attach scene; sceneComponent is null.", this);

  m_currentScene = SceneObjectUtil::AddChildComponent(sceneContainer, scene);
  // Played on the scene that was added to the container, not on the template's component.
  m_currentScene->TryPlayLevel();
}

// --- moves, score and forced endings

void LevelScreenCore::ModifyMovesLeft(int delta) {
  if (delta == 0) return;
  // Stops at 0: with 3 moves left, a delta of -5 gives max(0, -2), which is 0. The panel is given
  // the result, not the delta.
  m_movesLeft = std::max(0, m_movesLeft + delta);
  if (m_progressPanel) m_progressPanel->RefreshMovesLeft(m_movesLeft);
}

void LevelScreenCore::ModifyScore(int delta) {
  if (delta == 0) return;
  // Stops at 0 in the same way, so 40 points less 50 leave 0.
  m_score = std::max(0, m_score + delta);
  if (m_progressPanel) m_progressPanel->RefreshScore(m_score);
}

void LevelScreenCore::SetScore(int value) {
  // Negative values are refused, not raised to 0. Without a progress panel the score is left
  // unchanged too, which differs from ModifyScore().
  if (value < 0 || !m_progressPanel) return;
  m_score = value;
  m_progressPanel->RefreshScore(m_score);
}

void LevelScreenCore::ForceWin(bool forceResolve) {
  // Only a flag: without forceResolve it waits for the next time the level state is resolved, and
  // BeginLevel() clears it.
  m_forceWin = true;
  if (forceResolve) StartRoutine(ResolveLevelState());
}

void LevelScreenCore::ForceLose(bool forceResolve) {
  m_forceLose = true;
  if (forceResolve) StartRoutine(ResolveLevelState());
}

void LevelScreenCore::ForceOutOfMoves() {
  // With 7 moves left this passes -7 and arrives at 0. With none left ModifyMovesLeft() returns
  // early, but the level state is still resolved.
  ModifyMovesLeft(-m_movesLeft);
  StartRoutine(ResolveLevelState());
}

// --- mechanics

RoutineHandle LevelScreenCore::StartRoutine(Routine routine) const {
  // The qualified name is needed: a plain StartRoutine() would find this method again and recurse
  // without end.
  return Component::StartRoutine(std::move(routine));
}

void LevelScreenCore::ApplyMechanic(std::shared_ptr<IScreenMechanic> mechanic) {
  if (!mechanic) return Log::Warning("Cannot apply mechanic; mechanic is null.", this);
  // The mechanic gets its own shared pointer along with the screen, so that the applicator can
  // share in owning it. It may also return none, and then nothing is applied.
  auto applicator = mechanic->GetApplicator(mechanic, this);
  if (!applicator) return;
  // Applied before it is listed, so hooks that are triggered from within Apply() do not reach it
  // yet.
  applicator->Apply();
  m_mechanicApplicators.push_back(std::move(applicator));
}

void LevelScreenCore::RemoveMechanic(std::shared_ptr<IScreenMechanicApplicator> mechanicApplicator) {
  if (!mechanicApplicator) return Log::Warning("Cannot remove mechanic; mechanicApplicator is null.", this);
  // The parameter is a shared pointer by value, so the applicator lives through both lines even if
  // the list held the only other one. Remove() runs whether or not the applicator is in the list.
  mechanicApplicator->Remove();
  std::erase(m_mechanicApplicators, mechanicApplicator);
}

Routine LevelScreenCore::TriggerMechanics(Routine (IScreenMechanicApplicator::*hook)()) {
  // The copy also keeps the applicators alive while they are awaited. One that is removed midway
  // still gets its turn, and one that is added midway waits for the next trigger.
  const Applicators applicators = m_mechanicApplicators;  // an effect may take its mechanic off the screen
  // They run one after the other, in the order in which they were applied.
  for (const auto& applicator : applicators) co_await (*applicator.*hook)();
}

// --- the plate

int LevelScreenCore::GetSpelledWordLength() const {
  return m_plateEntry->GetSpelledWordLength();
}

int LevelScreenCore::GetSpelledWordPoints() const {
  return m_plateEntry->GetSpelledWordPoints();
}

const std::vector<Ref<PlateTile>>* LevelScreenCore::GetTiles() const {
  // Points into the panel instead of copying, so a caller that changes the tiles while it goes
  // through them needs a copy of its own.
  return tilePanel ? &tilePanel->allTiles() : nullptr;
}

const std::vector<Ref<PlateTile>>* LevelScreenCore::GetSelectedTiles() const {
  return tilePanel ? &tilePanel->selectedTiles() : nullptr;
}

const std::vector<std::shared_ptr<AlphaEntry>>* LevelScreenCore::GetPlateLetters() const {
  return &m_plateEntry->letters();
}

Routine LevelScreenCore::TryRerollPlate() {
  // There is no co_await here, so this is a plain function: it throws when it is called, not when
  // the routine is awaited.
  throw std::logic_error("ForceRerollPlate is not implemented on this screen.");
}

bool LevelScreenCore::CanUseHint() {
  return m_plateEntry->CanGenerateHint();
}

bool LevelScreenCore::TryGenerateHint() {
  return m_plateEntry->TryGenerateHint();
}

// --- the player's swipe

void LevelScreenCore::OnTrySelectTile(PlateTile& tile) {
  // The model may refuse the letter, and then no panel has been touched and all of them still
  // agree.
  if (!m_plateEntry->SpellLetter(tile.alphaEntry())) return;
  tilePanel->SelectTile(tile);
  // At full length no further tile can be added, but the selected ones stay enabled so that they
  // can be taken back.
  if (m_plateEntry->IsSpelledWordMaxed()) tilePanel->DisableUnselectedTiles();
  if (spellPanel) spellPanel->AddLetter(tile);
  OnSelectionChanged();
}

void LevelScreenCore::OnTryDeselectTile(PlateTile& tile) {
  if (!m_plateEntry->UnspellLetter(tile.alphaEntry())) return;
  tilePanel->DeselectTile(tile);
  // With a letter gone the word has room again, which undoes DisableUnselectedTiles().
  tilePanel->EnableAllTiles();
  if (spellPanel) spellPanel->RemoveLetter(tile);
  OnSelectionChanged();
}

void LevelScreenCore::OnTryDeselectAllTiles() {
  ClearSpelledWord();
}

void LevelScreenCore::OnTrySpellSelectedTiles() {
  if (!m_plateEntry->IsSpelledWordValid()) {
    // Clears first, so the model has already been reset when OnInvalidWordSpell() runs.
    ClearSpelledWord();
    OnInvalidWordSpell();
    return;
  }
  // The word stays in the plate model, for the mode to take.
  tilePanel->DeselectAllTiles();
  // The tiles stay hidden from here on, as nothing in this handler shows them again.
  // OnSelectionChanged() is not called either, so the score panel is not refreshed.
  tilePanel->HideAllTiles();
  AudioManager::instance().PlayEffect("Plate_ValidSpell");
  if (spellPanel) spellPanel->RemoveAllLetters();
}

void LevelScreenCore::ClearSpelledWord() {
  m_plateEntry->ResetSpelled();
  // Tested here, unlike in the handlers for single tiles, which the panel itself calls.
  if (tilePanel) {
    tilePanel->DeselectAllTiles();
    tilePanel->EnableAllTiles();
  }
  if (spellPanel) spellPanel->RemoveAllLetters();
  OnSelectionChanged();
}

void LevelScreenCore::OnSelectionChanged() {
  if (m_scorePanel) m_scorePanel->Refresh();
  // Length 1 is the first letter of a new word. At other lengths the message keeps to its own
  // display time.
  if (GetSpelledWordLength() == 1) FadeFeedbackText();  // the next word appears in its place
}

// --- what a word leads to

Routine LevelScreenCore::ResolveWordSpelled() {
  // Like the three routines after it, this decides nothing and only gives the caller a frame to
  // await.
  co_await NextFrame();
}

Routine LevelScreenCore::ResolveLevelState() {
  co_await NextFrame();
}

Routine LevelScreenCore::ResolveLevelWon() {
  co_await NextFrame();
}

Routine LevelScreenCore::ResolveLevelLost() {
  co_await NextFrame();
}

/// Nothing is saved here: the statistics go with the mode's next save.
void LevelScreenCore::RecordNewSpellWordStatistics(const std::string& spelledWord) {
  // The words of a saved level are spelled again while it loads and were counted the first time.
  if (IsReplaying() || spelledWord.empty()) return;

  StatisticManager& statistics = StatisticManager::instance();
  // Each length has a statistic of its own: "quiz" has size 4 and raises the one whose name ends
  // in "4".
  statistics.IncrementStatistic(StatisticName::SPELL_WORD_LENGTH + std::to_string(spelledWord.size()));
  statistics.IncrementStatistic(StatisticName::SPELL_WORD_COUNT);
  for (const auto& [name, count] :
       TrophyManager::instance().GetActiveLetterSetStatisticObjectiveCompliedCount(spelledWord))
    if (!name.empty() && count > 0) statistics.ModifyStatistic(name, count);
}

// --- feedback

void LevelScreenCore::ShowInvalidWordFeedbackText(const std::string& word) {
  const int minLength = m_plateEntry->minSpellLength;
  // With a minimum of 3, "at" is told that it is too short and "atx" that it is invalid. An empty
  // word also comes this way, and ShowWordFeedbackText() then shows nothing.
  if (word.empty() || std::ssize(word) >= minLength) return ShowWordFeedbackText("InvalidWord", word);
  ShowFeedbackText(LocalizationManager::instance().GetText("FeedbackMessage_WordTooShort",
                                                           {{"length", std::to_string(minLength)}}));
}

void LevelScreenCore::ShowPreviouslySpelledWordFeedbackText(const std::string& word) {
  ShowWordFeedbackText("PreviouslySpelled", word);
}

void LevelScreenCore::ShowRefusedWordFeedbackText(const std::string& word) {
  // Asked first, so that a word the player has already had is not called invalid.
  if (m_plateEntry->IsWordUsed(word))
    ShowPreviouslySpelledWordFeedbackText(word);
  else
    ShowInvalidWordFeedbackText(word);
}

void LevelScreenCore::ShowWordFeedbackText(const std::string& key, const std::string& word) {
  if (word.empty()) return;
  ShowFeedbackText(
      LocalizationManager::instance().GetPrefixedText("FeedbackMessage_", key, {{"word", word}}));
}

void LevelScreenCore::ShowFeedbackText(const std::string& text) {
  if (!feedbackText) return;
  const float alpha = text.empty() ? 0 : 1;
  // Undoes what an earlier fade has left, on the text here and on the bubble below, since either
  // of them may have been the one that faded.
  feedbackText->SetColor(Color().WithAlpha(alpha));
  feedbackText->SetText(text);
  if (feedbackBubble) feedbackBubble->alpha = alpha;
  if (feedbackAnimator && !text.empty()) feedbackAnimator->SetTrigger("Show");
  // The message is shown in full for this long before it begins to fade.
  FadeFeedbackText(FEEDBACK_TEXT_DISPLAY_TIME);
}

void LevelScreenCore::FadeFeedbackText(float delay) {
  if (!feedbackText) return;
  // A fade still waiting from the previous message would otherwise make the new one vanish too
  // early.
  m_feedbackFade.Cancel();
  // With a bubble only the bubble's alpha is tweened, and the text keeps its own.
  m_feedbackFade = feedbackBubble ? Tween::Alpha(*feedbackBubble, 0, FEEDBACK_TEXT_FADE_TIME)
                                  : Tween::Alpha(*feedbackText, 0, FEEDBACK_TEXT_FADE_TIME);
  m_feedbackFade.SetDelay(delay).OnGameTime();
}

// --- dialogs

BaseDialog* LevelScreenCore::StackFinalDialog(const Type& dialogType) {
  TutorialManager::instance().DestroyAllActiveTutorials();  // one may be about to speak
  // Has to come before the stacking, so that it cannot close the final dialog as well.
  ViewManager::instance().CloseEscapableDialogs();
  return ViewManager::instance().StackDialog(dialogType, /*hideCurrentDialog=*/true);
}

BaseDialog* LevelScreenCore::StackExtraWordsDialog(const Type& dialogType) {
  BaseDialog* dialog = ViewManager::instance().StackDialog(dialogType, /*hideCurrentDialog=*/true);
  if (!dialog)
    Log::Warning("Cannot display extra words dialog; could not display dialog of type " + dialogType.name,
                 this);
  return dialog;
}

void LevelScreenCore::StartInterstitialPrompt() {
  // Keeps to one waiting prompt, however often this is called.
  m_interstitialPrompt.Stop();
  m_interstitialPrompt = StartRoutine(TryShowInterstitialDialog());
}

Routine LevelScreenCore::TryShowInterstitialDialog() {
  co_await Seconds(SHOP_INTERSTITIAL_DELAY_TIME);
  // An offer is spent once it has been shown, and the end of a level's loading closes all dialogs.
  co_await Until([this] {
    const ViewManager& views = ViewManager::instance();
    // All three have to hold in the same check: no dialog, no loading screen, and no level being
    // set up.
    return !views.activeDialog() && !views.loadingScreen() && m_state != LevelScreenState::Loading;
  });

  // Asked for only after the wait, so it is the offer that is active now and not the one from when
  // the prompt began.
  const auto offer = GetShopInterstitialConfig();
  if (offer && offer->CheckPromptPrerequisites())
    DialogHelper::DisplayInterstitialDialog(offer, ClassName(*this));
}

std::shared_ptr<ShopInterstitialConfig> LevelScreenCore::GetShopInterstitialConfig() const {
  return ShopInterstitialManager::instance().GetActiveShopInterstitialConfigForOrigin(ClassName(*this));
}

void LevelScreenCore::PopulateShopInterstitialButton() {
  if (!shopInterstitialFeatureButton) return;
  // The offer is looked up once, when the screen is populated. A tap then shows the one the button
  // holds, under the mode's name for the screen.
  shopInterstitialFeatureButton->Populate(GetShopInterstitialConfig(), [this](const auto& button) {
    DialogHelper::DisplayInterstitialDialog(button.interstitialConfig(), GetModeScreenName());
  });
}

std::string LevelScreenCore::GetModeScreenName() const {
  // BaseLevelScreen overrides this with the name of its TLevelScreen, which stays the same for
  // classes derived from that screen.
  return ClassName(*this);
}
