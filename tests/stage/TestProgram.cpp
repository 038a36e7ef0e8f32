/*
 * Sets up a process without devices and with a quiet, watched log, then runs the tests.
 */
#include "engine/core/Log.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

int main(int argc, char** argv) {
  testing::InitGoogleMock(&argc, argv);
  Stage::GoWithoutDevices();
  Log::SetQuiet(true);
  WatchTheLog();
  return RUN_ALL_TESTS();
}
