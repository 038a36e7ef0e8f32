/*
 * Shows the chosen option and, while open, a list with one copied toggle per option. Open fills
 * the list and lays a large button under it; a change of a toggle leads to Choose, a click on the
 * button to Close. Close destroys the toggles and the button and puts the list back in its place.
 * OnCreate and SetOptions both go through SetValue, whose clamp keeps m_value a valid index while
 * there are options.
 */
#include "engine/widgets/DropDown.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/layout/LayoutGroup.h"
#include "engine/scene/World.h"
#include "engine/text/Label.h"
#include "engine/widgets/Button.h"

REGISTER_TYPE(DropDown)
REGISTER_TYPE(DropDown::Option)

namespace {

constexpr Vector2 BEYOND_THE_SCREEN{10000, 10000};
constexpr int HIGHEST_ORDER = 1000000;

void ShowOption(const DropDown::Option& option, Label* label, Image* icon) {
  if (label) label->SetText(option.text);
  if (!icon) return;
  icon->SetSprite(option.sprite);
  icon->Owner().SetActive(option.sprite != nullptr);
}

void DrawAboveEverything(SceneObject& object, int order) {
  Layer* layer = object.GetComponent<Layer>();
  if (!layer) layer = &object.AddComponent<Layer>();
  layer->layer = Drawing::TopLayer();
  layer->order = HIGHEST_ORDER + order;
}

template <class T>
T* FindPart(const SceneObject& object, std::string_view name) {
  const SceneObject* part = object.Find(name);
  return part ? part->GetComponent<T>() : nullptr;
}

}  // namespace

void DropDown::OnCreate() {
  if (m_list) m_list->SetActive(false);
  SetValue(m_value);
}

void DropDown::SetValue(int value) {
  // With three options, 5 becomes 2. With none, the inner max keeps the upper bound at 0 instead
  // of -1, which clamp must not get.
  m_value = std::clamp(value, 0, std::max(0, int(m_options.size()) - 1));
  Show();
}

void DropDown::SetOptions(std::vector<Option> options) {
  // Comes first, as the toggles of an open list hold indices into the old options.
  Close();
  m_options = std::move(options);
  SetValue(m_value);
}

void DropDown::Show() {
  ShowOption(m_options.empty() ? Option() : m_options[size_t(m_value)], m_label.get(), m_icon.get());
}

void DropDown::OnTap(const PointerEvent& event) {
  if (event.button != PointerButton::Left) return;
  // Asked before IsInteractable, so a list that is open can be closed even when the control no
  // longer reacts.
  if (IsOpen()) return Close();
  if (IsInteractable()) Open();
}

void DropDown::OnDeactivated() {
  Control::OnDeactivated();
  Close();
}

bool DropDown::IsOpen() const {
  return m_list && m_list->IsActiveSelf();
}

void DropDown::Open() {
  if (!m_list || IsOpen()) return;
  // Kept before KeepListOnScreen may move the list, for Close to restore.
  m_listPosition = m_list->placement.AnchoredPosition();
  m_list->SetActive(true);
  for (int i = 0; i < int(m_options.size()); ++i) AddOption(i);
  CatchTapsBeside();
  KeepListOnScreen();
}

void DropDown::Close() {
  if (!IsOpen()) return;
  for (const Toggle* option : m_list->GetComponentsInChildren<Toggle>(true)) option->Owner().Destroy();
  if (m_beside) m_beside->Destroy();
  m_list->SetActive(false);
  m_list->placement.SetAnchoredPosition(m_listPosition);
}

void DropDown::AddOption(int value) {
  Toggle& option = m_optionTemplate.Copy(m_list.get());
  ShowOption(m_options[size_t(value)], FindPart<Label>(option.Owner(), "Text"),
             FindPart<Image>(option.Owner(), "Icon"));
  option.SetOn(value == m_value);
  // Added after SetOn, so marking the current value cannot reach Choose. The bool is ignored:
  // switching the current option off closes the list as well.
  option.onChange.Add(*this, [this, value](bool) { Choose(value); });
}

void DropDown::Choose(int value) {
  // Runs before onChange, whose listeners thus find the list closed.
  Close();
  if (value == m_value) return;
  SetValue(value);
  onChange(value);
}

void DropDown::CatchTapsBeside() {
  SceneObject& beside = SceneObject::Create("Beside", &Owner());
  beside.AddComponent<LayoutElement>().SetIgnored(true);
  beside.AddComponent<Image>().SetAlpha(0);
  beside.AddComponent<Button>().onClick.Add(*this, &DropDown::Close);
  beside.placement.SetSizeDelta(BEYOND_THE_SCREEN);
  DrawAboveEverything(beside, 0);
  // Order 1000001 against 1000000 keeps the options above the button that catches the taps.
  DrawAboveEverything(*m_list, 1);
  m_beside = beside;
}

void DropDown::KeepListOnScreen() {
  const float bottom = m_list->placement.WorldCorners().corner[0].y;
  // A bottom at -30 lifts the list by 30; the other edges are not checked.
  if (bottom < 0) m_list->placement.SetPosition(m_list->placement.Position() - Vector2{0, bottom});
}
