/*
 * Copies the content's height into the preferred height of the object's layout element, which is
 * made on demand. With maxHeight 1000, content of 300 asks for 300, of 1400 for 1000.
 */
#include "ui/input/ScrollViewFitter.h"

#include "engine/core/Describe.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/scene/ComponentUtil.h"

REGISTER_TYPE(ScrollViewFitter)

void ScrollViewFitter::OnLateFrame() {
  ScrollView* view = GetComponent<ScrollView>();
  if (!view || !view->Content()) return;

  const float needed = view->Content()->placement.Size().y;
  auto& element = *ComponentUtil::GetOrCreateComponent<LayoutElement>(Owner());
  element.SetPreferred({element.Preferred().x, std::min(needed, maxHeight)});
}
