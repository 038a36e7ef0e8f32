/*
 * Checks that a save survives being turned into text and back, in two layouts: one JSON text for
 * everything, and a map with one text for each key. Whole saves are compared by their serialized
 * text, which compares contents where pointers would differ. The layouts differ in how they fail:
 * a broken single text gives no save at all, while a broken entry in the map costs only that
 * entry.
 */
#include "crossword/level/ProgressionModel.h"
#include "economy/resources/ResourceModel.h"
#include "modes/campaign/progress/CampaignProgressModel.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"

using testing::HasSubstr;
using testing::Not;

TEST(UserModel, ANewSaveReadsBackAsItWas) {
  const std::string text = UserModel::Serialize(UserModel());
  EXPECT_THAT(text, Not(HasSubstr("crossLevel")));
  EXPECT_THAT(text, Not(HasSubstr("\n")));

  const auto user = UserModel::Deserialize(text);
  EXPECT_EQ(user->progression->world, 1);
  EXPECT_TRUE(user->campaignProgress->worlds.empty());
  EXPECT_FALSE(user->crossLevel);
  EXPECT_EQ(user->currentAdHocVideoRewardLootOddsIndex, -1);
  EXPECT_EQ(UserModel::Serialize(*user), text);
}

TEST(UserModel, ZeroesAndTheOrderOfKeysSurvive) {
  UserModel user;
  // A new save has -1 here, so a zero left out of the text would come back as -1.
  user.currentAdHocVideoRewardLootOddsIndex = 0;
  user.counters = {{"Zebra", 0}, {"Ant", 2}};
  user.flags = {{"Seen", false}};
  // Five billion does not fit into 32 bits, so a narrower type on the way would change it.
  user.timers = {{"Far", 5'000'000'000}};
  user.tags = {{"Empty", ""}, {"Odd", "\"ü\"\n\t  \\"}};
  // The value is null, so only the presence of the key can be checked afterwards.
  user.blitzPeriods[1767225600] = nullptr;

  const auto copy = user.Clone();
  EXPECT_EQ(copy->currentAdHocVideoRewardLootOddsIndex, 0);
  EXPECT_EQ(copy->counters, user.counters);
  EXPECT_EQ(copy->flags, user.flags);
  EXPECT_EQ(copy->timers, user.timers);
  EXPECT_EQ(copy->tags, user.tags);
  EXPECT_TRUE(copy->blitzPeriods.contains(1767225600));
  // The clone owns a progression of its own; changing one save must not reach the other.
  EXPECT_NE(copy->progression, user.progression);
}

TEST(UserModel, WhatCannotBeReadGivesNone) {
  // Stands before ExpectError because an empty text means no save, not a failure to report.
  EXPECT_FALSE(UserModel::Deserialize(""));
  ExpectError("Failed to deserialize UserModel");
  // In turn: text cut short, a word where a number belongs, a list instead of an object, and an
  // unknown type name.
  for (const char* text : {R"({"counters":{"A":1)", R"({"counters":{"A":"many"}})", "[]",
                           R"({"progression":{"$type":"ProgressionOfNextYear"}})"})
    EXPECT_FALSE(UserModel::Deserialize(text)) << text;
}

TEST(UserModel, OneBadKeyOfTheOlderLayoutStopsNoOther) {
  ExpectError("Failed to deserialize");
  const auto user = UserModel::UnPack({{"progression", "{oops"},
                                       {"items", R"({"Hint":2,"Wand":[]})"},
                                       {"currentAdHocVideoRewardLootOddsIndex", ""},
                                       {"Flags", R"({"WrongCase":true})"},
                                       {"resources", R"({"Premium":{"amount":40}})"}});
  EXPECT_FALSE(user->progression);
  // One bad value drops the whole dictionary: Hint goes along with Wand.
  EXPECT_TRUE(user->items.empty());
  // An empty text for a number gives 0, not the -1 of a new save.
  EXPECT_EQ(user->currentAdHocVideoRewardLootOddsIndex, 0);
  EXPECT_TRUE(user->flags.empty());
  EXPECT_EQ(user->resources.at("Premium")->amount, 40);
  // A key that is absent keeps its default object, unlike progression, whose broken text leaves
  // null.
  EXPECT_TRUE(user->campaignProgress);
}

TEST(UserModel, AnyDataAtAllUnpacksToASave) {
  EXPECT_FALSE(UserModel::UnPack({}));
  EXPECT_EQ(UserModel::Serialize(*UserModel::UnPack({{"adminInbox", "{}"}})),
            UserModel::Serialize(UserModel()));
}

TEST(UserModel, PackingIsTheInverseOfUnpacking) {
  UserModel user;
  user.progression->marks = 7;
  user.tags["Last"] = "STONE";
  const UserData data = UserModel::Pack(&user);
  EXPECT_EQ(data.begin()->first, "abilities");
  EXPECT_EQ(UserModel::Serialize(*UserModel::UnPack(data)), UserModel::Serialize(user));
  EXPECT_TRUE(UserModel::Pack(nullptr).empty());
}

TEST(UserReadOnlyModel, TakesOnlyItsOwnKey) {
  EXPECT_TRUE(UserReadOnlyModel::UnPack({{"isCheater", "true"}})->isCheater);
  // Any entry yields a model, but a foreign key leaves the mark false; only an empty map yields
  // none.
  EXPECT_FALSE(UserReadOnlyModel::UnPack({{"note", "true"}})->isCheater);
  EXPECT_FALSE(UserReadOnlyModel::UnPack({}));
}
