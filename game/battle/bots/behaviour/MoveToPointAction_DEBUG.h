#pragma once

// The game does not use this file yet. It is meant for testers.

#include <map>
#include <optional>

#include "game/battle/bots/behaviour/BaseMoveAction.h"
#include "game/battle/contracts/Ids.h"

// For testing paths. The bot walks to its point in UsersTargetPointData. The action succeeds if the bot has no point.
class MoveToPointAction_DEBUG : public BaseMoveAction {
 public:
  struct TargetPointData {
    bool ForceUpdateMoveDest = false;  // set this to true together with each new point
    std::optional<engine::Vec3> TargetPoint;
  };
  static inline std::map<UserId, TargetPointData> UsersTargetPointData;

  std::string Info() const override;
  static void Describe(engine::ClassBuilder<MoveToPointAction_DEBUG>& is);

 private:
  TargetPointData* Order() const;  // null if the bot has no point
  void OnEnter() override;
  Status OnProcess(float deltaTime) override;
};
