#pragma once

#include <memory>
#include <string_view>

#include "game/battle/bots/brain/OwnerControllers.h"
#include "game/battle/contracts/IGameMode.h"

class BattleAI;

// What the tasks of one bot share, and their way to him. It is all that a mode without an objective needs; a mode with
// one derives its own, and has BotsGlobalContext make it. Nothing in it is cleared but by the tasks.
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

  virtual bool AreHandsFree() const { return true; }  // of what the mode has him do
  bool NeedToSwitchToRandomWpnSlot = false;
  uint8_t KillstreakSlotIndexToLaunch = 0;  // of one that he may launch
  engine::Vec3 LastDestination;             // of the map's points, the one that he has set out for last

 private:
  const engine::Ref<IGameMode> _gameMode;
};

// What all bots of one client share in a battle. A mode with an objective derives its own, and adds its row:
//
//   static const BotsGlobalContext::Row<BombBotsGlobalContext> bombBotsRow(GameModeType::BOMB);
class BotsGlobalContext : public engine::Object {
 public:
  static constexpr std::string_view kVariable = "BotsGlobalContext";  // on every bot's blackboard

  static std::unique_ptr<BotsGlobalContext> Create(BattleAI& battleAI);
  explicit BotsGlobalContext(BattleAI& battleAI) : _battleAI(battleAI) {}

  virtual std::unique_ptr<BotContext> CreateBotContext(BattlePlayerAIController& bot);
  virtual void Update() {}  // in every frame, before the bots

  template <class Context>
  struct Row {
    explicit Row(GameModeType type) { Add(type, &Make<Context>); }
  };

 protected:
  BattleAI& _battleAI;  // which owns this

 private:
  using Maker = std::unique_ptr<BotsGlobalContext> (*)(BattleAI&);
  template <class Context>
  static std::unique_ptr<BotsGlobalContext> Make(BattleAI& battleAI) {
    return std::make_unique<Context>(battleAI);
  }
  static void Add(GameModeType type, Maker maker);
};
