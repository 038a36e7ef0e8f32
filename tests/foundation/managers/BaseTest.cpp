/*
 * Checks the helpers with which a behaviour changes other components, and the text form of a
 * model. The helpers get references that are live, empty or destroyed: a live target is changed, a
 * missing one gives a warning that names its kind, and the quiet flag silences that warning. The
 * test classes are described and registered so that they can be handled by type.
 */
#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ScrollView.h"
#include "foundation/managers/BaseBehaviour.h"
#include "foundation/managers/BaseModel.h"
#include "stage/Expect.h"

namespace {

struct TestPanel : BaseBehaviour {
  BOOST_DESCRIBE_CLASS(TestPanel, (BaseBehaviour), (), (), ())
};

struct TestModel : BaseModel {
  int marks = 0;
  BOOST_DESCRIBE_CLASS(TestModel, (BaseModel), (marks), (), ())
};

}  // namespace

REGISTER_TYPE(TestPanel)
REGISTER_TYPE(TestModel)

TEST(BaseBehaviour, ChangesPartsThatAreThere) {
  auto& panel = SceneObject::Create("panel").AddComponent<TestPanel>();
  EXPECT_EQ(panel.GetLocalizationPrefix(), "TestPanel_");

  auto& part = SceneObject::Create("part", &panel.Owner()).AddComponent<TestPanel>();
  panel.SetActive(Ref<TestPanel>(part), false);
  EXPECT_FALSE(part.Owner().IsActiveSelf());
  panel.SetEnabled(Ref<TestPanel>(part), false);
  EXPECT_FALSE(part.IsEnabled());

  panel.SetActive(Ref<TestPanel>(), true);
  EXPECT_EQ(CountLogged("warning: Cannot set active; component is null."), 1);
  // The last argument asks for quiet, so the count stays at the one warning from the call before.
  panel.SetActive(Ref<TestPanel>(), true, true);
  EXPECT_EQ(CountLogged("warning: "), 1);
}

TEST(BaseBehaviour, SetsWidgetsOrSaysWhichKindIsMissing) {
  auto& panel = SceneObject::Create("panel").AddComponent<TestPanel>();
  auto& parts = SceneObject::Create("parts");
  const Ref<Button> button = parts.AddComponent<Button>();
  const Ref<ScrollView> list = parts.AddComponent<ScrollView>();
  const Ref<Image> image = parts.AddComponent<Image>();
  const Ref<Label> label = parts.AddComponent<Label>();
  const Color red{1, 0, 0, 1};
  // Holds every setter call once, so that the same seven run on live widgets and, later, on
  // destroyed ones.
  const auto setAll = [&](bool quiet) {
    panel.SetInteractable(button, false, quiet);
    panel.SetVertical(list, false, quiet);
    panel.SetScrollSensitivity(list, 3, quiet);
    panel.SetSprite(image, nullptr, quiet);
    panel.SetColor(image, red, quiet);
    panel.SetText(label, "Stone", quiet);
    panel.SetColor(label, red, quiet);
  };

  setAll(false);
  EXPECT_FALSE(button->IsInteractable() || list->vertical);
  EXPECT_EQ(list->sensitivity, 3);
  EXPECT_EQ(image->GetColor(), red);
  EXPECT_EQ(label->GetText(), "Stone");
  EXPECT_EQ(label->GetColor(), red);

  // The references outlive the widgets and count as null from here on, which each setter has to
  // notice before it touches its target.
  parts.DestroyNow();
  // The quiet run comes first, since the warnings of the loud one would spoil the count of zero.
  setAll(true);
  EXPECT_EQ(CountLogged("warning: "), 0);
  setAll(false);
  // Interactable, vertical and scroll sensitivity share this text, which makes three. Sprite and
  // colour make two for the image, text and colour two for the label.
  EXPECT_EQ(CountLogged("warning: Cannot set active; selectable is null."), 3);
  EXPECT_EQ(CountLogged("; image is null."), 2);
  EXPECT_EQ(CountLogged("; tmpText is null."), 2);
}

TEST(BaseModel, SaysItsExactClassAndContent) {
  TestModel model;
  model.marks = 3;
  // Asked through the base, the text must still name the derived class and list its field, so it
  // cannot rest on the static type.
  const BaseModel& base = model;
  EXPECT_EQ(base.ToString(), "TestModel {\n  \"marks\": 3\n}");
}
