/*
 * Shows a category's cells as pages that turn by arrow, swipe or timer. Each refresh counts the
 * shown cells into m_numPositions, which decides whether the panel, its arrows and its dots
 * appear. Every turn ends in ScrollToPosition, which keeps the current page, the dots and the
 * impressions in step. OnFrame turns pages only after Populate has finished, and between
 * OnImpression and OnDeselect.
 */
#include "shop/views/ShopCarouselPanel.h"

#include "engine/core/Clock.h"
#include "engine/core/Describe.h"
#include "engine/layout/LayoutGroup.h"
#include "shop/core/ShopConfig.h"
#include "shop/core/ShopManager.h"
#include "ui/input/SwipeEventTrigger.h"
#include "ui/input/UIScrollRectSnap.h"

REGISTER_TYPE(ShopCarouselPanel)

// --- pages

Routine ShopCarouselPanel::Populate(std::string category, ValueMap context,
                                    ShopItemCell::ShopItemCellDelegate onPurchaseCompleted) {
  co_await ShopItemCellLayout::Populate(std::move(category), std::move(context),
                                        std::move(onPurchaseCompleted));
  m_config = ShopManager::instance().GetShopCarouselConfig();
  // Has to follow the config, because TryAddDefaultItem adds nothing without it.
  RefreshCells();
  m_populated = true;
}

/// The cells are templates of their own, which can't name a handler of the carousel.
ShopItemCell* ShopCarouselPanel::InstantiateCell(const ShopItemCell::CellData& cellData) {
  ShopItemCell* cell = ShopItemCellLayout::InstantiateCell(cellData);
  if (!cell) return nullptr;
  // Inactive buttons are included, since one may be shown later and its click must hold off the
  // automatic turn too.
  for (Button* button : cell->Owner().GetComponentsInChildren<Button>(/*includeInactive=*/true))
    button->onClick.Add(*this, &ShopCarouselPanel::OnItemClicked);
  return cell;
}

void ShopCarouselPanel::RefreshCells() {
  if (populating()) return;
  ShopItemCellLayout::RefreshCells();

  const int before = std::exchange(m_numPositions, CountShownCells());
  // The default item steps in only when no other cell is shown. It makes a single page, so arrows
  // and dots stay hidden.
  if (m_numPositions == 0 && TryAddDefaultItem()) m_numPositions = 1;
  SetActive(m_numPositions >= 1);
  if (m_numPositions < 1) return;

  const bool canTurn = m_numPositions > 1;
  SetActive(leftArrow, canTurn);
  SetActive(rightArrow, canTurn);
  SetActive(dotLayout, canTurn);
  RefreshDots();
  // A refresh that leaves the count unchanged keeps the player on the current page.
  if (m_numPositions != before) ScrollToPosition(0);
}

bool ShopCarouselPanel::TryAddDefaultItem() {
  if (!m_config || m_config->defaultShopItemName.empty() || GetCell(m_config->defaultShopItemName))
    return false;
  const auto item = ShopManager::instance().GetShopItemConfig(m_config->defaultShopItemName);
  return item && AddCell(std::make_shared<ShopItemCell::CellData>(item, context()));
}

void ShopCarouselPanel::RefreshDots() {
  if (dotLayout && std::ssize(m_dots) != m_numPositions) {
    m_dots.clear();
    SceneObjectUtil::DestroyChildren(dotLayout->Owner());
    for (int page = 0; dotTemplate && page < m_numPositions; ++page) {
      m_dots.push_back(dotTemplate.Copy(&dotLayout->Owner()));
      SetActive(m_dots.back(), true);
    }
  }
  ColorDots();
}

void ShopCarouselPanel::ColorDots() {
  constexpr Color CURRENT{0, 1, 1, 1}, OTHER{0.5f, 0.5f, 0.5f, 1};
  for (int page = 0; page < std::ssize(m_dots); ++page)
    SetColor(m_dots[page], page == m_currPosition ? CURRENT : OTHER);
}

// --- turning

void ShopCarouselPanel::ScrollToPosition(int position) {
  if (!scrollRectSnap) return;
  scrollRectSnap->Index(position);
  m_currPosition = position;
  ColorDots();
  ReportImpression();
}

void ShopCarouselPanel::ReportImpression() {
  const Cells shown = GetShownCells();
  if (m_currPosition < 0 || m_currPosition >= std::ssize(shown)) return;
  ShopItemCell& cell = *shown[m_currPosition];
  // The insertion succeeds only the first time, so an item reports once until OnDeselect clears
  // the cache.
  if (!cell.GetId().empty() && m_impressionTrackingCache.insert(cell.GetId()).second) cell.OnImpression();
}

void ShopCarouselPanel::Turn(int pages) {
  // Adding m_numPositions keeps the left side of % from going negative: of 4 pages, one step left
  // from page 0 gives (0 - 1 + 4) % 4 = 3, and one step right from page 3 gives 0.
  if (m_numPositions >= 2) ScrollToPosition((m_currPosition + pages + m_numPositions) % m_numPositions);
}

void ShopCarouselPanel::OnLeftClick() {
  ScrollLeft();
  SetLastInteractionTime();
}

void ShopCarouselPanel::OnRightClick() {
  ScrollRight();
  SetLastInteractionTime();
}

void ShopCarouselPanel::OnSwipe(const SwipeEventData& swipe) {
  if (swipe.direction == SwipeDirection::Left) OnRightClick();
  if (swipe.direction == SwipeDirection::Right) OnLeftClick();
}

void ShopCarouselPanel::SetLastInteractionTime() {
  m_lastInteractionTime = Clock::RealTime();
}

// --- turning by itself

void ShopCarouselPanel::OnImpression() {
  m_isInView = true;
  // Restarts the wait, so the page doesn't turn the moment the panel comes into view.
  SetLastAutoScrollTime();
}

void ShopCarouselPanel::OnDeselect() {
  m_isInView = false;
  m_impressionTrackingCache.clear();
}

void ShopCarouselPanel::OnFrame() {
  if (!m_isInView || !m_populated || !m_config || m_config->scrollDelay <= 0) return;
  const double now = Clock::RealTime();
  // An interaction time of 0 means none so far. With a delay of 10, a touch at 100 holds the page
  // up to and including 110.
  const bool isHeld = m_lastInteractionTime > 0 && now <= m_lastInteractionTime + m_config->interactionDelay;
  if (!isHeld && now > m_lastAutoScrollTime + m_config->scrollDelay) AutoScroll();
}

void ShopCarouselPanel::AutoScroll() {
  // Not OnRightClick, which would count as the player's touch and hold off the next turn.
  ScrollRight();
  SetLastAutoScrollTime();
}

void ShopCarouselPanel::SetLastAutoScrollTime() {
  m_lastAutoScrollTime = Clock::RealTime();
}
