#include "save/session/AccountData.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"

namespace {

constexpr const char *UNOPENED = R"({"counters":{"CreatedAt":5}})",
                     *LOOK = R"({"counters":{"CreatedAt":5,"Stars":1},"statistics":{}})",
                     *PLAYED = R"({"statistics":{"SpellWordCount":{"game":1}}})";

UserData Holding(const std::string& save) {
  return {{"user", save}};
}

/// As the guest "G" has left it in an account, in a move that broke off.
UserData BroughtByGuest(const std::string& save) {
  const auto user = UserModel::Deserialize(save);
  AccountData::SetBroughtBy("G", *user);
  return Holding(UserModel::Serialize(*user));
}

TEST(AccountData, GivesWayToAGuestWhoHasPlayedWhereNobodyHas) {
  struct Case {
    const char* account;
    UserData data;
    std::string guests;  // those who play on with their own game
  };
  const Case cases[] = {
      {"without data", {}, "unopened look played"},
      {"with gifts alone", {{"adminInbox", "{}"}}, "unopened look played"},
      {"whose first start broke off", Holding(UNOPENED), "unopened look played"},
      {"after a look", Holding(LOOK), "played"},
      {"played", Holding(PLAYED), ""},
      {"that has paid", Holding(R"({"statistics":{},"flags":{"IsPayer":true}})"), ""},
      {"that can't be read", Holding("{oops"), ""},
      {"in the older layout", {{"counters", "{}"}}, ""},
      {"with the guest's own look", BroughtByGuest(LOOK), "look played"},
      {"with the guest's own play", BroughtByGuest(PLAYED), "played"},
  };
  for (const auto& [account, data, expected] : cases) {
    std::string guests;
    for (const auto& [name, save] : {std::pair{"unopened", UNOPENED}, {"look", LOOK}, {"played", PLAYED}})
      if (AccountData::GivesWayTo(data, {.id = "", .account = "G", .data = Holding(save), .save = nullptr}))
        guests += (guests.empty() ? "" : " ") + std::string(name);
    EXPECT_EQ(guests, expected) << "an account " << account;
  }
}

}  // namespace
