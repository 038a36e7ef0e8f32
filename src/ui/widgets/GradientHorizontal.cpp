/*
 * Hands the two colours to an image as a gradient and to a label as corner colours, the left one
 * for the first two corners. A later change of the fields shows at the next activation.
 */
#include "ui/widgets/GradientHorizontal.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"

REGISTER_TYPE(GradientHorizontal)

void GradientHorizontal::OnActivated() {
  if (!IsEnabled()) return;
  if (Image* image = GetComponent<Image>()) image->SetGradient(leftColor, rightColor);
  if (Label* label = GetComponent<Label>()) {
    label->SetColor(Color());
    label->SetCornerColors(leftColor, leftColor, rightColor, rightColor);
  }
}
