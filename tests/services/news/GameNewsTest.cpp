/*
 * Tests how many articles count as unseen: for a new player, after some were seen, and once the
 * dialog has opened.
 */
#include "save/SessionFixture.h"
#include "services/news/GameNewsDialog.h"
#include "services/news/GameNewsManager.h"
#include "stage/Script.h"

namespace {

using GameNews = SessionFixture;

TEST_F(GameNews, CountWhatCameAfterTheLastOneSeenUntilTheyAreOpened) {
  Start();
  auto& news = GameNewsManager::instance();
  const std::vector<std::string> articles = news.GetArticles();
  EXPECT_EQ(news.CountUnseenArticles(), 0) << "nothing is news to a new player";
  // The list ends with the newest, so one article is left after the last but one.
  news.SetLastSeenArticle(articles[articles.size() - 2]);
  EXPECT_EQ(news.CountUnseenArticles(), 1);
  // An article that is not listed marks no place, so all count.
  news.SetLastSeenArticle("Withdrawn");
  EXPECT_EQ(news.CountUnseenArticles(), articles.size());

  StageView::Open("GameNewsDialog", stage);
  auto& dialog = stage.WaitFor<GameNewsDialog>();
  EXPECT_EQ(dialog.GetCell(0)->data->article, articles.back());
  EXPECT_EQ(news.CountUnseenArticles(), 0);
  EXPECT_FALSE(dialog.forumsButton->IsActive()) << "it would lead nowhere";
}

TEST_F(GameNews, ANewPlayerWhoseFirstStartWasBrokenOffHasNoneUnread) {
  stage.Launch();
  // The user is saved before the game is ready, so the next start finds an existing user.
  stage.WaitUntil([] { return User().HasUser() && Writes() > 0 && Server().IsIdle(); }, "the first save");
  ASSERT_FALSE(GameManager::IsReady());
  Kill();
  Start();
  EXPECT_EQ(GameNewsManager::instance().CountUnseenArticles(), 0);
}

}  // namespace
