#pragma once

#include <exception>
#include <optional>

#include "engine/base/Callback.h"

namespace engine {

// Names one subscription, so that it can be removed.
enum class Subscription : unsigned {};

// What all events share: the list of handlers.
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
  // Drops every handler of this receiver.
  void RemoveReceiver(const Object& receiver);

 protected:
  class Handlers;

  // One raise: it goes over the list as it stood when it began, even if the event itself ends meanwhile.
  class Round {
   public:
    explicit Round(Handlers& handlers);
    Round(const Round&) = delete;
    ~Round();
    const CallbackBase* Next();  // null after the last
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

// A multicast callback. It holds nobody alive and calls nobody dead: a receiver that died is skipped and dropped.
//
//   event.Add(this, &Lobby::OnLevelChanged);     // remove it with the same pair, or never: it dies with the receiver
//   event.Add(this, [this](int level) { ... });  // remove it by the Subscription that Add returns
//
// A raise runs over the list as it stood when it began, so handlers may add and remove, themselves included. Adding the
// same pair twice calls it twice; remove it first where only one entry may stand. A handler that fails is logged with
// its receiver's class; the others still hear, and the raiser goes on.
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
  // A plain function, or a callback that somebody handed over.
  Subscription Add(Handler handler) { return AddHandler(static_cast<Handler&&>(handler)); }

  template <class T, class C>
  void Remove(T* receiver, void (C::*method)(Args...)) {
    RemoveHandler(Handler(receiver, method));
  }
  void Remove(void (*function)(Args...)) { RemoveHandler(Handler(function)); }
  using EventBase::Remove;

  // False when a handler failed, for the few raisers whose next step depends on that.
  bool Raise(Args... args) const {
    if (!_handlers) return true;
    bool isHeard = true;
    for (Round round(*_handlers); const CallbackBase* const handler = round.Next();) {
      try {
        reinterpret_cast<typename Handler::Call>(handler->_invoke)(*handler, args...);
      } catch (const std::exception& error) {
        round.Fail(error);
        isHeard = false;
      }
    }
    return isHeard;
  }
  void operator()(Args... args) const { Raise(args...); }
};

// The owner of handlers and callbacks that end together, before the object that holds it does:
//
//   listener.OnShotEvent.Add(_subscriptions, [this](const ShotEvent& shot) { ... });
//   web.GetClanInfo(id, {_subscriptions, [this](Clan clan) { ... }});
//   _subscriptions.End();  // neither is called any more; what is added from now on is
class Subscriptions {
 public:
  operator const Object*() { return _owner ? &*_owner : &_owner.emplace(); }
  void End() { _owner.reset(); }
  // Whether anything was added since the last End.
  bool IsActive() const { return _owner.has_value(); }

 private:
  std::optional<Object> _owner;
};

}  // namespace engine
