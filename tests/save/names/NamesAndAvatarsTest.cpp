/*
 * Tests the name and the picture that a leaderboard shows for a player. A given name is cut to its
 * first word and an initial; a blank one becomes "You" or a name drawn from tables by the digits
 * of the player's id, and pictures are drawn in the same way. The Avatar fixture runs an HTTP
 * server beside the staged game and follows a loader from the request through the spinner to the
 * picture, or to the placeholder for what can't be loaded.
 */
#include <numeric>
#include <thread>

#include "content/assets/SpriteManager.h"
#include "engine/drawing/Image.h"
#include "engine/system/Files.h"
#include "engine/system/Http.h"
#include "save/backend/PlayFabManager.h"
#include "save/names/AvatarHelper.h"
#include "save/names/AvatarLoader.h"
#include "save/names/DisplayNameHelper.h"
#include "save/names/PlayerLottery.h"
#include "stage/Expect.h"
#include "stage/HttpServer.h"
#include "stage/Stage.h"

using namespace AvatarHelper;
using namespace DisplayNameHelper;

namespace {

TEST(DisplayNames, AreShortenedToOneLine) {
  Stage stage;
  // The second word shrinks to its first character and a dot, and later words go. A second word of
  // one character stays without a dot, counted in characters and not in bytes, as "Ann Ö" shows.
  const std::pair<const char*, const char*> cases[] = {
      {"John Smith", "John S."},  {"Mary Ann Smith", "Mary A."},
      {"Solo", "Solo"},           {"Ann B", "Ann B"},
      {" \tAnn Lee\n", "Ann L."}, {"Zoë Östlund", "Zoë Ö."},
      {"Ann Ö", "Ann Ö"},         {"\u3000山田 太郎\u00a0", "山田 太."},
      {"Two\nLines", "Two L."},   {"Bad\xff", "Bad\ufffd"},
      {"Ann  Lee", "Ann L."},     {"Two\r\nLines", "Two L."}};
  for (const auto& [name, shown] : cases) EXPECT_EQ(GetLeaderboardDisplayName(name, "1"), shown);
}

TEST(DisplayNames, AreDrawnByTheFirstNineDigitsOfTheId) {
  Stage stage;
  stage.Provide("data/DisplayNamePrefixes.csv", "Red,ignored\n,skipped\n\nGreen\n");
  stage.Provide("data/DisplayNameSuffixes.csv", "Fox\nOwl\nBee");
  stage.Provide("data/Avatars.csv", "A\nB\nC\nD\nE");
  // Lines with a blank first cell don't count, which leaves 2 prefixes, 3 suffixes and 5 pictures.
  // "A1B1" gives 11: 11 % 2 = 1 is Green, 11 % 3 = 2 is Bee and 11 % 5 = 1 is B. The last id has
  // twelve digits, of which 777 is dropped, so it draws the same as the one above it. An id
  // without digits counts as 0.
  const struct {
    const char *id, *name, *avatar;
  } cases[] = {{"", "Red Fox", "A"},
               {"ABCDEF", "Red Fox", "A"},
               {"A1B1", "Green Bee", "B"},
               {"999999998", "Red Bee", "D"},
               {"9A99B999C998777", "Red Bee", "D"}};
  for (const auto& [id, name, avatar] : cases) {
    EXPECT_EQ(GetDisplayNameForPlayFabId(id), name) << id;
    EXPECT_EQ(GetAvatarFileNameForPlayFabId(id), avatar) << id;
  }
}

TEST(DisplayNames, WhoHasNoneIsYouOrMadeUp) {
  Stage stage;
  stage.Start();
  EXPECT_EQ(GetLeaderboardDisplayName("  ", PlayFabManager::instance().playFabId), "You");
  // The only digit is 0, which draws the first entry of each table.
  EXPECT_EQ(GetLeaderboardDisplayName("", "B0"), "Amber Badger");
}

TEST(DisplayNames, TheGamesTablesGiveEveryPairAndOnlyRealPictures) {
  Stage stage;
  // One number picks both halves, so sizes with a common divisor would leave pairs that never come
  // up: with 2 and 4 entries, only 4 of the 8 pairs would.
  EXPECT_EQ(std::gcd(GetDisplayNamePrefixes().size(), GetDisplayNameSuffixes().size()), 1u);
  EXPECT_FALSE(GetAvatarFileNames().empty());
  for (const std::string& name : GetAvatarFileNames()) EXPECT_TRUE(Assets::Load<Sprite>(name)) << name;
}

TEST(DisplayNames, EmptyTablesGiveNothingWithAWarning) {
  Stage stage;
  stage.Provide("data/DisplayNameSuffixes.csv", "").Provide("data/Avatars.csv", "").Start();
  EXPECT_EQ(GetLeaderboardDisplayName("", "12"), "");
  EXPECT_TRUE(HasLogged("displayNameSuffixes is null or empty."));
  EXPECT_EQ(LoadAvatarSpriteForPlayFabId("12"), SpriteManager::instance().missingSprite);
  EXPECT_TRUE(HasLogged("avatarFileNames is null or empty."));
}

TEST(DisplayNames, AMissingTableIsLookedForOnce) {
  Stage stage;
  PlayerLottery lottery("data/Titles", "No titles.");
  EXPECT_EQ(lottery.Draw("1"), "");
  // The table exists from here on, but the lottery remembers that it found none, so the draw stays
  // empty and the warning isn't repeated.
  stage.Provide("data/Titles.csv", "Sir");
  EXPECT_EQ(lottery.Draw("1"), "");
  EXPECT_EQ(CountLogged("No titles."), 1);
}

struct Avatar : testing::Test {
  Avatar() {
    stage.Start();
    loader = stage
                 .Show(R"({ "components": { "AvatarLoader": { "icon": "Icon", "spinner": "Spinner" } },
                             "children": [ { "name": "Icon", "components": { "Image": {} } },
                                           { "name": "Spinner" } ] })")
                 .GetComponent<AvatarLoader>();
  }
  /// The server runs on the wall's clock, so the game's may not run away from it.
  void WaitUntil(const std::function<bool()>& condition) {
    stage.WaitUntil(
        [&] {
          std::this_thread::sleep_for(std::chrono::milliseconds(5));
          return condition();
        },
        "the server", 200);
  }
  // LoadWithUrl has to hide the icon at once, or the wait would end with the picture of the call
  // before.
  std::shared_ptr<Sprite> Load(const std::string& url) {
    loader->LoadWithUrl(url);
    EXPECT_FALSE(loader->icon->IsActive());
    EXPECT_TRUE(loader->spinner->IsActive());
    WaitUntil([&] { return loader->icon->IsActive(); });
    EXPECT_FALSE(loader->spinner->IsActive());
    return loader->icon->GetSprite();
  }

  // Declared before the stage, so that the server is destroyed after the game that talks to it.
  HttpServer server;
  Stage stage;
  Ref<AvatarLoader> loader;
  const std::string file = Assets::ResourceFolder() + "/art/avatars/Avatar_01.png";
  const std::string picture = Files::Read(file).value();
};

TEST_F(Avatar, ComesFromTheWeb) {
  server.Set("/ann", {.body = picture});
  const auto sprite = Load(server.Url("/ann"));
  EXPECT_NE(sprite, SpriteManager::instance().missingSprite);
  EXPECT_EQ(sprite->size, Sprite::Load("Avatar_01")->size);
}

TEST_F(Avatar, WhatIsNoSmallPictureOnTheWebShowsThePlaceholder) {
  // A readable picture padded past the limit, so that nothing but its size can turn it down.
  server.Set("/huge", {.body = picture + std::string(AvatarLoader::LARGEST_DOWNLOAD, ' ')});
  server.Set("/text", {.body = "no picture"});
  // The redirect leads to a picture that exists on the disk and would show if it were followed.
  server.Set("/sly", {.status = 302, .headers = {"Location: file://" + file}});
  ExpectError("Cannot read the picture");
  // Without a placeholder, a null sprite would equal it and the checks below would prove nothing.
  ASSERT_TRUE(SpriteManager::instance().missingSprite);
  for (const std::string& url :
       {server.Url("/gone"), server.Url("/huge"), server.Url("/text"), server.Url("/sly"), "file://" + file})
    EXPECT_EQ(Load(url), SpriteManager::instance().missingSprite) << url;
}

TEST_F(Avatar, ANewRequestEndsTheOneBefore) {
  server.Set("/ann", {.body = picture});
  loader->LoadWithUrl(server.Url("/ann"));
  // The digit 2 draws the third picture, which needs no download and so ends the spinner at once.
  loader->LoadWithPlayFabId("A2");
  EXPECT_FALSE(loader->spinner->IsActive());

  // Once this later request is done, the server has had time to see the first one too. The short
  // wait lets a late answer reach the loader, and the count of 1 shows that the first request
  // never got to the server.
  const auto later = Http::Get(server.Url("/ann"));
  WaitUntil([&] { return later->done; });
  stage.Wait(0.1f);
  EXPECT_EQ(loader->icon->GetSprite()->name, "Avatar_03");
  EXPECT_EQ(server.Requests().size(), 1u);
}

}  // namespace
