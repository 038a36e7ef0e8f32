/*
 * Ties each lesson, by its config name, to one cell of the item bar and points there until an item
 * is current or a hint has been used, while the inherited ending stays as the other way out.
 */
#include "crossword/core/CrossHintTutorial.h"

#include <map>

#include "crossword/screen/BaseCrossLevelScreen.h"
#include "crossword/screen/CrossItemButtonPanel.h"
#include "engine/core/Describe.h"
#include "ui/tutorials/TutorialsConfig.h"

REGISTER_TYPE(CrossHintTutorial)

static const std::map<std::string, std::string> ITEM_OF_LESSON{
    {"CrossHints", "Hint"}, {"CrossWand", "HintChooseSlot"}, {"CrossBigHint", "HintAllWords"}};

/// A wand still waits for its square by then, and the player sees the gems that it has cost.
bool CrossHintTutorial::CheckIsFinished() {
  const BaseCrossLevelScreen* screen = GetScreen();
  const auto* bar = screen ? screen->itemButtonPanel() : nullptr;
  const bool isTaken = bar && (bar->currentItemButton() || screen->play().hintsUsed() > 0);
  // A hint used before the remark was up already counts in hintsUsed, and without initialized() it
  // would end the lesson unseen.
  return (initialized() && isTaken) || CrossRemarkTutorial::CheckIsFinished();
}

SceneObject* CrossHintTutorial::GetButtonPointerTarget() {
  const BaseCrossLevelScreen* screen = GetScreen();
  const auto item = ITEM_OF_LESSON.find(config()->name);
  // A lesson name that is not in the table gets no pointer.
  if (!screen || !screen->itemButtonPanel() || item == ITEM_OF_LESSON.end()) return nullptr;
  const ItemButtonCell* button = screen->itemButtonPanel()->GetCell(item->second);
  return button ? &button->Owner() : nullptr;
}
