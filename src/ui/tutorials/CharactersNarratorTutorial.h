#pragma once

#include "ui/tutorials/NarratorTutorial.h"

/// Explains the friends' page, and hands out what the first recipe still needs, so that it can be tried.
class CharactersNarratorTutorial : public NarratorTutorial {
 public:
  static constexpr const char* CRAFTING_RECIPE_NAME = "CharacterRecipe1";

  BOOST_DESCRIBE_CLASS(CharactersNarratorTutorial, (NarratorTutorial), (), (), ())

 protected:
  void OnNarratorDialogClose() override;

 private:
  void GrantRecipeCosts();
};
