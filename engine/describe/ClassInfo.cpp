#include "engine/describe/ClassInfo.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <mutex>
#include <numeric>
#include <unordered_map>

#include "engine/base/Errors.h"

namespace engine {

namespace {

struct Registry {
  struct Registered {
    std::type_index type;
    bool isObject;
    void (*fill)(ClassInfo&);
  };
  // Recursive, because a description may need those of its fields' classes.
  std::recursive_mutex mutex;
  std::vector<Registered> registered;  // in the order of registration
  std::map<std::string, Registered, std::less<>> byName;
  std::unordered_map<std::type_index, std::unique_ptr<ClassInfo>> classes;
};

Registry& TheRegistry() {
  static Registry& registry = *new Registry;  // never destroyed, because static objects may use it at exit
  return registry;
}

}  // namespace

ClassRegistration::ClassRegistration(const std::type_info& type, bool isObject, ClassInfo::Fill fill) {
  Registry& registry = TheRegistry();
  const Registry::Registered& made = registry.registered.emplace_back(Registry::Registered{type, isObject, fill});
  const auto [named, isNew] = registry.byName.emplace(ShortTypeName(type.name()), made);
  if (isNew || !isObject) return;
  if (named->second.isObject) {
    // The log is not available before main.
    std::fprintf(stderr, "Two described classes are named %s: rename one\n", named->first.c_str());
    std::abort();
  }
  named->second = made;
}

void ClassBuilderBase::AddBase(const ClassInfo& base, ptrdiff_t distance) {
  _info._base = &base;
  _info._wireFormat.isTable = base._wireFormat.isTable;
  for (const FieldInfo& field : base._fields) _info._fields.emplace_back(field).offset += distance;
  for (const MethodInfo& method : base._methods) _info._methods.emplace_back(method)._offset += distance;
}

FieldInfo& ClassBuilderBase::AddField(std::string_view name, int key, bool isOptional, Member member) {
  return _info._fields.emplace_back(FieldInfo{std::string(name), key, isOptional, &member.type(), member.offset});
}

void ClassBuilderBase::AddMethod(std::string_view name, const TypeInfo* argument, const void* method,
                                 MethodInfo::Invoke invoke) {
  MethodInfo& info = _info._methods.emplace_back();
  info._name = name;
  info._argument = argument;
  std::memcpy(info._method.data(), method, info._method.size());
  info._invoke = invoke;
}

std::string_view ClassBuilderBase::NameIn(const char* signature, size_t index) {
  std::string_view rest = signature;
  rest.remove_prefix(rest.find("Members = "));
  // `rest` now begins with a list such as "{&Lobby::_title, &Lobby::_level}". Skips to the member at `index`.
  for (size_t i = 0; i <= index; ++i) rest.remove_prefix(rest.find('&') + 1);
  size_t end = 0;
  for (int depth = 0; depth > 0 || !std::strchr(",;}>]", rest[end]); ++end) {
    if (std::strchr("<({", rest[end])) ++depth;
    if (std::strchr(">)}", rest[end])) --depth;
  }
  std::string_view name = rest.substr(0, end);
  name.remove_prefix(name.rfind(':') + 1);
  if (name.starts_with('_')) name.remove_prefix(1);
  return name;
}

const ClassInfo& ClassInfo::Get(std::atomic<const ClassInfo*>& known, const std::type_info& type, Fill fill) {
  if (const ClassInfo* const info = known.load(std::memory_order_acquire)) return *info;
  const std::lock_guard lock(TheRegistry().mutex);
  const ClassInfo& info = Get(type, fill);
  if (info._isFinished) known.store(&info, std::memory_order_release);
  return info;
}

const ClassInfo& ClassInfo::Get(std::type_index type, Fill fill) {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  std::unique_ptr<ClassInfo>& slot = registry.classes[type];
  if (!slot) {
    slot = std::make_unique<ClassInfo>();
    slot->_name = ShortTypeName(type.name());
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
  _isFinished = true;
  _byName.resize(_fields.size());
  std::iota(_byName.begin(), _byName.end(), uint16_t{0});
  // If two fields have the same name, the later one from the derived class has priority.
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
  // Methods of the derived class come last and have priority.
  const auto found =
      std::find_if(_methods.rbegin(), _methods.rend(), [&](const MethodInfo& m) { return m.Name() == name; });
  return found != _methods.rend() ? &*found : nullptr;
}

std::unique_ptr<Object> ClassInfo::NewObject() const {
  if (!_create || _toObject < 0) return nullptr;
  return std::unique_ptr<Object>(reinterpret_cast<Object*>(static_cast<char*>(_create()) + _toObject));
}

const void* ClassInfo::Defaults() const {
  const std::lock_guard lock(TheRegistry().mutex);
  if (!_defaults) _defaults = NewInstance();
  return _defaults;
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  const auto found = registry.byName.find(name);
  return found != registry.byName.end() ? &Get(found->second.type, found->second.fill) : nullptr;
}

const ClassInfo& ClassInfo::Of(const Object& object) {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  const std::type_index type = typeid(object);
  const auto known = registry.classes.find(type);
  if (known != registry.classes.end() && known->second->_isFilled) return *known->second;
  const auto named = std::ranges::find(registry.registered, type, &Registry::Registered::type);
  // Without a description, the ClassInfo contains only the name.
  return Get(type, named != registry.registered.end() ? named->fill : nullptr);
}

std::vector<const ClassInfo*> ClassInfo::All() {
  Registry& registry = TheRegistry();
  const std::lock_guard lock(registry.mutex);
  std::vector<const ClassInfo*> all;
  for (size_t i = 0; i < registry.registered.size(); ++i) {
    all.push_back(&Get(registry.registered[i].type, registry.registered[i].fill));
  }
  return all;
}

}  // namespace engine
