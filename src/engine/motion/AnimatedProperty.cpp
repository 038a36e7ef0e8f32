/*
 * One constant table pairs each property name with the functions that parse its keys from JSON,
 * tell whether an object has it, get and set it there, and merge an animated value with the
 * object's own. Values travel as four floats and a sprite pointer, so callers treat positions,
 * colours and pictures alike. A caller must ask isIn before get or set, because some of those use
 * a component without testing for it.
 */
#include "engine/motion/AnimatedProperty.h"

#include "engine/core/Describe.h"
#include "engine/drawing/Image.h"
#include "engine/scene/SceneObject.h"

namespace {

using Value = AnimatedValue;

// --- how an animated value and the object's own come together

Value Add(const Value& own, const Value& animated) {
  Value sum = own;
  for (size_t i = 0; i < sum.numbers.size(); ++i) sum.numbers[i] += animated.numbers[i];
  return sum;
}

Value Multiply(const Value& own, const Value& animated) {
  Value product = own;
  for (size_t i = 0; i < product.numbers.size(); ++i) product.numbers[i] *= animated.numbers[i];
  return product;
}

/// Premultiplied colours: the last number says how much of the own colour is covered.
Value Cover(const Value& own, const Value& animated) {
  // An own red of 0.8 under an animated 0.5, 0.5, 0.5, 0.5 becomes 0.5 + 0.8 * 0.5 = 0.9. Four
  // zeros cover nothing and so are neutral.
  Value mixed = animated;
  for (size_t i = 0; i < mixed.numbers.size(); ++i)
    mixed.numbers[i] += own.numbers[i] * (1 - animated.numbers[3]);
  return mixed;
}

// Flags are read as 0 or 1, so -1 is free to mean that the clip says nothing.
constexpr float UNSAID = -1;
Value Replace(const Value& own, const Value& animated) {
  // A sprite's number is UNSAID too, so a null sprite leaves the own one in place, while a flag of
  // 0 does replace.
  return animated.sprite || animated.numbers[0] != UNSAID ? animated : own;
}

// --- reading

template <class T>
T ReadAs(const JsonView& json) {
  T value{};
  CodecFor<T>::Read(json, value);
  return value;
}

Value ReadNumber(const JsonView& json) {
  return {{float(json.Number())}, nullptr};
}
Value ReadFlag(const JsonView& json) {
  return {{json.Bool() ? 1.f : 0.f}, nullptr};
}
Value ReadSprite(const JsonView& json) {
  return {{UNSAID}, ReadAs<std::shared_ptr<Sprite>>(json)};
}
Value ReadVector(const JsonView& json) {
  const auto [x, y] = ReadAs<Vector2>(json);
  return {{x, y}, nullptr};
}
Value ReadScale(const JsonView& json) {
  if (json.IsList()) return ReadVector(json);
  const float both = float(json.Number());
  return {{both, both}, nullptr};
}
Value ReadColor(const JsonView& json) {
  const auto [r, g, b, a] = ReadAs<Color>(json);
  // Premultiplying keeps the hue while a key fades: halfway from transparent black to opaque red
  // is 0.5, 0, 0, 0.5, which is pure red at half cover.
  return {{r * a, g * a, b * a, a}, nullptr};
}

// --- the objects' side

Value Of(Vector2 vector) {
  return {{vector.x, vector.y}, nullptr};
}
Vector2 ToVector(const Value& value) {
  return {value.numbers[0], value.numbers[1]};
}

bool IsAnywhere(const SceneObject&) {
  return true;
}
bool HasImage(const SceneObject& object) {
  return object.GetComponent<Image>();
}
bool HasColor(const SceneObject& object) {
  // The alpha and colour functions below use whichever of the two is there, and rely on this test
  // for one to exist.
  return object.GetComponent<Group>() || object.GetComponent<Graphic>();
}

/// A group stands for all below it, its object's own graphic included.
float GetAlpha(const SceneObject& object) {
  const Group* group = object.GetComponent<Group>();
  return group ? group->alpha : object.GetComponent<Graphic>()->GetColor().a;
}
void SetAlpha(SceneObject& object, float alpha) {
  if (Group* group = object.GetComponent<Group>())
    group->alpha = alpha;
  else
    object.GetComponent<Graphic>()->SetAlpha(alpha);
}

Value GetColor(const SceneObject& object) {
  // Unlike alpha, colour goes to the graphic first, and to the group's tint only without one.
  const Graphic* graphic = object.GetComponent<Graphic>();
  const Color color = graphic ? graphic->GetColor() : object.GetComponent<Group>()->tint;
  // Opacity is a property of its own, so the own colour counts as fully opaque here.
  return {{color.r, color.g, color.b, 1}, nullptr};
}
void SetColor(SceneObject& object, const Value& value) {
  // The fourth number is dropped and the object's present alpha written back, so that colour and
  // alpha tracks don't disturb each other.
  const auto [r, g, b, covered] = value.numbers;
  if (Graphic* graphic = object.GetComponent<Graphic>())
    graphic->SetColor({r, g, b, graphic->GetColor().a});
  else
    object.GetComponent<Group>()->tint = {r, g, b, object.GetComponent<Group>()->tint.a};
}

// Each neutral must give back the own value when it goes through its row's combine: 0 for Add and
// Cover, 1 for Multiply, UNSAID for Replace.
const AnimatedProperty PROPERTIES[] = {
    {"position",
     {},
     false,
     Add,
     ReadVector,
     IsAnywhere,
     [](const SceneObject& object) { return Of(object.placement.AnchoredPosition()); },
     [](SceneObject& object, const Value& value) { object.placement.SetAnchoredPosition(ToVector(value)); }},
    {"size",
     {},
     false,
     Add,
     ReadVector,
     IsAnywhere,
     [](const SceneObject& object) { return Of(object.placement.SizeDelta()); },
     [](SceneObject& object, const Value& value) { object.placement.SetSizeDelta(ToVector(value)); }},
    {"scale",
     {{1, 1}, nullptr},
     false,
     Multiply,
     ReadScale,
     IsAnywhere,
     [](const SceneObject& object) { return Of(object.placement.Scale()); },
     [](SceneObject& object, const Value& value) { object.placement.SetScale(ToVector(value)); }},
    {"rotation",
     {},
     false,
     Add,
     ReadNumber,
     IsAnywhere,
     [](const SceneObject& object) {
       return Value{{object.placement.Rotation()}, nullptr};
     },
     [](SceneObject& object, const Value& value) { object.placement.SetRotation(value.numbers[0]); }},
    {"alpha",
     {{1}, nullptr},
     false,
     Multiply,
     ReadNumber,
     HasColor,
     [](const SceneObject& object) {
       return Value{{GetAlpha(object)}, nullptr};
     },
     [](SceneObject& object, const Value& value) { SetAlpha(object, value.numbers[0]); }},
    {"color", {}, false, Cover, ReadColor, HasColor, GetColor, SetColor},
    {"active",
     {{UNSAID}, nullptr},
     true,
     Replace,
     ReadFlag,
     IsAnywhere,
     [](const SceneObject& object) {
       return Value{{object.IsActiveSelf() ? 1.f : 0.f}, nullptr};
     },
     [](SceneObject& object, const Value& value) { object.SetActive(value.numbers[0] != 0); }},
    {"sprite",
     {{UNSAID}, nullptr},
     true,
     Replace,
     ReadSprite,
     HasImage,
     [](const SceneObject& object) {
       return Value{{UNSAID}, object.GetComponent<Image>()->GetSprite()};
     },
     [](SceneObject& object, const Value& value) { object.GetComponent<Image>()->SetSprite(value.sprite); }},
};

}  // namespace

AnimatedValue AnimatedProperty::Between(const AnimatedValue& from, const AnimatedValue& to, float t) const {
  // The end value is returned without rounding, and it is here that a jumping property changes: a
  // flag going from 0 to 1 is still 0 at 0.99.
  if (t == 1) return to;
  if (jumps) return from;
  AnimatedValue between = from;
  for (size_t i = 0; i < between.numbers.size(); ++i)
    between.numbers[i] = Lerp(from.numbers[i], to.numbers[i], t);
  return between;
}

const AnimatedProperty* AnimatedProperty::Find(std::string_view name) {
  for (const AnimatedProperty& property : PROPERTIES)
    if (property.name == name) return &property;
  return nullptr;
}
