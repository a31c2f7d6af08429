#pragma once

#include <map>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class Booster;
class Grenade;
class IBattle;
class IConsumableCCItem;

// Counts the grenades and boosters that the player has used in this battle, because his account is only updated after
// it. Also sells more of them during the battle.
class InGameConsumableItemsManager : public engine::Object {
 public:
  explicit InGameConsumableItemsManager(IBattle& battle);

  int GetUsedCount(const IConsumableCCItem& item) const;

  // Asks the player before it buys. Does nothing if the item is above the player's level, or while another purchase is
  // pending.
  void Offer(IConsumableCCItem& item);
  // True from the player's confirmation until the battle server has the new item, or until the purchase has failed.
  bool IsRequestActive() const { return _isRequestActive; }
  engine::Event<> OnRequestStartedEvent, OnRequestDoneEvent;

 private:
  void Buy(IConsumableCCItem& item);
  void EndRequestAfter(float seconds);
  engine::Routine WaitAndEndRequest(float seconds);

  const engine::Ref<IBattle> _battle;
  std::map<int, int> _usedGrenadeCount, _boosterUsedCounts;  // by item id, from the latest server message
  bool _isRequestActive = false;
  engine::RoutineHandle _waitRoutine;
};
