#pragma once

#include "game/battle/bots/brain/BotContext.h"

class ControlPoint;
class ControlPointGameMode;
class ControlPointsBotsGlobalContext;

// The context of a bot in a mode with control points.
class ControlPointBotContext : public BotContext {
 public:
  ControlPointBotContext(BattlePlayerAIController& botCtrl, ControlPointGameMode& gameMode,
                         ControlPointsBotsGlobalContext& shared);

  ControlPointGameMode& Mode;
  ControlPointsBotsGlobalContext& Shared;
  engine::Ref<const ControlPoint> SelectedPoint;  // the point that the bot captures or defends; null: none selected
};

class ControlPointsBotsGlobalContext : public BotsGlobalContext {
 public:
  explicit ControlPointsBotsGlobalContext(BattleAI& battleAI);

  std::unique_ptr<BotContext> CreateBotContext(BattlePlayerAIController& bot) override;
  // The number of a team's living bots that have selected this point.
  int GetPointLoad(BattleTeam team, const ControlPoint& point) const;

 private:
  ControlPointGameMode& _gameMode;  // belongs to the battle, which outlives its bots
};
