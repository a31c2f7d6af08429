#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/Reward.h"

class CCItem;
struct JSON_ARMORY;

// Rewards for owning weapons, wears and killstreaks. Each item gives armory experience. The total experience unlocks
// steps, and the player claims their rewards in ascending order.
class ArmoryManager : public Singleton<ArmoryManager> {
 public:
  ArmoryManager();

  struct ArmoryItem {
    int StepIndex = 0;  // starts at 1
    int NeededArmoryXp = 0;
    Reward reward;
  };
  ENGINE_NESTED_ENUM(ArmoryStepStateType, uint8_t, LOCKED, DONE, CAN_OPEN,
                     READY);  // READY: reached, but an earlier step has to be claimed first

  void Init(const JSON_ARMORY& json);
  const std::vector<ArmoryItem>& Items() const { return _items; }

  static int TotalArmoryExp();
  engine::Event<> OnArmoryExpChanged;
  int Level() const;            // the number of steps that are reached
  float LevelProgress() const;  // fraction (0 to 1) of the experience between the last reached step and the next one
  ArmoryStepStateType GetStepState(const ArmoryItem& item) const;
  bool IsHaveReward() const;
  // Claims the next step. Returns false without calling `done` if it cannot be claimed now.
  bool TakeArmoryStepReward(engine::Callback<bool> done);
  int GetNeededArmoryXpToReward(const CCItem& item) const;  // experience needed for the step with this item; -1: none

 private:
  void CheckExp();

  std::vector<ArmoryItem> _items;
  int _lastExp = 0;  // the value of TotalArmoryExp() at the last check
};
