#pragma once

#include <optional>
#include <vector>

#include "engine/base/Callback.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/Reward.h"

class CCItem;
struct JSON_GLORY;

// The reward track "Way to Glory": each step has a reward for reaching a number of trophies. The player claims the
// rewards in ascending order.
class WayToGloryManager : public Singleton<WayToGloryManager> {
 public:
  struct GloryItem {
    int StepIndex = 0;  // starts at 1
    int NeededTrophiesCount = 0;
    Reward reward;
  };
  ENGINE_NESTED_ENUM(GloryStepStateType, uint8_t, LOCKED, DONE, CAN_OPEN,
                     READY);  // READY: reached, but an earlier step has to be claimed first

  void Init(const JSON_GLORY& json);
  const std::vector<GloryItem>& Items() const { return _items; }

  GloryStepStateType GetStepState(const GloryItem& item) const;
  const GloryItem* NextReward() const;  // the step that can be claimed now, or null
  bool IsHaveReward() const { return NextReward() != nullptr; }
  bool IsJoinNewLeagueStep(const GloryItem& item) const;
  // Returns false without calling `done` if the step cannot be claimed now. `done` receives what the player has
  // received; nothing after a refusal.
  bool TakeWayToGloryStepReward(const GloryItem& item, engine::Callback<std::optional<Reward>> done);
  // The trophies needed for the step with this item. -1: none.
  int GetNeededPointsToReward(const CCItem& item) const;

 private:
  static int StepNum();  // the number of claimed steps

  std::vector<GloryItem> _items;
};
