#pragma once

#include "game/battle/bots/brain/BotContext.h"

class ControlPoint;
class ControlPointGameMode;
class ControlPointsBotsGlobalContext;

// A bot who goes from point to point.
class ControlPointBotContext : public BotContext {
 public:
  ControlPointBotContext(BattlePlayerAIController& botCtrl, ControlPointGameMode& gameMode,
                         ControlPointsBotsGlobalContext& shared);

  ControlPointGameMode& Mode;
  ControlPointsBotsGlobalContext& Shared;
  engine::Ref<const ControlPoint> SelectedPoint;  // which he takes, or holds; null until he has chosen
};

class ControlPointsBotsGlobalContext : public BotsGlobalContext {
 public:
  explicit ControlPointsBotsGlobalContext(BattleAI& battleAI);

  std::unique_ptr<BotContext> CreateBotContext(BattlePlayerAIController& bot) override;
  // How many of a team's living bots have selected it.
  int GetPointLoad(BattleTeam team, const ControlPoint& point) const;

 private:
  ControlPointGameMode& _gameMode;  // the battle's, which outlasts its bots
};
