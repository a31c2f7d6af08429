#pragma once

#include <atomic>
#include <concepts>
#include <stdexcept>
#include <type_traits>
#include <utility>

// This folder has the foundation of the engine: objects and references, callbacks and events, time, maths, formatting,
// and the log.

namespace engine {

class Object;

// Stores whether an object still exists. A token is deleted when nothing uses it any more.
class LifeToken {
 public:
  bool IsAlive() const { return _alive.load(std::memory_order_relaxed); }
  void Expire();
  void Acquire();
  void Release();

 private:
  std::atomic<int> _holders{1};
  std::atomic<bool> _alive{true};
};

// Base class of everything that can be referred to. The owner holds the object by value or std::unique_ptr. Others hold
// a Ref, which becomes null when the object is destroyed.
class Object {
 public:
  Object() = default;
  // Does not copy `_token`, so Refs to the original do not point to the copy.
  Object(const Object&) {}
  Object& operator=(const Object&) { return *this; }
  virtual ~Object();

  // The class name for logs: the described name, or the C++ name without its namespace.
  const char* TypeName() const;

 protected:
  // Makes all existing and future Refs null before the destructor runs.
  void ExpireRefs();

 private:
  template <class T>
  friend class Ref;
  friend class CallbackBase;
  friend class EventBase;
  LifeToken* Token() const;

  // Created on first use, because most objects are never referred to.
  mutable std::atomic<LifeToken*> _token{nullptr};
};

// Thrown when code dereferences a Ref that is null.
class NullRefError : public std::logic_error {
  using std::logic_error::logic_error;
};
// Throws a NullRefError that names T. `caller` is the __PRETTY_FUNCTION__ of a member of Ref<T>.
[[noreturn]] void ThrowGone(const char* caller);

// A non-owning reference that becomes null when the object is destroyed. Dereferencing null throws a NullRefError. This
// ends the current callback, but not the game. T may be an interface that does not derive from Object, as long as the
// object's class does.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}

  template <class U>
  requires std::convertible_to<U*, T*> Ref(U* object) {
    if (object) Take(TokenOf(object), object);
  }
  template <class U>
  requires std::convertible_to<U*, T*> Ref(const Ref<U>& other) {
    if (U* object = other.Get()) Share(other._token, object);
  }
  Ref(const Ref& other) {
    if (other._token) Share(other._token, other._object);
  }
  Ref(Ref&& other) noexcept
      : _object(std::exchange(other._object, nullptr)), _token(std::exchange(other._token, nullptr)) {}
  ~Ref() { Drop(); }

  Ref& operator=(Ref other) noexcept {
    std::swap(_object, other._object);
    std::swap(_token, other._token);
    return *this;
  }

  T* Get() const { return _token && _token->IsAlive() ? _object : nullptr; }
  T* operator->() const {
    T* const object = Get();
    if (!object) [[unlikely]]
      ThrowGone(__PRETTY_FUNCTION__);
    return object;
  }
  T& operator*() const { return *operator->(); }
  explicit operator bool() const { return Get() != nullptr; }

  // References to destroyed objects are equal, because both are null.
  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return a.Get() == nullptr; }

 private:
  template <class U>
  friend class Ref;

  template <class U>
  static LifeToken* TokenOf(U* object) {
    if constexpr (std::is_convertible_v<U*, const Object*>) {
      return static_cast<const Object*>(object)->Token();
    } else {
      const Object* base = dynamic_cast<const Object*>(object);
      return base ? base->Token() : nullptr;
    }
  }
  void Take(LifeToken* token, T* object) {
    if (!token) return;
    Share(token, object);
  }
  void Share(LifeToken* token, T* object) {
    token->Acquire();
    _token = token;
    _object = object;
  }
  void Drop() {
    if (_token) _token->Release();
    _token = nullptr;
    _object = nullptr;
  }

  T* _object = nullptr;
  LifeToken* _token = nullptr;
};

template <class T>
Ref(T*) -> Ref<T>;

}  // namespace engine
