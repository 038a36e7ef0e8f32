/*
 * Runs each command as the whole script of a fresh Stage, so none can lean on an earlier one.
 */
#include <iostream>
#include <sstream>

#include "stage/Expect.h"
#include "stage/Script.h"

TEST(Scripts, MayBeginWithAnyCommandOfAFeature) {
  for (const char* command : {"banner", "campaign 2", "blitz 2", "stars 30", "level 40", "progress 1 2 1"}) {
    Stage stage;
    std::istringstream script(command);
    EXPECT_NO_THROW(Perform(script, std::cout, stage)) << command;
  }
}
