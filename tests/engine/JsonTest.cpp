/*
 * Checks how described records turn into JSON text and back. The records cover inheritance, shared
 * pointers, maps, an enum and free values, and registering a class lets `$type` name it. The round
 * trip writes a filled basket, reads the text and writes it again, while the error tests pass
 * broken texts through one helper that hands back the message.
 */
#include "engine/core/Describe.h"
#include "stage/Expect.h"

namespace {

// Good is 3 and not 2, so a number in a text must be taken as the value and not as a position in
// the list.
enum class Mood { Bad, Fair, Good = 3 };
BOOST_DESCRIBE_ENUM(Mood, Bad, Fair, Good)

struct Prize {
  virtual ~Prize() = default;
  int amount = 5;
  BOOST_DESCRIBE_CLASS(Prize, (), (amount), (), ())
};
struct GemPrize : Prize {
  std::string color = "blue";
  BOOST_DESCRIBE_CLASS(GemPrize, (Prize), (color), (), ())
};
struct Basket : Prize {
  std::vector<std::shared_ptr<Prize>> prizes;
  std::shared_ptr<Prize> best;
  OrderedMap<std::string, int> counts;
  std::map<int, std::string> byLevel;
  std::shared_ptr<std::vector<int>> scores;
  std::optional<std::string> note;
  Mood mood = Mood::Bad;
  Vector4 place;
  Color32 tint;
  DateTime date;
  TimeSpan length;
  Value free;
  bool hidden = false;
  // A member named here is written even at its default: `hidden` is false in the round trip and
  // still ends the text, while `amount` at 0 is left out.
  static constexpr std::string_view ALWAYS_WRITTEN[] = {"hidden"};
  BOOST_DESCRIBE_CLASS(Basket, (Prize),
                       (prizes, best, counts, byLevel, scores, note, mood, place, tint, date, length, free,
                        hidden),
                       (), ())
};

struct Price {
  int coins = 3;
  BOOST_DESCRIBE_CLASS(Price, (), (coins), (), ())
};
struct Offer {
  Price price;  // has the address of the offer
  BOOST_DESCRIBE_CLASS(Offer, (), (price), (), ())
};

// Only a JsonError becomes text; another kind of exception would leave this function and fail the
// calling test.
std::string ReadError(const std::string& text) {
  try {
    ReadJson<Basket>(text);
  } catch (const JsonError& error) {
    return error.what();
  }
  return "none";
}

}  // namespace

REGISTER_TYPE(Price)
REGISTER_TYPE(Offer)
REGISTER_TYPE(Prize)
REGISTER_TYPE(GemPrize)
REGISTER_TYPE(Basket)

TEST(Json, ComesBackAsItWas) {
  Basket basket;
  basket.amount = 0;
  basket.prizes = {std::make_shared<GemPrize>(), std::make_shared<Prize>(), nullptr};
  basket.best = basket.prizes[0];
  // This map keeps the order of insertion, so z is written before a. The next one is sorted by
  // number, so 2 comes before 10.
  basket.counts = {{"z", 0}, {"a", 2}};
  basket.byLevel = {{10, "ten"}, {2, ""}};
  basket.scores = std::make_shared<std::vector<int>>(2, 0);
  basket.mood = Mood::Good;
  basket.place = {1, 2, 3, 4.5f};
  basket.date = DateTime(2026, 2, 28, 13, 5, 9);
  // 30 hours are written as one day and 6 hours, 1.06:00:00.
  basket.length = TimeSpan::Hours(30);
  basket.free = ValueMap{{"n", 1}, {"f", 2.0}, {"list", ValueList{true, nullptr, "x"}}};

  const std::string text = WriteJson(basket);
  EXPECT_EQ(
      text,
      R"({"prizes":[{"$type":"GemPrize, Ringspell","amount":5,"color":"blue"},{"amount":5},null],)"
      R"("best":{"$type":"GemPrize, Ringspell","amount":5,"color":"blue"},"counts":{"z":0,"a":2},)"
      R"("byLevel":{"2":"","10":"ten"},"scores":[0,0],"mood":"Good","place":{"w":1.0,"x":2.0,"y":3.0,"z":4.5},)"
      R"("tint":{"r":255,"g":255,"b":255,"a":255},"date":"2026-02-28 13:05:09","length":"1.06:00:00",)"
      R"("free":{"n":1,"f":2.0,"list":[true,null,"x"]},"hidden":false})");
  const auto read = ReadJson<Basket>(text);
  EXPECT_EQ(read->amount, 5) << "0 is not written, and an absent member keeps the constructor's value";
  read->amount = 0;
  EXPECT_EQ(WriteJson(*read), text);
  EXPECT_NE(dynamic_cast<GemPrize*>(read->best.get()), nullptr);
}

TEST(Json, ReadsWhatPeopleWrite) {
  const auto basket = ReadJson<Basket>(R"({ // a comment
    "best": {"$type": "GemPrize", "color": "a	tab"}, "mood": 3, "unknown": [1], "note": null, "scores": null,
    "free": {"$type": "Prize", "amount": 7}, })");
  EXPECT_EQ(dynamic_cast<GemPrize&>(*basket->best).color, "a\ttab");
  EXPECT_EQ(basket->mood, Mood::Good);
  EXPECT_EQ(basket->scores, nullptr);
  const auto& held = std::get<AnyObject>(basket->free.GetData());
  EXPECT_EQ(static_cast<Prize*>(held.object.get())->amount, 7);
}

TEST(Json, ErrorsTellThePlaceAndTheReason) {
  // Two blanks, eight characters of the quoted name, a colon, a blank, the digit and the first
  // comma make 14, so the second comma is in column 15.
  EXPECT_EQ(ReadError("{\n  \"amount\": 1,,\n}"), "line 2, column 15: Missing a name for object member.");
  EXPECT_EQ(ReadError(R"({"prizes": [{}, {"amount": "many"}]})"),
            "prizes[1].amount: expected a whole number");
  EXPECT_EQ(ReadError(R"({"amount": 3000000000})"), "amount: 3000000000 is out of range");
  EXPECT_EQ(ReadError(R"({"best": {"$type": "Nothing, Ringspell"}})"), "best.$type: unknown class Nothing");
  EXPECT_EQ(ReadError(R"({"prizes": [{"$type": "Mood"}]})"), "prizes[0].$type: unknown class Mood");
  EXPECT_EQ(ReadError(R"({"mood": "Great"})"), "mood: unknown name \"Great\"");
  // The opening takes 8 characters and the brackets 100000, so the text ends just before column
  // 100009.
  EXPECT_EQ(ReadError("{\"free\":" + std::string(100000, '[')), "line 1, column 100009: Invalid value.");
  EXPECT_EQ(ReadError("{\"free\":" + std::string(5000, '[') + std::string(5000, ']') + "}").substr(0, 5),
            "free:");
}

TEST(Json, SkipsReferencesBackAndNumbersWithoutText) {
  auto basket = std::make_shared<Basket>();
  // The basket now owns itself. The writer has to leave this reference out or it would never end,
  // and the test's last line cuts it so that the basket can be freed.
  basket->best = basket;
  basket->free = INFINITY;
  ExpectError("infinite");
  const std::string text = WriteJson(*basket);
  EXPECT_EQ(text.find("best"), std::string::npos);
  EXPECT_NE(text.find("\"free\":0.0"), std::string::npos);
  basket->best = nullptr;
}

TEST(Value, ReadsWholeNumbersFromTextsExactly) {
  // This is 2^53 + 1, which a double cannot hold: a detour through one would give an even
  // neighbour.
  EXPECT_EQ(Value("9007199254740993").ToInt64(), 9007199254740993);
  EXPECT_EQ(Value("-2.5e1").ToInt64(), -25);
  EXPECT_EQ(Value("99999999999999999999").ToInt64(), INT64_MAX);
  EXPECT_EQ(Value("").ToInt64(), 0);
}

TEST(Json, WritesARecordThatIsTheFirstMemberOfAnother) {
  // Both records begin at the same address, so a search for references back that compared
  // addresses alone would drop the price.
  EXPECT_EQ(WriteJson(Offer()), R"({"price":{"coins":3}})");
}
