/*
 * Checks how events, references and callbacks behave when objects come and go, above all in the
 * middle of a call. Handlers are added together with an owner and fall silent when it dies. An
 * event calls the handlers that it had when the raise began, even if one of them changes the list,
 * throws or destroys the event itself.
 */
#include "engine/base/Event.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"

using namespace engine;

namespace {

// Notes each value it hears. With `event` set, it removes itself during its first call, which
// changes the list while the event goes through it.
struct Listener : Object {
  void OnHit(int damage) {
    hits.push_back(damage);
    if (event) event->Remove(this, &Listener::OnHit);
  }
  std::vector<int> hits;
  Event<int>* event = nullptr;
};

}  // namespace

TEST(Event, HoldsNobodyAliveAndCallsNobodyDead) {
  Event<int> event;
  Listener stays;
  {
    Listener dies;
    event.Add(&dies, &Listener::OnHit);
    // Holds a reference to `dies`, so a call after the end of this block would touch a dead
    // object.
    event.Add(&dies, [&dies](int) { dies.hits.clear(); });
    event.Add(&stays, &Listener::OnHit);
    event(1);
  }
  event(2);
  EXPECT_EQ(stays.hits, (std::vector<int>{1, 2}));
}

TEST(Event, RaisesOverTheListAsItStoodWhenItBegan) {
  Event<int> event;
  Listener first, second;
  first.event = &event;
  event.Add(&first, &Listener::OnHit);
  // Adds `second` once more on each raise, but the new entry is heard only from the next raise on.
  // So 5 arrives once, and 6 twice: from the original entry and from the one added during 5.
  event.Add(&first, [&](int) { event.Add(&second, &Listener::OnHit); });
  event.Add(&second, &Listener::OnHit);
  event(5);
  EXPECT_EQ(first.hits, std::vector<int>{5});
  EXPECT_EQ(second.hits, std::vector<int>{5});
  event(6);
  EXPECT_EQ(first.hits, std::vector<int>{5});
  EXPECT_EQ(second.hits, (std::vector<int>{5, 6, 6}));
}

TEST(Event, RemovesOneEntryOfAPairAtATime) {
  Event<int> event;
  Listener listener;
  event.Add(&listener, &Listener::OnHit);
  event.Add(&listener, &Listener::OnHit);
  // The same handler was added twice, and one removal takes away just one of the entries.
  event.Remove(&listener, &Listener::OnHit);
  event(1);
  EXPECT_EQ(listener.hits, std::vector<int>{1});
}

TEST(Event, MayBeDestroyedByItsHandler) {
  auto event = std::make_unique<Event<int>>();
  Listener listener;
  // Destroys the event while it calls its handlers. The raise has to keep what it still needs,
  // because the next handler must hear the 3.
  event->Add(&listener, [&](int) { event.reset(); });
  event->Add(&listener, &Listener::OnHit);
  event->Raise(3);
  EXPECT_EQ(listener.hits, std::vector<int>{3});
}

TEST(Ref, ReadsAsNullOnceTheObjectIsGoneThroughAnyInterface) {
  struct Shape {
    virtual ~Shape() = default;
  };
  struct Circle : Object, Shape {};
  auto circle = std::make_unique<Circle>();
  const Ref<Circle> ref = circle.get();
  const Ref<Shape> shape = ref;
  // Shape knows nothing of Object, and within a Circle it may lie at another address. The
  // reference must still find the object behind it, to compare equal and to notice its end.
  const Ref<Shape> viaInterface = static_cast<Shape*>(circle.get());
  EXPECT_EQ(shape.Get(), circle.get());
  EXPECT_EQ(viaInterface, shape);
  circle.reset();
  EXPECT_FALSE(ref);
  EXPECT_FALSE(shape);
  EXPECT_EQ(viaInterface, nullptr);
}

TEST(Event, AFailingHandlerIsLoggedAndTheOthersHear) {
  Event<int> event;
  Listener fails, hears;
  std::string logged;
  Log::OnLine.Add(&hears, [&](const LogLine& line) { logged = line.text; });
  event.Add(&fails, [](int) { throw std::runtime_error("ouch"); });
  event.Add(&hears, &Listener::OnHit);
  // The exception stays inside the event. Raise reports it by returning false, and the log line
  // begins with the type of the handler's owner.
  EXPECT_FALSE(event.Raise(1));
  EXPECT_EQ(hears.hits, std::vector{1});
  EXPECT_EQ(logged, "[Listener] ouch");
}

TEST(Event, MayEndWhileItIsRaised) {
  auto event = std::make_unique<Event<int>>();
  Listener last;
  event->Add(&last, [&](int) { event = nullptr; });
  event->Add(&last, &Listener::OnHit);
  event->Raise(1);
  EXPECT_EQ(last.hits, std::vector{1});
}

TEST(Event, KeepsItsOrderAmongThousandsThatComeAndGo) {
  Event<int> event;
  std::vector<Listener> listeners(30'000);
  for (Listener& listener : listeners) {
    // Removing a handler that was never added does nothing.
    event.Remove(&listener, &Listener::OnHit);
    event.Add(&listener, &Listener::OnHit);
  }
  for (size_t i = 0; i < listeners.size(); ++i) {
    if (i % 3 == 0) event.Remove(&listeners[i], &Listener::OnHit);
    if (i % 3 == 1) listeners[i].event = &event;  // removes itself when it is called
  }
  event(1);
  event(2);
  // The remainder is the expected number of calls: 0 for those removed beforehand, 1 for those
  // that leave during the first raise, 2 for those that stay.
  for (size_t i = 0; i < listeners.size(); ++i) ASSERT_EQ(listeners[i].hits.size(), i % 3) << i;
}

TEST(Callback, IsSilentOnceItsOwnerIsGone) {
  auto owner = std::make_unique<Listener>();
  int calls = 0;
  const Callback<int> method{owner.get(), &Listener::OnHit}, lambda{owner.get(), [&](int) { ++calls; }};
  method(1);
  lambda(1);
  EXPECT_EQ(owner->hits, std::vector{1});
  owner = nullptr;
  EXPECT_FALSE(method);
  method(2);
  lambda(2);
  // A null owner counts as one that is gone, unlike kNoOwner below, which lets the callback run.
  Callback<int>(owner.get(), [&](int) { ++calls; })(3);
  EXPECT_EQ(calls, 1);
}

TEST(Callback, MayDropItselfWhileItRuns) {
  std::string heard;
  Callback<> callback;
  // The text belongs to the function that is running. Dropping the callback must not free it
  // before the call returns, or the next line would read freed memory.
  callback = {kNoOwner, [&, text = std::string(100, 'x')] {
                callback = nullptr;
                heard = text;
              }};
  callback();
  EXPECT_EQ(heard.size(), 100u);
}
