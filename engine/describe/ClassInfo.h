#pragma once

#include <array>
#include <cstring>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/base/Object.h"
#include "engine/describe/TypeInfo.h"

// This folder lets a class list its fields and methods once, for everything that accesses them by name.

namespace engine {

class Component;
class Dictionary;
template <class T>
class ClassBuilder;

// One field of a described class.
struct FieldInfo {
  std::string name;         // in JSON, templates and logs
  int key = -1;             // in messages, 0..255; -1: the field is not sent
  bool isOptional = false;  // a message may omit it
  const TypeInfo* type = nullptr;
  ptrdiff_t offset = 0;  // bytes from the start of an instance to the field

  // If `travelsAs` is set, messages contain a value of exactly that type instead of the field's own, and a number that
  // is too large for the field loses its high bits. If `takesAnyNumber` is true, messages may contain any numeric type,
  // but the value must fit.
  const TypeInfo* travelsAs = nullptr;
  bool takesAnyNumber = false;
  bool isSecret = false;  // logs show "***", for keys, signatures and what players write to each other

  template <class T>
  FieldInfo& TravelsAs() {
    travelsAs = &TypeOf<T>();
    return *this;
  }
  FieldInfo& TakesAnyNumber() {
    takesAnyNumber = true;
    return *this;
  }

  FieldInfo& Secret() {
    isSecret = true;
    return *this;
  }

  void* In(void* instance) const { return static_cast<char*>(instance) + offset; }
  const void* In(const void* instance) const { return static_cast<const char*>(instance) + offset; }
};

// A method that data can call by name, such as a button's click or an animation event. It has at most one parameter.
class MethodInfo {
 public:
  const std::string& Name() const { return _name; }
  const TypeInfo* Argument() const { return _argument; }  // null: no parameter
  // Calls the method. `argument` points to a value of the parameter's type. If it is null, the method receives the
  // default value of this type.
  void Call(void* instance, const void* argument = nullptr) const {
    _invoke(_method.data(), static_cast<char*>(instance) + _offset, argument);
  }

 private:
  friend class ClassBuilderBase;
  using Invoke = void (*)(const void* method, void* instance, const void* argument);
  std::string _name;
  const TypeInfo* _argument = nullptr;
  ptrdiff_t _offset = 0;  // bytes from the start of an instance to the base class that has the method
  std::array<unsigned char, 2 * sizeof(void*)> _method{};
  Invoke _invoke = nullptr;
};

// What the engine knows about a class. The class defines it once in its .cpp; see ENGINE_DESCRIBE.
//
// `instance` must always point to the start of an object of exactly this class. For an Object of unknown class, use
// ClassInfo::Of(object) and its Instance(object).
class ClassInfo {
 public:
  const std::string& Name() const { return _name; }
  std::type_index Type() const { return _type; }
  const ClassInfo* Base() const { return _base; }
  bool IsA(const ClassInfo& other) const;

  // Fields of base classes come first.
  std::span<const FieldInfo> Fields() const { return _fields; }
  const FieldInfo* FindField(std::string_view name) const;
  const FieldInfo* FindField(int key) const;
  std::span<const MethodInfo> Methods() const { return _methods; }
  const MethodInfo* FindMethod(std::string_view name) const;

  // Creates an instance, or returns null if the class has no default constructor. Delete it with DeleteInstance.
  void* NewInstance() const { return _create ? _create() : nullptr; }
  void DeleteInstance(void* instance) const { _delete(instance); }
  // An instance in its default state, for comparisons.
  const void* Defaults() const;
  void* Instance(Object& object) const { return reinterpret_cast<char*>(&object) - _toObject; }
  // Creates an instance of a class that derives from Object, or returns null.
  std::unique_ptr<Object> NewObject() const;

  bool IsComponent() const { return _isComponent && _create; }
  // The frame callbacks that a component overrides, as a mask of WantedCallback.
  unsigned Callbacks() const { return _callbacks; }

  // How a record is sent in messages; see ClassBuilder. The function pointers are null if the class does not define
  // them.
  struct WireFormat {
    bool isTable = false;
    uint8_t customCode = 0;
    std::string (*pack)(const void*) = nullptr;
    bool (*unpack)(void*, std::string_view) = nullptr;
    void (*readRest)(void*, const Dictionary&) = nullptr;
    void (*writeRest)(const void*, Dictionary&) = nullptr;
  };
  const WireFormat& GetWireFormat() const { return _wireFormat; }
  // The class's own ToString, or null.
  using TextOf = std::string (*)(const void*);
  TextOf OwnText() const { return _ownText; }

  // Finds a class by its name without the namespace. Returns null if no such class is described.
  static const ClassInfo* Find(std::string_view name);
  // The actual class of an object.
  static const ClassInfo& Of(const Object& object);
  static std::vector<const ClassInfo*> All();

 private:
  template <class T>
  friend class ClassBuilder;
  template <class T>
  friend const ClassInfo& ClassOf();
  friend class ClassBuilderBase;
  friend class ClassRegistration;

  using Fill = void (*)(ClassInfo&);
  static const ClassInfo& Get(std::type_index type, Fill fill);
  // Returns the description of a class. Stores it in `known`, so that later calls need no lock.
  static const ClassInfo& Get(std::atomic<const ClassInfo*>& known, const std::type_info& type, Fill fill);
  void Finish();

  std::string _name;
  std::type_index _type = typeid(void);
  bool _isFilled = false, _isFinished = false;
  const ClassInfo* _base = nullptr;
  std::vector<FieldInfo> _fields;
  std::vector<uint16_t> _byName;  // indices of _fields, sorted by name
  std::vector<int16_t> _byKey;    // maps a key to an index of _fields or -1; empty if the class has no keys
  std::vector<MethodInfo> _methods;
  void* (*_create)() = nullptr;
  void (*_delete)(void*) = nullptr;
  ptrdiff_t _toObject = -1;  // bytes from the start of an instance to its base class Object; -1: it has none
  bool _isComponent = false;
  unsigned _callbacks = 0;
  WireFormat _wireFormat;
  TextOf _ownText = nullptr;
  mutable void* _defaults = nullptr;
};

// Registers a class by name before its first use. The program ends at its start if two classes that derive from Object
// have the same name, because data refers to them only by name. Records in different namespaces may have the same name.
class ClassRegistration {
 public:
  ClassRegistration(const std::type_info& type, bool isObject, ClassInfo::Fill fill);
};

}  // namespace engine

#include "engine/describe/ClassBuilder.inl"

// Use this in the .cpp of a class that declares a public `static void Describe(engine::ClassBuilder<Lobby>&);`:
//
//   ENGINE_DESCRIBE(Lobby) {
//     is.Base<Window>();
//     is.Fields<&Lobby::_title, &Lobby::_level>();  // "title", "level"
//     is.Methods<&Lobby::OnBattleBtnClicked>();
//   }
//
// Records that are sent in messages also define keys: is.Key<&JoinRequest::UserId>(ParameterCode::UserId), and
// is.OptionalKey for what a message may omit; see engine/wire/Record.h.
#define ENGINE_DESCRIBE(Type)                                                                        \
  static_assert((void(&Type::Describe), true), "a private one would go unseen");                     \
  static const ::engine::ClassRegistration ENGINE_JOIN_(registration, __COUNTER__)(                  \
      typeid(Type), std::is_base_of_v<::engine::Object, Type>, &::engine::ClassBuilder<Type>::Fill); \
  void Type::Describe([[maybe_unused]] ::engine::ClassBuilder<Type>& is)
#define ENGINE_JOIN_(a, b) ENGINE_JOIN2_(a, b)
#define ENGINE_JOIN2_(a, b) a##b
