#pragma once

#include <exception>
#include <optional>

#include "engine/base/Callback.h"

namespace engine {

// Identifies a subscription, to remove it.
enum class Subscription : unsigned {};

// The part of an event that does not depend on its signature: the list of handlers.
class EventBase {
 public:
  constexpr EventBase() = default;
  EventBase(const EventBase& other);
  EventBase(EventBase&& other) noexcept;
  EventBase& operator=(EventBase other) noexcept;
  ~EventBase();

  bool HasHandlers() const;
  void RemoveAll();
  void Remove(Subscription subscription);
  // Removes all handlers of this receiver.
  void RemoveReceiver(const Object& receiver);

 protected:
  class Handlers;

  // One call of Raise. It uses the handlers that existed when it began, even if the event itself is destroyed
  // meanwhile.
  class Round {
   public:
    explicit Round(Handlers& handlers);
    Round(const Round&) = delete;
    ~Round();
    const CallbackBase* Next();  // null after the last one
    void Fail(const std::exception& error) const;

   private:
    Handlers& _handlers;
    size_t _next = 0;
    const size_t _end, _removals;
  };

  Subscription AddHandler(CallbackBase&& handler);
  void RemoveHandler(const CallbackBase& handler);

  Handlers* _handlers = nullptr;
};

// A list of callbacks that are called together. It does not keep receivers alive. Handlers of destroyed receivers are
// skipped and removed.
//
//   event.Add(this, &Lobby::OnLevelChanged);     // to remove it, pass the same arguments to Remove
//   event.Add(this, [this](int level) { ... });  // to remove it, pass the Subscription that Add returns
//
// Raise calls the handlers that existed when it began, so handlers may add and remove handlers, including themselves. A
// method that was added twice for the same receiver is called twice; to avoid that, remove it before you add it. If a
// handler throws an exception, it is logged with the class of the receiver, and the other handlers are still called.
template <class... Args>
class Event : public EventBase {
 public:
  using Handler = Callback<Args...>;

  template <class T, class C>
  Subscription Add(T* receiver, void (C::*method)(Args...)) {
    return AddHandler(Handler(receiver, method));
  }
  template <class F>
  requires(!std::is_member_function_pointer_v<F>) Subscription Add(const Object* owner, F call) {
    return AddHandler(Handler(owner, static_cast<F&&>(call)));
  }
  // Adds a plain function or an existing callback.
  Subscription Add(Handler handler) { return AddHandler(static_cast<Handler&&>(handler)); }

  template <class T, class C>
  void Remove(T* receiver, void (C::*method)(Args...)) {
    RemoveHandler(Handler(receiver, method));
  }
  void Remove(void (*function)(Args...)) { RemoveHandler(Handler(function)); }
  using EventBase::Remove;

  // Returns false if a handler threw an exception, for callers that need to know.
  bool Raise(Args... args) const {
    if (!_handlers) return true;
    bool hasSucceeded = true;
    for (Round round(*_handlers); const CallbackBase* const handler = round.Next();) {
      try {
        reinterpret_cast<typename Handler::Call>(handler->_invoke)(*handler, args...);
      } catch (const std::exception& error) {
        round.Fail(error);
        hasSucceeded = false;
      }
    }
    return hasSucceeded;
  }
  void operator()(Args... args) const { Raise(args...); }
};

// An owner for handlers and callbacks that must end earlier than the object that adds them:
//
//   listener.OnShotEvent.Add(_subscriptions, [this](const ShotEvent& shot) { ... });
//   web.GetClanInfo(id, {_subscriptions, [this](Clan clan) { ... }});
//   _subscriptions.End();  // neither is called any more; you can add new ones afterwards
class Subscriptions {
 public:
  operator const Object*() { return _owner ? &*_owner : &_owner.emplace(); }
  void End() { _owner.reset(); }
  // Whether this object has been used for a subscription since the last call of End.
  bool IsActive() const { return _owner.has_value(); }

 private:
  std::optional<Object> _owner;
};

}  // namespace engine
