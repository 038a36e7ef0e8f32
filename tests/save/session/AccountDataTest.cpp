/*
 * Pins down which of two sets of saved data yields when a guest signs in to an account. One table
 * asks whether the account's data gives way to a guest at three stages of play. The other asks
 * whether data holds all, or even more, of the same game. Data that can't be read neither gives
 * way nor counts as holding anything.
 */
#include <fmt/format.h>

#include "save/session/AccountData.h"
#include "save/user/UserModel.h"
#include "stage/Expect.h"

namespace {

// Three stages of a game: without statistics its first start has not come through, with empty ones
// it was opened but no word was spelled, and with a word count it has been played.
constexpr const char *UNOPENED = R"({"counters":{"CreatedAt":5}})",
                     *LOOK = R"({"counters":{"CreatedAt":5,"Stars":1},"statistics":{}})",
                     *PLAYED = R"({"statistics":{"SpellWordCount":{"game":1}}})";

UserData Holding(const std::string& save) {
  return {{"user", save}};
}

/// As the guest "G" has left it in an account, in a move that broke off.
UserData BroughtByGuest(const std::string& save) {
  const auto user = UserModel::Deserialize(save);
  // The mark is the same id that the test passes as the guest's account, which lets GivesWayTo
  // tell the guest's own copy from another player's game.
  AccountData::SetBroughtBy("G", *user);
  return Holding(UserModel::Serialize(*user));
}

TEST(AccountData, GivesWayToAGuestWhoHasPlayedWhereNobodyHas) {
  struct Case {
    const char* account;
    UserData data;
    std::string guests;  // those who play on with their own game
  };
  // An account that was only looked at gives way to play alone. If the same guest brought that
  // look, it gives way to another look too, and play they brought gives way to their play, so a
  // move that broke off can be repeated.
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

TEST(AccountData, HoldsMoreOfAGameOnlyIfItLacksNeitherPlayNorPayment) {
  const auto save = [](int createdAt, int words, int cents) {
    // The cents come before the words in the arguments, because the counters precede the
    // statistics in the text.
    return Holding(fmt::format(R"({{"counters":{{"CreatedAt":{},"RealMoneySpent":{}}},)"
                               R"("statistics":{{"SpellWordCount":{{"game":{}}}}}}})",
                               createdAt, cents, words));
  };
  // Each is weighed against 60 words and 99 cents in the game created at 5. With 61 words it holds
  // more, but 90 words and 0 cents lack the payment and so hold neither all nor more. Another
  // CreatedAt means another game, whatever its amounts.
  const struct {
    const char* has;
    UserData data;
    bool isAll, isMore;
  } cases[] = {{"as much", save(5, 60, 99), true, false},
               {"more play", save(5, 61, 99), true, true},
               {"a payment more", save(5, 60, 198), true, true},
               {"more play, but lacks a payment", save(5, 90, 0), false, false},
               {"a payment more, but lacks play", save(5, 59, 198), false, false},
               {"more of another game", save(6, 90, 198), false, false},
               {"a look", Holding(LOOK), false, false},
               {"what can't be read", Holding("{oops"), false, false}};
  const UserData other = save(5, 60, 99);
  for (const auto& [has, data, isAll, isMore] : cases) {
    EXPECT_EQ(AccountData::HoldsAllOf(data, other), isAll) << has;
    EXPECT_EQ(AccountData::HoldsMore(data, other), isMore) << has;
  }
  // The look has the same CreatedAt, so it counts as an earlier state of this game.
  EXPECT_TRUE(AccountData::HoldsMore(other, Holding(LOOK)));
}

}  // namespace
