/*
 * Shows one help page with its title, text, optional banner and page number. Populate and the two
 * buttons only choose m_page; Refresh then redraws everything from it through GameHelpManager.
 */
#include "ui/tutorials/GameHelpDialog.h"

#include <fmt/core.h>

#include "content/assets/SpriteManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "ui/tutorials/GameHelpManager.h"

REGISTER_TYPE(GameHelpDialog)

static constexpr const char* BANNER_PREFIX = "GameHelpBanner_";

void GameHelpDialog::Populate(const std::string& page, bool disablePagination,
                              std::function<void()> closeCallback) {
  m_page = page.empty() ? GameHelpManager::instance().GetFirstPage() : page;
  m_disablePagination = disablePagination;
  afterClosing = std::move(closeCallback);
  Refresh();
}

void GameHelpDialog::Refresh() {
  const auto& help = GameHelpManager::instance();
  SetTitleText(help.LocalizeGameHelpTitle(m_page));

  auto& sprites = SpriteManager::instance();
  const bool hasBanner = sprites.HasPrefixedSprite(BANNER_PREFIX, m_page);
  if (hasBanner) SetSprite(bannerImage, sprites.LoadPrefixedSprite(BANNER_PREFIX, m_page));
  // A page without a banner leaves the previous sprite in the image, so the whole panel has to be
  // hidden.
  SetActive(bannerPanel, hasBanner);

  SetText(descriptionText, help.LocalizeGameHelpDescription(m_page));
  SetActive(pagePanel, !m_disablePagination);
  // The index counts from 0: the first of 5 pages reads "1 / 5", and an unknown page, with index
  // -1, reads "0 / 5".
  if (pageText)
    pageText->SetText(fmt::format("{} / {}", help.GetIndexOfPage(m_page) + 1, help.GetPageCount()));
}

void GameHelpDialog::OnPreviousButtonClick() {
  m_page = GameHelpManager::instance().GetPreviousPage(m_page);
  Refresh();
}

void GameHelpDialog::OnNextButtonClick() {
  m_page = GameHelpManager::instance().GetNextPage(m_page);
  Refresh();
}
