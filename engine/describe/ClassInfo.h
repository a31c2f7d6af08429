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

// This folder lets a class list its fields and methods once, for all who must know it by name.

namespace engine {

class Component;
class Dictionary;
template <class T>
class ClassBuilder;

// One field of a described class.
struct FieldInfo {
  std::string name;         // in JSON, templates and texts
  int key = -1;             // in keyed tables, 0..255; -1: the field does not travel
  bool isOptional = false;  // a keyed table may lack it
  const TypeInfo* type = nullptr;
  ptrdiff_t offset = 0;  // from the start of the class whose list this is

  // How its value travels where that is not the field's own type: exactly as this one, of which the field keeps the low
  // bits, or as any type of number that fits.
  const TypeInfo* travelsAs = nullptr;
  bool takesAnyNumber = false;
  bool isSecret = false;  // the text form shows "***": keys, signatures, what players write to each other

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

// A method that data may call by its name: a button's click, an animation's event. It takes nothing or one value.
class MethodInfo {
 public:
  const std::string& Name() const { return _name; }
  const TypeInfo* Argument() const { return _argument; }  // null: takes none
  // `argument` points to a value of the argument's type; null stands for its default.
  void Call(void* instance, const void* argument = nullptr) const {
    _invoke(_method.data(), static_cast<char*>(instance) + _offset, argument);
  }

 private:
  friend class ClassBuilderBase;
  using Invoke = void (*)(const void* method, void* instance, const void* argument);
  std::string _name;
  const TypeInfo* _argument = nullptr;
  ptrdiff_t _offset = 0;  // to the base class that has the method
  std::array<unsigned char, 2 * sizeof(void*)> _method{};
  Invoke _invoke = nullptr;
};

// What the engine knows of a class by name. The class lists it once, in its .cpp; see ENGINE_DESCRIBE.
//
// `instance` always points to the start of an object of this very class. For an Object of unknown class, take
// ClassInfo::Of(object) and its Instance(object).
class ClassInfo {
 public:
  const std::string& Name() const { return _name; }
  std::type_index Type() const { return _type; }
  const ClassInfo* Base() const { return _base; }
  bool IsA(const ClassInfo& other) const;

  // The base classes' fields come first.
  std::span<const FieldInfo> Fields() const { return _fields; }
  const FieldInfo* FindField(std::string_view name) const;
  const FieldInfo* FindField(int key) const;
  std::span<const MethodInfo> Methods() const { return _methods; }
  const MethodInfo* FindMethod(std::string_view name) const;

  // A new instance, or null when the class has no default constructor. DeleteInstance takes it back.
  void* NewInstance() const { return _create ? _create() : nullptr; }
  void DeleteInstance(void* instance) const { _delete(instance); }
  // An instance as the constructor leaves it, to compare with.
  const void* Defaults() const;
  void* Instance(Object& object) const { return reinterpret_cast<char*>(&object) - _toObject; }
  // A new instance of a class that derives from Object, or null.
  std::unique_ptr<Object> NewObject() const;

  bool IsComponent() const { return _isComponent && _create; }
  unsigned Callbacks() const { return _callbacks; }  // which frame callbacks a component has

  // How a record travels; see ClassBuilder. Pack and the others are null where the class has none.
  struct Travel {
    bool isTable = false;
    uint8_t customCode = 0;
    std::string (*pack)(const void*) = nullptr;
    bool (*unpack)(void*, std::string_view) = nullptr;
    void (*readRest)(void*, const Dictionary&) = nullptr;
    void (*writeRest)(const void*, Dictionary&) = nullptr;
  };
  const Travel& HowItTravels() const { return _travel; }
  // The class's own ToString, or null.
  using TextOf = std::string (*)(const void*);
  TextOf OwnText() const { return _ownText; }

  // By the name in the code, without its namespace; null when no such class is described.
  static const ClassInfo* Find(std::string_view name);
  // The class that the object was made as.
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
  // Without a lock once the class is `known`.
  static const ClassInfo& Get(std::atomic<const ClassInfo*>& known, const std::type_info& type, Fill fill);
  void Finish();

  std::string _name;
  std::type_index _type = typeid(void);
  bool _isFilled = false, _isFinished = false;
  const ClassInfo* _base = nullptr;
  std::vector<FieldInfo> _fields;
  std::vector<uint16_t> _byName;  // indexes of _fields, sorted by name
  std::vector<int16_t> _byKey;    // key -> index of _fields or -1; empty for a class without keys
  std::vector<MethodInfo> _methods;
  void* (*_create)() = nullptr;
  void (*_delete)(void*) = nullptr;
  ptrdiff_t _toObject = -1;  // from an instance to its Object; -1: it is none
  bool _isComponent = false;
  unsigned _callbacks = 0;
  Travel _travel;
  TextOf _ownText = nullptr;
  mutable void* _defaults = nullptr;
};

// Makes a class known by its name before anybody has used it. Data finds objects by their class's name alone, so a
// second class of objects with that name ends the program at its start; records may repeat one in other namespaces.
class ClassRegistration {
 public:
  ClassRegistration(const std::type_info& type, bool isObject, ClassInfo::Fill fill);
};

}  // namespace engine

#include "engine/describe/ClassBuilder.inl"

// Stands in the .cpp of a class that declares `static void Describe(engine::ClassBuilder<Lobby>&);` as a public member:
//
//   ENGINE_DESCRIBE(Lobby) {
//     is.Base<Window>();
//     is.Fields<&Lobby::_title, &Lobby::_level>();  // "title", "level"
//     is.Methods<&Lobby::OnBattleBtnClicked>();
//   }
//
// A record that travels in keyed tables names its keys: is.Key<&JoinRequest::UserId>(ParameterCode::UserId), and
// is.OptionalKey for what a message may lack; see engine/wire/Record.h.
#define ENGINE_DESCRIBE(Type)                                                                        \
  static_assert((void(&Type::Describe), true), "a private one would go unseen");                     \
  static const ::engine::ClassRegistration ENGINE_JOIN_(registration, __COUNTER__)(                  \
      typeid(Type), std::is_base_of_v<::engine::Object, Type>, &::engine::ClassBuilder<Type>::Fill); \
  void Type::Describe([[maybe_unused]] ::engine::ClassBuilder<Type>& is)
#define ENGINE_JOIN_(a, b) ENGINE_JOIN2_(a, b)
#define ENGINE_JOIN2_(a, b) a##b
