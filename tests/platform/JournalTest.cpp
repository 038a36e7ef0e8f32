/*
 * Runs Journal on real files in temporary folders, checking that old records make way for new
 * ones, that a torn line harms no other record, and that failing writes are logged once.
 */
#include <filesystem>
#include <fstream>

#include "platform/Journal.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

TEST(Journal, KeepsTheNewestRecordsWithinItsLimit) {
  const TempFolder folder;
  Journal journal(folder.path + "/journal", 1000);
  for (int i = 0; i < 500; ++i) journal.Add("count", {{"number", i}});

  uintmax_t bytes = 0;
  for (const auto& file : std::filesystem::directory_iterator(folder.path)) bytes += file.file_size();
  EXPECT_LT(bytes, 2200u);

  const ValueList records = journal.Read();
  ASSERT_GT(records.size(), 15u);
  // The survivors must be the newest, without a gap: if 20 are left, they read 480 to 499.
  int expected = 500 - int(records.size());
  for (const Value& record : records) EXPECT_EQ(record["number"].ToInt(), expected++);
}

TEST(Journal, ALineThatWasCutShortCostsOnlyItself) {
  const TempFolder folder;
  const std::string path = folder.path + "/journal";
  Journal(path).Add("note", {{"text", "two\nlines"}});
  // Half a record without a newline at its end, as an interrupted write leaves it. The record
  // added next must not be swallowed by it.
  std::ofstream(path, std::ios::app) << "\n{\"kind\":\"note\",\"te";
  Journal(path).Add("note", {{"text", "after"}});
  Journal(path).Add("other", {});

  const ValueList notes = Journal(path).Read("note");
  ASSERT_EQ(notes.size(), 2u);
  EXPECT_EQ(notes[0]["text"].ToText(), "two\nlines");
  EXPECT_EQ(notes[1]["text"].ToText(), "after");
}

TEST(Journal, WarnsOnceWhenTheDiskRefuses) {
  const TempFolder folder;
  Journal journal(folder.path + "/missing/journal");
  journal.Add("note", {});
  journal.Add("note", {});
  EXPECT_EQ(CountLogged("Cannot write"), 1);
}
