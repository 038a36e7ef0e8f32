/*
 * Tests how a BaseBehaviour switches other components and their objects on and off, and how a
 * BaseModel prints itself. The small subclasses are described and registered because the results
 * contain their exact names.
 */
#include "engine/core/Describe.h"
#include "foundation/BaseBehaviour.h"
#include "foundation/BaseModel.h"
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
  // The third argument silences the warning about a missing component, so the count stays at 1.
  panel.SetActive(Ref<TestPanel>(), true, true);
  EXPECT_EQ(CountLogged("warning: "), 1);
}

TEST(BaseModel, SaysItsExactClassAndContent) {
  TestModel model;
  model.marks = 3;
  // Seen through the base class, the model must still print its own name and members.
  const BaseModel& base = model;
  EXPECT_EQ(base.ToString(), "TestModel {\n  \"marks\": 3\n}");
}
