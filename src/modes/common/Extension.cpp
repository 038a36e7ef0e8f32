/*
 * Runs a purchase in a fixed order: check, deduct, deliver, report.
 */
#include "modes/common/Extension.h"

#include "economy/costs/ResourceCost.h"
#include "save/analytics/AnalyticsHelper.h"
#include "save/analytics/EconomyAnalyticsEvent.h"
#include "shop/core/ShopManager.h"

bool Extension::TryBuy(ICost& cost, const std::function<void()>& deliver) const {
  if (!cost.Check(1)) {
    // A cost of any other kind fails with no message from here.
    if (const auto* resourceCost = dynamic_cast<ResourceCost*>(&cost))
      ShopManager::instance().DisplayNotEnoughResources(*resourceCost, origin, content);
    return false;
  }

  Quorvane::EconomyAnalyticsEvent row;
  row.type = type;
  row.summary = summary;
  row.context = ValueMap{{"origin", origin}};
  // The check has been made above, so the deduction skips its own. What it returns is recorded as
  // the cost.
  row.AddCost(cost.TryDeduct(1, /*skipCheck=*/true));
  if (deliver) deliver();
  Quorvane::AnalyticsHelper::TrackEvent(row);
  return true;
}
