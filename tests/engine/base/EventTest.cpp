#include "engine/base/Event.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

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
  event.Remove(&listener, &Listener::OnHit);
  event(1);
  EXPECT_EQ(listener.hits, std::vector<int>{1});
}

TEST(Event, MayBeDestroyedByItsHandler) {
  auto event = std::make_unique<Event<int>>();
  Listener listener;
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
  const Ref<Shape> viaInterface = static_cast<Shape*>(circle.get());
  EXPECT_EQ(shape.Get(), circle.get());
  EXPECT_EQ(viaInterface, shape);
  circle.reset();
  EXPECT_FALSE(ref);
  EXPECT_FALSE(shape);
  EXPECT_EQ(viaInterface, nullptr);
}
