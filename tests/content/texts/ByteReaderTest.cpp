/*
 * Checks how text is split into CSV rows and lines, including quotes, line ends, empty input and a
 * quote that is never closed.
 */
#include "content/texts/ByteReader.h"
#include "stage/Expect.h"

using Rows = std::vector<ByteReader::Row>;

// Copies the rows, since the reader gives out a pointer, which is null at the end of the text.
static Rows ReadAll(std::string text) {
  Rows rows;
  ByteReader reader(std::move(text));
  while (const auto* row = reader.ReadCSV()) rows.push_back(*row);
  return rows;
}

TEST(ByteReader, SplitsRowsAndCells) {
  // A comma at the end adds no cell, and text before an opening quote is dropped. CR and LF each
  // count as a line end, so the pair becomes two inside quotes. A quote that is never closed ends
  // the reading, and its row is lost.
  const std::pair<std::string, Rows> cases[] = {
      {"", {}},
      {"a,b,c", {{"a", "b", "c"}}},
      {"a,b,", {{"a", "b"}}},
      {"a,,c", {{"a", "", "c"}}},
      {",a", {{"", "a"}}},
      {" a , b", {{" a ", " b"}}},
      {"a\r\n\r\n\t\x01\nb\r\n", {{"a"}, {"b"}}},
      {"ä,…", {{"ä", "…"}}},
      {"\xEF\xBB\xBFkey,value", {{"key", "value"}}},
      {R"(one\ntwo,x)", {{"one\ntwo", "x"}}},
      {R"("x,y",z)", {{"x,y", "z"}}},
      {R"(a,"say ""hi""")", {{"a", R"(say "hi")"}}},
      {R"("","")", {{"", ""}}},
      {R"(dropped"a",b)", {{"a", "b"}}},
      {R"("ab"c,d)", {{"ab", R"(ab"c)", "d"}}},
      {"\"one\n\t two\",x\nnext", {{"one\n\t two", "x"}, {"next"}}},
      {"\"one\r\ntwo\"", {{"one\n\ntwo"}}},
      {"\"one\"\"\n\"\"two\"", {{"one\"\n\"two"}}},
      {"a,\"\nb", {{"a"}, {"b"}}},
      {"\"\nb", {{}, {"b"}}},
      {"a\nb,\"never closed\nc\n", {{"a"}}},
  };
  for (const auto& [text, rows] : cases) EXPECT_EQ(ReadAll(text), rows) << text;
}

TEST(ByteReader, KeepsEmptyLinesWhenAskedTo) {
  ByteReader reader("a\r\nb");
  EXPECT_EQ(reader.ReadLine(false), "a");
  // The empty line between CR and LF.
  EXPECT_EQ(reader.ReadLine(false), "");
  EXPECT_EQ(reader.ReadLine(false), "b");
  EXPECT_FALSE(reader.canRead());
  EXPECT_EQ(reader.ReadLine(false), std::nullopt);
}

TEST(ByteReader, ReadsAQuoteThatIsNeverClosedOnlyOnce) {
  // Searching again for the closing quote from each of the two million line ends would take time
  // that grows with their square.
  EXPECT_EQ(ReadAll("\"x" + std::string(2'000'000, '\n')), Rows());
}
