/*
 * Resolves two named properties once, in the constructor, and then copies values between them on
 * demand. Find turns an object and a name into a Member, which holds an address, a setter or both.
 * The constructor stores the two Members only if both exist and CanConvert accepts their types;
 * Transfer relies on that check and does not repeat it.
 */
#include "game/animation/rig/RegularDataLink.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

// Relies on the order of TypeKind: the number kinds must lie between Int8 and Double.
bool IsNumber(const TypeInfo& type) {
  return type.kind == TypeKind::Enum || (type.kind >= TypeKind::Int8 && type.kind <= TypeKind::Double);
}

// Calls `use` with a typed reference to the number at `value`; an enum is treated as its
// underlying integer. The type must pass IsNumber, because any kind without a case is read as a
// double.
template <class Use>
void WithNumber(const TypeInfo& type, void* value, const Use& use) {
  switch (type.kind == TypeKind::Enum ? type.underlying : type.kind) {
    case TypeKind::Int8:
      return use(*static_cast<int8_t*>(value));
    case TypeKind::UInt8:
      return use(*static_cast<uint8_t*>(value));
    case TypeKind::Int16:
      return use(*static_cast<int16_t*>(value));
    case TypeKind::UInt16:
      return use(*static_cast<uint16_t*>(value));
    case TypeKind::Int32:
      return use(*static_cast<int32_t*>(value));
    case TypeKind::UInt32:
      return use(*static_cast<uint32_t*>(value));
    case TypeKind::Int64:
      return use(*static_cast<int64_t*>(value));
    case TypeKind::UInt64:
      return use(*static_cast<uint64_t*>(value));
    case TypeKind::Float:
      return use(*static_cast<float*>(value));
    default:
      return use(*static_cast<double*>(value));
  }
}

// Types are compared by address, so a type that is neither a number nor a reference links only to
// the very same TypeInfo.
bool CanConvert(const TypeInfo& a, const TypeInfo& b) {
  return &a == &b || (IsNumber(a) && IsNumber(b)) || (a.kind == TypeKind::Reference && b.kind == TypeKind::Reference);
}

}  // namespace

RegularDataLink::RegularDataLink(Object* source, Object* target, std::string_view sourcePropertyName,
                                 std::string_view targetPropertyName) {
  if (!source || !target) {
    Log::Error("RegularDataLink: Source or Target is null.");
    return;
  }
  const Member from = Find(*source, sourcePropertyName), to = Find(*target, targetPropertyName);
  if (from.type && to.type && CanConvert(*from.type, *to.type)) {
    _source = from;
    _target = to;
    return;
  }
  const std::string reason = !from.type ? Format("there is no {0}", sourcePropertyName)
                             : !to.type ? Format("there is no {0}", targetPropertyName)
                                        : "their types differ";
  Log::Error("[DataLink Error] Cant link! {0}.{1} and {2}.{3}.\nReason: {4}", source->TypeName(), sourcePropertyName,
             target->TypeName(), targetPropertyName, reason);
}

// The returned Member keeps a raw address into the object, so a transfer reads the value as it is
// then, not as it was when the link was made.
RegularDataLink::Member RegularDataLink::Find(Object& object, std::string_view name) {
  if (auto* const place = dynamic_cast<SceneObject*>(&object)) {
    // The const_cast only makes the pointer fit Member::value. Nothing is written through it,
    // because Transfer prefers the setter.
    const auto member = [&]<class T>(const T& value, void (*set)(Object&, const void*)) {
      return Member{place, &TypeOf<T>(), const_cast<T*>(&value), set};
    };
    if (name == "localPosition") {
      return member(place->LocalPosition(), [](Object& to, const void* value) {
        static_cast<SceneObject&>(to).SetLocalPosition(*static_cast<const Vec3*>(value));
      });
    }
    if (name == "localRotation") {
      return member(place->LocalRotation(), [](Object& to, const void* value) {
        static_cast<SceneObject&>(to).SetLocalRotation(*static_cast<const Quat*>(value));
      });
    }
    if (name == "localScale") {
      return member(place->LocalScale(), [](Object& to, const void* value) {
        static_cast<SceneObject&>(to).SetLocalScale(*static_cast<const Vec3*>(value));
      });
    }
    return {};
  }
  // Checked before the described fields. The flag has no address here, so the null value tells
  // Transfer to ask IsEnabled instead.
  if (auto* const component = dynamic_cast<Component*>(&object); component && name == "enabled") {
    return {component, &TypeOf<bool>(), nullptr, [](Object& to, const void* value) {
              static_cast<Component&>(to).SetEnabled(*static_cast<const bool*>(value));
            }};
  }
  const ClassInfo& type = ClassInfo::Of(object);
  const FieldInfo* const field = type.FindField(name);
  if (!field) return {};
  return {&object, field->type, field->In(type.Instance(object)), nullptr};
}

void RegularDataLink::Transfer(const Member& from, const Member& to) {
  // After a failed constructor both Members are empty, so the transfer ends here.
  if (!from.object || !to.object) return;
  bool isEnabled = !from.value && static_cast<Component&>(*from.object).IsEnabled();
  void* const value = from.value ? from.value : &isEnabled;
  // Setters come first, because an "enabled" target has no address to copy to.
  if (to.set) return to.set(*to.object, value);
  if (from.type == to.type) return to.type->Copy(to.value, value);
  if (to.type->kind == TypeKind::Reference) {
    to.type->setObject(to.value, from.type->getObject(from.value));
    return;
  }
  // The outer call reads the source as its own type and the inner one converts it to the target's
  // type. A float 2.75 becomes 2 in an Int32, and an Int32 300 becomes 44 in a UInt8.
  WithNumber(*from.type, from.value, [&](auto number) {
    WithNumber(*to.type, to.value, [&]<class T>(T& target) { target = static_cast<T>(number); });
  });
}
