/*
 * Checks how the language is chosen, how texts are looked up and filled in, how numbers, durations
 * and dates are written, and whether the game's real table is complete. Most tests build a Stage,
 * provide a table, a config or a stored language, and only then fetch the manager through Texts,
 * because these must be in place when it initializes. Tests that go through several languages
 * clear the World between rounds, so that the next call to Texts starts afresh with the language
 * just stored. Problems are read back from the log, which several tests also expect to be empty.
 */
#include <boost/describe/enum_to_string.hpp>
#include <climits>
#include <regex>
#include <set>

#include "content/Content.h"
#include "content/assets/AssetManager.h"
#include "content/assets/SpriteManager.h"
#include "content/texts/ByteReader.h"
#include "content/texts/Localization.h"
#include "content/texts/LocalizationManager.h"
#include "economy/Economy.h"
#include "economy/conditions/BasePrerequisite.h"
#include "engine/core/Clock.h"
#include "engine/core/Utf8.h"
#include "engine/system/LocalSettings.h"
#include "engine/text/Font.h"
#include "engine/text/Label.h"
#include "engine/text/Typeface.h"
#include "foundation/startup/StartUpLists.h"
#include "foundation/text/StringUtil.h"
#include "stage/Expect.h"

namespace {

constexpr const char* TABLE_FILE = "data/texts/DefaultStrings.csv";
constexpr const char* CONFIG_FILE = "data/config/LocalizationConfig.json";
// Hello_web has an English text only. It is the variant of Hello that a label shows on the
// WebGLPlayer platform.
constexpr const char* GREETINGS = R"(Key,English,German,Korean,Japanese
Hello,Hello,Hallo,안녕하세요,こんにちは
Hello_web,Hello web
)";

LocalizationManager& Texts(Stage& stage) {
  return Initialized<LocalizationManager>(stage);
}

}  // namespace

// --- the choice of the language

struct Choice {
  // An empty stored language means that nothing was chosen before. The name becomes part of the
  // test's name, so it has to be unique and made of letters and digits.
  std::string name, stored, device, config;
  // What the start shows for Hello, and what the settings hold after it. An empty storedAfterwards
  // demands that the start wrote no choice.
  std::string hello, storedAfterwards;
};

class LanguageAtStart : public testing::TestWithParam<Choice> {};

TEST_P(LanguageAtStart, IsTheStoredOneOrTheDevicesOrTheDefault) {
  const Choice& choice = GetParam();
  Stage stage({.language = choice.device});
  stage.Provide(TABLE_FILE, GREETINGS).Provide(CONFIG_FILE, choice.config);
  if (!choice.stored.empty()) LocalSettings::SetText("Language", choice.stored);

  EXPECT_EQ(Texts(stage).GetText("Hello"), choice.hello);
  EXPECT_EQ(LocalSettings::GetText("Language"), choice.storedAfterwards);
  // Only the case that stores Klingon may log this, and just once. English is then shown, but the
  // unknown choice stays in the settings.
  EXPECT_EQ(CountLogged("Language not found: Klingon"), choice.stored == "Klingon" ? 1 : 0);
}

// A language is stored once it is settled: German from the device, German from defaultLanguage, or
// English when detection is disabled. Thai is not in the table, and without a defaultLanguage the
// texts are English while nothing is stored.
INSTANTIATE_TEST_SUITE_P(
    , LanguageAtStart,
    testing::Values(Choice{"Device", "", "German", "{}", "Hallo", "German"},
                    Choice{"Stored", "German", "Korean", "{}", "Hallo", "German"},
                    Choice{"UnknownDevice", "", "Thai", "{}", "Hello", ""},
                    Choice{"Default", "", "Thai", R"({ "defaultLanguage": "German" })", "Hallo", "German"},
                    Choice{"NoDetection", "", "German", R"({ "disableAutoLanguageDetection": true })",
                           "Hello", "English"},
                    Choice{"UnknownStored", "Klingon", "German", "{}", "Hello", "Klingon"}),
    [](const auto& info) { return info.param.name; });

TEST(Localization, StartsWithoutItsDocumentAndItsTable) {
  Stage stage({.language = "German"});
  // An empty document leaves GetConfig at null. The manager must still become ready and take its
  // texts from the default table.
  stage.Provide(CONFIG_FILE, "");
  ExpectError("Localization CSV is not set.");
  auto& texts = LocalizationManager::instance();
  // The routine has to reach its end within this call, since readiness is checked next without
  // letting any time pass.
  texts.StartRoutine(texts.Initialize());

  EXPECT_TRUE(texts.IsReady());
  EXPECT_EQ(texts.GetConfig(), nullptr);
  EXPECT_EQ(texts.GetText("Cancel"), "Abbrechen") << "from the default table";
}

TEST(Localization, WithoutAnyTableShowsTheKeys) {
  Stage stage;
  stage.Provide(TABLE_FILE, "no table");
  ExpectError("No localization data present");
  // A key without a text is shown in angle brackets, so that a gap can be seen on the screen.
  EXPECT_EQ(Texts(stage).GetText("Hello"), "<Hello>");
}

TEST(Localization, KoreanAndJapaneseBringTheirFontsForOneStart) {
  Stage stage;
  stage.Provide(TABLE_FILE, GREETINGS);
  // German comes last on purpose: its list of fallbacks must be empty, which proves that the
  // Japanese font of the round before was taken out again. In the same way the Japanese round must
  // hold one font and not two.
  const std::pair<std::string, std::string> cases[] = {
      {"Korean", "안녕하세요"}, {"Japanese", "こんにちは"}, {"German", "Hallo"}};
  for (const auto& [language, hello] : cases) {
    World::Clear();
    LocalSettings::SetText("Language", language);
    EXPECT_EQ(Texts(stage).GetText("Hello"), hello);

    ASSERT_EQ(Fonts::Fallbacks().size(), language == "German" ? 0 : 1);
    for (const auto& font : Fonts::Fallbacks()) {
      EXPECT_EQ(font->name, language + " SDF");
      // Goes by code points, as each of these letters takes several bytes in UTF-8 and a single
      // byte would ask the font for the wrong letter.
      for (const char32_t letter : Utf8::ToCodePoints(hello)) EXPECT_TRUE(font->GetTypeface()->Has(letter));
    }
  }
}

TEST(Localization, NumbersAreWrittenAsTheLanguageWritesThem) {
  using Quorvane::StringUtil::FormatFloat, Quorvane::StringUtil::FormatInt;
  Stage stage;
  for (const auto& [language, whole, decimals] :
       {std::tuple("German", "3.000", "1.234,5"), std::tuple("English", "3,000", "1,234.5")}) {
    World::Clear();
    LocalSettings::SetText("Language", language);
    // Called for its effect alone: the start in the stored language sets the separators that the
    // free functions below use.
    Texts(stage);
    EXPECT_EQ(FormatInt(3000), whole);
    EXPECT_EQ(FormatFloat(1234.5), decimals);
  }
}

TEST(Localization, TheChoiceOfALanguageCanBeGated) {
  struct Never : BasePrerequisite {
    bool Check() const override { return false; }
  };
  Stage stage;
  auto& texts = Texts(stage);
  EXPECT_TRUE(texts.IsReady());
  // Added after the start, and IsReady turns false at once. It therefore asks the prerequisites at
  // each call and does not keep its first answer.
  texts.config->prereqs.push_back(std::make_shared<Never>());
  EXPECT_FALSE(texts.IsReady());
}

// --- texts

TEST(Localization, FillsPlaceholdersAndThenReferences) {
  Stage stage({.language = "German"});
  auto& texts = Texts(stage);
  // With this theme, ResourceName_Token is answered by the row ResourceName_Token_Winter.
  ThemeResource(stage, "Token", "Winter");
  // The rows hold the edge cases. Same has an empty German cell, which falls back to English, and
  // a surplus cell that is ignored. NoTexts has no cell beyond its key, and the last row has no
  // key at all.
  texts.LoadCSV(Table(R"(Key,English,German
Text,{{text}}
Count,{{n}} of {{n}} {{things}},{{n}} von {{n}} {{things}}
Word,word,Wort
Same,same,,ignored
Nested,a [[Word]]
ResourceName_Token_Winter,Snow[[Word]]
ResourceName_Loop,o[[ResourceName_Loop]]
ResourceDescription_Gem,Shiny
NoTexts
,NoKey
)"));

  // A placeholder that gets no value stays as it was written, here {{things}}.
  EXPECT_EQ(texts.GetText("Count", {{"n", "5"}}), "5 von 5 {{things}}");
  // Values are put in once and not searched again, so a value that looks like a placeholder
  // survives. An empty value does count as one: it removes {{things}} and leaves the space before
  // it.
  EXPECT_EQ(texts.GetText("Count", {{"n", "{{n}}"}, {"things", ""}}), "{{n}} von {{n}} ");
  EXPECT_EQ(texts.GetText("Same"), "same");
  EXPECT_EQ(texts.GetText("NoTexts"), "<NoTexts>");
  // The last argument asks for an empty string in place of the bracketed key.
  EXPECT_EQ(texts.GetText("NoTexts", {}, false, true), "");
  EXPECT_EQ(texts.GetItemName("Hat"), "<ItemName_Hat>");

  // Each text enters as the value of {{text}}, so a reference is resolved even when a value
  // brought it in. A missing ordinary key vanishes, as does a missing description, while a missing
  // resource name shows its key in brackets. An ordinary text is not searched again, so [[Nested]]
  // leaves its [[Word]] standing. Resource names are: Snow[[Word]] becomes SnowWort, and the name
  // that refers to itself stops after three rounds with "ooo".
  const std::pair<std::string, std::string> references[] = {
      {"[[Word]], [[Same]], [[Word]]", "Wort, same, Wort"},
      {"a[[Missing]]b[[]]", "ab"},
      {"[[Nested]] [[Word]]", "a [[Word]] Wort"},
      {"[Word] [[Word] [[Word]] [[Word", "[Word] [[Word] Wort [[Word"},
      {"[[ResourceName_Token]]", "SnowWort"},
      {"[[ResourceName_Missing]]", "<ResourceName_Missing>"},
      {"[[ResourceDescription_Gem]][[ResourceDescription_Missing]]", "Shiny"},
      {"[[ResourceName_Loop]]", "ooo"},
  };
  for (const auto& [text, shown] : references) EXPECT_EQ(texts.GetText("Text", {{"text", text}}), shown);
  // Neither a missing reference nor the endless name may write to the log.
  EXPECT_THAT(LoggedLines(), testing::IsEmpty());
}

TEST(Localization, WarnsOfQuestionsThatCannotBeAnswered) {
  Stage stage;
  const auto& early = LocalizationManager::instance();
  EXPECT_EQ(early.GetText("Accept"), "");
  EXPECT_FALSE(early.HasText("Accept"));
  // One warning comes from GetText and one from HasText: fetching the instance does not initialize
  // it.
  EXPECT_EQ(CountLogged("LocalizationManager is not initialized yet."), 2);

  World::Clear();
  EXPECT_EQ(Texts(stage).GetText(""), "");
  EXPECT_TRUE(HasLogged("Cannot get text; key is null or empty."));
}

TEST(Localization, APackReplacesTheTableUnlessItsOwnIsNone) {
  Stage stage({.language = "German"});
  auto& texts = Texts(stage);
  int updates = 0;
  // Counts the updates over both packs. The sum at the end is two, although only the second pack
  // brings a usable table.
  LocalizationManager::OnLocalizationUpdated.Add(texts, [&] { ++updates; });

  LoadPack("texts", {{"Localization.csv", "<html>Not found</html>"}});
  AssetManager::instance().UpdateAssets();
  EXPECT_EQ(texts.GetText("Cancel"), "Abbrechen");

  // Hello stands twice, and the later row wins with Servus. The pack takes the place of the whole
  // table and is not merged into it, so Cancel is gone afterwards.
  LoadPack("texts", {{"Localization.csv", "Key,French,German\nHello,a,b\nHello,Salut,Servus"}});
  AssetManager::instance().UpdateAssets();
  EXPECT_EQ(texts.GetText("Hello"), "Servus");
  EXPECT_FALSE(texts.HasText("Cancel"));
  EXPECT_THAT(texts.GetKnownLanguages(), testing::ElementsAre("French", "German"));
  EXPECT_TRUE(HasLogged("Localization key 'Hello' is already present"));
  EXPECT_EQ(updates, 2);
}

TEST(LocalizeText, GivesItsLabelTheTextOfItsKey) {
  // On WebGLPlayer the key with "_web" added is preferred. A key that already ends with it still
  // finds its text, and an empty key leaves the label as it was.
  const struct {
    std::string platform, key, text;
  } cases[] = {{"Android", "Hello", "Hello"},
               {"WebGLPlayer", "Hello", "Hello web"},
               {"WebGLPlayer", "Hello_web", "Hello web"},
               {"Android", "", "as it was"}};
  for (const auto& [platform, key, text] : cases) {
    // The platform is given when a Stage is built, hence a new one for each case.
    Stage stage({.platform = platform});
    Texts(stage.Provide(TABLE_FILE, GREETINGS));
    const SceneObject& sign = stage.Show(R"({ "components": { "Label": { "text": "as it was" },
                                              "LocalizeText": { "localizationKey": ")" +
                                         key + R"(" } } })");
    stage.Wait(0.1f);
    EXPECT_EQ(sign.GetComponent<Label>()->GetText(), text);
  }
  EXPECT_EQ(CountLogged("Cannot localize text; localizationKey is null or empty."), 1);
}

// --- times

TEST(Localization, FormatsDurations) {
  // ALL stands in for the number of units when every unit that is not zero should appear.
  constexpr int M = 60, H = 60 * M, D = 24 * H, ALL = INT_MIN;
  // Single bits, so that a case can combine them with "|".
  enum { NoDays = 1, Words = 2, RoundUp = 4 };
  // Units limits how many parts are shown, and a part that is zero uses up none: an hour and 59
  // seconds is "1h 59s". Rounding looks at the first part left out, and half counts as a whole:
  // with one unit 90 minutes become "2h", but 89 become "1h". A negative duration has one sign in
  // front. INT_MIN has no positive counterpart in an int, and its 2147483648 seconds are 24855
  // whole days.
  const struct {
    int seconds, units, how;
    std::string text;
  } cases[] = {
      {D + 2 * H + 3 * M + 4, 2, 0, "1d 2h"},
      {H + 59, 2, 0, "1h 59s"},
      {0, 2, 0, "0s"},
      {-90, 2, 0, "-1m 30s"},
      {25 * H, 2, NoDays, "25h"},
      {D + H + M + 1, ALL, 0, "1d 1h 1m 1s"},
      {INT_MIN, 1, 0, "-24855d"},
      {D, 1, Words, "1 day"},
      {2 * D + H + 2 * M + 1, ALL, Words, "2 days 1 hour 2 minutes 1 second"},
      {0, 1, Words, "0 seconds"},
      {H + 30 * M, 1, NoDays, "1h"},
      {H + 30 * M, 1, NoDays | RoundUp, "2h"},
      {H + 29 * M, 1, NoDays | RoundUp, "1h"},
      {H + 30 * M, 2, NoDays | RoundUp, "1h 30m"},
      {D + H + 30 * M, 2, RoundUp, "1d 2h"},
      {D + 12 * H, 1, RoundUp | Words, "2 days"},
      {D + 12 * H, 2, RoundUp, "1d 12h"},
      {M + 30, 1, RoundUp, "2m"},
      {M + 30, 2, RoundUp, "1m 30s"},
  };
  Stage stage;
  const auto& texts = Texts(stage);
  // FormatTime asks whether days and abbreviations are wanted, the opposite of NoDays and Words,
  // so these two bits are negated.
  for (const auto& [seconds, units, how, text] : cases)
    EXPECT_EQ(texts.FormatTime(seconds, units, !(how & NoDays), !(how & Words), how & RoundUp), text);

  // Five days are the border. One second less is 119 whole hours, rounded down, and from the
  // border on days are shown.
  EXPECT_EQ(texts.FormatTimeAbbrevated(5 * D - 1), "119h");
  EXPECT_EQ(texts.FormatTimeAbbrevated(5 * D), "5d");
}

TEST(Localization, FormatsDatesAsTheDeviceDoes) {
  Stage stage({.language = "German", .shortDate = "dd.MM.yyyy", .shortTime = "HH:mm"});
  // The device's clock runs one hour ahead of UTC.
  Clock::Drive(DateTime(2026, 1, 1), TimeSpan::Hours(1));
  const auto& texts = Texts(stage);
  EXPECT_EQ(texts.FormatDayAndTime(DateTime(2026, 3, 1, 7, 5)), "Sonntag 07:05");
  // The Unix time is in UTC and is moved by that hour, from 23:30 to 00:30, which also takes the
  // date to the next day. FormatDayAndTime above writes its time unmoved.
  EXPECT_EQ(texts.GetLocalizedDateTime(DateTime(2026, 3, 1, 23, 30).ToUnixTime()), "02.03.2026 00:30");
}

// --- the game's own table

static std::set<std::string> Matches(const std::string& text, const std::regex& pattern) {
  // Takes the first group of each match, which is the name without its brackets. As a set it
  // disregards order and repetition, which may differ from one language to another.
  return {std::sregex_token_iterator(text.begin(), text.end(), pattern, 1), {}};
}

TEST(LanguageTable, IsSoundInEveryLanguage) {
  Stage stage;
  const auto& texts = Texts(stage);
  auto& sprites = Initialized<SpriteManager>(stage);
  EXPECT_THAT(LoggedLines(), testing::IsEmpty()) << "no key stands twice";
  for (const std::string& language : texts.GetKnownLanguages()) {
    EXPECT_TRUE(texts.HasPrefixedText("Language_", language)) << language;
    EXPECT_TRUE(sprites.HasPrefixedSprite("LanguageIcon_", language)) << language;
  }

  // The placeholder "plural" is the English "s", which other languages do without.
  const std::regex placeholder(R"(\{\{(?!plural)(.*?)\}\})"), reference(R"(\[\[(\w+)\]\])");
  // A cell that is nothing but one placeholder or one reference has no words to translate, so its
  // row may end before the last language.
  const std::regex withoutWords(R"(\{\{\w+\}\}|\[\[\w+\]\])");
  ByteReader reader(*TextAsset::Load("DefaultStrings"));
  // Reads the header first, so the loop below begins with the first row of texts. The count
  // includes the column of the keys.
  const size_t columns = reader.ReadCSV()->size();
  while (const auto* row = reader.ReadCSV()) {
    SCOPED_TRACE(row->at(0));
    EXPECT_LE(row->size(), columns) << "a text with a comma needs quotes";
    EXPECT_TRUE(row->size() >= columns || std::regex_match(row->back(), withoutWords)) << "not translated";
    // Cell 0 is the key, and cell 1 is the English text against which every language's
    // placeholders are measured.
    for (size_t i = 1; i < row->size(); ++i) {
      EXPECT_EQ(Matches(row->at(i), placeholder), Matches(row->at(1), placeholder));
      for (const std::string& key : Matches(row->at(i), reference)) EXPECT_TRUE(texts.HasText(key)) << key;
    }
  }
}

TEST(LanguageTable, HasAMessageForEveryStepOfStartUpAndRestart) {
  Stage stage;
  const auto& texts = Texts(stage);
  for (const auto& batch : {StartUpLists::BeforeInterface(), StartUpLists::BeforeLogin(),
                            StartUpLists::SessionAndFeatures(), StartUpLists::SoftRestart(true)})
    for (const auto& step : batch) {
      // An enumerator without a name would give an empty string, and the key would then begin with
      // the underscore.
      const std::string key = boost::describe::enum_to_string(step.methodName, "") + ('_' + step.managerType);
      // The ellipsis also catches a missing text, since no key ends with one.
      EXPECT_THAT(texts.GetPrefixedText("LoadingMessage_", key), testing::EndsWith("…")) << key;
    }
}
