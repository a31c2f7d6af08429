#include "engine/base/Event.h"

#include <algorithm>

namespace engine {

EventBase::Handler::Handler(const Handler& other)
    : token(other.token),
      receiver(other.receiver),
      identity(other.identity),
      id(other.id),
      callable(other.callable),
      invoke(other.invoke) {
  if (token) token->Acquire();
}

EventBase::Handler::Handler(Handler&& other) noexcept
    : token(std::exchange(other.token, nullptr)),
      receiver(other.receiver),
      identity(other.identity),
      id(other.id),
      callable(std::move(other.callable)),
      invoke(other.invoke) {}

EventBase::Handler& EventBase::Handler::operator=(Handler other) noexcept {
  std::swap(token, other.token);
  std::swap(receiver, other.receiver);
  std::swap(identity, other.identity);
  std::swap(id, other.id);
  std::swap(callable, other.callable);
  std::swap(invoke, other.invoke);
  return *this;
}

EventBase::Handler::~Handler() {
  if (token) token->Release();
}

std::shared_ptr<EventBase::Handlers> EventBase::Change() {
  if (_handlers && _handlers.use_count() == 1) {
    std::erase_if(*_handlers, [](const Handler& handler) { return !handler.IsAlive(); });
    return _handlers;
  }
  // A running Raise goes on using the old list.
  auto changed = std::make_shared<Handlers>();
  if (_handlers) {
    changed->reserve(_handlers->size() + 1);
    std::ranges::copy_if(*_handlers, std::back_inserter(*changed), &Handler::IsAlive);
  }
  return changed;
}

Subscription EventBase::AddHandler(Handler handler) {
  static unsigned lastId = 0;
  handler.id = Subscription{++lastId};
  const Subscription id = handler.id;
  auto handlers = Change();
  handlers->push_back(std::move(handler));
  _handlers = std::move(handlers);
  return id;
}

template <class Matches>
void EventBase::RemoveLast(Matches matches) {
  if (!_handlers) return;
  auto handlers = Change();
  const auto found = std::find_if(handlers->rbegin(), handlers->rend(), matches);
  if (found != handlers->rend()) handlers->erase(std::next(found).base());
  _handlers = std::move(handlers);
}

void EventBase::Remove(Subscription subscription) {
  RemoveLast([&](const Handler& handler) { return handler.id == subscription; });
}

void EventBase::RemoveHandler(const void* receiver, const Identity& identity) {
  RemoveLast([&](const Handler& handler) { return handler.receiver == receiver && handler.identity == identity; });
}

void EventBase::RemoveReceiver(const Object& receiver) {
  if (!_handlers) return;
  auto handlers = Change();
  std::erase_if(*handlers, [token = receiver.Token()](const Handler& handler) { return handler.token == token; });
  _handlers = std::move(handlers);
}

}  // namespace engine
