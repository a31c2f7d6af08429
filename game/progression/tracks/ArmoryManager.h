#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/Reward.h"

class CCItem;
struct JSON_ARMORY;

// Rewards for owning weapons, wears and killstreaks: each counts for something, and the steps are claimed one after the
// other.
class ArmoryManager : public Singleton<ArmoryManager> {
 public:
  struct ArmoryItem {
    int StepIndex = 0;  // from 1
    int NeededArmoryXp = 0;
    Reward reward;
  };
  ENGINE_NESTED_ENUM(ArmoryStepStateType, uint8_t, LOCKED, DONE, CAN_OPEN, READY);  // READY waits for one before it

  void Init(const JSON_ARMORY& json);
  const std::vector<ArmoryItem>& Items() const { return _items; }

  static int TotalArmoryExp();
  int Level() const;  // how many steps are reached
  ArmoryStepStateType GetStepState(const ArmoryItem& item) const;
  bool IsHaveReward() const;
  // The next one. False, and nobody hears, when it cannot be claimed now.
  bool TakeArmoryStepReward(engine::Callback<bool> done);
  int GetNeededArmoryXpToReward(const CCItem& item) const;  // -1 when no step brings it

 private:
  std::vector<ArmoryItem> _items;
};
