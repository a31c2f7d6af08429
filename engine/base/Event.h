#pragma once

#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/Object.h"

namespace engine {

// Names one subscription whose handler is a lambda, so that it can be removed.
enum class Subscription : unsigned {};

// What all events share: the list of handlers, kept as a snapshot that a running Raise goes on using while handlers are
// added and removed.
class EventBase {
 public:
  bool HasHandlers() const { return _handlers && !_handlers->empty(); }
  void RemoveAll() { _handlers.reset(); }
  void Remove(Subscription subscription);
  // Drops every handler of this receiver.
  void RemoveReceiver(const Object& receiver);

 protected:
  // The bytes of a member or function pointer: what makes two subscriptions the same.
  using Identity = std::array<unsigned char, 2 * sizeof(void*)>;
  struct Handler {
    LifeToken* token = nullptr;  // null: the handler has no receiver
    void* receiver = nullptr;
    Identity identity{};
    Subscription id{};
    std::shared_ptr<void> callable;  // for lambdas
    void (*invoke)() = nullptr;      // cast back by Event<Args...>

    Handler() = default;
    Handler(const Handler& other);
    Handler(Handler&& other) noexcept;
    Handler& operator=(Handler other) noexcept;
    ~Handler();
    bool IsAlive() const { return !token || token->IsAlive(); }
  };
  using Handlers = std::vector<Handler>;

  template <class F>
  static Identity IdentityOf(F function) {
    static_assert(sizeof(F) <= sizeof(Identity));
    Identity identity{};
    std::memcpy(identity.data(), &function, sizeof(F));
    return identity;
  }
  static LifeToken* TokenOf(const Object& object) {
    object.Token()->Acquire();
    return object.Token();
  }

  Subscription AddHandler(Handler handler);
  void RemoveHandler(const void* receiver, const Identity& identity);

  std::shared_ptr<Handlers> _handlers;

 private:
  std::shared_ptr<Handlers> Change();
  template <class Matches>
  void RemoveLast(Matches matches);
};

// A multicast callback. It holds nobody alive and calls nobody dead: a receiver that died is skipped and dropped.
//
//   event.Add(this, &Lobby::OnLevelChanged);     // remove it with the same pair, or never: it dies with the receiver
//   event.Add(this, [this](int level) { ... });  // remove it by the Subscription that Add returns
//
// A raise runs over the list as it stood when it began, so handlers may add and remove, themselves included. Adding the
// same pair twice calls it twice; remove it first where only one entry may stand.
template <class... Args>
class Event : public EventBase {
 public:
  template <class T, class C>
  requires std::derived_from<T, C> && std::derived_from<T, Object>
  void Add(T* receiver, void (C::*method)(Args...)) {
    Handler handler;
    handler.token = TokenOf(*receiver);
    handler.receiver = static_cast<C*>(receiver);
    handler.identity = IdentityOf(method);
    handler.invoke = reinterpret_cast<void (*)()>(&InvokeMethod<C>);
    AddHandler(std::move(handler));
  }
  template <class T, class C>
  requires std::derived_from<T, C>
  void Remove(T* receiver, void (C::*method)(Args...)) { RemoveHandler(static_cast<C*>(receiver), IdentityOf(method)); }

  void Add(void (*function)(Args...)) {
    Handler handler;
    handler.identity = IdentityOf(function);
    handler.invoke = reinterpret_cast<void (*)()>(&InvokeFunction);
    AddHandler(std::move(handler));
  }
  void Remove(void (*function)(Args...)) { RemoveHandler(nullptr, IdentityOf(function)); }

  // The lambda is dropped when the owner dies.
  Subscription Add(const Object* owner, std::function<void(Args...)> callable) {
    Handler handler;
    handler.token = TokenOf(*owner);
    handler.callable = std::make_shared<std::function<void(Args...)>>(std::move(callable));
    handler.invoke = reinterpret_cast<void (*)()>(&InvokeCallable);
    return AddHandler(std::move(handler));
  }
  using EventBase::Remove;

  void Raise(Args... args) const {
    const std::shared_ptr<Handlers> handlers = _handlers;
    if (!handlers) return;
    for (const Handler& handler : *handlers) {
      if (handler.IsAlive()) reinterpret_cast<Invoke>(handler.invoke)(handler, args...);
    }
  }
  void operator()(Args... args) const { Raise(args...); }

 private:
  using Invoke = void (*)(const Handler&, Args...);

  template <class C>
  static void InvokeMethod(const Handler& handler, Args... args) {
    void (C::*method)(Args...);
    std::memcpy(&method, handler.identity.data(), sizeof(method));
    (static_cast<C*>(handler.receiver)->*method)(args...);
  }
  static void InvokeFunction(const Handler& handler, Args... args) {
    void (*function)(Args...);
    std::memcpy(&function, handler.identity.data(), sizeof(function));
    function(args...);
  }
  static void InvokeCallable(const Handler& handler, Args... args) {
    (*static_cast<std::function<void(Args...)>*>(handler.callable.get()))(args...);
  }
};

}  // namespace engine
