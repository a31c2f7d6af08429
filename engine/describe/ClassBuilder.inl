// Passed to a class's Describe, which lists what the class wants known.

namespace engine {

// What does not depend on the class stands in the .cpp.
class ClassBuilderBase {
 protected:
  struct Member {
    const TypeInfo& (*type)();
    ptrdiff_t offset;
  };
  explicit ClassBuilderBase(ClassInfo& info) : _info(info) {}

  void AddBase(const ClassInfo& base, ptrdiff_t distance);
  FieldInfo& AddField(std::string_view name, int key, bool isOptional, Member member);
  void AddMethod(std::string_view name, const TypeInfo* argument, const void* method, MethodInfo::Invoke invoke);
  // The compiler's signature of a template names its arguments: "... Members = {&Dice::_sides, &Dice::_result}".
  // This is the one at `index`, as "sides".
  static std::string_view NameIn(const char* signature, size_t index = 0);

  ClassInfo& _info;
};

template <class T>
class ClassBuilder : ClassBuilderBase {
 public:
  // The base's fields and methods come with it. At most one, and first.
  template <class B>
  requires std::derived_from<T, B>
  void Base() {
    // A made-up address: only the distance between the two matters.
    T* const instance = reinterpret_cast<T*>(uintptr_t{1} << 16);
    AddBase(ClassOf<B>(), reinterpret_cast<char*>(static_cast<B*>(instance)) - reinterpret_cast<char*>(instance));
  }

  // Each under its member's name, without a leading underscore.
  template <auto... Members>
  void Fields() {
    const Member members[] = {MemberOf(Members)...};
    for (size_t i = 0; i < sizeof...(Members); ++i) AddField(NameIn(__PRETTY_FUNCTION__, i), -1, false, members[i]);
  }
  template <auto... Members>
  void Methods() {
    size_t index = 0;
    (Method(NameIn(__PRETTY_FUNCTION__, index++), Members), ...);
  }
  // For keyed tables: `key` is a number or an enumeration of the protocol.
  template <auto Members, class K>
  FieldInfo& Key(K key) {
    return AddField(NameIn(__PRETTY_FUNCTION__), static_cast<int>(key), false, MemberOf(Members));
  }
  template <auto Members, class K>
  FieldInfo& OptionalKey(K key) {
    return AddField(NameIn(__PRETTY_FUNCTION__), static_cast<int>(key), true, MemberOf(Members));
  }

  // The same where the name is not the member's.
  template <class M, class C>
  FieldInfo& Field(const char* name, M C::*member) {
    return AddField(name, -1, false, MemberOf(member));
  }
  template <class M, class C>
  FieldInfo& Key(auto key, const char* name, M C::*member) {
    return AddField(name, static_cast<int>(key), false, MemberOf(member));
  }
  template <class M, class C>
  FieldInfo& OptionalKey(auto key, const char* name, M C::*member) {
    return AddField(name, static_cast<int>(key), true, MemberOf(member));
  }
  template <class R, class C>
  void Method(std::string_view name, R (C::*method)()) {
    R (T::*const own)() = method;
    AddMethod(name, nullptr, &own, [](const void* stored, void* instance, const void*) {
      R (T::*call)();
      std::memcpy(&call, stored, sizeof call);
      (static_cast<T*>(instance)->*call)();
    });
  }
  template <class R, class C, class A>
  void Method(std::string_view name, R (C::*method)(A)) {
    using Argument = std::remove_cvref_t<A>;
    R (T::*const own)(A) = method;
    AddMethod(name, &TypeOf<Argument>(), &own, [](const void* stored, void* instance, const void* argument) {
      R (T::*call)(A);
      std::memcpy(&call, stored, sizeof call);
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
      info._create = &New;
      info._delete = &Delete;
    }
    if constexpr (std::derived_from<T, Object>) {
      T* const instance = reinterpret_cast<T*>(uintptr_t{1} << 16);  // as in Base
      info._toObject = reinterpret_cast<char*>(static_cast<Object*>(instance)) - reinterpret_cast<char*>(instance);
    }
    if constexpr (std::derived_from<T, Component>) {
      constexpr unsigned callbacks = CallbacksOf(static_cast<T*>(nullptr));
      info._callbacks = callbacks;
      info._isComponent = true;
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
  explicit ClassBuilder(ClassInfo& info) : ClassBuilderBase(info) {}

  static void* New() { return new T(); }
  static void Delete(void* instance) { delete static_cast<T*>(instance); }

  // A class that declares no Describe of its own has its base's, which names the base.
  template <class B>
  static void InheritFrom(ClassBuilder& builder, void (*)(ClassBuilder<B>&)) {
    builder.template Base<B>();
  }

  template <class M, class C>
  static Member MemberOf(M C::*inherited) {
    M T::*const member = inherited;
    Member made{&TypeOf<M>, 0};
    static_assert(sizeof member == sizeof made.offset);
    std::memcpy(&made.offset, &member, sizeof member);
    return made;
  }
};

template <class T>
const ClassInfo& ClassOf() {
  static constinit std::atomic<const ClassInfo*> known = nullptr;
  return ClassInfo::Get(known, typeid(T), &ClassBuilder<T>::Fill);
}

}  // namespace engine
