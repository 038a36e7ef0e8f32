#pragma once

#include <memory>
#include <string>

#include "engine/assets/Asset.h"
#include "engine/scene/SceneObject.h"

/// An object prepared in a JSON file, found by its name and copied into the scene:
///
///   { "name": "PlateTile", "size": [160, 160],
///     "components": { "PlateTile": { "alphaText": "Body/Letter" },
///                     "Animator": { "controller": "PlateTile" } },
///     "children": [ { "name": "Body", "stretch": [0, 0, 0, 0],
///                     "children": [ { "name": "Letter", "template": "TileLetter" } ] } ] }
///
/// Keys of an object: name; size, position, pivot, scale, rotation, anchor (a point) or anchors (left,
/// bottom, right, top) or stretch (margins left, bottom, right, top); active; components, by class, with
/// their members, private ones without their "m_" (a list of records for several of one class); children;
/// template, which places another template there, whose parts the other keys then change. A Ref member names
/// a path below its object ("" is the object itself).
class TemplateAsset : public Asset {
 public:
  std::shared_ptr<SceneObject> object;  ///< live, so that its fields can be read, but in no scene

  BOOST_DESCRIBE_CLASS(TemplateAsset, (Asset), (), (), ())
};

class AssetCollection;

namespace Templates {

using Pack = std::weak_ptr<AssetCollection>;
/// The pack of which a template is being read, if any: templates that it names are looked for there first.
Pack CurrentPack();

/// Templates by name, first in the pack if there is one; none, without a message, when there is none.
std::shared_ptr<SceneObject> Find(std::string_view name, const Pack& pack = {});

/// Throws JsonError when the document is unreadable. Names that lead nowhere are errors in the log, with the
/// place.
std::shared_ptr<SceneObject> Read(std::string text, const std::string& source);

/// For members that name another template, which is read only when it is needed. Passes outside of templates.
/// This and FindHandler throw JsonError.
void CheckName(std::string_view name);
struct Handler {
  Ref<Component> target;
  const Method* method = nullptr;
};
/// The nearest component, from the object being read up, that has the method; it takes nothing or this
/// argument.
Handler FindHandler(std::string_view method, const std::type_info* argument);

}  // namespace Templates

/// The name of a template whose root has a T (a component or an interface): a member from which copies are
/// made.
///
///   Template<PlateTile> tileTemplate;
///   PlateTile& tile = tileTemplate.Copy(&tileContainer->Owner());
template <class T = SceneObject>
class Template {
 public:
  Template() = default;
  Template(std::string name) : m_name(std::move(name)), m_pack(Templates::CurrentPack()) {}
  Template(const char* name) : Template(std::string(name)) {}
  Template(std::shared_ptr<SceneObject> object)
      : m_name(object ? object->name : ""), m_object(std::move(object)) {}

  const std::string& Name() const { return m_name; }
  explicit operator bool() const { return get() != nullptr; }
  /// The prepared object itself: its fields can be read. Null when there is none, or none with a T.
  const T* get() const { return Object() ? PartOf(*Object()) : nullptr; }
  const T* operator->() const {
    if (const T* part = get()) return part;
    throw std::logic_error("there is no template \"" + m_name + "\" with a " + NameOf<T>());
  }
  const std::shared_ptr<SceneObject>& Object() const {
    if (!m_object && !m_name.empty()) m_object = Templates::Find(m_name, m_pack);
    return m_object;
  }
  T& Copy(SceneObject* parent = nullptr) const {
    operator->();
    return *PartOf(SceneObject::Copy(*m_object, parent));
  }

 private:
  static T* PartOf(SceneObject& object) {
    if constexpr (std::same_as<T, SceneObject>)
      return &object;
    else
      return object.template GetComponent<T>();
  }

  std::string m_name;
  Templates::Pack m_pack;
  mutable std::shared_ptr<SceneObject> m_object;
};

template <class T>
struct CodecFor<Template<T>> {
  static void Read(const JsonView& json, Template<T>& value) {
    Templates::CheckName(json.Text());
    value = Template<T>(std::string(json.Text()));
  }
  static void Write(JsonWriter& json, const Template<T>& value) { json.Text(value.Name()); }
  static bool IsDefault(const Template<T>& value) { return value.Name().empty(); }
};
