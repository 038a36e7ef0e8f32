/*
 * Fills a button with an action, its cost and a callback, and passes clicks on to that callback.
 * Populate may run again on the same button and replaces all three.
 */
#include "economy/display/SingleResourceButton.h"

#include "economy/resources/ResourceManager.h"
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "foundation/text/StringUtil.h"

REGISTER_TYPE(SingleResourceButton)

void SingleResourceButton::Populate(const std::string& actionString, std::string resourceName,
                                    int resourceAmount, Callback clickCallback) {
  m_resourceName = std::move(resourceName);
  m_resourceAmount = resourceAmount;
  m_clickCallback = std::move(clickCallback);

  SetText(actionText, actionString);
  SetActive(actionText, !actionString.empty());
  SetActive(resourcePanel, resourceAmount >= 1);
  // Below 1 the cost panel is hidden, so icon and number keep what they had.
  if (resourceAmount < 1) return;
  SetSprite(resourceIconImage, ResourceManager::instance().LoadResourceIcon(m_resourceName));
  SetText(resourceAmountText, Quorvane::StringUtil::FormatInt(resourceAmount));
}

void SingleResourceButton::OnClick() {
  // Runs a copy, so the callback may call Populate on this button without destroying the function
  // that is running.
  if (const Callback callback = m_clickCallback) callback(*this);
}
