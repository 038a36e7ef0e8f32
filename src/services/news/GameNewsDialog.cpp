/*
 * Lists the articles as cells, shows the forum button if there is a forum, and marks the news as
 * read.
 */
#include "services/news/GameNewsDialog.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "services/news/GameNewsManager.h"

REGISTER_TYPE(GameNewsCellLayout)
REGISTER_TYPE(GameNewsDialog)

void GameNewsDialog::Populate() {
  auto& news = GameNewsManager::instance();
  CellDatas cellDatas;
  for (const std::string& article : news.GetArticles())
    cellDatas.emplace_back(std::make_shared<GameNewsCell::CellData>())->article = article;
  // The config has the newest last: a, b, c are shown as c, b, a.
  std::ranges::reverse(cellDatas);
  PopulateCells(cellDatas);
  SetActive(forumsButton, news.HasForum());
  news.SetLastArticleSeen();
}

void GameNewsDialog::OnForumsClick() {
  GameNewsManager::instance().OpenForum();
}
