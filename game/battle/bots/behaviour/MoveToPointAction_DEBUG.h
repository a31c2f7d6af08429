#pragma once

// Not in use yet: for testers.

#include <map>
#include <optional>

#include "game/battle/bots/behaviour/BaseMoveAction.h"
#include "game/battle/contracts/Ids.h"

// For trying out a way: he walks to where UsersTargetPointData sends him, and succeeds when that is nowhere.
class MoveToPointAction_DEBUG : public BaseMoveAction {
 public:
  struct TargetPointData {
    bool ForceUpdateMoveDest = false;  // set it with each new point
    std::optional<engine::Vec3> TargetPoint;
  };
  static inline std::map<UserId, TargetPointData> UsersTargetPointData;

  std::string Info() const override;
  static void Describe(engine::ClassBuilder<MoveToPointAction_DEBUG>& is);

 private:
  TargetPointData* Order() const;  // null while he has no point
  void OnEnter() override;
  Status OnProcess(float deltaTime) override;
};
