/*
 * Goes through the items that are drawn now and turns what should not be seen into lines of text
 * that name the object. FindFlaws takes the texts and pictures found by FindMissingContent first,
 * then measures the visible labels, and last the parts that catch taps. The script command throws
 * when that list has any line, so scripts and tests share the same checks. Nothing is kept between
 * calls.
 */
#include "stage/Flaws.h"

#include <fmt/core.h>

#include <algorithm>
#include <map>

#include "engine/drawing/Image.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"
#include "engine/widgets/Control.h"
#include "engine/widgets/TextInput.h"
#include "stage/Script.h"
#include "stage/Touchable.h"

namespace {

// The half unit forgives rounding: a side of 87.6 passes, 87.4 does not.
constexpr float SMALLEST_CONTROL = 88 - 0.5f;  // canvas units
constexpr float OVERHANG = 14;                 // that outlines, shadows and descenders may have

bool IsVisible(const Drawing::Item& item) {
  return item.graphic && item.color.a > 0.05f;
}

// Two capitals are asked for, so that a plain word like "Play" passes even if a type has that
// name.
bool IsClassName(const std::string& text) {
  const auto isUpper = [](unsigned char c) { return std::isupper(c); };
  return std::ranges::count_if(text, isUpper) > 1 && Type::Find(text);
}

// The margin widens the outer rectangle on each side: with 14, an inner edge at -10 still holds
// against an outer edge at 0, one at -15 does not.
bool Holds(const Rect& outer, const Rect& inner, float margin) {
  return inner.XMin() >= outer.XMin() - margin && inner.XMax() <= outer.XMax() + margin &&
         inner.YMin() >= outer.YMin() - margin && inner.YMax() <= outer.YMax() + margin;
}

// A mirrored object swaps its corners; the lesser corner and the absolute sides keep width and
// height positive.
Rect ToScreen(const SceneObject& object, const Rect& own) {
  const Vector2 a = object.placement.ToWorld({own.XMin(), own.YMin()}),
                b = object.placement.ToWorld({own.XMax(), own.YMax()});
  return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(b.x - a.x), std::abs(b.y - a.y)};
}

// Adds one flaw at most for a label: the screen is looked at only when the text fits its own
// rectangle. A masked label is not held to the screen's edges.
void CheckFit(Label& label, bool isMasked, std::vector<std::string>& flaws) {
  const SceneObject& object = label.Owner();
  // What is typed scrolls in its field.
  if (label.GetMesh().vertices.empty() || dynamic_cast<const TextInput*>(ControlAround(object))) return;
  // What pops up has no size in its first frame, and so no letters that could be measured.
  if (ToScreen(object, object.placement.GetRect()).Size() == Vector2()) return;
  // The ink is in the label's own space, as GetRect is, and has to be converted before it is
  // compared with the screen.
  const Rect ink = label.MeshBounds(), screen{0, 0, World::ScreenSize().x, World::ScreenSize().y};
  const Rect shown = ToScreen(object, ink);
  // What lies wholly beside the screen is waiting for its turn.
  const bool isPartlyOn =
      shown.XMax() > 0 && shown.XMin() < screen.width && shown.YMax() > 0 && shown.YMin() < screen.height;
  if (!Holds(object.placement.GetRect(), ink, OVERHANG))
    flaws.push_back(fmt::format("\"{}\" does not fit into {}", label.GetText(), object.Path()));
  else if (!isMasked && isPartlyOn && !Holds(screen, shown, 2))
    flaws.push_back(fmt::format("\"{}\" in {} leaves the screen", label.GetText(), object.Path()));
}

/// A control is as large as the largest of its parts that catch taps.
void CheckControls(std::vector<std::string>& flaws) {
  std::map<const Control*, float> narrowestSides;
  for (const Drawing::Item& item : Drawing::Items()) {
    const Control* control =
        item.graphic && item.catchesTaps ? ControlAround(item.graphic->Owner()) : nullptr;
    if (!control || !control->IsInteractable()) continue;
    const Vector2 size = item.graphic->Owner().placement.GetRect().Size();
    // A new entry starts at 0. Parts of 200x60 and 90x100 give 60 and then 90, so their control
    // passes.
    narrowestSides[control] = std::max(narrowestSides[control], std::min(size.x, size.y));
  }
  for (const auto& [control, side] : narrowestSides)
    if (side < SMALLEST_CONTROL)
      flaws.push_back(fmt::format("{} is only {:.0f} units", control->Owner().Path(), side));
}

// Being of the default kind Plays, it runs once the game is ready. All flaws go into one error, so
// that a single run shows the whole list.
const ScriptCommand g_flaws("flawless", "fails when the screen shows what no screen may",
                            [](Stage&, Arguments) {
                              std::string lines;
                              for (const std::string& flaw : FindFlaws()) lines += "\n  " + flaw;
                              if (!lines.empty()) throw StageError("the screen has flaws:" + lines);
                            });

}  // namespace

/// Tags of markup begin in lower case.
bool HoldsKey(const std::string& text) {
  // "<PLAY>" and "<menu_play>" count as keys, "<color=#a_b>" does not, since the name of a tag
  // ends at "=". For a "<" at the very end, text[at + 1] is the terminating zero.
  for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1))
    if (std::isupper(uint8_t(text[at + 1])) ||
        text.substr(at, text.find_first_of(">=", at) - at).find('_') != text.npos)
      return true;
  return text.find("{{") != text.npos || text.find("[[") != text.npos;
}

std::vector<std::string> FindMissingContent() {
  std::vector<std::string> flaws;
  for (const Drawing::Item& item : Drawing::Items()) {
    if (!IsVisible(item)) continue;
    const auto* label = dynamic_cast<const Label*>(item.graphic.get());
    const auto* image = dynamic_cast<const Image*>(item.graphic.get());
    if (label && (HoldsKey(label->GetText()) || IsClassName(label->GetText())))
      flaws.push_back(fmt::format("{} says \"{}\"", label->Owner().Path(), label->GetText()));
    if (image && image->GetSprite() && image->GetSprite()->name == "MissingSprite")
      flaws.push_back(image->Owner().Path() + " has no picture");
  }
  return flaws;
}

std::vector<std::string> FindFlaws() {
  std::vector<std::string> flaws = FindMissingContent();
  // Runs over a copy, so that the loop does not depend on the list staying as it is while labels
  // are measured.
  for (const Drawing::Item& item : std::vector(Drawing::Items()))
    if (auto* label = IsVisible(item) ? dynamic_cast<Label*>(item.graphic.get()) : nullptr)
      CheckFit(*label, /*isMasked=*/bool(item.mask), flaws);
  CheckControls(flaws);
  return flaws;
}
