#pragma once

#include <map>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class Booster;
class Grenade;
class IBattle;
class IConsumableCCItem;

// How many grenades and boosters the player has used in one battle, which his account learns only afterwards; and the
// way to buy more of them meanwhile.
class InGameConsumableItemsManager : public engine::Object {
 public:
  explicit InGameConsumableItemsManager(IBattle& battle);

  int GetUsedCount(const IConsumableCCItem& item) const;

  // Asks the player first. Nothing happens for an item above his level, or while another purchase runs.
  void Offer(IConsumableCCItem& item);
  // From his yes until the battle's server has heard of the purchase, or it has failed.
  bool IsRequestActive() const { return _isRequestActive; }
  engine::Event<> OnRequestStartedEvent, OnRequestDoneEvent;

 private:
  void Buy(IConsumableCCItem& item);
  void EndRequestAfter(float seconds);
  engine::Routine WaitAndEndRequest(float seconds);

  const engine::Ref<IBattle> _battle;
  std::map<int, int> _usedGrenadeCount, _boosterUsedCounts;  // by item id, as the server has last said
  bool _isRequestActive = false;
  engine::RoutineHandle _waitRoutine;
};
