#include "game/battle/bots/brain/ControlPointBotContext.h"

#include <algorithm>

#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/modes/plain/ControlPointGameMode.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/maps/settings/ControlPoint.h"

namespace {

const BotsGlobalContext::Row<ControlPointsBotsGlobalContext> controlPointsBotsRow(GameModeType::CONTROL_POINTS);

}  // namespace

ControlPointBotContext::ControlPointBotContext(BattlePlayerAIController& botCtrl, ControlPointGameMode& gameMode,
                                               ControlPointsBotsGlobalContext& shared)
    : BotContext(botCtrl, gameMode), Mode(gameMode), Shared(shared) {}

ControlPointsBotsGlobalContext::ControlPointsBotsGlobalContext(::BattleAI& battleAI)
    : BotsGlobalContext(battleAI), _gameMode(dynamic_cast<ControlPointGameMode&>(battleAI.Battle().GameMode())) {}

std::unique_ptr<BotContext> ControlPointsBotsGlobalContext::CreateBotContext(BattlePlayerAIController& bot) {
  return std::make_unique<ControlPointBotContext>(bot, _gameMode, *this);
}

int ControlPointsBotsGlobalContext::GetPointLoad(BattleTeam team, const ControlPoint& point) const {
  return static_cast<int>(std::ranges::count_if(_battleAI.Bots(), [&](const auto& bot) {
    return bot->IsSpawned() && bot->BotPlayer().Team() == team &&
           static_cast<const ControlPointBotContext&>(bot->BotContext()).SelectedPoint == &point;
  }));
}
