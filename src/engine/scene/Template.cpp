/*
 * Turns JSON text into a prototype tree and answers the questions that members ask while they are
 * read. Read builds all objects and components first and queues the members, then fills them in,
 * so that a path can lead to any part. Reading a member may set off the reading of another
 * template; the globals for depth, copies and the current object span such nested reads, and
 * Nesting keeps them in order. Most mistakes in a document are logged with their place and
 * skipped, so the rest still loads.
 */
#include "engine/scene/Template.h"

#include <fmt/core.h>

#include <algorithm>

#include "engine/assets/AssetCollection.h"
#include "engine/core/Describe.h"
#include "engine/core/Log.h"

REGISTER_TYPE(TemplateAsset)

namespace Templates {

namespace {

constexpr int DEEPEST = 60;  // parts within parts, through all templates on the way
// Parts that come with other templates. Small files could fill the memory: each may place the next ten times.
constexpr int MOST_COPIES = 20000;

const SceneObject* g_reading = nullptr;  // the object whose component is being read
int g_depth = 0;
int g_copies = 0;  // since the outermost read began

/// One level further down: a part, or a template that is read in the middle of another.
struct Nesting {
  Nesting() {
    // Thrown before the count goes up, because a constructor that throws gets no destructor call
    // to bring it down again.
    if (g_depth == DEEPEST) throw JsonError("nested too deeply");
    if (g_depth++ == 0) g_copies = 0;
  }
  // A template read in the middle of a member leaves g_reading null when its ReadMembers ends.
  // Putting the outer object back lets the interrupted template go on resolving its paths.
  ~Nesting() { --g_depth, g_reading = outer; }

  const SceneObject* const outer = g_reading;
};

JsonError NoSuchTemplate(std::string_view name) {
  return JsonError("there is no template \"" + std::string(name) + '"');
}

int CountParts(const SceneObject& object) {
  int count = 1;
  for (const auto& child : object.Children()) count += CountParts(*child);
  return count;
}

void RelinkTree(const SceneObject& object) {
  for (const auto& component : object.Components())
    component->GetType().Relink(dynamic_cast<void*>(component.get()));
  for (const auto& child : object.Children()) RelinkTree(*child);
}

/// A template may name a subclass for a component of the template that it places. The new one takes over the
/// members of the old one, and all references and handlers that led to it.
void Succeed(Component& base, Component& successor) {
  const void* from = dynamic_cast<void*>(&base);
  // The members belong to the base class, so they must be located from the successor's part of
  // that class, which need not begin where the whole object does. Members the subclass adds keep
  // their defaults.
  void* to = successor.GetType().Cast(dynamic_cast<void*>(&successor), base.GetType());
  for (const Member& member : base.GetType().members)
    if (member.codec->copy) member.codec->copy(member.In(from), member.In(to));

  // Climbs to the top of what is built so far, which may be a part not yet adopted by its parent.
  // The old component is destroyed last, when the references have been led away from it.
  const SceneObject* root = &base.Owner();
  while (root->Parent()) root = root->Parent();
  base.GetLife()->copy = &successor;
  RelinkTree(*root);
  base.DestroyNow();
}

/// Reads in two steps: first all objects and components, then the members, which may refer to any of them.
class Reader {
 public:
  explicit Reader(const std::string& source) : m_source(source) {}

  std::shared_ptr<SceneObject> Build(const JsonView& json, const std::string& place) {
    if (!json.IsObject()) throw JsonError(place, "expected an object");
    auto object = Original(json, place);
    // Set here because ChangeKey ignores the name. Without this key a placed template keeps its
    // own.
    if (json["name"].IsText()) object->name = json["name"].Text();
    Change(*object, json, place);
    return object;
  }

  void ReadMembers() {
    for (const Pending& pending : m_pending) {
      g_reading = &pending.component->Owner();
      const Type& type = pending.component->GetType();
      for (size_t i = 0; i < pending.json.Size(); ++i) {
        const std::string_view key = pending.json.Key(i);
        const std::string place = pending.place + '.' + std::string(key);
        const Assets::Asker asker(m_source + place);
        Try(place, [&] {
          const Member* member = type.FindMember(key);
          // A key "alphaText" is tried as written, then as "m_alphaText".
          if (!member) member = type.FindMember("m_" + std::string(key));
          if (!member) throw JsonError(type.name + " has no such member");
          // A null leaves the member alone, so a component from a placed template keeps the value
          // it came with.
          if (!pending.json[i].IsNull())
            member->codec->read(pending.json[i], member->In(dynamic_cast<void*>(pending.component.get())));
        });
      }
    }
    g_reading = nullptr;
  }

 private:
  struct Pending {
    std::shared_ptr<Component> component;
    JsonView json;
    std::string place;
  };

  std::shared_ptr<SceneObject> Original(const JsonView& json, const std::string& place) {
    const JsonView name = json["template"];
    if (name.IsNull()) return SceneObject::CreatePrototype("Object");
    std::shared_ptr<SceneObject> copy;
    // When this fails, copy stays null and an object named "Missing" takes the place, so the other
    // keys and the children are still read.
    Try(place + ".template", [&] {
      const auto original = Find(name.Text());
      if (!original) throw NoSuchTemplate(name.Text());
      const int parts = CountParts(*original);
      // Checked before copying, so that a refused template takes no memory for its copy. With
      // 19990 parts placed, one of 15 is refused, while one of 10 just fits.
      if (g_copies + parts > MOST_COPIES) throw JsonError("too many parts");
      g_copies += parts;
      copy = original->CopyPrototype();
    });
    return copy ? copy : SceneObject::CreatePrototype("Missing");
  }

  void Change(SceneObject& object, const JsonView& json, const std::string& place) {
    for (size_t i = 0; i < json.Size(); ++i) {
      const std::string_view key = json.Key(i);
      Try(place + '.' + std::string(key), [&] { ChangeKey(object, key, json[i], place); });
    }
  }

  void ChangeKey(SceneObject& object, std::string_view key, const JsonView& json, const std::string& place) {
    Placement& placement = object.placement;
    const auto vector = [&] { return ReadAs<Vector2>(json); };
    if (key == "name" || key == "template" || key == "comment") return;
    if (key == "active") return object.SetActive(json.Bool());
    if (key == "size") return placement.SetSizeDelta(vector());
    if (key == "position") return placement.SetAnchoredPosition(vector());
    if (key == "pivot") return placement.SetPivot(vector());
    if (key == "rotation") return placement.SetRotation(float(json.Number()));
    if (key == "scale")
      return json.IsList() ? placement.SetScale(vector()) : placement.SetScale(float(json.Number()));
    if (key == "anchor") return placement.SetAnchors(vector(), vector());
    if (key == "anchors") {
      // The four numbers make two corners: [0, 0.5, 1, 1] anchors from (0, 0.5) to (1, 1).
      const auto sides = ReadAs<Sides>(json);
      return placement.SetAnchors({sides.left, sides.bottom}, {sides.right, sides.top});
    }
    if (key == "stretch") return placement.Stretch(ReadAs<Sides>(json));
    if (key == "components") return AddComponents(object, json, place + ".components");
    if (key == "children") return AddChildren(object, json, place + ".children");
    throw JsonError("unknown key");
  }

  template <class T>
  static T ReadAs(const JsonView& json) {
    T value;
    CodecFor<T>::Read(json, value);
    return value;
  }

  void AddComponents(SceneObject& object, const JsonView& json, const std::string& place) {
    if (!json.IsObject()) throw JsonError("expected an object");
    for (size_t i = 0; i < json.Size(); ++i) {
      const std::string_view name = json.Key(i);
      const std::string inner = place + '.' + std::string(name);
      Try(inner, [&] {
        const Type* type = Type::Find(name);
        if (!type || !type->makeComponent) throw JsonError("there is no such component");
        const size_t count = json[i].IsList() ? json[i].Size() : 1;
        for (size_t n = 0; n < count; ++n) {
          const JsonView members = json[i].IsList() ? json[i][n] : json[i];
          if (!members.IsObject()) throw JsonError("expected an object");
          m_pending.push_back({ComponentOf(object, *type, n), members, inner});
        }
      });
    }
  }

  /// The n-th component of a class, which the object may have from the template it was copied from.
  std::shared_ptr<Component> ComponentOf(SceneObject& object, const Type& type, size_t n) const {
    // Counts exact class matches only; n goes down just when the class fits. If the template
    // brought one such component and the file lists two records, n = 0 returns it, while n = 1
    // runs past it and adds another.
    for (const auto& component : object.Components())
      if (&component->GetType() == &type && n-- == 0) return component;
    const auto base = InheritedBaseOf(object, type);
    Component& added = object.AddComponent(type);
    if (base) Succeed(*base, added);
    return added.shared_from_this();
  }

  /// A component that came with a placed template, of a class that `type` derives from.
  std::shared_ptr<Component> InheritedBaseOf(const SceneObject& object, const Type& type) const {
    // Components already queued in m_pending are passed over: the file names them itself, and
    // replacing one would lose the object its members are to be read into. So a base class listed
    // before its subclass stays beside it, but listed after it is added anew.
    for (const auto& component : object.Components())
      if (&component->GetType() != &type && type.Is(component->GetType()) &&
          std::ranges::count(m_pending, component, &Pending::component) == 0)
        return component;
    return nullptr;
  }

  void AddChildren(SceneObject& object, const JsonView& json, const std::string& place) {
    if (!json.IsList()) throw JsonError("expected a list");
    const Nesting nesting;
    const int inherited = object.ChildCount();
    for (size_t i = 0; i < json.Size(); ++i) {
      const std::string inner = place + '[' + std::to_string(i) + ']';
      const JsonView name = json[i]["name"];
      SceneObject* existing = name.IsText() ? object.Find(name.Text()) : nullptr;
      // Direct children from index inherited on were added by this very list. If the template
      // brought two and the file adds two named "Dot", the second finds the first at index 2 and
      // is built as a new part instead of changing it.
      const bool isTwin = existing && existing->Parent() == &object && existing->SiblingIndex() >= inherited;
      if (isTwin) existing = nullptr;  // new parts may share a name
      // An entry with its own template is always a new part, even if its name is taken.
      if (existing && !json[i].Has("template"))
        Change(*existing, json[i], inner);
      else
        Try(inner, [&] { object.AdoptPrototype(Build(json[i], inner)); });
    }
  }

  template <class Read>
  void Try(const std::string& place, Read read) {
    // Catches JsonError alone; other exceptions end the whole read. A wrong component at the root
    // is logged after the source as ".components.PlateTile: there is no such component".
    try {
      read();
    } catch (const JsonError& error) {
      Log::Error(m_source + place + (error.place.empty() ? "" : '.' + error.place) + ": " + error.reason);
    }
  }

  std::string m_source;
  std::vector<Pending> m_pending;
};

std::shared_ptr<TemplateAsset> Make(const AssetFile& file) {
  auto asset = std::make_shared<TemplateAsset>();
  asset->object = Read(file.read(), file.path);
  return asset;
}
const Assets::Registration g_registration("templates/", Make);

}  // namespace

Pack CurrentPack() {
  return AssetCollection::CurrentPack();
}

std::shared_ptr<SceneObject> Find(std::string_view name, const Pack& pack) {
  std::shared_ptr<TemplateAsset> asset;
  // A pack that has closed, or was never given, locks to null; then, as when the pack lacks the
  // template, the general assets are asked.
  if (const auto open = pack.lock())
    asset = std::dynamic_pointer_cast<TemplateAsset>(open->Load(name, &TypeOf<TemplateAsset>()));
  if (!asset) asset = Assets::Load<TemplateAsset>(name);
  return asset ? asset->object : nullptr;
}

std::shared_ptr<SceneObject> Read(std::string text, const std::string& source) {
  const Nesting nesting;
  // Must stay in scope until ReadMembers is done, since the queued entries hold JsonViews taken
  // from it.
  const JsonDocument document(std::move(text));
  Reader reader(source + ": ");
  auto object = reader.Build(document.Root(), "");
  reader.ReadMembers();
  return object;
}

void FindPart(std::string_view path, std::string_view className,
              const std::function<bool(Object& candidate)>& take) {
  if (!g_reading) throw JsonError("only templates have parts");
  SceneObject* part = path.empty() ? const_cast<SceneObject*>(g_reading) : g_reading->Find(path);
  if (!part) throw JsonError(fmt::format("there is no part \"{}\"", path));
  // The object itself is offered before its components, and the first candidate that take accepts
  // ends the search. The class name serves only the message.
  if (take(*part)) return;
  for (const auto& component : part->Components())
    if (take(*component)) return;
  throw JsonError(fmt::format("\"{}\" has no {}", path, className));
}

void CheckName(std::string_view name) {
  if (g_reading && !name.empty() && !Assets::Has(name, &TypeOf<TemplateAsset>())) throw NoSuchTemplate(name);
}

Handler FindHandler(std::string_view name, const std::type_info* argument) {
  if (!g_reading) throw JsonError("only templates have handlers");
  for (const SceneObject* object = g_reading; object; object = object->Parent())
    for (const auto& component : object->Components()) {
      const Method* method = component->GetType().FindMethod(name);
      if (!method) continue;
      // A method without an argument suits every caller; one with an argument needs exactly that
      // type, so a null argument is refused. The nearest method of the name decides: a mismatch
      // throws and does not look further up.
      if (method->argumentType && (!argument || *method->argumentType != *argument))
        throw JsonError(component->GetType().name + "::" + std::string(name) + " takes another argument");
      return {component, method};
    }
  throw JsonError("no component here or above has a method " + std::string(name));
}

}  // namespace Templates
