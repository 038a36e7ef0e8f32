#pragma once

#include "engine/core/DateTime.h"
#include "plate/level/BaseLevelCompleteDialog.h"

class DailyChallengeDatePanel;

struct DailyChallengeLevelCompleteOptions : LevelCompleteOptions {
  DateTime date;
  int level = 0;  ///< the one that was won
};

/// Shows the day so far. It leads to the next level, and only after the last one home.
class DailyChallengeLevelCompleteDialog : public BaseLevelCompleteDialog<DailyChallengeLevelCompleteOptions> {
 public:
  Ref<SceneObject> datePanelContainer;
  Ref<DailyChallengeDatePanel> datePanel;

  void OnHomeButtonClick() override;

  BOOST_DESCRIBE_CLASS(DailyChallengeLevelCompleteDialog, (BaseLevelCompleteDialog),
                       (datePanelContainer, datePanel), (), ())

 protected:
  Routine Populate(std::shared_ptr<Options> options) override;
  bool GetShowHomeButton() const override { return !m_hasNextLevel; }
  bool GetShowNextLevelButton() const override { return m_hasNextLevel; }
  Routine AnimateProgress() override;

 private:
  bool m_hasNextLevel = false;
};
