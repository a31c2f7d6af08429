#pragma once

#include <atomic>
#include <cstddef>
#include <cstring>
#include <type_traits>

#include "engine/base/Object.h"

namespace engine {

// In the owner's place, for a lambda that holds nothing but values: {kNoOwner, [path] { ... }}.
struct NoOwner {};
inline constexpr NoOwner kNoOwner;

// What callbacks of all signatures share. Nothing here is a template, so that one more callback costs the compiler
// little.
class CallbackBase {
 public:
  constexpr CallbackBase() = default;
  CallbackBase(const CallbackBase& other);
  CallbackBase(CallbackBase&& other) noexcept;
  CallbackBase& operator=(CallbackBase other) noexcept;
  ~CallbackBase();

  // Somebody would hear it.
  explicit operator bool() const { return _invoke && (!_token || _token->IsAlive()); }

 protected:
  friend class EventBase;
  template <class...>
  friend class Event;

  // A lambda with its captures. Copies of a callback share it.
  struct Body {
    virtual ~Body();
    std::atomic<int> holders{1};
  };
  template <class F>
  struct BodyOf final : Body {
    explicit BodyOf(F& made) : call(static_cast<F&&>(made)) {}
    F call;
  };
  using Invoke = void (*)();  // cast back by Callback<Args...>

  // `function` points to a member or function pointer of this size.
  void SetFunction(Invoke invoke, void* receiver, const void* function, size_t size);
  void SetBody(Invoke invoke, Body* body);
  // Comes last. A callback of a missing owner is an empty one.
  void SetOwner(const Object* owner);

  Invoke _invoke = nullptr;
  const Object* _owner = nullptr;
  LifeToken* _token = nullptr;  // the owner's
  Body* _body = nullptr;
  // These two make two callbacks the same one.
  void* _receiver = nullptr;
  unsigned char _function[2 * sizeof(void*)] = {};
};

// Whom to tell later. It names its owner, and is silent once the owner is gone; so is an empty one.
//
//   Resources::LoadAsync<Sprite>(path, {this, &Lobby::OnIcon});
//   Resources::LoadAsync<Sprite>(path, {this, [this, slot](Sprite* icon) { ... }});
//
// A plain function and a lambda without captures need no owner. Callbacks may be made, copied and dropped on any
// thread; one that has an owner is called on the owner's.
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
    const CallbackBase kept = *this;  // the call may drop this very callback
    reinterpret_cast<Call>(_invoke)(kept, static_cast<Args&&>(args)...);
  }

 private:
  template <class...>
  friend class Event;
  using Call = void (*)(const CallbackBase&, Args...);

  // These read what they need before they call: an event's list may move meanwhile.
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
