/*
 * Puts one product before the player and passes the decision to the callback given to Ask. Both
 * buttons, the Escape key and the destruction of the sheet lead there; whichever comes first
 * empties m_onAnswer, and the later ones find nothing to call.
 */
#include "platform/LocalStoreSheet.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Sprite.h"
#include "engine/motion/Animator.h"
#include "engine/scene/Template.h"
#include "engine/system/Device.h"
#include "engine/text/Label.h"
#include "engine/widgets/Input.h"
#include "platform/StoreBilling.h"

REGISTER_TYPE(LocalStoreSheet)

LocalStoreSheet& LocalStoreSheet::Ask(const StoreProduct& product, const std::string& pictureName,
                                      OnAnswer onAnswer) {
  const Template<LocalStoreSheet> sheetTemplate(Device::Profile().IsWeb() ? "LocalStoreSheet@Landscape"
                                                                          : "LocalStoreSheet");
  LocalStoreSheet& sheet = sheetTemplate.Copy();
  sheet.m_onAnswer = std::move(onAnswer);
  sheet.titleText->SetText(product.title);
  sheet.priceText->SetText(product.price);
  if (auto sprite = Assets::Load<Sprite>(pictureName)) sheet.picture->SetSprite(std::move(sprite));
  return sheet;
}

void LocalStoreSheet::OnFrame() {
  if (Input::WasReleased(Key::Escape)) OnCancelClick();
}

void LocalStoreSheet::Answer(bool agrees) {
  if (!m_onAnswer) return;
  // Emptied before the call, so that a callback that leads back here cannot answer again.
  std::exchange(m_onAnswer, nullptr)(agrees);
  StartRoutine(Leave());
}

Routine LocalStoreSheet::Leave() {
  animator->SetTrigger("Leave");
  co_await RealSeconds(LEAVING_TIME);
  Owner().Destroy();
}

void LocalStoreSheet::OnDestroyed() {
  // Going down unanswered counts as a cancel, so the asker is not left waiting.
  if (m_onAnswer) std::exchange(m_onAnswer, nullptr)(/*agrees=*/false);
}
