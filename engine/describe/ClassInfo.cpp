#include "engine/describe/ClassInfo.h"

#include <algorithm>
#include <mutex>
#include <numeric>
#include <unordered_map>

#include "engine/base/Errors.h"

namespace engine {

namespace {

struct Registry {
  struct Named {
    std::string name;
    std::type_index type;
    void (*fill)(ClassInfo&);
  };
  // A description may ask for those of its fields' classes while it is being made.
  std::recursive_mutex mutex;
  std::vector<Named> named;  // in the order of registration
  std::unordered_map<std::type_index, std::unique_ptr<ClassInfo>> classes;
};

Registry& TheRegistry() {
  static Registry& registry = *new Registry;  // outlives every static that may still ask
  return registry;
}

std::string_view WithoutNamespace(std::string_view name) {
  const size_t colon = name.rfind("::");
  return colon == std::string_view::npos ? name : name.substr(colon + 2);
}

}  // namespace

ClassRegistration::ClassRegistration(const char* name, std::type_index type, ClassInfo::Fill fill) {
  TheRegistry().named.push_back({name, type, fill});
}

const ClassInfo& ClassInfo::Get(std::type_index type, Fill fill) {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  std::unique_ptr<ClassInfo>& slot = registry.classes[type];
  if (!slot) {
    slot = std::make_unique<ClassInfo>();
    slot->_name = CodeName(type.name());
    slot->_type = type;
  }
  ClassInfo& info = *slot;
  if (!info._isFilled && fill) {
    fill(info);
    info.Finish();
  }
  return info;
}

void ClassInfo::Finish() {
  _byName.resize(_fields.size());
  std::iota(_byName.begin(), _byName.end(), uint16_t{0});
  // Of two fields with one name, the derived class's comes later and wins.
  std::ranges::sort(_byName, [this](uint16_t a, uint16_t b) {
    return _fields[a].name != _fields[b].name ? _fields[a].name < _fields[b].name : a > b;
  });
  for (size_t i = 0; i < _fields.size(); ++i) {
    if (_fields[i].key < 0) continue;
    if (_byKey.empty()) _byKey.assign(256, -1);
    _byKey[_fields[i].key] = static_cast<int16_t>(i);
  }
}

bool ClassInfo::IsA(const ClassInfo& other) const {
  for (const ClassInfo* info = this; info; info = info->_base) {
    if (info == &other) return true;
  }
  return false;
}

const FieldInfo* ClassInfo::FindField(std::string_view name) const {
  const auto found =
      std::ranges::lower_bound(_byName, name, {}, [this](uint16_t i) -> std::string_view { return _fields[i].name; });
  return found != _byName.end() && _fields[*found].name == name ? &_fields[*found] : nullptr;
}

const FieldInfo* ClassInfo::FindField(int key) const {
  if (_byKey.empty() || key < 0 || key > 255 || _byKey[key] < 0) return nullptr;
  return &_fields[_byKey[key]];
}

const MethodInfo* ClassInfo::FindMethod(std::string_view name) const {
  // The derived class's methods come last and win.
  const auto found =
      std::find_if(_methods.rbegin(), _methods.rend(), [&](const MethodInfo& m) { return m.Name() == name; });
  return found != _methods.rend() ? &*found : nullptr;
}

const void* ClassInfo::Defaults() const {
  if (!_defaults) _defaults = NewInstance();
  return _defaults;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  const Registry::Named* found = nullptr;
  for (const Registry::Named& named : registry.named) {
    if (named.name == name) {
      found = &named;
      break;
    }
    if (!found && WithoutNamespace(named.name) == name) found = &named;
  }
  return found ? &Get(found->type, found->fill) : nullptr;
}

const ClassInfo& ClassInfo::Of(const Object& object) {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  const std::type_index type = typeid(object);
  const auto known = registry.classes.find(type);
  if (known != registry.classes.end() && known->second->_isFilled) return *known->second;
  const auto named = std::ranges::find(registry.named, type, &Registry::Named::type);
  // A class that nobody described has a name and nothing else.
  return Get(type, named != registry.named.end() ? named->fill : nullptr);
}

std::vector<const ClassInfo*> ClassInfo::All() {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  std::vector<const ClassInfo*> all;
  for (size_t i = 0; i < registry.named.size(); ++i) {
    all.push_back(&Get(registry.named[i].type, registry.named[i].fill));
  }
  return all;
}

}  // namespace engine
