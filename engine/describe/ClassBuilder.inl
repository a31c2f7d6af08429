// Passed to the Describe function of a class, which lists the members that can be found by name.

namespace engine {

// The part that does not depend on the class. Its functions are in the .cpp.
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
  // Extracts a member's name from the compiler's signature of a template function, "... Members = {&Dice::_sides,
  // &Dice::_result}". Returns the one at `index` without its underscore, for example "sides".
  static std::string_view NameIn(const char* signature, size_t index = 0);

  ClassInfo& _info;
};

template <class T>
class ClassBuilder : ClassBuilderBase {
 public:
  // Inherits the fields and methods of a base class. Call it first, and at most once.
  template <class B>
  requires std::derived_from<T, B>
  void Base() {
    // The address is arbitrary, because only the distance between the two pointers is used.
    T* const instance = reinterpret_cast<T*>(uintptr_t{1} << 16);
    AddBase(ClassOf<B>(), reinterpret_cast<char*>(static_cast<B*>(instance)) - reinterpret_cast<char*>(instance));
  }

  // Adds fields under the names of their members, without a leading underscore.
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
  // Adds a field that is sent in messages under this key, which is a number or an enumerator.
  template <auto Members, class K>
  FieldInfo& Key(K key) {
    return AddField(NameIn(__PRETTY_FUNCTION__), static_cast<int>(key), false, MemberOf(Members));
  }
  template <auto Members, class K>
  FieldInfo& OptionalKey(K key) {
    return AddField(NameIn(__PRETTY_FUNCTION__), static_cast<int>(key), true, MemberOf(Members));
  }

  // These add a field under another name than that of its member.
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

  // Sends the record as a general table, in which each key and value has its own type. By default it is a dictionary
  // with byte keys, like the parameters of a message.
  void Table() { _info._wireFormat.isTable = true; }
  // Sends the record as a custom type with this code: its fields in sequence, big-endian, without gaps.
  void Custom(uint8_t code) { _info._wireFormat.customCode = code; }
  // The same with custom encoding functions. `unpack` returns false if the data is invalid.
  template <std::string (*pack)(const T&), bool (*unpack)(T&, std::string_view)>
  void Custom(uint8_t code) {
    _info._wireFormat.customCode = code;
    _info._wireFormat.pack = [](const void* instance) { return pack(*static_cast<const T*>(instance)); };
    _info._wireFormat.unpack = [](void* instance, std::string_view bytes) {
      return unpack(*static_cast<T*>(instance), bytes);
    };
  }

  static void Fill(ClassInfo& info) {
    if constexpr (std::is_default_constructible_v<T>) {
      info._create = &New;
      info._delete = &Delete;
    }
    if constexpr (std::derived_from<T, Object>) {
      T* const instance = reinterpret_cast<T*>(uintptr_t{1} << 16);  // an arbitrary address, as in Base()
      info._toObject = reinterpret_cast<char*>(static_cast<Object*>(instance)) - reinterpret_cast<char*>(instance);
    }
    if constexpr (std::derived_from<T, Component>) {
      constexpr unsigned callbacks = CallbacksOf(static_cast<T*>(nullptr));
      info._callbacks = callbacks;
      info._isComponent = true;
    }
    if constexpr (requires(T & record, const Dictionary& table) { record.ReadRest(table); }) {
      info._wireFormat.readRest = [](void* record, const Dictionary& table) {
        static_cast<T*>(record)->ReadRest(table);
      };
    }
    if constexpr (requires(const T& record, Dictionary& table) { record.WriteRest(table); }) {
      info._wireFormat.writeRest = [](const void* record, Dictionary& table) {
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

  // A class without its own Describe inherits that of its base, whose parameter type names the base.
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
