/*
 * Plays widgets as a player would and checks what they show and report. The fixture builds a panel
 * from JSON and puts a Hearer on it, whose methods the widgets name as their handlers. Input comes
 * through the Stage, or through InOneFrame when several events must share a frame. Heard() then
 * hands over the reports and empties the log, so each check covers what happened since the last
 * one. Fixtures derived from Widgets lay out their widgets before the test body runs.
 */
#include <fmt/format.h>

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/DropDown.h"
#include "engine/widgets/ProgressBar.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/TextInput.h"
#include "engine/widgets/Toggle.h"
#include "stage/Expect.h"
#include "stage/Stage.h"

using testing::ElementsAre;

namespace {

/// Whoever the widgets are wired to.
struct Hearer : Component {
  // Keeps reports as text in one list, so that the order between different handlers can be checked
  // too.
  std::vector<std::string> heard;

  void OnPlayClick() { heard.push_back("play"); }
  void OnSwitch(bool on) { heard.push_back(on ? "on" : "off"); }
  // A whole float is printed without a fraction: 3.0f is heard as "3".
  void OnSlide(float value) { heard.push_back(fmt::format("{}", value)); }
  void OnChoice(int value) { heard.push_back(fmt::format("{}", value)); }
  void OnType(std::string text) { heard.push_back(text); }
  // The prefix tells a submission from a change to the same text.
  void OnSubmit(std::string text) { heard.push_back("submit " + text); }

  // The layouts name these handlers as strings, so a new one has to be listed here as well to be
  // found by its name.
  BOOST_DESCRIBE_CLASS(Hearer, (Component), (OnPlayClick, OnSwitch, OnSlide, OnChoice, OnType, OnSubmit), (),
                       ())
};

struct Widgets : testing::Test {
  Stage stage;
  // Set by Show; Heard() must not be called before that.
  Ref<Hearer> hearer;

  // Takes one widget, or several with commas between them, as they are pasted between the brackets
  // of the panel's children. The panel fills the stage.
  SceneObject& Show(const std::string& widgets) {
    SceneObject& panel = stage.Show(
        R"({ "name": "Panel", "stretch": [0, 0, 0, 0], "components": { "Hearer": {} }, "children": [)" +
        widgets + "] }");
    hearer = panel.GetComponent<Hearer>();
    return panel;
  }
  // Leaves an empty log behind, so an empty result means that nothing was reported since the last
  // call.
  std::vector<std::string> Heard() { return std::exchange(hearer->heard, {}); }

  // Gives the centre of the rectangle in world coordinates, whatever the pivot, ready to be used
  // as a pointer position.
  Vector2 Middle(const std::string& path) {
    const Placement& placement = stage.Find(path).placement;
    return placement.ToWorld(placement.GetRect().Center());
  }
  float Width(const std::string& path) { return stage.Find(path).placement.Size().x; }
};

/// What arrives between two frames.
void InOneFrame(const std::function<void()>& input) {
  World::Step(0.02, [&] {
    // Has to come ahead of the events, so that they belong to the frame that begins here.
    Input::BeginFrame();
    input();
  });
}

}  // namespace

REGISTER_TYPE(Hearer)

// --- buttons

struct Buttons : Widgets {
  // Members are initialised in the order of their declaration: the panel must come before the two
  // references, which look up what it has put on the stage.
  SceneObject& panel = Show(R"({ "name": "Play", "size": [400, 120],
    "components": { "Image": { "sprite": "CoralPill" },
                    "Button": { "onClick": "OnPlayClick", "image": "", "pressedSprite": "CoralPillPressed",
                                "disabledSprite": "MistPill", "sinking": "Text", "sink": 7 } },
    "children": [ { "name": "Text", "position": [0, 5] } ] })");
  Button& button = stage.Find<Button>("Play");
  Image& image = stage.Find<Image>("Play");
};

TEST_F(Buttons, ClickOnlyWhileTheyAreInteractable) {
  stage.Tap("Play");
  EXPECT_THAT(Heard(), ElementsAre("play"));

  // A group further out switches off the buttons inside it, though the button itself is still
  // interactable.
  panel.AddComponent<Group>().interactable = false;
  stage.Tap("Play");
  EXPECT_THAT(Heard(), ElementsAre());
  // A group on the button that ignores the outer ones lifts their ban.
  button.Owner().AddComponent<Group>().ignoresOuterGroups = true;
  stage.Tap("Play");
  EXPECT_THAT(Heard(), ElementsAre("play"));

  button.SetInteractable(false);
  stage.Tap("Play");
  // A disabled button refuses a click made by code just as it does a tap.
  button.Click();
  EXPECT_THAT(Heard(), ElementsAre());
}

TEST_F(Buttons, SinkWhileTheFingerIsOnThem) {
  // Checks the picture and the child that sinks with it. The text rests at 5 and goes down by the
  // "sink" of 7, hence -2 while pressed.
  const auto expect = [&](const char* sprite, float height) {
    EXPECT_EQ(image.GetSprite()->name, sprite);
    EXPECT_EQ(stage.Find("Text").placement.AnchoredPosition().y, height);
  };
  const Vector2 on = Middle("Play"), beside{20, 20};
  InOneFrame([&] { Input::PointerDown(0, on); });
  expect("CoralPillPressed", -2);
  // The finger stays down all the while: sliding off raises the button, and sliding back presses
  // it again without a new PointerDown.
  InOneFrame([&] { Input::PointerMove(0, beside); });
  expect("CoralPill", 5);
  InOneFrame([&] { Input::PointerMove(0, on); });
  expect("CoralPillPressed", -2);

  panel.SetActive(false);  // their dialog closes under the finger
  panel.SetActive(true);
  // No PointerUp has come, so being deactivated must itself undo the pressed look.
  expect("CoralPill", 5);
}

TEST_F(Buttons, GoPaleWhileTheyAreDisabled) {
  button.SetInteractable(false);
  EXPECT_EQ(image.GetSprite()->name, "MistPill");
  // The layout gives the button no group, so it must have got one by itself to carry the
  // half-transparent tint.
  EXPECT_EQ(button.GetComponent<Group>()->tint.a, 0.5f);

  // Copied while disabled, the copy shows MistPill. It must still know CoralPill as its normal
  // sprite, or enabling it would leave it pale.
  Button& copy = *SceneObject::Copy(button.Owner(), &panel).GetComponent<Button>();
  for (Button* each : {&button, &copy}) {
    each->SetInteractable(true);
    EXPECT_EQ(each->GetComponent<Image>()->GetSprite()->name, "CoralPill");
    EXPECT_EQ(each->GetComponent<Group>()->tint, Color());
  }
}

TEST_F(Buttons, KeepTheSpriteThatTheyAreGivenMeanwhile) {
  button.SetInteractable(false);
  // Replaces the normal sprite while the disabled one is showing; enabling must then not put the
  // old CoralPill back.
  image.SetSprite(Sprite::Load("GoldPill"));
  button.SetInteractable(true);
  EXPECT_EQ(image.GetSprite()->name, "GoldPill");
}

// --- toggles

struct Toggles : Widgets {
  // A has a mark for on and one for off, B has neither, so both marks are optional. A is moved 300
  // to the left to keep taps on one from hitting the other.
  SceneObject& panel = Show(R"(
    { "name": "A", "position": [-300, 0],
      "components": { "Image": {}, "Toggle": { "onChange": "OnSwitch", "mark": "Mark", "offMark": "Cross" } },
      "children": [ { "name": "Mark" }, { "name": "Cross" } ] },
    { "name": "B", "components": { "Image": {}, "Toggle": { "onChange": "OnSwitch" } } })");
  Toggle &a = stage.Find<Toggle>("A"), &b = stage.Find<Toggle>("B");
};

TEST_F(Toggles, ReportOnlyWhatThePlayerDoes) {
  stage.Tap("A");
  EXPECT_TRUE(a.IsOn());
  EXPECT_TRUE(stage.Find("Mark").IsActive());
  EXPECT_FALSE(stage.Find("Cross").IsActive());
  stage.Tap("A");
  EXPECT_THAT(Heard(), ElementsAre("on", "off"));

  // A change made by code moves the toggle but is not reported.
  a.SetOn(true);
  EXPECT_THAT(Heard(), ElementsAre());
}

TEST_F(Toggles, OfAGroupOneIsOn) {
  auto& group = panel.AddComponent<ToggleGroup>();
  a.SetGroup(&group);
  a.SetOn(true);
  b.SetOn(true);
  // B is already on when it joins a group in which A is on. The newcomer has to give way, and
  // nobody is told.
  b.SetGroup(&group);
  EXPECT_EQ(group.Selected(), &a);
  EXPECT_THAT(Heard(), ElementsAre());

  stage.Tap("B");
  EXPECT_EQ(group.Selected(), &b);
  // The one that goes off reports before the one that goes on.
  EXPECT_THAT(Heard(), ElementsAre("off", "on"));

  // A tap on the chosen toggle does nothing while the group demands a choice. Its silence is
  // checked below, where the log holds a single "off".
  stage.Tap("B");
  EXPECT_EQ(group.Selected(), &b);
  group.allowsNone = true;
  stage.Tap("B");
  EXPECT_EQ(group.Selected(), nullptr);
  EXPECT_THAT(Heard(), ElementsAre("off"));

  b.SetOn(true);
  // The group's chosen toggle disappears. The next choice must not reach for it, so "on" is heard
  // without an "off" before it.
  b.Owner().DestroyNow();
  stage.Tap("A");
  EXPECT_THAT(Heard(), ElementsAre("on"));
}

// --- sliders and bars

TEST_F(Widgets, ASliderFollowsTheFinger) {
  // The track is 500 - 50 - 50 = 400 wide and the range is 10, so one whole step of the value
  // takes 40 units.
  Show(R"({ "name": "Volume", "size": [500, 60],
    "components": { "Image": {}, "Slider": { "maximum": 10, "whole": true, "onChange": "OnSlide", "fill": "Fill",
                                             "knob": "Track/Knob" } },
    "children": [ { "name": "Fill", "stretch": [0, 0, 0, 0] },
                  { "name": "Track", "stretch": [50, 0, 50, 0],
                    "children": [ { "name": "Knob", "size": [60, 60] } ] } ] })");
  // At value 0 the knob stands at the left end of the track, so distances from here are distances
  // along it.
  const Vector2 start = Middle("Knob");
  // Each event of the frame counts, not just the last: 121 / 40 is rounded to 3, 202 / 40 to 5,
  // and 900 is held at the maximum of 10. The height of 300 makes no difference, and letting go at
  // the same place reports nothing new.
  InOneFrame([&] {
    Input::PointerDown(0, start + Vector2{121, 0});
    Input::PointerMove(0, start + Vector2{202, 300});
    Input::PointerMove(0, start + Vector2{900, 0});
    Input::PointerUp(0, start + Vector2{900, 0});
  });
  EXPECT_THAT(Heard(), ElementsAre("3", "5", "10"));
  EXPECT_EQ(Middle("Knob").x, start.x + 400);

  auto& slider = stage.Find<Slider>("Volume");
  slider.SetValue(4);
  // The fill spans the whole widget, not the track: 4 / 10 of 500 is 200.
  EXPECT_EQ(Width("Fill"), 200);
  // An empty range must not lead to a division by zero; value and fill both go to 0.
  slider.SetRange(0, 0);
  EXPECT_EQ(slider.GetValue(), 0);
  EXPECT_EQ(Width("Fill"), 0);
  EXPECT_THAT(Heard(), ElementsAre());

  slider.SetWhole(false);
  slider.SetRange(0, 400);
  // A range of 400 on a track of 400 units makes the value equal to the distance. A move of just 2
  // units must already count, with no threshold to pass first.
  stage.Press(start + Vector2{100, 0}).Enter(start + Vector2{102, 0});
  EXPECT_EQ(slider.GetValue(), 102) << "from the first step on";
}

TEST_F(Widgets, AProgressBarFillsItsPart) {
  Show(
      R"({ "name": "Bar", "size": [200, 30], "components": { "ProgressBar": { "fill": "Fill", "smallest": 30 } },
            "children": [ { "name": "Fill", "stretch": [0, 0, 0, 0] } ] })");
  // The full width is 200. 15 of 10 is held at full and -1 at nothing. 1 of 10 would be 20 wide,
  // below the smallest width of 30, so nothing is shown. A maximum of 0 gives an empty bar, too.
  const struct {
    float value, maximum, width;
  } CASES[] = {{5, 10, 100}, {0.25f, 1, 50}, {15, 10, 200}, {-1, 10, 0}, {1, 10, 0}, {5, 0, 0}, {0, 0, 0}};
  for (const auto& c : CASES) {
    stage.Find<ProgressBar>("Bar").Set(c.value, c.maximum);
    // A hidden fill counts as 0, whatever width it has been left with.
    EXPECT_EQ(stage.Find("Fill").IsActive() ? Width("Fill") : 0, c.width) << c.value << " of " << c.maximum;
  }
}

// --- typing

struct TextInputs : Widgets {
  // Name has a label, a placeholder and a caret; Amount has none of them and must take text all
  // the same.
  TextInputs() {
    Show(R"(
      { "name": "Name", "size": [200, 60], "position": [0, 200], "components": { "Image": {},
          "TextInput": { "onChange": "OnType", "onSubmit": "OnSubmit", "label": "Text", "placeholder": "Hint",
                         "caret": "Caret" } },
        "children": [
          { "name": "Text", "stretch": [0, 0, 0, 0], "components": { "Label": { "align": "Left", "wraps": false } } },
          { "name": "Hint", "components": { "Label": { "text": "Your name" } } },
          { "name": "Caret", "size": [4, 40] } ] },
      { "name": "Amount", "size": [200, 60], "components": { "Image": {}, "TextInput": {} } })");
  }
  TextInput& Name() { return stage.Find<TextInput>("Name"); }
};

TEST_F(TextInputs, TakeStrokesInTheirOrderAtTheCaret) {
  using Strokes = std::vector<Input::Keystroke>;
  // An empty text marks a stroke as a key. The loop below relies on this to tell keys from typing.
  const Input::Keystroke left{"", Key::Left}, right{"", Key::Right}, home{"", Key::Home}, end{"", Key::End},
      backspace{"", Key::Backspace}, erase{"", Key::Delete};
  // The caret starts behind the text. In "añb", left and backspace remove the whole ñ, two bytes
  // in UTF-8, and é takes its place. Backspace and left do nothing at the beginning, nor do right
  // and delete at the end. Tab and line break are dropped: had they been taken, two backspaces
  // could not empty the text. "<b>" stays as typed.
  const struct {
    std::string before;
    Strokes strokes;
    std::string after;
  } CASES[] = {
      {"", {{"a"}, {"b"}, backspace, {"c"}}, "ac"},
      {"añb", {left, backspace, {"é"}}, "aéb"},
      {"añb", {home, right, erase, {"xy"}}, "axyb"},
      {"ab", {home, backspace, left, {"1"}, end, right, erase, {"2"}}, "1ab2"},
      {"語", {{"\t\n"}, backspace, backspace}, ""},
      {"", {{"<b>"}}, "<b>"},
  };
  Name().Focus();
  for (const auto& c : CASES) {
    Name().SetText(c.before);
    // Setting the text from code is silent. This also proves that the round before left nothing in
    // the log.
    EXPECT_THAT(Heard(), ElementsAre());
    InOneFrame([&] {
      for (const auto& stroke : c.strokes)
        stroke.text.empty() ? Input::KeyDown(stroke.key) : Input::TypeText(stroke.text);
    });
    EXPECT_EQ(Name().GetText(), c.after);
    // Strokes in between may report as well, so just the last report has to match the final text.
    EXPECT_EQ(Heard().back(), c.after);
    EXPECT_EQ(stage.Find<Label>("Text").GetText(), c.after);
    // The placeholder shows exactly while the text is empty.
    EXPECT_EQ(stage.Find("Hint").IsActive(), c.after.empty());
  }
}

TEST_F(TextInputs, TakeOnlyWhatTheyAllow) {
  // The second point of "1.2.x3" is dropped along with the x, as a number has one at most. The
  // longest length counts characters: "añb" fits into 3 though it takes 4 bytes.
  const struct {
    const char *settings, *typed, *text;
  } CASES[] = {{R"("allowed": "digits")", "a1.2-3", "123"},
               {R"("allowed": "decimal")", "1.2.x3", "1.23"},
               {R"("longest": 3)", "añbc", "añb"}};
  for (const auto& c : CASES) {
    // The doubled braces come out of fmt as single ones; the lone {} receives the settings.
    auto& input = *stage.Show(fmt::format(R"({{ "components": {{ "TextInput": {{ {} }} }} }})", c.settings))
                       .GetComponent<TextInput>();
    input.Focus();
    stage.Type(c.typed);
    EXPECT_EQ(input.GetText(), c.text);
  }
}

TEST_F(TextInputs, HaveTheFocusAfterATapUntilTheNextOneBeside) {
  auto& amount = stage.Find<TextInput>("Amount");
  // What is typed before the first tap has no receiver and is dropped. Each tap on a field then
  // moves the focus to it and away from the other.
  stage.Type("lost").Tap("Name").Type("Io").Tap("Amount").Type("7");
  EXPECT_EQ(Name().GetText(), "Io");
  EXPECT_EQ(amount.GetText(), "7");
  EXPECT_FALSE(Name().HasFocus());

  // Pressing beside the field is not enough to take the focus; that happens on release.
  stage.Press(Vector2{5, 5}).Wait(0.1f);
  EXPECT_TRUE(amount.HasFocus()) << "a phone's keyboard goes with it, and may take what is tapped along";
  stage.Release().Type("lost");
  EXPECT_EQ(amount.GetText(), "7");

  EXPECT_FALSE(TextInput::Focused());

  // Their dialog closes.
  Name().Focus();
  EXPECT_EQ(TextInput::Focused(), &Name());
  Name().Owner().SetActive(false);
  // Both views have to agree: the input's own and the static one, which must not go on pointing at
  // an input that is hidden or, below, destroyed.
  EXPECT_FALSE(Name().HasFocus() || TextInput::Focused());
  amount.Focus();
  amount.Owner().DestroyNow();
  EXPECT_FALSE(TextInput::Focused());
}

TEST_F(TextInputs, KeepTheFocusWhenAThumbLeavesThatHasRestedBeside) {
  constexpr int THUMB = 5;
  const Vector2 edge{5, 5};
  // The thumb comes down while nothing has the focus, so lifting it later is no reason to take
  // away the focus gained meanwhile.
  InOneFrame([&] { Input::PointerDown(THUMB, edge); });
  stage.Tap("Name");
  InOneFrame([&] { Input::PointerUp(THUMB, edge); });
  EXPECT_TRUE(Name().HasFocus());

  // This time Name has the focus when the thumb comes down. So its release counts as a tap beside,
  // even though Name was tapped again in between.
  InOneFrame([&] { Input::PointerDown(THUMB, edge); });
  stage.Tap("Name");
  EXPECT_TRUE(Name().HasFocus());
  InOneFrame([&] { Input::PointerUp(THUMB, edge); });
  EXPECT_FALSE(Name().HasFocus());
}

TEST_F(TextInputs, SubmitOnEnter) {
  Name().Focus();
  InOneFrame([] {
    Input::TypeText("Io");
    Input::KeyDown(Key::Enter);
    // Comes after Enter within the same frame and must no longer reach the text.
    Input::TypeText("lost");
  });
  EXPECT_THAT(Heard(), ElementsAre("Io", "submit Io"));
}

TEST_F(TextInputs, KeepTheCaretInView) {
  // The caret's distance from the left edge of the field, which is 200 wide: 0 is the left edge,
  // 200 the right one.
  const auto caret = [&] { return Middle("Caret").x - Middle("Name").x + 100; };
  stage.Tap("Name");
  const float start = caret();
  stage.Type("mmm");
  EXPECT_GT(caret(), start + 20);
  stage.Type("mmmmmmmmmmmmmmmmmmmmmmmm");
  // The text is now wider than the field, so it has to be scrolled for the caret to stay at the
  // right edge. Home then brings its beginning back into view.
  EXPECT_NEAR(caret(), 200, 1);
  stage.Key(Key::Home);
  EXPECT_NEAR(caret(), 0, 1);

  Name().SetText("mm");  // a tap puts it between the nearest characters
  // One unit from the left edge is nearest to the place before the first m, so "a" goes there. The
  // second tap, in the middle of the field, lies behind the short text and puts the caret at its
  // end.
  stage.Tap(Middle("Name") + Vector2{-99, 0}).Type("a").Tap("Name").Type("z");
  EXPECT_EQ(Name().GetText(), "ammz");
}

// --- choosing

struct DropDowns : Widgets {
  DropDowns() {
    // The template has to be on disk, and its folder known to the assets, before a list can make
    // options from it. The two full-size siblings serve as traps: Behind reports taps that get
    // through, Above covers everything once it is active.
    m_resources.Write(
        "data/templates/GoalOption.json",
        R"({ "name": "GoalOption", "size": [400, 100], "components": { "Image": {}, "Toggle": {} },
      "children": [ { "name": "Text", "components": { "Label": {} } },
                    { "name": "Icon", "components": { "Image": {} } } ] })");
    Assets::AddFolder(m_resources.path);
    Show(R"({ "name": "Behind", "stretch": [0, 0, 0, 0],
              "components": { "Image": {}, "Button": { "onClick": "OnPlayClick" } } },
            { "name": "Goal", "size": [400, 80], "anchor": [0.5, 0], "position": [0, 200], "components": { "Image": {},
                "DropDown": { "onChange": "OnChoice", "label": "Chosen", "list": "List", "optionTemplate": "GoalOption",
                              "options": [ { "text": "Stones" }, { "text": "Crates", "sprite": "CrateWood" } ] } },
              "children": [ { "name": "Chosen", "components": { "Label": {} } },
                            { "name": "List", "anchor": [0.5, 0], "pivot": [0.5, 1], "size": [400, 200],
                              "components": { "VerticalGroup": {}, "Image": {} } } ] },
            { "name": "Above", "stretch": [0, 0, 0, 0], "components": { "Image": {} } })");
    stage.Find("Above").SetActive(false);
  }
  // Runs before the members are destroyed, so the folder is taken off the list while it still
  // exists.
  ~DropDowns() { Assets::RemoveFolder(m_resources.path); }

  DropDown& Goal() { return stage.Find<DropDown>("Goal"); }
  // The two options are 100 high each and fill the list of 200, so their centres lie 50 above and
  // 50 below its middle.
  Vector2 Option(int index) { return Middle("List") + Vector2{0, index ? -50.f : 50.f}; }
  std::string Chosen() { return stage.Find<Label>("Chosen").GetText(); }

 private:
  TempFolder m_resources;
};

TEST_F(DropDowns, OpenAListAndCloseOnAChoice) {
  EXPECT_FALSE(Goal().IsOpen());
  stage.Tap("Goal");
  EXPECT_TRUE(Goal().IsOpen());
  // The list is 200 high and hangs beneath a widget placed just 200 above the bottom edge, so it
  // must be kept from leaving the screen.
  EXPECT_GE(stage.Find("List").placement.WorldCorners().corner[0].y, 0);
  // Find gives the first option here, and its toggle is on because the value is still 0.
  EXPECT_TRUE(stage.Find<Toggle>("List/GoalOption").IsOn());
  // Covers the whole panel as a later sibling while the list is open. The tap must reach the
  // option nonetheless, so an open list has to lie above everything else.
  stage.Find("Above").SetActive(true);
  stage.Tap(Option(1));
  EXPECT_FALSE(Goal().IsOpen());
  EXPECT_EQ(Chosen(), "Crates");
  EXPECT_THAT(Heard(), ElementsAre("1"));

  stage.Find("Above").SetActive(false);
  // Choosing what is already chosen closes the list but reports no change.
  stage.Tap("Goal").Tap(Option(1));  // the same again
  EXPECT_FALSE(Goal().IsOpen());
  EXPECT_THAT(Heard(), ElementsAre());
}

TEST_F(DropDowns, CloseOnATapBesideThatNothingElseHears) {
  // Behind fills the panel with a button, yet the tap that closes the list must not click it. The
  // same tap with the list closed does.
  stage.Tap("Goal").Tap(Vector2{5, 5});
  EXPECT_FALSE(Goal().IsOpen());
  EXPECT_THAT(Heard(), ElementsAre());
  stage.Tap(Vector2{5, 5});
  EXPECT_THAT(Heard(), ElementsAre("play"));

  stage.Tap("Goal");
  Goal().Owner().SetActive(false);
  // Hiding the widget closes its list for good; it must not be open again when the widget returns.
  Goal().Owner().SetActive(true);
  EXPECT_FALSE(Goal().IsOpen());
}

TEST_F(DropDowns, ShowWhatCodeSetsInSilence) {
  Goal().SetValue(1);
  EXPECT_EQ(Chosen(), "Crates");
  Goal().SetOptions({{"Gates", nullptr}});
  // The value was 1, which a list of one option does not have, so it falls back to 0.
  EXPECT_EQ(Goal().GetValue(), 0);
  EXPECT_EQ(Chosen(), "Gates");
  // With no options at all the label is emptied instead of keeping the last text.
  Goal().SetOptions({});
  EXPECT_EQ(Chosen(), "");
  EXPECT_THAT(Heard(), ElementsAre());
}
