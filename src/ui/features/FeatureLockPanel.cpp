/*
 * Draws the lock over a feature and takes it from shown to opened. Populate reads the saved state
 * through FeatureLockHelper and sets up either a lock with the missing amount or one that can be
 * opened; readyToUnlockEvent makes it populate again while a lock is up. Taps arrive at OnClick,
 * which opens the lock or only animates it. m_isLocked says what this overlay shows, whereas
 * IsUnlockable and HasUnlocked ask the save.
 */
#include "ui/features/FeatureLockPanel.h"

#include <algorithm>

#include "content/animation/AnimatorParameterNames.h"
#include "content/audio/AudioManager.h"
#include "content/texts/OwnText.h"
#include "crossword/level/ProgressionManager.h"
#include "crossword/level/ProgressionPrerequisites.h"
#include "economy/conditions/PrerequisiteHelper.h"
#include "economy/conditions/counters/StatisticPrerequisite.h"
#include "economy/statistics/StatisticManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/motion/Animator.h"
#include "engine/text/Label.h"
#include "foundation/scene/ComponentUtil.h"

REGISTER_TYPE(FeatureLockPanel)

using FeatureLockHelper::LockState;

static constexpr bool QUIETLY = true;  // every part is optional

FeatureLockHelper::Config FeatureLockPanel::GetFeatureLockConfig() const {
  Log::Warning("GetFeatureLockConfig() of " + GetType().name + " has not been defined.", this);
  return nullptr;
}

void FeatureLockPanel::OnCreate() {
  FeatureLockHelper::readyToUnlockEvent.Add(*this, &FeatureLockPanel::OnReadyToUnlock);
}

/// Locks are looked at once a second, and not during start-up: the last star may be older than this overlay.
void FeatureLockPanel::OnReadyToUnlock(const FeatureLockHelper::Config& config) {
  // This compares pointers, not names: GetFeatureLockConfig has to return the same loaded entry
  // that the event carries.
  if (m_isLocked && config == GetFeatureLockConfig()) Populate();
}

void FeatureLockPanel::Populate() {
  ShowLock(false);
  SetActive(unlockText, false, QUIETLY);
  SetActive(starContainerRect, !CountsLevels(), QUIETLY);
  SetText(unlockText, OwnText(*this, "UnlockText"), QUIETLY);

  if (FeatureLockHelper::IsLocked(GetFeatureLockConfig())) {
    Lock();
  } else if (IsUnlockable()) {
    // Lock has to run before SetUnlockable, which swaps the lock text that Lock has just shown for
    // the unlock text.
    Lock();
    SetUnlockable();
  }
}

void FeatureLockPanel::ShowLock(bool shown) {
  SetActive(backgroundImage, shown, QUIETLY);
  SetActive(lockText, shown, QUIETLY);
  SetActive(contentRect, shown, QUIETLY);
  SetActive(amountText, shown, QUIETLY);
}

void FeatureLockPanel::Lock() {
  SetActive(true);
  ShowLock(true);
  SetCatchesTaps(true);
  UpdateAmountText();
  m_isLocked = true;
  if (DEBUG_MODE) Log::Info("Feature locked by " + GetType().name, this);
}

void FeatureLockPanel::SetCatchesTaps(bool value) {
  // Adds a Group to the object if it has none.
  ComponentUtil::GetOrCreateComponent<Group>(Owner())->catchesTaps = value;
}

void FeatureLockPanel::SetUnlockable() {
  SetActive(lockText, false, QUIETLY);
  SetActive(unlockText, true, QUIETLY);
  FeatureLockHelper::SetFeatureLockState(GetFeatureLockConfig(), LockState::ReadyToUnlock);
  if (animator) animator->SetTrigger(AnimatorParameterNames::ENABLE);
}

void FeatureLockPanel::UpdateAmountText() {
  const auto counted = GetCountedPrerequisite();
  const int reached = counted
                          ? StatisticManager::instance().GetStatisticValue(counted->name, counted->context)
                          : ProgressionManager::instance().GetTotalMarks();
  // With 20 asked for and 17 reached, 3 remain. With 25 reached the difference of -5 becomes 0,
  // which leaves amountText empty while lockText still gets "0".
  const int remaining = std::max(GetAmountToUnlock() - reached, 0);
  const char* key = CountsLevels() ? "LockedText_Level" : "LockedText_Star";
  SetText(amountText, remaining > 0 ? std::to_string(remaining) : "", QUIETLY);
  SetText(lockText, OwnText(*this, key, {{"amount", std::to_string(remaining)}}), QUIETLY);
}

int FeatureLockPanel::GetAmountToUnlock() const {
  // Uses the same choice of prerequisite as UpdateAmountText, so that the goal and the value
  // reached are in the same unit.
  if (const auto counted = GetCountedPrerequisite()) return counted->value;
  const auto marks =
      PrerequisiteHelper::GetPrerequisite<ProgressionTotalMarksPrerequisite>(GetUnlockPrerequisites());
  return marks ? marks->marks : 0;
}

std::shared_ptr<StatisticPrerequisite> FeatureLockPanel::GetCountedPrerequisite() const {
  const Prerequisites prereqs = GetUnlockPrerequisites();
  // If the conditions contain both kinds, total marks win and the statistic is ignored.
  return PrerequisiteHelper::GetPrerequisite<ProgressionTotalMarksPrerequisite>(prereqs)
             ? nullptr
             : PrerequisiteHelper::GetPrerequisite<StatisticPrerequisite>(prereqs);
}

bool FeatureLockPanel::CountsLevels() const {
  // Marks can themselves be levels, so a lock on total marks may also use the level text and hide
  // the star container.
  return GetCountedPrerequisite() || ProgressionManager::instance().IsUsingLevelsAsMarks();
}

Prerequisites FeatureLockPanel::GetUnlockPrerequisites() const {
  const auto config = GetFeatureLockConfig();
  return config ? config->unlockPrereqs : Prerequisites();
}

bool FeatureLockPanel::IsUnlockable() const {
  return FeatureLockHelper::IsReadyToUnlock(GetFeatureLockConfig());
}

bool FeatureLockPanel::HasUnlocked() const {
  return FeatureLockHelper::IsUnlocked(GetFeatureLockConfig());
}

void FeatureLockPanel::OnClick() {
  if (!m_isLocked) return;
  if (IsUnlockable())
    Unlock();
  else
    Fidget();
}

void FeatureLockPanel::Unlock() {
  // Cleared first, so that another tap during the fade does nothing in OnClick.
  m_isLocked = false;
  SetCatchesTaps(false);  // it fades for a second, in which what it covered can be used
  SetActive(unlockText, false, QUIETLY);
  // Stored before onUnlockEvent, so that its listeners already find the feature unlocked.
  FeatureLockHelper::SetFeatureLockState(GetFeatureLockConfig(), LockState::Unlocked);
  if (animator) animator->SetTrigger(AnimatorParameterNames::UNLOCK);
  onUnlockEvent(*this);
  if (DEBUG_MODE) Log::Info(GetType().name + " feature lock is now unlocked.", this);
  AudioManager::instance().PlayEffect("UI_UnlockPress");
}

void FeatureLockPanel::Fidget() {
  if (animator) animator->SetTrigger(AnimatorParameterNames::FIDGET);
  AudioManager::instance().PlayEffect("UI_LockPress");
}
