// The templates for TypeInfo.h. Everything else is in the .cpp, so that a class with forty fields compiles quickly.

namespace engine {

struct Vec2;
struct Vec3;
struct Vec4;
struct Quat;
struct Color;
struct Rect;
struct Bounds;
class Curve;
class Json;
class Value;
class Dictionary;
class Table;
class Array;

#define ENGINE_KNOWN_TYPE(T) \
  template <>                \
  const TypeInfo& TypeOf<T>()
ENGINE_KNOWN_TYPE(bool);
ENGINE_KNOWN_TYPE(int8_t);
ENGINE_KNOWN_TYPE(uint8_t);
ENGINE_KNOWN_TYPE(int16_t);
ENGINE_KNOWN_TYPE(uint16_t);
ENGINE_KNOWN_TYPE(int32_t);
ENGINE_KNOWN_TYPE(uint32_t);
ENGINE_KNOWN_TYPE(int64_t);
ENGINE_KNOWN_TYPE(uint64_t);
ENGINE_KNOWN_TYPE(float);
ENGINE_KNOWN_TYPE(double);
ENGINE_KNOWN_TYPE(std::string);
ENGINE_KNOWN_TYPE(Vec2);
ENGINE_KNOWN_TYPE(Vec3);
ENGINE_KNOWN_TYPE(Vec4);
ENGINE_KNOWN_TYPE(Quat);
ENGINE_KNOWN_TYPE(Color);
ENGINE_KNOWN_TYPE(Rect);
ENGINE_KNOWN_TYPE(Bounds);
ENGINE_KNOWN_TYPE(Curve);
ENGINE_KNOWN_TYPE(Json);
ENGINE_KNOWN_TYPE(Value);
ENGINE_KNOWN_TYPE(Dictionary);
ENGINE_KNOWN_TYPE(Table);
ENGINE_KNOWN_TYPE(Array);
#undef ENGINE_KNOWN_TYPE

template <class T>
void CopyValue(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}
// Returns a copy function if E, which is T or its element type, can simply be assigned. Checking whether T itself can
// be copied does not work: std::vector always claims it, and then fails to compile.
template <class T, class E = T>
constexpr auto SimpleCopy() -> void (*)(void*, const void*) {
  if constexpr (std::is_trivially_copyable_v<E> || std::is_same_v<E, std::string>) {
    return &CopyValue<T>;
  } else {
    return nullptr;
  }
}

// Provides access to the content of each container type.
template <class T>
struct TypeTraits {
  static constexpr TypeInfo Make() {
    if constexpr (std::is_enum_v<T>) {
      using U = std::underlying_type_t<T>;
      constexpr TypeKind kinds[2][4] = {{TypeKind::UInt8, TypeKind::UInt16, TypeKind::UInt32, TypeKind::UInt64},
                                        {TypeKind::Int8, TypeKind::Int16, TypeKind::Int32, TypeKind::Int64}};
      constexpr int width = sizeof(U) == 1 ? 0 : sizeof(U) == 2 ? 1 : sizeof(U) == 4 ? 2 : 3;
      return {.kind = TypeKind::Enum,
              .size = sizeof(T),
              .copy = &CopyValue<T>,
              .enumInfo = []() -> const EnumInfo* {
                if constexpr (NamedEnum<T>) return &EnumInfoOf(T{});
                return nullptr;
              },
              .underlying = kinds[std::is_signed_v<U>][width]};
    } else {
      static_assert(std::is_class_v<T>, "a described field cannot have this type");
      return {.kind = TypeKind::Record, .size = sizeof(T), .copy = SimpleCopy<T>(), .classInfo = &ClassOf<T>};
    }
  }
};

template <class E>
struct TypeTraits<std::vector<E>> {
  static_assert(!std::is_same_v<E, bool>, "std::vector<bool> has no elements to point to: use std::vector<uint8_t>");
  using List = std::vector<E>;
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::List,
            .size = sizeof(List),
            .copy = SimpleCopy<List, E>(),
            .element = &TypeOf<E>,
            .count = [](const void* list) { return static_cast<const List*>(list)->size(); },
            .clear = [](void* list) { static_cast<List*>(list)->clear(); },
            .at = [](const void* list, size_t index) -> void* {
              return const_cast<E*>(&(*static_cast<const List*>(list))[index]);
            },
            .append = [](void* list, size_t) -> void* { return &static_cast<List*>(list)->emplace_back(); }};
  }
};

template <class E, size_t N>
struct TypeTraits<std::array<E, N>> {
  using List = std::array<E, N>;
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::List,
            .size = sizeof(List),
            .copy = SimpleCopy<List, E>(),
            .element = &TypeOf<E>,
            .count = [](const void*) { return N; },
            .clear = [](void* list) { *static_cast<List*>(list) = {}; },
            .at = [](const void* list, size_t index) -> void* {
              return const_cast<E*>(&(*static_cast<const List*>(list))[index]);
            },
            .append = [](void* list, size_t index) -> void* {
              return index < N ? &(*static_cast<List*>(list))[index] : nullptr;
            }};
  }
};

template <class M>
struct MapTraits {
  using Key = typename M::key_type;
  using Mapped = typename M::mapped_type;
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::Map,
            .size = sizeof(M),
            .copy = SimpleCopy<M, Mapped>(),
            .element = &TypeOf<Mapped>,
            .count = [](const void* map) { return static_cast<const M*>(map)->size(); },
            .clear = [](void* map) { static_cast<M*>(map)->clear(); },
            .key = &TypeOf<Key>,
            .insert = [](void* map, const void* key) -> void* {
              return &(*static_cast<M*>(map))[*static_cast<const Key*>(key)];
            },
            .each =
                [](const void* map, void* context, TypeInfo::Visit visit) {
                  for (const auto& [key, value] : *static_cast<const M*>(map)) visit(context, &key, &value);
                }};
  }
};
// A list of pairs counts as a map, and keeps the order in which they were read.
template <class K, class V>
struct TypeTraits<std::vector<std::pair<K, V>>> {
  using List = std::vector<std::pair<K, V>>;
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::Map,
            .size = sizeof(List),
            .copy = SimpleCopy<List, V>(),
            .element = &TypeOf<V>,
            .count = [](const void* list) { return static_cast<const List*>(list)->size(); },
            .clear = [](void* list) { static_cast<List*>(list)->clear(); },
            .key = &TypeOf<K>,
            .insert = [](void* list, const void* key) -> void* {
              return &static_cast<List*>(list)->emplace_back(*static_cast<const K*>(key), V()).second;
            },
            .each =
                [](const void* list, void* context, TypeInfo::Visit visit) {
                  for (const auto& [key, value] : *static_cast<const List*>(list)) visit(context, &key, &value);
                }};
  }
};
template <class K, class V>
struct TypeTraits<std::map<K, V>> : MapTraits<std::map<K, V>> {};
template <class K, class V>
struct TypeTraits<std::unordered_map<K, V>> : MapTraits<std::unordered_map<K, V>> {};

template <class H, class E>
struct HolderTraits {
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::Optional,
            .size = sizeof(H),
            .element = &TypeOf<std::remove_const_t<E>>,
            .count = [](const void* holder) -> size_t { return *static_cast<const H*>(holder) ? 1 : 0; },
            .clear = [](void* holder) { static_cast<H*>(holder)->reset(); },
            .at = [](const void* holder, size_t) -> void* {
              return const_cast<std::remove_const_t<E>*>(&**static_cast<const H*>(holder));
            },
            .append = [](void* holder, size_t) -> void* {
              H& empty = *static_cast<H*>(holder);
              if constexpr (requires { empty.emplace(); }) {
                empty.emplace();
              } else if constexpr (requires { empty.has_value(); }) {
                empty.emplace(std::remove_const_t<E>());  // clang checks nested records before their class is complete
              } else {
                empty = H(new std::remove_const_t<E>());
              }
              return const_cast<std::remove_const_t<E>*>(&*empty);
            }};
  }
};
template <class E>
struct TypeTraits<std::optional<E>> : HolderTraits<std::optional<E>, E> {};
template <class E>
struct TypeTraits<std::unique_ptr<E>> : HolderTraits<std::unique_ptr<E>, E> {};
template <class E>
struct TypeTraits<std::shared_ptr<E>> : HolderTraits<std::shared_ptr<E>, E> {};

template <class T>
struct TypeTraits<Ref<T>> {
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::Reference,
            .size = sizeof(Ref<T>),
            .copy = &CopyValue<Ref<T>>,
            .classInfo = &ClassOf<T>,
            .getObject = [](const void* ref) -> Object* {
              return dynamic_cast<Object*>(static_cast<const Ref<T>*>(ref)->Get());
            },
            .setObject =
                [](void* ref, Object* object) {
                  T* target = dynamic_cast<T*>(object);
                  if (object && !target) return false;
                  *static_cast<Ref<T>*>(ref) = target;
                  return true;
                }};
  }
};

template <class T>
const TypeInfo& TypeOf() {
  static constexpr TypeInfo info = TypeTraits<T>::Make();
  return info;
}

}  // namespace engine
