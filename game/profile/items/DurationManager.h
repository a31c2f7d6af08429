#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/SceneSingleton.h"
#include "game/profile/items/Duration.h"

// Watches countdowns once a second: rents, chests that unlock, upgrades, premium time, offers.
class DurationManager : public SceneSingleton<DurationManager> {
 public:
  // Starts the ticks, or starts them anew.
  void Init();

  // False for a thing with no time left, and while another of its class and hash is listed. The thing must be an
  // engine::Object; one that dies leaves the list by itself.
  bool Add(IItemWithDuration* item);
  bool Remove(const IItemWithDuration* item);
  void Clean() { _durationList.clear(); }

  engine::Event<IItemWithDuration&> OnTick;
  // After its last tick. The thing then leaves the list.
  engine::Event<IItemWithDuration&> OnEnd;

 private:
  engine::Routine TickEverySecond();
  void Calc();

  std::vector<engine::Ref<IItemWithDuration>> _durationList;
};
