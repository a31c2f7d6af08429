#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/profile/items/Duration.h"

// Updates all countdowns once a second: rentals, unlocking chests, upgrades, premium time and offers.
class DurationManager : public SceneSingleton<DurationManager> {
 public:
  // Starts or restarts the updates.
  void Init();

  // Returns false if the item has no time left, or if the list already contains another item with the same class and
  // hash. The item must be an engine::Object. It leaves the list automatically when it is destroyed.
  bool Add(IItemWithDuration* item);
  bool Remove(const IItemWithDuration* item);
  void Clean() { _durationList.clear(); }

  engine::Event<IItemWithDuration&> OnTick;
  // Raised after the last OnTick. The item is no longer in the list by then.
  engine::Event<IItemWithDuration&> OnEnd;

 private:
  engine::Routine TickEverySecond();
  void Calc();

  std::vector<engine::Ref<IItemWithDuration>> _durationList;
};
