#include "engine/scene/Template.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/scene/SceneInternals.h"
#include "engine/scene/TemplateSource.h"
#include "engine/storage/Resources.h"

namespace engine {

namespace {

// The plain members of an object in a file. Components and children are read separately.
struct ObjectRecord {
  std::string source;  // path of the template to copy
  std::string name, tag;
  int layer = 0;
  bool active = true;
  Vec3 position, rotation, scale = Vec3::One();

  static void Describe(ClassBuilder<ObjectRecord>& is) {
    is.Field("template", &ObjectRecord::source);
    is.Fields<&ObjectRecord::name, &ObjectRecord::tag, &ObjectRecord::layer, &ObjectRecord::active,
              &ObjectRecord::position, &ObjectRecord::rotation, &ObjectRecord::scale>();
  }
};

// The members that every component has in a file, in addition to its own fields.
struct ComponentRecord {
  std::string type;
  bool enabled = true;

  static void Describe(ClassBuilder<ComponentRecord>& is) {
    is.Field("class", &ComponentRecord::type);
    is.Fields<&ComponentRecord::enabled>();
  }
};

template <class Record>
Record ReadRecord(const Json& json, Record record = {}) {
  if (!json.IsObject()) throw JsonError(Format("{0} where an object belongs", json.Write()));
  ReadJson(json, ClassOf<Record>(), &record);
  return record;
}

// Sets a reference to the object, or to its first component of a suitable type and, if given, of this class. Returns
// false if there is none.
bool ReferTo(SceneObject& object, std::string_view className, const TypeInfo& type, void* reference) {
  if (className.empty() && type.setObject(reference, &object)) return true;
  return std::ranges::any_of(object.Components(), [&](const auto& component) {
    return (className.empty() || component->Class().Name() == className) && type.setObject(reference, component.get());
  });
}

// Sets a reference to the template at a path. Only accepts templates with a file or a definition, because any misspelt
// path could otherwise generate one from a class.
bool ReferToTemplate(std::string_view path, const TypeInfo& type, void* reference);

constinit Templates::ShortForm shortForm;

// Creates all objects with their components first, then fills the fields, which may refer to any of them.
class TemplateReader {
 public:
  // Paths begin at `root`, or by default at the first object that is read.
  explicit TemplateReader(SceneObject* root = nullptr) : _root(root) {}

  // Creates an empty object or a copy of a template. Fill then reads its members.
  static SceneObject& Begin(const Json& json, SceneObject& parent) {
    const std::string& path = json["template"].Text();
    if (path.empty()) return SceneObject::Create("Object", &parent);
    const SceneObject* const source = Templates::Load(path);
    if (!source) throw JsonError(Format("there is no template \"{0}\"", path));
    SceneObject& copy = SceneObject::Clone(*source, &parent);
    copy.SetName(source->Name());
    return copy;
  }

  // Reads the members of an object. `isKnown`: the object belongs to the template of a parent and was found by its
  // name.
  void Fill(const Json& json, SceneObject& object, bool isKnown = false) {
    const ObjectRecord record = ReadRecord<ObjectRecord>(json, {.name = object.Name(),
                                                                .tag = object.Tag(),
                                                                .layer = object.Layer(),
                                                                .active = object.IsActiveSelf(),
                                                                .position = object.LocalPosition(),
                                                                .rotation = object.LocalEulerAngles(),
                                                                .scale = object.LocalScale()});
    const bool isCopy = isKnown || !record.source.empty();
    if (!_root) _root = &object;
    if (!isKnown) object.SetName(record.name);
    CheckMembers(json, ClassOf<ObjectRecord>(), object);
    if (record.layer < 0 || record.layer > 31) Refuse(object, "layers go from 0 to 31");
    object.SetTag(record.tag);
    object.SetLayer(record.layer);
    object.SetActive(record.active);
    object.SetLocalPosition(record.position);
    object.SetLocalEulerAngles(record.rotation);
    object.SetLocalScale(record.scale);
    ReadShortForm(json, object);
    const size_t first = _components.size();
    for (const auto& [key, component] : json.Members()) {
      if (NamesClass(key)) AddComponent(object, key, component, first);
    }
    for (const Json& component : ListIn(json, "components", object)) {
      AddComponent(object, ReadRecord<ComponentRecord>(component).type, component, first);
    }
    for (const auto& [name, change] : json["with"].Members()) {
      SceneObject* const part = Templates::FindPart(object, name);
      part ? Fill(change, *part, true) : Log::Error("[Templates] \"{0}\" has no part \"{1}\"", object.Name(), name);
    }
    SceneObject* const content = record.source.empty() ? nullptr : Templates::FindPart(object, "Content");
    for (const Json& child : ListIn(json, "children", object)) {
      SceneObject* const inherited = isCopy && !child.Has("template") ? object.Find(child["name"].Text()) : nullptr;
      inherited ? Fill(child, *inherited, true) : Fill(child, Begin(child, content ? *content : object));
    }
  }

  void FillComponents() {
    SceneObject* owner = nullptr;
    const JsonReferenceReader refer = [&](const Json& path, const TypeInfo& type, void* reference) {
      if (Refer(*owner, path.Text(), type, reference)) return;
      throw JsonError(Format("there is no {0} at {1}", type.classInfo().Name(), path.Write()));
    };
    for (const auto& [component, entry] : _components) {
      const Json& json = *entry;
      const ClassInfo& type = component->Class();
      owner = &component->Owner();
      CheckMembers(json, type, component->Owner(), &ClassOf<ComponentRecord>());
      component->SetEnabled(ReadRecord<ComponentRecord>(json, {.enabled = component->IsEnabled()}).enabled);
      try {
        ReadJson(json, type, type.Instance(*component), refer);
      } catch (const JsonError& error) {
        Refuse(component->Owner(), Format("{0}: {1}", type.Name(), error.what()));
      }
    }
  }

 private:
  [[noreturn]] static void Refuse(const SceneObject& object, std::string_view reason) {
    throw JsonError(Format("\"{0}\": {1}", object.Name(), reason));
  }
  static bool NamesClass(std::string_view key) { return !key.empty() && key[0] >= 'A' && key[0] <= 'Z'; }
  static bool IsReadApart(std::string_view key) {
    return key == "components" || key == "children" || key == "with" || NamesClass(key) ||
           (shortForm.isMember && shortForm.isMember(key));
  }
  static void ReadShortForm(const Json& json, SceneObject& object) {
    try {
      if (shortForm.read) shortForm.read(json, object);
    } catch (const JsonError& error) {
      Refuse(object, error.what());
    }
  }
  void AddComponent(SceneObject& object, std::string_view type, const Json& fields, size_t first) {
    const ClassInfo* const classInfo = ClassInfo::Find(type);
    Component* made = classInfo ? FindUnchanged(object, *classInfo, first) : nullptr;
    if (!made && classInfo) made = Specialise(object, *classInfo);
    if (!made && classInfo) made = object.AddComponent(*classInfo);
    if (!made) return Log::Error("[Templates] \"{0}\": there is no component class \"{1}\"", object.Name(), type);
    _components.push_back({made, &fields});
  }
  // Looks for a component from the object's template whose class is a base of `type`. Replaces it by a component of
  // `type` with the same fields, and returns the new one. Returns null if there is none.
  Component* Specialise(SceneObject& object, const ClassInfo& type) const {
    const auto isReplaced = [&](const auto& component) {
      const auto isEntry = [&](const auto& entry) { return entry.first == component.get(); };
      return type.IsA(component->Class()) && &component->Class() != &type && std::ranges::none_of(_components, isEntry);
    };
    const auto found = std::ranges::find_if(object.Components(), isReplaced);
    if (found == object.Components().end()) return nullptr;
    Component& old = **found;
    Component* const made = object.AddComponent(type);
    for (const FieldInfo& field : old.Class().Fields()) {
      field.type->Copy(type.FindField(field.name)->In(type.Instance(*made)), field.In(old.Class().Instance(old)));
    }
    SceneObject::DestroyNow(&old);
    return made;
  }
  static const std::vector<Json>& ListIn(const Json& json, std::string_view key, const SceneObject& object) {
    if (!json[key].IsNull() && !json[key].IsArray()) Refuse(object, Format("its {0} are a list", key));
    return json[key].Items();
  }
  // Returns the object's first component of exactly this class that the file has not mentioned yet, or null. `first` is
  // the index in `_components` at which the entries of this object begin.
  Component* FindUnchanged(const SceneObject& object, const ClassInfo& type, size_t first) const {
    for (const auto& component : object.Components()) {
      const auto isChanged = [&](const auto& entry) { return entry.first == component.get(); };
      if (&component->Class() != &type) continue;
      if (std::none_of(_components.begin() + first, _components.end(), isChanged)) return component.get();
    }
    return nullptr;
  }
  // Logs and ignores members that do not exist. If the game's files are updated while it runs, it reads templates that
  // are newer than its code.
  static void CheckMembers(const Json& json, const ClassInfo& type, const SceneObject& object,
                           const ClassInfo* common = nullptr) {
    for (const auto& [key, value] : json.Members()) {
      if (type.FindField(key) || (common ? common->FindField(key) != nullptr : IsReadApart(key))) continue;
      Log::Error("[Templates] \"{0}\": {1} has no member \"{2}\"", object.Name(), common ? type.Name() : "an object",
                 key);
    }
  }

  SceneObject* FindPlace(SceneObject& owner, std::string_view place) const {
    if (place == ".") return _root;
    if (place == "self") return &owner;
    for (const SceneObject* from : {&owner, _root}) {
      if (SceneObject* const found = from->Find(place)) return found;
    }
    SceneObject* const below = Templates::FindPart(owner, place);
    return below ? below : Templates::FindPart(*_root, place);
  }

  bool Refer(SceneObject& owner, std::string_view path, const TypeInfo& type, void* reference) const {
    const size_t colon = std::min(path.find(':'), path.size());
    if (SceneObject* const object = FindPlace(owner, path.substr(0, colon))) {
      return ReferTo(*object, path.substr(std::min(colon + 1, path.size())), type, reference);
    }
    Asset* const asset = Resources::Load(path, type.classInfo());
    return asset ? type.setObject(reference, asset) : ReferToTemplate(path, type, reference);
  }

  SceneObject* _root;
  std::vector<std::pair<Component*, const Json*>> _components;
};

// Reads one object, or the list of objects of a scene, and creates them below `parent`. Returns none if one of them
// cannot be read.
std::vector<SceneObject*> ReadObjects(SceneObject& parent, std::string_view text, std::string_view nameForErrors,
                                      bool isScene) {
  std::vector<SceneObject*> made;
  try {
    const Json json = Json::ParseAuthored(text);
    TemplateReader reader(isScene ? &parent : nullptr);
    if (isScene && !json.IsArray()) throw JsonError("a scene is a list of objects");
    for (const Json& object : isScene ? std::span(json.Items()) : std::span(&json, 1)) {
      made.push_back(&TemplateReader::Begin(object, parent));
      if (!isScene) made.back()->SetName(std::string(nameForErrors.substr(nameForErrors.rfind('/') + 1)));
      reader.Fill(object, *made.back());
    }
    reader.FillComponents();
  } catch (const JsonError& error) {
    Log::Error("[Templates] {0} cannot be read: {1}", nameForErrors, error.what());
    for (SceneObject* object : std::exchange(made, {})) SceneObject::DestroyNow(object);
  }
  return made;
}

struct TemplateEntry {
  Ref<SceneObject> object;
  std::function<void(SceneObject&)> definition;
  bool isLoading = false;
};
// All known templates, by path. A function, because definitions are added before main.
std::unordered_map<std::string, TemplateEntry>& TemplateEntries() {
  static std::unordered_map<std::string, TemplateEntry> templates;
  return templates;
}
TemplateEntry& At(std::string_view path) {
  return TemplateEntries()[std::string(path)];
}

constinit Templates::Builder buildFromClass = [](SceneObject& object, const ClassInfo& component) {
  object.AddComponent(component);
};

constinit TemplateSource otherSource = nullptr;

SceneObject& NewTemplate(std::string_view path) {
  return SceneObject::Create(path.substr(path.rfind('/') + 1), &SceneInternals::Get().Templates());
}

// Returns null if neither the template, nor one that contains it as a part, has a file or a definition.
SceneObject* LoadDefined(std::string_view path) {
  constexpr size_t kMaxPathLength = 255;  // longer paths are refused, because each slash costs another search
  if (path.size() > kMaxPathLength) return nullptr;
  TemplateEntry& entry = At(path);
  if (entry.object) return entry.object.Get();
  if (std::exchange(entry.isLoading, true)) {
    Log::Error("[Templates] {0} refers to itself", path);
    return nullptr;
  }
  std::string text;
  if (Resources::ReadText("templates/" + std::string(path), text)) {
    entry.object = Templates::Read(text, path);
  } else if (entry.definition) {
    entry.object = &NewTemplate(path);
    entry.definition(*entry.object);
  } else if (SceneObject* const made = otherSource ? otherSource(path) : nullptr) {
    entry.object = made;
  } else if (const size_t slash = path.rfind('/'); slash != std::string_view::npos) {
    const SceneObject* const whole = LoadDefined(path.substr(0, slash));
    if (whole) entry.object = whole->Find(path.substr(slash + 1));
  }
  entry.isLoading = false;
  SceneObject* const object = entry.object.Get();
  // Do not store unknown paths, because they can come from the network in any number.
  if (!object && !entry.definition) TemplateEntries().erase(std::string(path));
  return object;
}

bool ReferToTemplate(std::string_view path, const TypeInfo& type, void* reference) {
  SceneObject* const source = LoadDefined(path);
  return source && ReferTo(*source, {}, type, reference);
}

// Data assets can refer to templates, too.
[[maybe_unused]] const bool isHooked = (Resources::SetReferenceReader(&ReferToTemplate), true);

}  // namespace

void SetTemplateSource(TemplateSource source) {
  otherSource = source;
}

SceneObject* Templates::Load(std::string_view path) {
  if (SceneObject* const drawn = LoadDefined(path)) return drawn;
  const ClassInfo* const type = ClassInfo::Find(path.substr(path.rfind('/') + 1));
  if (!type || !type->IsComponent() || At(path).isLoading) return nullptr;
  SceneObject& object = NewTemplate(path);
  buildFromClass(object, *type);
  At(path).object = &object;
  return &object;
}

SceneObject* Templates::Read(std::string_view json, std::string_view nameForErrors) {
  const std::vector<SceneObject*> read = ReadObjects(SceneInternals::Get().Templates(), json, nameForErrors, false);
  return read.empty() ? nullptr : read.front();
}

SceneObject* Templates::Instantiate(std::string_view path, SceneObject* parent) {
  const SceneObject* const source = Load(path);
  return source ? &SceneObject::Clone(*source, parent) : nullptr;
}

void Templates::Forget(std::string_view path) {
  if (const auto entry = TemplateEntries().find(std::string(path)); entry != TemplateEntries().end()) {
    SceneObject::DestroyNow(entry->second.object.Get());
  }
}

void Templates::Define(std::string_view path, std::function<void(SceneObject& object)> build) {
  At(path).definition = std::move(build);
}

SceneObject* Templates::FindPart(const SceneObject& whole, std::string_view path) {
  const size_t slash = std::min(path.find('/'), path.size());
  std::vector<const SceneObject*> searched{&whole};
  for (size_t i = 0; i < searched.size(); ++i) {
    for (SceneObject& child : searched[i]->Children()) {
      searched.push_back(&child);
      if (child.Name() != path.substr(0, slash)) continue;
      if (SceneObject* const found = slash == path.size() ? &child : FindPart(child, path.substr(slash + 1)))
        return found;
    }
  }
  return nullptr;
}

void Templates::SetShortForm(const ShortForm& form) {
  shortForm = form;
}

void Templates::SetBuilder(Builder build) {
  buildFromClass = build;
}

void Templates::ReadScene(std::string_view json, std::string_view nameForErrors, SceneObject& scene) {
  ReadObjects(scene, json, nameForErrors, true);
}

}  // namespace engine
