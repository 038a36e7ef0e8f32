/*
 * Checks that Bookkeeper accepts a save that comes back unchanged after a restart, and fails the
 * test for one that comes back with less.
 */
#include <gtest/gtest-spi.h>

#include "economy/resources/ResourceModel.h"
#include "game/Bookkeeper.h"
#include "save/SessionFixture.h"

namespace {

using BookkeeperTest = SessionFixture;

TEST_F(BookkeeperTest, SeesWhatTheNextStartLacks) {
  Start();
  Bookkeeper books;
  books.Look();
  stage.Quit().Start();
  books.Look();

  const auto comeBackPoorer = [&] {
    // The book's last page still says 150.
    User().GetUser()->resources["Premium"]->amount = 149;  // and nobody is told
    stage.Quit().Start();
    books.Look();
  };
  EXPECT_NONFATAL_FAILURE(comeBackPoorer(), "Premium: 149, and not 150");
}

}  // namespace
