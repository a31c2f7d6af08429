#include "engine/base/Event.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

#include "engine/base/Log.h"

namespace engine {

// The list of handlers. A removed handler leaves a gap. Gaps are closed together: after a call of the event, or when
// they are more than half of the list. So removing is fast even in a list of thousands.
class EventBase::Handlers {
 public:
  struct Entry {
    CallbackBase handler;
    Subscription id;           // increases from entry to entry
    size_t removalNumber = 0;  // the value of `removals` when the handler was removed; 0: not removed

    bool IsListening() const { return removalNumber == 0 && handler; }
  };

  Subscription Add(CallbackBase handler) {
    static std::atomic<unsigned> lastId = 0;
    const Subscription id{++lastId};
    if (entries.size() == entries.capacity() && rounds == 0) MakeRoom();
    if (_isIndexed) _byOwner.emplace(handler._token, id);
    entries.push_back({std::move(handler), id});
    return id;
  }

  // Returns null if there is none, or if it was removed.
  Entry* Find(Subscription id) {
    const auto found = std::ranges::lower_bound(entries, id, {}, &Entry::id);
    return found != entries.end() && found->id == id && found->removalNumber == 0 ? &*found : nullptr;
  }

  // Returns the last handler of this owner for which `fits` returns true, or null.
  template <class Fits>
  Entry* FindLast(const LifeToken* owner, Fits fits) {
    const auto isIt = [&](const Entry& e) {
      return e.removalNumber == 0 && e.handler._token == owner && fits(e.handler);
    };
    if (entries.size() < kMinIndexedEntries) {
      const auto found = std::find_if(entries.rbegin(), entries.rend(), isIt);
      return found != entries.rend() ? &*found : nullptr;
    }
    if (!std::exchange(_isIndexed, true)) {
      for (const Entry& entry : entries) _byOwner.emplace(entry.handler._token, entry.id);
    }
    Entry* last = nullptr;
    for (auto [each, end] = _byOwner.equal_range(owner); each != end; ++each) {
      Entry* const entry = Find(each->second);
      if (entry && isIt(*entry) && (!last || entry > last)) last = entry;
    }
    return last;
  }

  void Remove(Entry* entry) {
    if (!entry) return;
    entry->removalNumber = ++removals;
    ++gaps;
    if (rounds > 0) return;
    // Destroy the handler last, because destructors of its captures may call this event.
    const CallbackBase gone = std::move(entry->handler);
    if (gaps * 2 > entries.size()) CloseGaps();
  }

  void CloseGaps() {
    std::vector<CallbackBase> gone;
    for (Entry& entry : entries) {
      if (!entry.IsListening() && entry.handler._body) gone.push_back(std::move(entry.handler));
    }
    std::erase_if(entries, [](const Entry& entry) { return !entry.IsListening(); });
    gaps = 0;
    _byOwner.clear();
    _isIndexed = false;
  }

  std::vector<Entry> entries;
  size_t removals = 0;
  size_t gaps = 0;          // number of unused entries; may miss handlers whose receiver was destroyed
  int rounds = 0;           // number of running calls of the event; above 1 if a handler raises it again
  bool isOrphaned = false;  // the event was destroyed or cleared during a call; the last running call deletes the list

 private:
  static constexpr size_t kMinIndexedEntries = 32;

  void MakeRoom() {
    CloseGaps();
    entries.reserve(entries.size() * 2);
  }

  // The subscriptions of each owner, for searches in a long list. Filled by the first search.
  std::unordered_multimap<const LifeToken*, Subscription> _byOwner;
  bool _isIndexed = false;
};

EventBase::EventBase(const EventBase& other) {
  if (!other._handlers) return;
  _handlers = new Handlers;
  std::ranges::copy_if(other._handlers->entries, std::back_inserter(_handlers->entries), &Handlers::Entry::IsListening);
}

EventBase::EventBase(EventBase&& other) noexcept : _handlers(std::exchange(other._handlers, nullptr)) {}

EventBase& EventBase::operator=(EventBase other) noexcept {
  std::swap(_handlers, other._handlers);
  return *this;
}

EventBase::~EventBase() {
  RemoveAll();
}

bool EventBase::HasHandlers() const {
  return _handlers && std::ranges::any_of(_handlers->entries, &Handlers::Entry::IsListening);
}

Subscription EventBase::AddHandler(CallbackBase&& handler) {
  if (!_handlers) _handlers = new Handlers;
  return _handlers->Add(std::move(handler));
}

void EventBase::RemoveAll() {
  Handlers* const handlers = std::exchange(_handlers, nullptr);
  if (!handlers) return;
  handlers->isOrphaned = true;
  if (handlers->rounds == 0) delete handlers;
}

void EventBase::Remove(Subscription subscription) {
  if (_handlers) _handlers->Remove(_handlers->Find(subscription));
}

void EventBase::RemoveHandler(const CallbackBase& handler) {
  if (!_handlers) return;
  _handlers->Remove(_handlers->FindLast(handler._token, [&](const CallbackBase& other) {
    return other._receiver == handler._receiver && std::ranges::equal(other._function, handler._function);
  }));
}

void EventBase::RemoveReceiver(const Object& receiver) {
  while (_handlers) {
    Handlers::Entry* const entry = _handlers->FindLast(receiver.Token(), [](const CallbackBase&) { return true; });
    if (!entry) return;
    _handlers->Remove(entry);
  }
}

EventBase::Round::Round(Handlers& handlers)
    : _handlers(handlers), _end(handlers.entries.size()), _removals(handlers.removals) {
  ++_handlers.rounds;
}

EventBase::Round::~Round() {
  if (--_handlers.rounds > 0) return;
  if (_handlers.isOrphaned) {
    delete &_handlers;
  } else if (_handlers.gaps > 0) {
    _handlers.CloseGaps();
  }
}

const CallbackBase* EventBase::Round::Next() {
  while (_next < _end) {
    const Handlers::Entry& entry = _handlers.entries[_next++];
    if (entry.removalNumber != 0 && entry.removalNumber <= _removals) continue;
    if (entry.handler) return &entry.handler;
    ++_handlers.gaps;
  }
  return nullptr;
}

void EventBase::Round::Fail(const std::exception& error) const {
  const CallbackBase& handler = _handlers.entries[_next - 1].handler;
  Log::Exception(handler && handler._owner ? handler._owner->TypeName() : "Event", error);
}

}  // namespace engine
