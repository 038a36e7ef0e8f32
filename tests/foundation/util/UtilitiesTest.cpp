/*
 * Tests the small helpers that work on numbers, enums, described classes, tuples and sorting.
 * Medal and Bargain are made for these tests: Medal for the order of enum names, Bargain for
 * whatever reaches members through their description. Many tests read the log as well, and where
 * they compare LoggedLines with a full list, a warning too many fails them just as a missing one
 * does.
 */
#include <numeric>
#include <unordered_set>

#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "foundation/interpolation/LinearInterpolation.h"
#include "foundation/managers/BaseModel.h"
#include "foundation/util/ComparisonUtil.h"
#include "foundation/util/EnumUtil.h"
#include "foundation/util/ReflectionUtil.h"
#include "foundation/util/StableSort.h"
#include "foundation/util/Tuple.h"
#include "foundation/util/TypeUtil.h"
#include "foundation/util/ValidatableUtil.h"
#include "stage/Expect.h"

using ComparisonUtil::Compare;
using testing::ElementsAre;

namespace {

// Declared out of the order of its values on purpose: GetNames has to give None, Silver, Gold.
enum class Medal { Gold = 2, None = 0, Silver = 1 };
BOOST_DESCRIBE_ENUM(Medal, Gold, None, Silver)

struct Bargain : BaseModel {
  int price = 0;
  std::string title;
  // Tells a 0 that was written from nothing written at all, which price cannot.
  std::optional<int> limit;
  // Has colours even when a document says nothing of it, and is not expected among the unset
  // members below.
  Color32 ribbon{1, 2, 3, 0};
  std::vector<std::shared_ptr<Bargain>> extras;
  BOOST_DESCRIBE_CLASS(Bargain, (BaseModel), (price, title, limit, ribbon, extras), (), ())
};

}  // namespace

// Lets a Bargain be written and read by its class. Forgotten, further down, goes without this and
// is an error.
REGISTER_TYPE(Bargain)

TEST(ComparisonUtil, KnowsSixCodesExactly) {
  // The three answers are for a first number below, equal to and above the second. Codes are
  // matched by case, so "GE" is unknown and holds for nothing.
  const struct {
    const char* code;
    bool below, equal, above;
  } cases[] = {{"eq", false, true, false},  {"ne", true, false, true},  {"gt", false, false, true},
               {"ge", false, true, true},   {"lt", true, false, false}, {"le", true, true, false},
               {"GE", false, false, false}, {"", false, false, false}};
  for (const auto& [code, below, equal, above] : cases) {
    EXPECT_EQ(Compare(4, 5, code), below) << code;
    EXPECT_EQ(Compare(5, 5, code), equal) << code;
    EXPECT_EQ(Compare(5.5f, 5.f, code), above) << code;
    // NaN differs from every number and is neither below nor above it, so only "ne" holds. The
    // std::string makes this compare letters and not addresses.
    EXPECT_EQ(Compare(NAN, 5.f, code), code == std::string("ne")) << code;
  }
  EXPECT_TRUE(HasLogged("warning: Unsupported comparison type GE"));
  EXPECT_TRUE(HasLogged("warning: Comparison type is null or empty."));
}

TEST(ValidatableUtil, GivesTheNearestNumberThatPassesOrFails) {
  using namespace ValidatableUtil;
  // Both numbers are for a limit of 10. With "gt" the 10 itself is the nearest that fails and 11
  // the nearest that passes; with "ge" it is 9 and 10.
  const struct {
    const char* code;
    int valid, invalid;
  } cases[] = {{"eq", 10, 9},
               {"ge", 10, 9},
               {"le", 10, 11},
               {"gt", 11, 10},
               {"lt", 9, 10},
               {"ne", 9, 10},
               {"GE", UNDEFINED_INT, UNDEFINED_INT},
               {"", UNDEFINED_INT, UNDEFINED_INT}};
  for (const auto& [code, valid, invalid] : cases) {
    EXPECT_EQ(GetValidValue(10, code), valid) << code;
    EXPECT_EQ(GetInvalidValue(10, code), invalid) << code;
  }
  // No int lies above INT_MAX; the answer is the undefined number and not an overflow. It logs
  // nothing, as the list below has no line for it.
  EXPECT_EQ(GetValidValue(INT_MAX, "gt"), UNDEFINED_INT);
  EXPECT_THAT(LoggedLines(),
              ElementsAre("warning: Cannot get valid value; unsupported comparison type GE",
                          "warning: Cannot get invalid value; unsupported comparison type GE",
                          "warning: Cannot get valid value; comparison type is null or empty.",
                          "warning: Cannot get invalid value; comparison type is null or empty."));
}

TEST(EnumUtil, ParsesExactNames) {
  EXPECT_EQ(EnumUtil::Parse<DayOfWeek>("Monday"), DayOfWeek::Monday);
  // An empty name gives the member of value zero in silence, an unknown one gives the same with a
  // warning.
  EXPECT_EQ(EnumUtil::Parse<DayOfWeek>(""), DayOfWeek::Sunday);
  EXPECT_EQ(EnumUtil::Parse<DayOfWeek>("monday"), DayOfWeek::Sunday);
  EXPECT_THAT(LoggedLines(),
              ElementsAre("warning: Cannot parse; monday is not a member of the DayOfWeek enum."));
  EXPECT_THAT(EnumUtil::GetNames<Medal>(), ElementsAre("None", "Silver", "Gold"));
}

TEST(ReflectionUtil, ReachesTheMembersOfTheExactClass) {
  using namespace ReflectionUtil;
  Bargain offer;
  // Only the base class is known from here on, so the members have to be found by the class of the
  // object itself.
  BaseModel* model = &offer;
  SetFieldOrPropertyValue(model, "price", 12);
  EXPECT_EQ(offer.price, 12);
  EXPECT_EQ(GetFieldOrPropertyValue(model, "price").ToInt(), 12);
  EXPECT_EQ(GetFieldOrPropertyType(model, "title"), &CodecOf<std::string>());
  EXPECT_EQ(WriteJson(GetFieldOrPropertyValue(model, "ribbon")), R"({"r":1,"g":2,"b":3,"a":0})");
  // Text does not turn into a number: it throws, where a name that is not found only warns.
  EXPECT_THROW(SetFieldOrPropertyValue(model, "price", "much"), JsonError);

  // Names are matched by case. Setting warns, while the query for the type below is told by its
  // last argument to keep quiet.
  SetFieldOrPropertyValue(model, "Price", 1);
  EXPECT_TRUE(GetFieldOrPropertyValue(nullptr, "price").IsNull());
  EXPECT_EQ(GetFieldOrPropertyType(model, "Price", true), nullptr);
  EXPECT_THAT(LoggedLines(),
              ElementsAre("warning: Cannot set field or property value; Bargain does not have a "
                          "field or property named \"Price\".",
                          "warning: Cannot get field or property value; obj is null."));
}

TEST(ReflectionUtil, NamesTheArgumentsOfATemplate) {
  using ReflectionUtil::GetGenericArgument;
  EXPECT_EQ(GetGenericArgument(TypeOf<LinearInterpolation>().bases[0].type, 0), "LinearInterpolationSegment");
  // The comma inside Tuple<int, float> must not split it: there are two arguments here and not
  // three.
  const Type nested{.name = "Layout<Tuple<int, float>, Cell>"};
  EXPECT_EQ(GetGenericArgument(&nested, 0), "Tuple<int, float>");
  EXPECT_EQ(GetGenericArgument(&nested, 1), "Cell");
  // Index 2 is past the two arguments, and Bargain has none at all. Each gives an empty text and a
  // warning.
  EXPECT_EQ(GetGenericArgument(&nested, 2) + GetGenericArgument(&TypeOf<Bargain>(), 0), "");
  EXPECT_EQ(CountLogged("warning: Cannot get generic argument; index is out of range."), 2);
}

TEST(TypeUtil, TellsWhatADocumentLeftUnset) {
  // Gives the names of the members that still have their default after the document was read, in
  // the order of their description.
  const auto unset = [](const char* json) {
    const auto offer = ReadJson<Bargain>(json);
    std::vector<std::string> names;
    for (const Member& member : TypeOf<Bargain>().members)
      if (TypeUtil::HasDefaultValue(member, offer.get())) names.push_back(member.name);
    return names;
  };
  EXPECT_THAT(unset("{}"), ElementsAre("price", "title", "limit", "extras"));
  // A price of 0 cannot be told from none and counts as unset. The limit of 0 is held by an
  // optional and counts as set.
  EXPECT_THAT(unset(R"({ "price": 0, "title": "Chest", "limit": 0, "extras": [{}] })"), ElementsAre("price"));
}

TEST(Tuple, ServesAsAKey) {
  using Plate = Tuple<std::string, float>;
  // STONE with 1 is there twice, and both NaNs count as one key whatever their sign. That leaves
  // 4; by == alone a NaN would not equal even itself.
  const std::unordered_set<Plate> plates = {{"STONE", 1}, {"STONE", 1},   {"STONE", 2},
                                            {"NOTES", 1}, {"NOTES", NAN}, {"NOTES", -NAN}};
  EXPECT_EQ(plates.size(), 4u);
}

TEST(StableSort, KeepsEqualItemsInTheirOrder) {
  std::vector<std::string> words = {"tone", "one", "stone", "note", "ten", "to", "net"};
  // Compares nothing but length, so "one", "ten" and "net" are equal and must stay in that order.
  StableSort(words, [](const auto& a, const auto& b) { return a.size() < b.size(); });
  EXPECT_THAT(words, ElementsAre("to", "one", "ten", "net", "tone", "note", "stone"));
}

TEST(StableSort, LosesNothingToAComparisonThatContradictsItself) {
  std::vector<int> all(100);
  std::iota(all.begin(), all.end(), 0);
  // The first puts each of two items before the other, the second answers by chance. Standard
  // sorting has undefined behaviour with either.
  const std::function<bool(int, int)> comparisons[] = {[](int, int) { return true; },
                                                       [](int, int) { return Random::Range(0, 2) == 0; }};
  for (const auto& isBefore : comparisons) {
    auto items = all;
    StableSort(items, isBefore);
    // No order can be asked for here, only that each number is still there once.
    EXPECT_THAT(items, testing::UnorderedElementsAreArray(all));
  }
}

TEST(TypeUtil, FillsWhatIsUnsetFromCommonValues) {
  Bargain common, own;
  common.price = 5, common.title = "Common", common.extras = {std::make_shared<Bargain>()};
  own.price = 9;
  for (const Member& member : TypeOf<Bargain>().members) TypeUtil::FillFrom(member, &own, &common);
  // What is set already wins over the common 5.
  EXPECT_EQ(own.price, 9);
  EXPECT_EQ(own.title, "Common");
  // Vectors of pointers are equal when the pointers are: the extras are shared and not copied.
  EXPECT_EQ(own.extras, common.extras);
}

TEST(TypeUtil, ASubclassThatIsNotRegisteredIsAnError) {
  struct Forgotten : Bargain {};
  Bargain bargain;
  // The list is declared to hold Bargains. Writing has to go by the class of the object, and that
  // one is not registered.
  bargain.extras = {std::make_shared<Forgotten>()};
  ExpectError("Forgotten lacks REGISTER_TYPE");
  WriteJson(bargain);
}
