#include <fmt/format.h>

#include "engine/Describe.h"
#include "engine/Graphic.h"
#include "engine/Image.h"
#include "engine/Label.h"
#include "engine/Widgets.h"
#include "engine/World.h"
#include "stage/Expect.h"

using testing::ElementsAre;

namespace {

/// Whoever a template wires its widgets to.
struct Hearer : Component {
  std::vector<std::string> heard;

  std::vector<std::string> Heard() { return std::exchange(heard, {}); }
  void OnPlayClick() { heard.push_back("play"); }
  void OnSwitch(bool on) { heard.push_back(on ? "on" : "off"); }
  void OnSlide(float value) { heard.push_back(fmt::format("{}", value)); }
  void OnChoice(int value) { heard.push_back(fmt::format("{}", value)); }
  void OnType(std::string text) { heard.push_back(text); }
  void OnSubmit(std::string text) { heard.push_back("submit " + text); }

  BOOST_DESCRIBE_CLASS(Hearer, (Component), (OnPlayClick, OnSwitch, OnSlide, OnChoice, OnType, OnSubmit), (),
                       ())
};

struct WidgetTest : testing::Test {
  SceneObject* screen = nullptr;

  /// An object that fills the screen, hears its widgets and has these children.
  void Show(const std::string& children) {
    World::SetScreenSize({1000, 1000});
    screen = &SceneObject::Copy(*Templates::Read(
        R"({ "stretch": [0, 0, 0, 0], "components": { "Hearer": {} }, "children": [)" + children + "] }",
        "test"));
    Frame();
  }
  std::vector<std::string> Heard() { return screen->GetComponent<Hearer>()->Heard(); }

  template <class T>
  T& Part(std::string_view path) {
    return *screen->Find(path)->GetComponent<T>();
  }
  Vector2 On(std::string_view path) {
    const Placement& placement = screen->Find(path)->placement;
    return placement.ToWorld(placement.GetRect().Center());
  }

  static void Frame(const std::function<void()>& input = {}) {
    World::Step(0.02, [&] {
      Input::BeginFrame();
      if (input) input();
    });
  }
  static void Tap(Vector2 place) {
    Frame([&] { Input::PointerDown(0, place); });
    Frame([&] { Input::PointerUp(0, place); });
  }
  void Tap(std::string_view path) { Tap(On(path)); }
};

}  // namespace

REGISTER_TYPE(Hearer)

// --- controls

constexpr const char* BUTTON = R"({ "name": "Play", "size": [400, 120],
  "components": { "Image": { "sprite": "CoralPill" },
                  "Button": { "onClick": "OnPlayClick", "image": "", "pressedSprite": "CoralPillPressed",
                              "disabledSprite": "MistPill", "sinking": "Text", "sink": 7 } },
  "children": [ { "name": "Text", "position": [0, 5], "components": { "Label": { "text": "Play" } } } ] })";

TEST_F(WidgetTest, AButtonClicksOnlyWhileItIsInteractable) {
  Show(BUTTON);
  auto& button = Part<Button>("Play");
  Tap("Play");
  EXPECT_THAT(Heard(), ElementsAre("play"));

  button.SetInteractable(false);
  Tap("Play");
  button.Click();
  EXPECT_THAT(Heard(), ElementsAre());

  button.SetInteractable(true);
  auto& outer = screen->AddComponent<Group>();
  outer.interactable = false;
  Tap("Play");
  EXPECT_THAT(Heard(), ElementsAre());
  auto& inner = button.Owner().AddComponent<Group>();
  inner.ignoresOuterGroups = true;
  Tap("Play");
  EXPECT_THAT(Heard(), ElementsAre("play"));
}

TEST_F(WidgetTest, APressedButtonSinksWhileTheFingerIsOnIt) {
  Show(BUTTON);
  const auto sprite = [&] { return Part<Image>("Play").GetSprite()->name; };
  const auto height = [&] { return screen->Find("Play/Text")->placement.AnchoredPosition().y; };

  const Vector2 on = On("Play"), beside{20, 20};
  Frame([&] { Input::PointerDown(0, on); });
  EXPECT_EQ(sprite(), "CoralPillPressed");
  EXPECT_EQ(height(), -2);
  Frame([&] { Input::PointerMove(0, beside); });
  EXPECT_EQ(sprite(), "CoralPill");
  EXPECT_EQ(height(), 5);
  Frame([&] { Input::PointerMove(0, on); });
  EXPECT_EQ(height(), -2);

  screen->SetActive(false);  // as when its dialog closes under the finger
  screen->SetActive(true);
  EXPECT_EQ(sprite(), "CoralPill");
  EXPECT_EQ(height(), 5);
}

TEST_F(WidgetTest, ADisabledButtonGoesPaleAndBack) {
  Show(BUTTON);
  auto& button = Part<Button>("Play");
  button.SetInteractable(false);
  EXPECT_EQ(Part<Image>("Play").GetSprite()->name, "MistPill");
  EXPECT_EQ(Part<Group>("Play").tint.a, 0.5f);

  auto& copy = *SceneObject::Copy(button.Owner(), screen).GetComponent<Button>();
  for (Button* each : {&button, &copy}) {
    each->SetInteractable(true);
    EXPECT_EQ(each->GetComponent<Image>()->GetSprite()->name, "CoralPill");
    EXPECT_EQ(each->GetComponent<Group>()->tint, Color());
  }

  // A sprite that it is given meanwhile stays.
  button.SetInteractable(false);
  Part<Image>("Play").SetSprite(Sprite::Load("GoldPill"));
  button.SetInteractable(true);
  EXPECT_EQ(Part<Image>("Play").GetSprite()->name, "GoldPill");
}

// --- toggles

constexpr const char* TOGGLES = R"({ "name": "Group", "components": { "ToggleGroup": {} } },
  { "name": "A", "position": [-300, 0], "components": { "Image": {}, "Toggle": { "onChange": "OnSwitch", "mark": "Mark", "offMark": "Off" } },
    "children": [ { "name": "Mark" }, { "name": "Off" } ] },
  { "name": "B", "components": { "Image": {}, "Toggle": { "onChange": "OnSwitch" } } })";

TEST_F(WidgetTest, ATogglesReportsWhatThePlayerDoes) {
  Show(TOGGLES);
  auto& toggle = Part<Toggle>("A");
  Tap("A");
  EXPECT_TRUE(toggle.IsOn());
  EXPECT_TRUE(screen->Find("A/Mark")->IsActive());
  EXPECT_FALSE(screen->Find("A/Off")->IsActive());
  Tap("A");
  EXPECT_THAT(Heard(), ElementsAre("on", "off"));
  toggle.SetOn(true);
  EXPECT_THAT(Heard(), ElementsAre());
}

TEST_F(WidgetTest, OfAGroupOneToggleIsOn) {
  Show(TOGGLES);
  auto& group = Part<ToggleGroup>("Group");
  auto &a = Part<Toggle>("A"), &b = Part<Toggle>("B");
  a.SetGroup(&group);
  b.SetOn(true);  // before it joins
  a.SetOn(true);
  b.SetGroup(&group);
  EXPECT_EQ(group.Selected(), &a);
  EXPECT_THAT(Heard(), ElementsAre());

  Tap("B");
  EXPECT_THAT(Heard(), ElementsAre("off", "on"));
  EXPECT_EQ(group.Selected(), &b);
  Tap("B");
  EXPECT_TRUE(b.IsOn());
  group.allowsNone = true;
  Tap("B");
  EXPECT_THAT(Heard(), ElementsAre("off"));
  EXPECT_EQ(group.Selected(), nullptr);

  b.SetOn(true);
  b.Owner().DestroyNow();
  Tap("A");
  EXPECT_THAT(Heard(), ElementsAre("on"));
}

// --- sliders and bars

TEST_F(WidgetTest, ASliderFollowsTheFinger) {
  Show(R"({ "name": "Volume", "size": [500, 60],
    "components": { "Image": {}, "Slider": { "minimum": 0, "maximum": 10, "whole": true, "onChange": "OnSlide", "fill": "Fill", "knob": "Track/Knob" } },
    "children": [ { "name": "Fill", "stretch": [0, 0, 0, 0] },
                  { "name": "Track", "stretch": [50, 0, 50, 0], "children": [ { "name": "Knob", "size": [60, 60] } ] } ] })");
  auto& slider = Part<Slider>("Volume");
  const float left = On("Volume").x - 200, y = On("Volume").y;  // where the knob stands at the least

  Frame([&] {
    Input::PointerDown(0, {left + 121, y});
    Input::PointerMove(0, {left + 202, y + 300});
    Input::PointerMove(0, {left + 900, y});
    Input::PointerUp(0, {left + 900, y});
  });
  EXPECT_THAT(Heard(), ElementsAre("3", "5", "10"));
  EXPECT_EQ(On("Volume/Track/Knob").x, left + 400);

  slider.SetValue(4);
  EXPECT_EQ(screen->Find("Volume/Fill")->placement.Size().x, 200);
  slider.SetRange(0, 0);
  EXPECT_EQ(slider.GetValue(), 0);
  EXPECT_EQ(screen->Find("Volume/Fill")->placement.Size().x, 0);
  EXPECT_THAT(Heard(), ElementsAre());
}

TEST_F(WidgetTest, AProgressBarFillsItsPart) {
  Show(
      R"({ "name": "Bar", "size": [200, 30], "components": { "ProgressBar": { "fill": "Fill", "smallest": 30 } },
            "children": [ { "name": "Fill", "stretch": [0, 0, 0, 0] } ] })");
  const struct {
    float value, maximum, width;
  } CASES[] = {{3, 10, 60}, {0.5f, 1, 100}, {15, 10, 200}, {-1, 10, 0}, {1, 10, 0}, {5, 0, 0}, {0, 0, 0}};
  const SceneObject& fill = *screen->Find("Bar/Fill");
  for (const auto& c : CASES) {
    Part<ProgressBar>("Bar").Set(c.value, c.maximum);
    EXPECT_EQ(fill.IsActive() ? fill.placement.Size().x : 0, c.width) << c.value << " of " << c.maximum;
  }
}

// --- typing

constexpr const char* INPUTS = R"(
  { "name": "Name", "size": [200, 60], "position": [0, 200], "components": { "Image": {},
      "TextInput": { "onChange": "OnType", "onSubmit": "OnSubmit", "label": "Text", "placeholder": "Hint", "caret": "Caret" } },
    "children": [ { "name": "Text", "stretch": [0, 0, 0, 0], "components": { "Label": { "catchesTaps": false } } },
                  { "name": "Hint", "components": { "Label": { "text": "Your name", "catchesTaps": false } } },
                  { "name": "Caret", "size": [4, 40] } ] },
  { "name": "Amount", "size": [200, 60], "components": { "Image": {}, "TextInput": {} } })";

TEST_F(WidgetTest, TypingChangesTheTextAtTheCaret) {
  Show(INPUTS);
  const struct {
    std::string before;
    std::vector<Input::Keystroke> strokes;
    std::string after;
  } CASES[] = {
      {"", {{"a"}, {"b"}, {"c"}}, "abc"},
      {"añb", {{"", Key::Left}, {"", Key::Backspace}, {"é"}}, "aéb"},
      {"añb", {{"", Key::Home}, {"", Key::Right}, {"", Key::Delete}, {"xy"}}, "axyb"},
      {"ab",
       {{"", Key::Home},
        {"", Key::Backspace},
        {"", Key::Left},
        {"1"},
        {"", Key::End},
        {"", Key::Right},
        {"", Key::Delete},
        {"2"}},
       "1ab2"},
      {"語", {{"\t\n"}, {"", Key::Backspace}, {"", Key::Backspace}}, ""},
  };
  auto& input = Part<TextInput>("Name");
  input.Focus();
  for (const auto& c : CASES) {
    input.SetText(c.before);
    Heard();
    Frame([&] {
      for (const Input::Keystroke& stroke : c.strokes)
        stroke.text.empty() ? Input::KeyDown(stroke.key) : Input::TypeText(stroke.text);
    });
    EXPECT_EQ(input.GetText(), c.after);
    EXPECT_EQ(Part<Label>("Name/Text").GetText(), c.after);
    EXPECT_EQ(screen->Find("Name/Hint")->IsActive(), c.after.empty());
    EXPECT_EQ(Heard().back(), c.after);
  }
}

TEST_F(WidgetTest, AnInputTakesOnlyWhatItAllows) {
  const struct {
    const char *settings, *typed, *text;
  } CASES[] = {{R"("allowed": "digits")", "a1.2-3", "123"},
               {R"("allowed": "decimal")", "1.2.x3", "1.23"},
               {R"("longest": 3)", "añbc", "añb"}};
  for (const auto& c : CASES) {
    Show(fmt::format(R"({{ "name": "Input", "components": {{ "TextInput": {{ {} }} }} }})", c.settings));
    Part<TextInput>("Input").Focus();
    Frame([&] { Input::TypeText(c.typed); });
    EXPECT_EQ(Part<TextInput>("Input").GetText(), c.text);
  }
}

TEST_F(WidgetTest, TheFocusGoesWithATap) {
  Show(INPUTS);
  auto &name = Part<TextInput>("Name"), &amount = Part<TextInput>("Amount");
  const auto type = [](const char* text) { Frame([&] { Input::TypeText(text); }); };
  type("lost");
  Tap("Name");
  type("Io");
  Tap("Amount");
  type("7");
  EXPECT_EQ(name.GetText(), "Io");
  EXPECT_EQ(amount.GetText(), "7");
  EXPECT_FALSE(name.HasFocus());

  Tap({5, 5});
  EXPECT_FALSE(amount.HasFocus());
  Heard();
  Tap("Name");
  Frame([] {
    Input::TypeText("n");
    Input::KeyDown(Key::Enter);
    Input::TypeText("lost");
  });
  EXPECT_THAT(Heard(), ElementsAre("Ion", "submit Ion"));

  name.Focus();
  name.Owner().SetActive(false);
  EXPECT_FALSE(name.HasFocus());
}

// --- choosing

struct DropDownTest : WidgetTest {
  DropDownTest() {
    Show(
        R"({ "name": "Behind", "stretch": [0, 0, 0, 0], "components": { "Image": {}, "Button": { "onClick": "OnPlayClick" } } },
      { "name": "Goal", "size": [400, 80], "position": [0, -300], "components": { "Image": {},
          "DropDown": { "onChange": "OnChoice", "label": "Text", "list": "List",
                        "options": [ { "text": "Stones" }, { "text": "Crates" }, { "text": "Gates" } ] } },
        "children": [ { "name": "Text", "components": { "Label": {} } },
                      { "name": "List", "anchor": [0.5, 0], "pivot": [0.5, 1], "size": [400, 300], "components": { "VerticalGroup": {}, "Image": {} } } ] })");
  }
  DropDown& dropDown = Part<DropDown>("Goal");
};

TEST_F(DropDownTest, AChoiceClosesTheList) {
  EXPECT_FALSE(dropDown.IsOpen());
}
