/*
 * Clips are parsed from JSON into tracks of timed keys and a list of events, and a track then
 * answers what its value is at a time. Every member that is not one of a few reserved names is
 * taken for a track, and a malformed one throws a JsonError. Events stay a method name and JSON
 * text until they are called, when they are matched with the components that exist by then.
 */
#include "engine/motion/AnimationClip.h"

#include <algorithm>

#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

REGISTER_TYPE(AnimationClip)

// --- reading

namespace {

Ease ReadEase(const JsonView& json) {
  Ease ease;
  CodecFor<Ease>::Read(json, ease);
  return ease;
}

AnimationClip::Key ReadKey(const JsonView& json, const AnimatedProperty& property, Ease ease) {
  if (!json.IsList() || json.Size() < 2 || json.Size() > 3)
    throw JsonError("expected [time, value] or [time, value, ease]");
  // A null value stands for the neutral one, which lets go of the property. The cast keeps a
  // literal 0 from matching the overload for member names as a null pointer.
  return {float(json[size_t(0)].Number()), json[1].IsNull() ? property.neutral : property.read(json[1]),
          json.Size() == 3 ? ReadEase(json[2]) : ease};
}

/// "scale" is the object's own, "Body/Letter.scale" that of a part.
AnimationClip::Track ReadTrack(std::string_view key, const JsonView& json, Ease ease) {
  const size_t dot = key.rfind('.');
  const std::string_view path = dot == key.npos ? "" : key.substr(0, dot);
  // Without a dot, npos + 1 wraps to 0 and the whole key is the property's name.
  const AnimatedProperty* property = AnimatedProperty::Find(key.substr(dot + 1));
  if (!property) throw JsonError("there is no such property");

  AnimationClip::Track track{std::string(path), property, {}};
  ForEachEntry(json, [&](const JsonView& entry) {
    track.keys.push_back(ReadKey(entry, *property, ease));
    const size_t count = track.keys.size();
    // Equal times are allowed and make a sudden change. Descending ones would break the binary
    // search in At.
    if (count > 1 && track.keys[count - 2].time > track.keys[count - 1].time)
      throw JsonError("is earlier than the one before");
  });
  if (track.keys.empty()) throw JsonError("has no keys");
  return track;
}

AnimationClip::Event ReadEvent(const JsonView& json) {
  AnimationClip::Event event{float(json["time"].Number()), std::string(json["call"].Text()), {}};
  if (json.Has("with")) event.argument = WriteJson(ReadValue(json["with"]));
  return event;
}

float LastTime(const AnimationClip& clip) {
  float last = 0;
  // The last key is the latest because ReadTrack insists on order; events may come in any order,
  // so each is looked at.
  for (const auto& track : clip.tracks) last = std::max(last, track.keys.back().time);
  for (const auto& event : clip.events) last = std::max(last, event.time);
  return last;
}

}  // namespace

std::shared_ptr<AnimationClip> AnimationClip::Read(const JsonView& json) {
  auto clip = std::make_shared<AnimationClip>();
  // Read ahead of the members, so that it holds for all tracks wherever it stands in the file.
  const Ease ease = json.Has("ease") ? ReadEase(json["ease"]) : Ease::Linear;
  ForEachMember(json, [&](std::string_view key, const JsonView& member) {
    if (key == "ease" || key == "length" || key == "comment") return;
    if (key == "events")
      ForEachEntry(member, [&](const JsonView& entry) { clip->events.push_back(ReadEvent(entry)); });
    else
      clip->tracks.push_back(ReadTrack(key, member, ease));
  });
  clip->length = json.Has("length") ? float(json["length"].Number()) : LastTime(*clip);
  return clip;
}

std::shared_ptr<AnimationClip> AnimationClip::Load(std::string_view name) {
  auto clip = Assets::Load<AnimationClip>(name);
  if (!clip && !Assets::Has(name, &TypeOf<AnimationClip>()))
    throw JsonError("there is no clip \"" + std::string(name) + '"');
  return clip;
}

// --- playing

AnimatedValue AnimationClip::Track::At(float time) const {
  // The first key later than the time, so the division below is by more than 0 even where two keys
  // share a time. With linear keys of 10 at 0 s and 20 at 2 s, 0.5 s gives 0.25 and so 12.5.
  const auto next =
      std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;
  const Key& last = *std::prev(next);
  return property->Between(last.value, next->value,
                           Eased(next->ease, (time - last.time) / (next->time - last.time)));
}

static void CallMethod(std::shared_ptr<Component> component, const Method& method,
                       const std::string& argument) {
  const std::shared_ptr<void> value = method.makeArgument ? method.makeArgument() : nullptr;
  // Without a text the method gets its argument as makeArgument made it.
  if (value && !argument.empty()) method.argument->read(JsonDocument(argument).Root(), value.get());
  component->Call(method, value.get());
}

void AnimationClip::Event::Call(const SceneObject& animated) const {
  for (const SceneObject* object = &animated; object; object = object->Parent())
    for (const auto& component : object->Components()) {
      const Method* found = component->GetType().FindMethod(method);
      // A method whose argument cannot be read from JSON is passed over and the search goes on.
      // Returning at once matters, as the call may change the list of components being walked.
      if (found && (found->argument || !found->argumentType)) return CallMethod(component, *found, argument);
    }
  Log::Warning("Nothing has the method " + method + " that an animation calls.", &animated);
}
