/*
 * Builds a strip of three tabs with empty pages and selects them by index and by tap, checking
 * after each change which pages show and which indices the listeners were told. A tab's button and
 * shadow have to be the reverse of its page: the tab whose page shows cannot be pressed and has no
 * shadow.
 */
#include "engine/drawing/Image.h"
#include "engine/widgets/Button.h"
#include "stage/Expect.h"
#include "stage/Stage.h"
#include "ui/input/TabButtonPanel.h"

namespace {

TEST(TabStrip, ShowsThePageOfTheSelectedTabAlone) {
  Stage stage;
  auto& strip = *stage.Show(R"({ "template": "TabButtonPanel" })").GetComponent<TabButtonPanel>();
  for (const char* name : {"A", "B", "C"}) strip.AddTabButton(SceneObject::Create(name), name, nullptr);
  std::vector<int> told;
  strip.tabChangedEvent.Add([&](int index) { told.push_back(index); });
  const auto shown = [&] {
    std::string pages;
    for (const Ref<TabButton>& tab : strip.tabButtons()) {
      if (tab->panel()->IsActive()) pages += tab->panel()->name;
      EXPECT_EQ(tab->button->IsInteractable(), !tab->panel()->IsActive());
      EXPECT_EQ(tab->shadowImage->IsActive(), !tab->panel()->IsActive());
    }
    return pages;
  };

  strip.SetTabIndex(1);
  EXPECT_EQ(shown(), "B");
  stage.Tap(*strip.GetTabButton(2));
  EXPECT_EQ(shown(), "C");
  // No tab has index 5, so no page is left showing, yet the listeners still hear the 5.
  strip.SetTabIndex(5);
  EXPECT_EQ(shown(), "");
  EXPECT_THAT(told, testing::ElementsAre(1, 2, 5));
  EXPECT_FALSE(strip.GetTabButton(-1) || strip.GetTabButtonPanel(3) ||
               strip.GetTabButton(0)->iconImage->IsActive());

  strip.Clear();
  EXPECT_EQ(strip.Owner().ChildCount(), 0);
}

}  // namespace
