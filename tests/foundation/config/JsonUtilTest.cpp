/*
 * Tests turning objects into JSON and back: type tags for polymorphic members, enums by name,
 * defaults, plain maps, single members and the packed layout. The described classes below form a
 * small chest of prizes, in which the prizes are held through an interface and so depend on their
 * "$type" tag. Reading gives null on failure, so the tests check both the result and the lines
 * logged with it.
 */
#include "foundation/config/JsonUtil.h"
#include "foundation/performance/QualitySettingsHelper.h"
#include "stage/Expect.h"

using testing::ElementsAre;

namespace {

// Abstract, so a prize in a document cannot be made without a tag that names a concrete class.
struct IPrize {
  virtual ~IPrize() = default;
  virtual int Worth() const = 0;
  BOOST_DESCRIBE_CLASS(IPrize, (), (), (), ())
};

struct CoinPrize : IPrize {
  int amount = 0;
  std::string note;
  int Worth() const override { return amount; }
  BOOST_DESCRIBE_CLASS(CoinPrize, (IPrize), (amount, note), (), ())
};

struct Chest {
  // Not zero on purpose of telling apart a member left at its default from one set to 0.
  int keys = 5;
  DeviceQuality quality = DeviceQuality::Fastest;
  Vector4 glow;
  std::vector<std::shared_ptr<IPrize>> prizes;
  BOOST_DESCRIBE_CLASS(Chest, (), (keys, quality, glow, prizes), (), ())
};

}  // namespace

REGISTER_TYPE(IPrize)
REGISTER_TYPE(CoinPrize)
REGISTER_TYPE(Chest)

using namespace JsonUtil;

TEST(JsonUtil, WritesFullTagsAndNamesWhateverFormItRead) {
  // Both spellings of the tag and both of the enum, by name and by number, must lead to the same
  // output. The null leaves keys at 5, and members absent from glow are 0.
  for (const std::string tag : {"CoinPrize", "CoinPrize, Ringspell"})
    for (const std::string quality : {"\"Good\"", "3"}) {
      const auto chest =
          DeserializeObject<Chest>(R"({"keys": null, "glow": {"x": 1, "w": 4}, "quality": )" + quality +
                                   R"(, "prizes": [{"$type": ")" + tag + R"(", "amount": 7}]})");
      EXPECT_EQ(SerializeObject(chest),
                R"({"keys":5,"quality":"Good","glow":{"w":4.0,"x":1.0,"y":0.0,"z":0.0},)"
                R"("prizes":[{"$type":"CoinPrize, Ringspell","amount":7,"note":""}]})");
    }
}

TEST(JsonUtil, AZeroComesBackAsTheConstructorsValue) {
  // A 0 does not survive the round trip: keys is back at the constructor's 5. A member whose
  // default is not zero cannot store a zero this way.
  EXPECT_EQ(DeserializeObject<Chest>(SerializeObject(Chest{.keys = 0}))->keys, 5);
}

TEST(JsonUtil, NothingGivesNoneSilently) {
  // Neither an empty text nor a JSON null counts as an error; a missing type, further below, earns
  // a warning.
  EXPECT_FALSE(DeserializeObject<Chest>(""));
  EXPECT_FALSE(DeserializeObject<Chest>("null"));
  EXPECT_FALSE(DeserializeObject<ValueMap>("null"));
  EXPECT_THAT(LoggedLines(), testing::IsEmpty());

  EXPECT_FALSE(DeserializeObject(nullptr, "{}"));
  EXPECT_THAT(LoggedLines(), ElementsAre("warning: Cannot deserialize; type is null."));
}

TEST(JsonUtil, WhatIsUnreadableGivesNoneAndOneError) {
  ExpectError("Failed to deserialize Chest! ");
  // In order: cut off, a list for an object, text for a number, a tag of an unrelated class, a tag
  // nobody registered, and a prize with no tag, for which the interface cannot be created.
  for (const char* text : {R"({"keys": 3)", "[]", R"({"keys": "many"})", R"({"$type": "CoinPrize"})",
                           R"({"prizes": [{"$type": "Unheard"}]})", R"({"prizes": [{}]})"}) {
    // Clears the log so that the count below belongs to this text alone.
    ForgetLogged();
    EXPECT_FALSE(DeserializeObject<Chest>(text)) << text;
    EXPECT_EQ(LoggedLines().size(), 1u) << text;
  }
}

TEST(JsonUtil, ReadsAndWritesPlainMaps) {
  using Versions = OrderedMap<std::string, OrderedMap<std::string, std::string>>;
  // WebGLPlayer stands before Android and must stay there, so the map keeps the order of the
  // document instead of sorting. "1.10" must remain text; as a number it would turn into 1.1.
  const std::string text = R"({"WebGLPlayer":{},"Android":{"version":"1.10"}})";
  const auto versions = DeserializeObject<Versions>(text);
  EXPECT_EQ((*versions)["Android"]["version"], "1.10");
  EXPECT_EQ(SerializeObject(versions), text);

  ExpectError("Failed to deserialize ");
  EXPECT_FALSE(DeserializeObject<Versions>(R"({"Android": 3})"));
}

TEST(JsonUtil, AMemberIsReadWholeOrNotAtAll) {
  const Type& type = TypeOf<Chest>();
  const Member& prizes = *type.FindMember("prizes");
  Chest chest{.keys = 0};
  // Written on its own, a member shows its 0.
  EXPECT_EQ(SerializeMember(&chest, *type.FindMember("keys")), "0");
  EXPECT_TRUE(DeserializeMember(&chest, type, prizes, R"([{"$type": "CoinPrize"}, null])"));

  ExpectError("Failed to deserialize Chest.prizes! ");
  // The first element is fine and the second is not. The list read before has to stay, not one
  // that is half replaced.
  EXPECT_FALSE(DeserializeMember(&chest, type, prizes, "[null, 3]"));
  EXPECT_EQ(chest.prizes.size(), 2u);
}

TEST(JsonUtil, PacksAsDocumentsAreWrittenByHand) {
  auto prize = std::make_shared<CoinPrize>();
  prize->amount = 7;
  const std::string packed = SerializeAndPackObject(Chest{.prizes = {prize}});
  // quality and glow, still at their initial values, are left out, while the empty note is
  // written. The tag goes without the module's name, and each prize stays on one line.
  EXPECT_EQ(packed,
            "{\n\t\"keys\": 5,\n\t\"prizes\": [\n"
            "\t\t{ \"$type\": \"CoinPrize\", \"amount\": 7, \"note\": \"\" }\n\t]\n}");
  EXPECT_EQ(DeserializeObject<Chest>(packed)->prizes.size(), 1u);
}

TEST(JsonUtil, TwoBlanksInATextArePackedAsATabThatCanBeRead) {
  const std::string packed = SerializeAndPackObject(std::vector<std::string>{"a  b"});
  // Packing turns pairs of blanks into tabs even inside a text. JSON forbids a raw tab there, so
  // it has to be escaped for the result to be readable.
  EXPECT_THAT(*DeserializeObject<std::vector<std::string>>(packed), ElementsAre("a\tb"));
}

TEST(JsonUtil, OnlyBareClassNamesGetTheModule) {
  // The blanks around the second colon are kept; nothing but the name in the tag changes.
  EXPECT_EQ(InjectAssemblySuffixes(R"([{"$type":"A_1"}, {"$type" : "B"}])"),
            R"([{"$type":"A_1, Ringspell"}, {"$type" : "B, Ringspell"}])");
  // Left alone are a name that already has a module, one with a dot, an empty one, a "$type" that
  // is not a key, a text that breaks off and an empty text.
  for (const char* text : {R"({"$type": "A, Ringspell"})", R"({"$type": "Tools.A"})", R"({"$type": ""})",
                           R"(["$type", "A"])", R"({"$type": "A)", ""})
    EXPECT_EQ(InjectAssemblySuffixes(text), text);
}
