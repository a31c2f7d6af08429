#pragma once

#include <vector>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/Reward.h"

class CCItem;
struct JSON_GLORY;

// The way to glory: a reward for every so many trophies, claimed one after the other.
class WayToGloryManager : public Singleton<WayToGloryManager> {
 public:
  struct GloryItem {
    int StepIndex = 0;  // from 1
    int NeededTrophiesCount = 0;
    Reward reward;
  };
  ENGINE_NESTED_ENUM(GloryStepStateType, uint8_t, LOCKED, DONE, CAN_OPEN, READY);  // READY waits for one before it

  void Init(const JSON_GLORY& json);
  const std::vector<GloryItem>& Items() const { return _items; }

  GloryStepStateType GetStepState(const GloryItem& item) const;
  const GloryItem* NextReward() const;  // that can be claimed now, or null
  bool IsHaveReward() const { return NextReward() != nullptr; }
  bool IsJoinNewLeagueStep(const GloryItem& item) const;
  // False, and nobody hears, for a step that cannot be claimed now. The reward is the player's when `done` hears true.
  bool TakeWayToGloryStepReward(const GloryItem& item, engine::Callback<bool> done);
  // -1 when the way does not have this item.
  int GetNeededPointsToReward(const CCItem& item) const;

 private:
  static int StepNum();  // how many are claimed

  std::vector<GloryItem> _items;
};
