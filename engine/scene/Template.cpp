#include "engine/scene/Template.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/scene/World.h"

namespace engine {

namespace {

// One object as a file describes it.
struct ObjectRecord {
  std::string name = "Object", tag;
  int layer = 0;
  bool active = true;
  Vec3 position, rotation, scale = Vec3::One();
  std::vector<Json> components, children;

  static void Describe(ClassBuilder<ObjectRecord>& is) {
    is.Field("name", &ObjectRecord::name);
    is.Field("tag", &ObjectRecord::tag);
    is.Field("layer", &ObjectRecord::layer);
    is.Field("active", &ObjectRecord::active);
    is.Field("position", &ObjectRecord::position);
    is.Field("rotation", &ObjectRecord::rotation);
    is.Field("scale", &ObjectRecord::scale);
    is.Field("components", &ObjectRecord::components);
    is.Field("children", &ObjectRecord::children);
  }
};

// What every component has in a file, beside its own fields.
struct ComponentRecord {
  std::string type;
  bool enabled = true;

  static void Describe(ClassBuilder<ComponentRecord>& is) {
    is.Field("class", &ComponentRecord::type);
    is.Field("enabled", &ComponentRecord::enabled);
  }
};

template <class Record>
Record ReadRecord(const Json& json) {
  Record record;
  if (!json.IsObject()) throw JsonError(Format("{0} where an object belongs", json.Write()));
  ReadJson(json, ClassOf<Record>(), &record);
  return record;
}

// Creates all objects with their components first, then fills the fields, which may refer to any of them.
class TemplateReader {
 public:
  // Paths begin at `root`; without one, at what is read.
  explicit TemplateReader(SceneObject* root = nullptr) : _root(root) {}

  void Create(const Json& json, SceneObject& parent) {
    const ObjectRecord record = ReadRecord<ObjectRecord>(json);
    SceneObject& object = SceneObject::Create(record.name, &parent);
    if (!_root) _root = &object;
    CheckMembers(json, ClassOf<ObjectRecord>(), object);
    if (record.layer < 0 || record.layer > 31) Refuse(object, "layers go from 0 to 31");
    object.SetTag(record.tag);
    object.SetLayer(record.layer);
    object.SetActive(record.active);
    object.SetLocalPosition(record.position);
    object.SetLocalEulerAngles(record.rotation);
    object.SetLocalScale(record.scale);
    for (const Json& component : record.components) {
      const std::string type = ReadRecord<ComponentRecord>(component).type;
      const ClassInfo* const known = ClassInfo::Find(type);
      Component* const made = known ? object.AddComponent(*known) : nullptr;
      if (!made) Refuse(object, Format("there is no component class \"{0}\"", type));
      _components.push_back({made, component});
    }
    for (const Json& child : record.children) Create(child, object);
  }

  void FillComponents() {
    const JsonReferenceReader refer = [this](const Json& path, const TypeInfo& type, void* reference) {
      if (Refer(path.Text(), type, reference)) return;
      throw JsonError(Format("there is no {0} at {1}", type.classInfo().Name(), path.Write()));
    };
    for (const auto& [component, json] : _components) {
      const ClassInfo& type = component->Class();
      CheckMembers(json, type, component->Owner(), &ClassOf<ComponentRecord>());
      component->SetEnabled(ReadRecord<ComponentRecord>(json).enabled);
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
  // A misspelt member would otherwise go unnoticed.
  static void CheckMembers(const Json& json, const ClassInfo& type, const SceneObject& object,
                           const ClassInfo* common = nullptr) {
    for (const auto& [key, value] : json.Members()) {
      if (type.FindField(key) || (common && common->FindField(key))) continue;
      Refuse(object, Format("{0} has no member \"{1}\"", common ? type.Name() : "an object", key));
    }
  }

  bool Refer(std::string_view path, const TypeInfo& type, void* reference) const {
    const size_t colon = path.find(':');
    const std::string_view place = path.substr(0, colon);
    SceneObject* const object = place == "." ? _root : _root->Find(place);
    if (!object) return false;
    if (colon == std::string_view::npos && type.setObject(reference, object)) return true;
    for (const auto& component : object->Components()) {
      if (colon != std::string_view::npos && component->Class().Name() != path.substr(colon + 1)) continue;
      if (type.setObject(reference, component.get())) return true;
    }
    return false;
  }

  SceneObject* _root;
  std::vector<std::pair<Component*, Json>> _components;
};

// Reads one object, or a scene's list of them, below `parent`; nothing stays there of what cannot be read.
bool ReadBelow(SceneObject& parent, std::string_view text, std::string_view nameForErrors, bool isScene) {
  const int before = parent.ChildCount();
  try {
    const Json json = Json::ParseAuthored(text);
    TemplateReader reader(isScene ? &parent : nullptr);
    if (!isScene) {
      reader.Create(json, parent);
    } else if (json.IsArray()) {
      for (const Json& object : json.Items()) reader.Create(object, parent);
    } else {
      throw JsonError("a scene is a list of objects");
    }
    reader.FillComponents();
    return true;
  } catch (const JsonError& error) {
    Log::Error("[Templates] {0} cannot be read: {1}", nameForErrors, error.what());
    while (parent.ChildCount() > before) SceneObject::DestroyNow(&parent.Child(before));
    return false;
  }
}

std::unordered_map<std::string, Ref<SceneObject>> templates;

// Filled before main, as the scenes' are.
std::unordered_map<std::string, std::function<void(SceneObject&)>>& Definitions() {
  static std::unordered_map<std::string, std::function<void(SceneObject&)>> definitions;
  return definitions;
}

Templates::Builder buildFromClass = [](SceneObject& object, const ClassInfo& component) {
  object.AddComponent(component);
};

SceneObject* Make(const std::string& path) {
  const std::string name = path.substr(path.rfind('/') + 1);
  const auto definition = Definitions().find(path);
  const ClassInfo* const type = ClassInfo::Find(name);
  if (definition == Definitions().end() && !(type && type->IsComponent())) return nullptr;
  SceneObject& object = SceneObject::Create(name, &World::Get().Templates());
  if (definition != Definitions().end()) {
    definition->second(object);
  } else {
    buildFromClass(object, *type);
  }
  return &object;
}

}  // namespace

SceneObject* Templates::Load(std::string_view path) {
  Ref<SceneObject>& known = templates[std::string(path)];
  if (!known) known = Make(std::string(path));
  return known.Get();
}

SceneObject* Templates::Read(std::string_view json, std::string_view nameForErrors) {
  SceneObject& all = World::Get().Templates();
  return ReadBelow(all, json, nameForErrors, false) ? &all.Child(all.ChildCount() - 1) : nullptr;
}

SceneObject* Templates::Instantiate(std::string_view path, SceneObject* parent) {
  const SceneObject* const source = Load(path);
  return source ? &SceneObject::Clone(*source, parent) : nullptr;
}

void Templates::Define(std::string_view path, std::function<void(SceneObject& object)> build) {
  Definitions()[std::string(path)] = std::move(build);
}

void Templates::SetBuilder(Builder build) {
  buildFromClass = build;
}

bool Templates::ReadScene(std::string_view json, std::string_view nameForErrors, SceneObject& scene) {
  return ReadBelow(scene, json, nameForErrors, true);
}

}  // namespace engine
