/*
 * Follows text on its way from bytes to pixels: Utf8 decodes it and changes its case, ReadMarkup
 * cuts it into spans, TextLayout breaks it into lines, and Font and Typeface find, shape and draw
 * the glyphs. Spans and Lines write a result as one string, so that a table of cases can be
 * compared at a glance. The tests of font files add a font of their own through Assets and take
 * its folder away again.
 */
#include <sys/stat.h>

#include "engine/core/Utf8.h"
#include "engine/drawing/Sprite.h"
#include "engine/text/Font.h"
#include "engine/text/Markup.h"
#include "engine/text/TextLayout.h"
#include "engine/text/Typeface.h"
#include "stage/Expect.h"
#include "stage/TempFolder.h"

// --- characters

TEST(Fonts, ChangeTheCaseOfEveryAlphabetOfTheGame) {
  const struct {
    std::string lower, upper;
  } cases[] = {{"play", "PLAY"},
               {"äöüñçåø", "ÄÖÜÑÇÅØ"},
               {"łódź ąęśżń", "ŁÓDŹ ĄĘŚŻŃ"},
               {"příšerně", "PŘÍŠERNĚ"},
               {"őű", "ŐŰ"},
               {"șțâ", "ȘȚÂ"},
               {"ğış", "ĞIŞ"},
               {"слово ёжик", "СЛОВО ЁЖИК"},
               {"їжак ґанок", "ЇЖАК ҐАНОК"},
               {"λέξη", "ΛΈΞΗ"},
               {"단어 単語", "단어 単語"},
               {"12 + 3!", "12 + 3!"}};
  for (const auto& [lower, upper] : cases) {
    EXPECT_EQ(Utf8::ToUpper(lower), upper);
    // The dotless ı and the i share the capital I, so the way back from "ĞIŞ" is not unique.
    if (lower != "ğış") EXPECT_EQ(Utf8::ToLower(upper), lower);
  }
  // The ß becomes two letters, so a text may grow: six characters give seven.
  EXPECT_EQ(Utf8::ToUpper("Straße"), "STRASSE");
  EXPECT_EQ(Utf8::ToLower("Straße"), "straße");
}

TEST(Fonts, ReplaceMalformedBytes) {
  // A sequence that began well and was cut off gives one replacement, as e3 81 does. Bytes that
  // could not follow their first byte are replaced one by one: 80 may not follow e0, so e0 80 af
  // gives three. Some literals are split before an "a", which would otherwise be read as a further
  // hexadecimal digit.
  const std::pair<std::string, std::u32string> cases[] = {
      {"a\x80z", U"a\xfffdz"},  // a following byte alone
      {"a\xc3", U"a\xfffd"},    // cut off
      {"\xe3\x81"
       "a",
       U"\xfffd"
       U"a"},                         // cut off within a text
      {"\xc0\xaf", U"\xfffd\xfffd"},  // overlong
      {"\xe0\x80\xaf", U"\xfffd\xfffd\xfffd"},
      {"\xed\xa0\x80", U"\xfffd\xfffd\xfffd"},            // half of a pair
      {"\xf4\x90\x80\x80", U"\xfffd\xfffd\xfffd\xfffd"},  // beyond the last character
      {"\xff\xfe", U"\xfffd\xfffd"},
      {"\xf0\x9f\x98\x80", U"😀"}};
  for (const auto& [bytes, characters] : cases) EXPECT_EQ(Utf8::ToCodePoints(bytes), characters) << bytes;

  const std::string text = "a ß € 語 😀";
  EXPECT_EQ(Utf8::FromCodePoints(Utf8::ToCodePoints(text)), text);
  // Half of a surrogate pair and a number beyond 10ffff are no characters, so each is written as
  // U+FFFD, whose bytes are ef bf bd.
  EXPECT_EQ(Utf8::FromCodePoints(std::u32string{0xd800, 0x110000}), "\xef\xbf\xbd\xef\xbf\xbd");
}

// --- markup

/// Spans as "text:size,colour,bold", separated by blanks.
static std::string Spans(std::string_view text) {
  std::string result;
  // Relative sizes refer to this 40, so <size=50%> gives 20. A span of size 40 shows no size in
  // the result.
  for (const TextSpan& span : ReadMarkup(text, 40)) {
    if (!result.empty()) result += ' ';
    result += span.sprite ? "[" + span.sprite->name + "]" : span.text;
    if (span.size != 40) result += ':' + std::to_string(int(span.size));
    if (span.color) result += *span.color == Color{1, 0, 0, 1} ? ":red" : ":colour";
    if (span.bold) result += ":bold";
  }
  return result;
}

TEST(Markup, SplitsATextAtItsTags) {
  // A closing tag brings back what was in force before its opening tag, and different kinds of
  // tags may overlap: </b> may come before the </size> that was opened after it. A tag left open
  // holds to the end. A closing tag without a valid opening one stays in the text, as the </color>
  // after "nonsense" does.
  const std::pair<std::string, std::string> cases[] = {
      {"", ""},
      {"Play", "Play"},
      {"<color=red>1</color>2", "1:red 2"},
      {"<color=#ff0000>1<color=blue>2</color>3</color>4", "1:red 2:colour 3:red 4"},
      {"<color=#ff000080>1", "1:colour"},
      {"<size=52>1</size><size=50%>2", "1:52 2:20"},
      {"<b>1<size=52>2</b>3</size>4", "1:bold 2:52:bold 3:52 4"},
      {"5<sprite=GemBlue>6", "5 [GemBlue] 6"},
      // what is no tag stands as it is
      {"1<2>3", "1<2>3"},
      {"<", "<"},
      {"<<b>1", "< 1:bold"},
      {"<color=nonsense>1</color>", "<color=nonsense>1</color>"},
      {"<size=-1>1</size><size=nan>", "<size=-1>1</size><size=nan>"},
      {"<b", "<b"},
      {"</b><i>1</i><sprite=>", "</b><i>1</i><sprite=>"}};
  for (const auto& [text, spans] : cases) EXPECT_EQ(Spans(text), spans) << text;
}

// --- lines

static std::string Lines(const std::string& text, float width) {
  // Without markup, the glyphs' character numbers count in the plain text.
  TextLayout::Style style{.font = Font::Load("Quicksand Bold"), .size = 40, .markup = false};
  const TextLayout layout(text, style);
  // A glyph names its character by its place among the code points, not the bytes, so the text is
  // decoded here as well.
  const std::u32string characters = Utf8::ToCodePoints(text);
  std::string result;
  for (const auto& line : layout.Break(width).lines) {
    if (!result.empty()) result += '|';
    for (size_t i = line.first; i < line.end; ++i)
      result += Utf8::FromCodePoints({&characters[layout.Glyphs()[i].character], 1});
  }
  return result;
}

TEST(TextLayout, BreaksLinesWhereTheLanguageDoes) {
  // A width of 0 sets no limit. Blanks stay at the end of the line they close, a newline at the
  // very end opens one more empty line, and the no-break space in "10 000" keeps the number
  // together.
  const struct {
    std::string text, lines;
    float width;
  } cases[] = {
      {"one two three", "one two |three", 180},
      {"one two three", "one two three", 0},
      {"one two three four", "one two |three four", 260},  // no word ends a text alone
      {"one two three four\nfive", "one two |three four|five", 260},
      {"one two three extraordinary", "one two three |extraordinary", 300},
      {"one  two", "one  |two", 100},
      {"one\ntwo\n\nthree\n", "one|two||three|", 0},
      {"extraordinary", "extraor|dinary", 145},  // wider than the line: cut
      {"an extraordinary", "an |extraor|dinary", 145},
      {"10\xc2\xa0"
       "000 coins",
       "10\xc2\xa0"
       "000 |coins",
       130},
      {"日本語の文字", "日本語|の文字", 130},
      {"日本語。文字", "日本|語。文|字", 130},  // no line begins with a full stop
      {"단어를 찾아요", "단어를 |찾아요", 160},
  };
  for (const auto& [text, lines, width] : cases) EXPECT_EQ(Lines(text, width), lines);
}

TEST(TextLayout, FitsIntoTheWidthThatItAskedFor) {
  for (const char* text : {"Level 128", "AVATAR To We, 12 / 18", "日本語の文字", "Ärger, ça va?"})
    for (const float size : {12.f, 36.f, 52.7f}) {
      // The first Break measures the text without a limit, and the second gets just that width.
      // Rounding must not push the last glyph onto a second line, or a box made to fit its text
      // would wrap it.
      const TextLayout layout(text,
                              {.font = Font::Load("Quicksand Medium"), .size = size, .letterSpacing = 1.3f});
      EXPECT_EQ(layout.Break(layout.Break(0).size.x).lines.size(), 1u) << text;
    }
}

// --- font files

TEST(Fonts, AreFoundByTheNamesThatTheGameUses) {
  for (const char* name : {"Quicksand Bold", "Quicksand Medium", "Fonts & Materials/Korean SDF",
                           "Fonts & Materials/Japanese SDF"}) {
    const auto font = Font::Load(name);
    ASSERT_TRUE(font) << name;
    EXPECT_TRUE(font->GetTypeface()) << name;
  }
}

TEST(Fonts, AMissingFileIsReportedOnceAndTheTextStillShown) {
  TempFolder folder;
  // The font's own file does not exist, so the glyphs have to come from the fallback.
  folder.Write("data/fonts/Lost.json", R"({ "file": "/nowhere/Lost.ttf", "fallbacks": ["Quicksand Bold"] })");
  Assets::AddFolder(folder.path);
  ExpectError("/nowhere/Lost.ttf");
  const auto font = Font::Load("Lost");
  // Three layouts use the same broken font, yet the log may name the file once.
  for (int i = 0; i < 3; ++i) EXPECT_GT(TextLayout("Play", {.font = font}).Break(0).size.x, 50);
  EXPECT_EQ(CountLogged("/nowhere/Lost.ttf"), 1);
  // Assets is shared with the other tests, which must not find this folder.
  Assets::RemoveFolder(folder.path);
}

TEST(Typeface, OpensOnlyFilesThatEnd) {
  const TempFolder folder;
  const std::string pipe = folder.path + "/pipe";
  // A pipe without a writer would block whoever opens it, and /dev/zero would never stop giving
  // bytes, so both have to be refused before they are read.
  ASSERT_EQ(mkfifo(pipe.c_str(), 0600), 0);
  ExpectError("is missing");
  for (const std::string& file : {pipe, std::string("/dev/zero")})
    EXPECT_FALSE(Typeface::Open(file, "")) << file;
}

TEST(Typeface, DrawsOutlinesWithoutGaps) {
  const Typeface& typeface = *Font::Load("Quicksand Bold")->GetTypeface();
  for (const char32_t letter : {U'o', U'e', U'8'}) {
    const uint32_t glyph = typeface.Shape({&letter, 1}, 0, 1).at(0).id;
    const Typeface::Picture face = typeface.Draw(glyph, 50, 0, 0), outlined = typeface.Draw(glyph, 50, 10, 0);
    // An outline of 10 adds its width on both sides, 20 in all, but to the top just once. The
    // tolerance leaves room for rounding to whole pixels.
    EXPECT_NEAR(outlined.width, face.width + 20, 3);
    EXPECT_NEAR(outlined.top, face.top + 10, 2);

    // Half as wide as the hole in an "o" is, so that it closes it: every row is covered from end to end.
    for (int y = 3; y < outlined.height - 3; ++y) {
      // The coverage holds one byte for each pixel, row after row, so row y begins at y * width.
      const std::string row(outlined.coverage.begin() + y * outlined.width,
                            outlined.coverage.begin() + (y + 1) * outlined.width);
      // Between the first and the last fully covered pixel no weaker one may stand, as it would be
      // a gap between the letter and its outline. The three rows at the top and bottom are left
      // out, where the rounded edge is covered in part.
      const size_t first = row.find('\xff'), last = row.rfind('\xff');
      EXPECT_EQ(row.substr(first, last - first + 1).find_first_not_of('\xff'), row.npos) << char(letter) << y;
    }
  }
}
