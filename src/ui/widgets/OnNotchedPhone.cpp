/*
 * Shifts the object's offsets once, at creation, if IsIphone10 says so: an above of 126 raises the
 * upper edge by 126, a below of 98 lowers the lower one by 98.
 */
#include "ui/widgets/OnNotchedPhone.h"

#include "engine/core/Describe.h"
#include "engine/scene/SceneObject.h"
#include "foundation/device/SystemInfoHelper.h"

REGISTER_TYPE(OnNotchedPhone)

void OnNotchedPhone::OnCreate() {
  if (!Quorvane::SystemInfoHelper::IsIphone10()) return;
  Place().SetOffsetMax(Place().OffsetMax() + Vector2{0, above});
  Place().SetOffsetMin(Place().OffsetMin() - Vector2{0, below});
}
