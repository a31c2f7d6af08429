#pragma once

#include <atomic>
#include <cstddef>
#include <cstring>
#include <type_traits>

#include "engine/base/Object.h"

namespace engine {

// Passed instead of an owner, for a lambda that captures only values: {kNoOwner, [path] { ... }}.
struct NoOwner {};
inline constexpr NoOwner kNoOwner;

// The part of a callback that does not depend on its signature. It is not a template, which keeps compile times short.
class CallbackBase {
 public:
  constexpr CallbackBase() = default;
  CallbackBase(const CallbackBase& other);
  CallbackBase(CallbackBase&& other) noexcept;
  CallbackBase& operator=(CallbackBase other) noexcept;
  ~CallbackBase();

  // Whether a call would have an effect.
  explicit operator bool() const { return _invoke && (!_token || _token->IsAlive()); }

 protected:
  friend class EventBase;
  template <class...>
  friend class Event;

  // A lambda with its captures, shared by copies of the callback.
  struct Body {
    virtual ~Body();
    std::atomic<int> holders{1};
  };
  template <class F>
  struct BodyOf final : Body {
    explicit BodyOf(F& made) : call(static_cast<F&&>(made)) {}
    F call;
  };
  using Invoke = void (*)();  // a function pointer of unknown type; Callback<Args...> casts it back before the call

  // Stores a function pointer or member function pointer. `function` is its address, and `size` its size in bytes.
  void SetFunction(Invoke invoke, void* receiver, const void* function, size_t size);
  void SetBody(Invoke invoke, Body* body);
  // Sets the owner. Call this last: if `owner` is null, the callback becomes empty.
  void SetOwner(const Object* owner);

  Invoke _invoke = nullptr;
  const Object* _owner = nullptr;
  LifeToken* _token = nullptr;  // shows whether the owner still exists
  Body* _body = nullptr;
  // Callbacks are equal if both `_receiver` and `_function` are.
  void* _receiver = nullptr;
  unsigned char _function[2 * sizeof(void*)] = {};
};

// A function to call later. It has an owner. Calls have no effect after the owner was destroyed, or if the callback is
// empty.
//
//   Resources::LoadAsync<Sprite>(path, {this, &Lobby::OnIcon});
//   Resources::LoadAsync<Sprite>(path, {this, [this, slot](Sprite* icon) { ... }});
//
// Plain functions, and lambdas without captures, need no owner. Callbacks may be created, copied and destroyed on any
// thread. One with an owner must be called on the owner's thread.
template <class... Args>
class Callback : public CallbackBase {
 public:
  constexpr Callback() = default;
  constexpr Callback(std::nullptr_t) {}

  template <class T, class C>
  Callback(T* owner, void (C::*method)(Args...)) {
    SetFunction(reinterpret_cast<Invoke>(&CallMethod<C>), static_cast<C*>(owner), &method, sizeof method);
    SetOwner(owner);
  }
  template <class F>
  requires(!std::is_member_function_pointer_v<F>) Callback(const Object* owner, F call) {
    SetBody(reinterpret_cast<Invoke>(&CallBody<F>), new BodyOf<F>(call));
    SetOwner(owner);
  }
  template <class F>
  Callback(NoOwner, F call) {
    SetBody(reinterpret_cast<Invoke>(&CallBody<F>), new BodyOf<F>(call));
  }
  Callback(void (*function)(Args...)) {
    if (function) SetFunction(reinterpret_cast<Invoke>(&CallFunction), nullptr, &function, sizeof function);
  }
  template <class F>
  requires std::is_empty_v<F> && std::is_invocable_v<F&, Args...> Callback(F call) : Callback(kNoOwner, call) {}

  void operator()(Args... args) const {
    if (!*this) return;
    const CallbackBase kept = *this;  // the call may destroy this callback
    reinterpret_cast<Call>(_invoke)(kept, static_cast<Args&&>(args)...);
  }

 private:
  template <class...>
  friend class Event;
  using Call = void (*)(const CallbackBase&, Args...);

  // The functions to which `_invoke` can point. They copy everything that they need out of `self` before the call,
  // because `self` may be in an event's list of handlers, which the call may reallocate.
  template <class C>
  static void CallMethod(const CallbackBase& self, Args... args) {
    void (C::*method)(Args...);
    std::memcpy(&method, self.*&Callback::_function, sizeof method);
    (static_cast<C*>(self.*&Callback::_receiver)->*method)(static_cast<Args&&>(args)...);
  }
  static void CallFunction(const CallbackBase& self, Args... args) {
    void (*function)(Args...);
    std::memcpy(&function, self.*&Callback::_function, sizeof function);
    function(static_cast<Args&&>(args)...);
  }
  template <class F>
  static void CallBody(const CallbackBase& self, Args... args) {
    static_cast<BodyOf<F>*>(self.*&Callback::_body)->call(static_cast<Args&&>(args)...);
  }
};

}  // namespace engine
