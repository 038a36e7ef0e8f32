/*
 * Drives a crash reporter that writes to a temporary folder, then reads its records back by kind.
 * Each test has a folder of its own, so the expected counts start from nothing.
 */
#include "platform/LocalCrashReporter.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

TEST(LocalCrashReporter, AReportCarriesTheKeysAndTheLastLines) {
  const TempFolder folder;
  LocalCrashReporter reporter(folder.path);
  reporter.Start();
  reporter.SetKeyValue("sessionId", "old");
  reporter.SetKeyValue("sessionId", "new");
  reporter.SetUserIdentifier("A1");
  for (int i = 0; i < 100; ++i) reporter.AddLogLine(std::to_string(i));
  // Starting again must lose nothing gathered so far: the report below still has the keys, the
  // user and the log.
  reporter.Start();
  reporter.RecordException("Oops", "a reason", "a trace");

  const Value report = reporter.Records("exception").at(0);
  EXPECT_EQ(report["reason"].ToText(), "a reason");
  EXPECT_EQ(report["keys"]["sessionId"].ToText(), "new");
  EXPECT_EQ(report["user"]["identifier"].ToText(), "A1");
  EXPECT_EQ(report["log"].List()->size(), LocalCrashReporter::MAX_LOG_LINES);
  EXPECT_EQ(report["log"].List()->back().ToText(), "99");
}

TEST(LocalCrashReporter, RecordsLoginsOnceItIsStarted) {
  const TempFolder folder;
  LocalCrashReporter reporter(folder.path);
  // Comes before Start, so it leaves no record and the list below holds one login, not two.
  reporter.RecordLogin("Custom", true);
  reporter.Start();
  reporter.RecordLogin("Harbinda", false, "refused");

  const ValueList logins = reporter.Records("login");
  ASSERT_EQ(logins.size(), 1u);
  EXPECT_EQ(logins[0]["method"].ToText(), "Harbinda");
  EXPECT_EQ(logins[0]["success"], Value(false));
  EXPECT_EQ(logins[0]["error"].ToText(), "refused");
}

TEST(LocalCrashReporter, AForcedCrashIsReportedBeforeTheProcessEnds) {
  const TempFolder folder;
  LocalCrashReporter reporter(folder.path);
  reporter.Start();
  // EXPECT_DEATH runs the crash in a child process, so the record can reach this one only through
  // the folder.
  EXPECT_DEATH(reporter.Crash(), "");
  EXPECT_EQ(reporter.Records("crash").size(), 1u);
}
