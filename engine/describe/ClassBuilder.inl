// Passed to a class's Describe, which lists what the class wants known.

namespace engine {

template <class T>
class ClassBuilder {
 public:
  // The base's fields and methods come with it. At most one, and first.
  template <class B>
  requires std::derived_from<T, B>
  void Base() {
    const ClassInfo& base = ClassOf<B>();
    _info._base = &base;
    _info._travel.isTable = base._travel.isTable;
    // A made-up address: only the distance between the two matters.
    T* const instance = reinterpret_cast<T*>(uintptr_t{1} << 16);
    const ptrdiff_t distance = reinterpret_cast<char*>(static_cast<B*>(instance)) - reinterpret_cast<char*>(instance);
    for (FieldInfo field : base._fields) {
      field.offset += distance;
      _info._fields.push_back(std::move(field));
    }
    for (MethodInfo method : base._methods) {
      method._offset += distance;
      _info._methods.push_back(std::move(method));
    }
  }

  template <class M, class C>
  FieldInfo& Field(const char* name, M C::*member) {
    return Add(name, -1, false, TypeOf<M>(), OffsetOf<M>(member));
  }

  // For keyed tables: `key` is a number or an enumeration of the protocol.
  template <class M, class C>
  FieldInfo& Key(auto key, const char* name, M C::*member) {
    return Add(name, static_cast<int>(key), false, TypeOf<M>(), OffsetOf<M>(member));
  }
  template <class M, class C>
  FieldInfo& OptionalKey(auto key, const char* name, M C::*member) {
    return Add(name, static_cast<int>(key), true, TypeOf<M>(), OffsetOf<M>(member));
  }

  template <class R, class C>
  void Method(const char* name, R (C::*method)()) {
    AddMethod(name, nullptr, static_cast<R (T::*)()>(method), [](const MethodInfo& info, void* instance, const void*) {
      R (T::*call)();
      std::memcpy(&call, info._method.data(), sizeof call);
      (static_cast<T*>(instance)->*call)();
    });
  }
  template <class R, class C, class A>
  void Method(const char* name, R (C::*method)(A)) {
    using Argument = std::remove_cvref_t<A>;
    AddMethod(name, &TypeOf<Argument>(), static_cast<R (T::*)(A)>(method),
              [](const MethodInfo& info, void* instance, const void* argument) {
                R (T::*call)(A);
                std::memcpy(&call, info._method.data(), sizeof call);
                (static_cast<T*>(instance)->*call)(argument ? *static_cast<const Argument*>(argument) : Argument{});
              });
  }

  // The record travels as a general table, whose keys and values each say their own type. Otherwise it is a dictionary
  // with byte keys, as the parameters of a message are.
  void Table() { _info._travel.isTable = true; }
  // The record travels packed as a custom type under this code: its fields in their order, big-endian, nothing between.
  void Custom(uint8_t code) { _info._travel.customCode = code; }
  // The same with a form of its own. `unpack` answers false for bytes that are no such record.
  template <std::string (*pack)(const T&), bool (*unpack)(T&, std::string_view)>
  void Custom(uint8_t code) {
    _info._travel.customCode = code;
    _info._travel.pack = [](const void* instance) { return pack(*static_cast<const T*>(instance)); };
    _info._travel.unpack = [](void* instance, std::string_view bytes) {
      return unpack(*static_cast<T*>(instance), bytes);
    };
  }

  static void Fill(ClassInfo& info) {
    if constexpr (std::is_default_constructible_v<T>) {
      info._create = []() -> void* { return new T(); };
      info._delete = [](void* instance) { delete static_cast<T*>(instance); };
    }
    if constexpr (std::derived_from<T, Object>) {
      info._fromObject = [](Object& object) -> void* { return static_cast<T*>(&object); };
      if constexpr (std::is_default_constructible_v<T>) {
        info._createObject = []() -> Object* { return new T(); };
      }
    }
    if constexpr (std::derived_from<T, Component>) {
      info._callbacks = CallbacksOf(static_cast<T*>(nullptr));
      if constexpr (std::is_default_constructible_v<T>) {
        info._createComponent = []() -> Component* { return new T(); };
      }
    }
    if constexpr (requires(T & record, const Dictionary& table) { record.ReadRest(table); }) {
      info._travel.readRest = [](void* record, const Dictionary& table) { static_cast<T*>(record)->ReadRest(table); };
    }
    if constexpr (requires(const T& record, Dictionary& table) { record.WriteRest(table); }) {
      info._travel.writeRest = [](const void* record, Dictionary& table) {
        static_cast<const T*>(record)->WriteRest(table);
      };
    }
    if constexpr (requires(const T& value) {
                    { value.ToString() } -> std::same_as<std::string>;
                  }) {
      info._ownText = [](const void* value) { return static_cast<const T*>(value)->ToString(); };
    }
    info._isFilled = true;
    ClassBuilder builder(info);
    if constexpr (requires { T::Describe(builder); }) {
      T::Describe(builder);
    } else if constexpr (requires { InheritFrom(builder, &T::Describe); }) {
      InheritFrom(builder, &T::Describe);
    } else {
      static_assert(std::is_polymorphic_v<T>, "a record without a public Describe has no fields to read or write");
    }
  }

 private:
  explicit ClassBuilder(ClassInfo& info) : _info(info) {}

  // A class that declares no Describe of its own has its base's, which names the base.
  template <class B>
  static void InheritFrom(ClassBuilder& builder, void (*)(ClassBuilder<B>&)) {
    builder.template Base<B>();
  }

  template <class M>
  static ptrdiff_t OffsetOf(M T::*member) {
    static_assert(sizeof member == sizeof(ptrdiff_t));
    ptrdiff_t offset;
    std::memcpy(&offset, &member, sizeof offset);
    return offset;
  }
  FieldInfo& Add(const char* name, int key, bool isOptional, const TypeInfo& type, ptrdiff_t offset) {
    return _info._fields.emplace_back(FieldInfo{name, key, isOptional, &type, offset});
  }
  template <class F, class I>
  void AddMethod(const char* name, const TypeInfo* argument, F method, I invoke) {
    MethodInfo& info = _info._methods.emplace_back();
    info._name = name;
    info._argument = argument;
    std::memcpy(info._method.data(), &method, sizeof method);
    info._invoke = invoke;
  }

  ClassInfo& _info;
};

template <class T>
const ClassInfo& ClassOf() {
  static const ClassInfo& info = ClassInfo::Get(typeid(T), &ClassBuilder<T>::Fill);
  return info;
}

}  // namespace engine
