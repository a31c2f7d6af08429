#pragma once

#include <string_view>

#include "game/battle/bots/brain/OwnerControllers.h"
#include "game/battle/contracts/IGameMode.h"

// What the tasks of one bot share, and their way to him. It is all that a mode without an objective needs; a mode with
// one derives its own. Nothing in it is cleared but by the tasks.
class BotContext : public engine::Object {
 public:
  static constexpr std::string_view kVariable = "BotContext";  // on his blackboard

  BotContext(BattlePlayerAIController& botCtrl, IGameMode& gameMode)
      : BotCtrl(botCtrl),
        ShootingOwnerCtrl(botCtrl),
        ZoomingOwnerCtrl(botCtrl),
        MotionStateOwnerCtrl(botCtrl),
        MovementOwnerCtrl(botCtrl),
        SpeedOwnerCtrl(botCtrl),
        _gameMode(&gameMode) {}

  BattlePlayerAIController& BotCtrl;  // which owns this
  IGameMode& GameMode() const { return *_gameMode; }

  ShootingOwnerController ShootingOwnerCtrl;
  ZoomingOwnerController ZoomingOwnerCtrl;
  MotionStateOwnerController MotionStateOwnerCtrl;
  MovementOwnerController MovementOwnerCtrl;
  SpeedOwnerController SpeedOwnerCtrl;

  bool NeedToSwitchToRandomWpnSlot = false;
  engine::Vec3 LastDestination;  // of the map's points, the one that he has set out for last

 private:
  const engine::Ref<IGameMode> _gameMode;
};
