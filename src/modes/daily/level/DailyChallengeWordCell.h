#pragma once

#include <string>

#include "ui/cells/BaseCellLayout.h"

class ScrollView;

struct DailyChallengeWordCellData : ICellData {
  explicit DailyChallengeWordCellData(std::string word, std::string hintedLetters = "")
      : word(std::move(word)), hintedLetters(std::move(hintedLetters)) {}
  std::string GetId() const override { return word; }

  std::string word;
  std::string hintedLetters;  ///< shown in its place until it is found
};

/// A word that was found, or the one that is being hinted.
class DailyChallengeWordCell : public BaseCell<DailyChallengeWordCellData> {
 public:
  using CellData = DailyChallengeWordCellData;

  Ref<Label> wordText;
  Ref<Label> pointsText;  ///< empty until the word is found
  Color defaultColor, hintColor;

  void Populate(std::shared_ptr<CellData> cellData) override;
  void Refresh() override;

  bool IsWord(const std::string& word) const { return !word.empty() && GetId() == word; }
  void SetHintedLetters(std::string letters);
  void ResetHintedLetters() { SetHintedLetters(""); }
  void ShowPoints(int points);

  BOOST_DESCRIBE_CLASS(DailyChallengeWordCell, (BaseCell), (wordText, pointsText, defaultColor, hintColor),
                       (), ())
};

/// One column of words that fills its panel, and two once that is full.
class DailyChallengeWordCellLayout
    : public BaseCellLayout<DailyChallengeWordCell, DailyChallengeWordCellData> {
 public:
  static constexpr int FALLBACK_MAX_ROWS = 5;

  Ref<SceneObject> panelRectTransform;
  Ref<ScrollView> scrollRect;
  int maxRows = 0;

  void Refresh();

  BOOST_DESCRIBE_CLASS(DailyChallengeWordCellLayout, (BaseCellLayout),
                       (panelRectTransform, scrollRect, maxRows), (), ())
};
