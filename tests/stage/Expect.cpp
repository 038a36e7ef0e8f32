/*
 * Makes each test answer for what it logs. The log hands its lines to a listener that records them
 * and fails the running test on an error, assertion or exception that was not announced, while a
 * test listener resets the records, the data folder and the random seed around each test. Both
 * share the list of lines and the map of announced texts, so WatchTheLog has to be called before
 * the tests run.
 */
#include "stage/Expect.h"

#include <map>
#include <optional>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/scene/World.h"
#include "engine/system/Files.h"
#include "stage/Setting.h"
#include "stage/TempFolder.h"

namespace {

std::vector<std::string> g_lines;
std::map<std::string, int> g_expected;  // with how often each was seen

void Hear(const LogLine& line) {
  // Indexed by the line's type, so the order must be that of LogType.
  static constexpr const char* PREFIX[] = {"error: ", "assert: ", "warning: ", "", "exception: "};
  g_lines.push_back(PREFIX[int(line.type)] + line.message);
  if (line.type == LogType::Warning || line.type == LogType::Log) return;
  // The first match in the map's alphabetical order takes the line. With "Consume" and
  // "ConsumeFailure" both announced, a line containing the longer text counts for "Consume" alone,
  // and the other is reported as not seen.
  for (auto& [text, seen] : g_expected)
    if (line.message.find(text) != std::string::npos) {
      ++seen;
      return;
    }
  ADD_FAILURE() << "unexpected " << g_lines.back() << "\n" << line.stackTrace;
}

class LogWatch : public testing::EmptyTestEventListener {
  std::optional<TempFolder> m_data;  // every test is a first start

  void OnTestStart(const testing::TestInfo&) override {
    g_lines.clear();
    g_expected.clear();
    Files::SetDataFolder(m_data.emplace().path);
    Random::Seed(Setting("RINGSPELL_SEED", 1));
  }
  void OnTestEnd(const testing::TestInfo&) override {
    // The world is cleared while the data folder and the announced texts still exist, so that
    // objects can use the folder as they go and errors they log are still matched.
    World::Clear();
    m_data.reset();
    for (const auto& [text, seen] : g_expected)
      if (!seen) ADD_FAILURE() << "expected an error with \"" << text << '"';
    g_expected.clear();
  }
};

}  // namespace

void ExpectError(std::string text) {
  // Enters the text with a count of 0, which fails the test at its end unless a line raises it.
  g_expected[std::move(text)];
}
void AllowError(std::string text) {
  // Starts the count at 1, so the check at the end is content even if no such line comes.
  ++g_expected[std::move(text)];
}
std::vector<std::string> LoggedLines() {
  return g_lines;
}
std::vector<std::string> LoggedWarnings() {
  auto lines = LoggedLines();
  std::erase_if(lines, [](const std::string& line) {
    return !line.starts_with("warning: ") || line.ends_with("Remote logging will be disabled.") ||
           line.starts_with("warning: Remaining toasts");  // which only says that one has had to wait
  });
  return lines;
}
bool HasLogged(const std::string& text) {
  return CountLogged(text) > 0;
}
// Counts lines, not occurrences, and searches them with their prefix, so "error: " can be part of
// the text.
int CountLogged(const std::string& text) {
  return int(
      std::count_if(g_lines.begin(), g_lines.end(), [&](const auto& l) { return l.find(text) != l.npos; }));
}
// Drops the recorded lines but not the announced texts, whose counts go on.
void ForgetLogged() {
  g_lines.clear();
}

void PrintDescribed(const void* object, const std::type_info& cpp, std::ostream& out) {
  const Type* type = Type::Find(cpp);
  out << ClassName(cpp) << ' ' << (type ? WriteJson(object, *type, /*indented=*/false) : "(not registered)");
}

void WatchTheLog() {
  Log::Lines().Add(Hear);
  // The test framework takes ownership of the listener and deletes it.
  testing::UnitTest::GetInstance()->listeners().Append(new LogWatch);
}
