#pragma once

#include <memory>
#include <string_view>

#include "game/battle/bots/brain/OwnerControllers.h"
#include "game/battle/contracts/IGameMode.h"

class BattleAI;

// Data shared by the tasks of one bot, and their access to the bot. Sufficient for modes without an objective. Other
// modes derive their own class, which is created by their BotsGlobalContext. The values are kept when the bot dies, and
// only tasks reset them.
class BotContext : public engine::Object {
 public:
  static constexpr std::string_view kVariable = "BotContext";  // name on the bot's blackboard

  BotContext(BattlePlayerAIController& botCtrl, IGameMode& gameMode)
      : BotCtrl(botCtrl),
        ShootingOwnerCtrl(botCtrl),
        ZoomingOwnerCtrl(botCtrl),
        MotionStateOwnerCtrl(botCtrl),
        MovementOwnerCtrl(botCtrl),
        SpeedOwnerCtrl(botCtrl),
        _gameMode(&gameMode) {}

  BattlePlayerAIController& BotCtrl;  // owns this object
  IGameMode& GameMode() const { return *_gameMode; }

  ShootingOwnerController ShootingOwnerCtrl;
  ZoomingOwnerController ZoomingOwnerCtrl;
  MotionStateOwnerController MotionStateOwnerCtrl;
  MovementOwnerController MovementOwnerCtrl;
  SpeedOwnerController SpeedOwnerCtrl;

  virtual bool AreHandsFree() const { return true; }  // false while the bot is busy with the objective of the mode
  bool NeedToSwitchToRandomWpnSlot = false;
  uint8_t KillstreakSlotIndexToLaunch = 0;  // the killstreak that the bot has decided to launch
  engine::Vec3 LastDestination;             // the last destination of the map that the bot has selected

 private:
  const engine::Ref<IGameMode> _gameMode;
};

// Data shared by all bots of one client in a battle. A mode with an objective derives its own class, and registers it
// with a row:
//
//   static const BotsGlobalContext::Row<BombBotsGlobalContext> bombBotsRow(GameModeType::BOMB);
class BotsGlobalContext : public engine::Object {
 public:
  static constexpr std::string_view kVariable = "BotsGlobalContext";  // name on every bot's blackboard

  static std::unique_ptr<BotsGlobalContext> Create(BattleAI& battleAI);
  explicit BotsGlobalContext(BattleAI& battleAI) : _battleAI(battleAI) {}

  virtual std::unique_ptr<BotContext> CreateBotContext(BattlePlayerAIController& bot);
  virtual void Update() {}  // called in every frame before the bots are updated

  template <class Context>
  struct Row {
    explicit Row(GameModeType type) { Add(type, &Make<Context>); }
  };

 protected:
  BattleAI& _battleAI;  // owns this object

 private:
  using Maker = std::unique_ptr<BotsGlobalContext> (*)(BattleAI&);
  template <class Context>
  static std::unique_ptr<BotsGlobalContext> Make(BattleAI& battleAI) {
    return std::make_unique<Context>(battleAI);
  }
  static void Add(GameModeType type, Maker maker);
};
