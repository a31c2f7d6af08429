#include "game/battle/bots/brain/BotContext.h"

#include <map>

#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/contracts/IBattle.h"

namespace {

std::map<GameModeType, std::unique_ptr<BotsGlobalContext> (*)(BattleAI&)>& BotsContextRows() {
  static std::map<GameModeType, std::unique_ptr<BotsGlobalContext> (*)(BattleAI&)> rows;
  return rows;
}

}  // namespace

void BotsGlobalContext::Add(GameModeType type, Maker maker) {
  BotsContextRows()[type] = maker;
}

std::unique_ptr<BotsGlobalContext> BotsGlobalContext::Create(BattleAI& battleAI) {
  const auto row = BotsContextRows().find(battleAI.Battle().GameMode().Type());
  return row != BotsContextRows().end() ? row->second(battleAI) : std::make_unique<BotsGlobalContext>(battleAI);
}

std::unique_ptr<BotContext> BotsGlobalContext::CreateBotContext(BattlePlayerAIController& bot) {
  return std::make_unique<BotContext>(bot, bot.BattleAI().Battle().GameMode());
}
