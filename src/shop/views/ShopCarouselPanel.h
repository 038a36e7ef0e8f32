#pragma once

#include <memory>
#include <set>
#include <string>
#include <vector>

#include "shop/views/ShopItemCellLayout.h"

class GridGroup;
class UIScrollRectSnap;
struct ShopCarouselConfig;
struct SwipeEventData;

/// A category's items, one at a time. It turns with its arrows, and by itself while it is in view.
class ShopCarouselPanel : public ShopItemCellLayout {
 public:
  Ref<UIScrollRectSnap> scrollRectSnap;
  Ref<Button> leftArrow, rightArrow;
  Ref<GridGroup> dotLayout;
  Template<Image> dotTemplate;

  int numPositions() const { return m_numPositions; }  ///< a page for each item that is on offer
  int currPosition() const { return m_currPosition; }

  Routine Populate(std::string category, ValueMap context,
                   ShopItemCell::ShopItemCellDelegate onPurchaseCompleted) override;
  void RefreshCells() override;

  void ScrollToPosition(int position);
  void ScrollLeft() { Turn(-1); }
  void ScrollRight() { Turn(1); }
  void AutoScroll();

  void OnLeftClick();
  void OnRightClick();
  void OnSwipe(const SwipeEventData& swipe);
  void OnItemClicked() { SetLastInteractionTime(); }
  void OnImpression();  ///< it has come into view
  void OnDeselect();    ///< it has left the view
  void SetLastInteractionTime();
  void SetLastAutoScrollTime();
  void OnFrame() override;

  BOOST_DESCRIBE_CLASS(ShopCarouselPanel, (ShopItemCellLayout),
                       (scrollRectSnap, leftArrow, rightArrow, dotLayout, dotTemplate, OnLeftClick,
                        OnRightClick, OnSwipe, OnItemClicked, OnImpression, OnDeselect),
                       (), ())

 protected:
  ShopItemCell* InstantiateCell(const ShopItemCell::CellData& cellData) override;

 private:
  bool TryAddDefaultItem();
  void RefreshDots();
  void ColorDots();
  void Turn(int pages);
  void ReportImpression();

  std::shared_ptr<ShopCarouselConfig> m_config;
  bool m_populated = false, m_isInView = false;
  int m_numPositions = 0, m_currPosition = 0;
  double m_lastAutoScrollTime = 0, m_lastInteractionTime = 0;  // real time
  std::set<std::string> m_impressionTrackingCache;             // the items seen since it came into view
  std::vector<Ref<Image>> m_dots;
};
