#include "game/battle/bots/brain/MoneyBagBotContext.h"

#include <algorithm>

#include "engine/navigation/Navigation.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;

namespace {

const BotsGlobalContext::Row<MoneyBagBotsGlobalContext> moneyBagBotsRow(GameModeType::MONEY_BAG);

}  // namespace

MoneyBagBotContext::MoneyBagBotContext(BattlePlayerAIController& botCtrl, MoneyBagGameMode& gameMode,
                                       MoneyBagBotsGlobalContext& shared)
    : BotContext(botCtrl, gameMode), Mode(gameMode), Shared(shared) {}

MoneyBagBotsGlobalContext::MoneyBagBotsGlobalContext(::BattleAI& battleAI)
    : BotsGlobalContext(battleAI), _gameMode(dynamic_cast<MoneyBagGameMode&>(battleAI.Battle().GameMode())) {
  battleAI.Battle().OnPlayerKilled.Add(
      this, [this](IBattlePlayer& killer, IBattlePlayer& victim, auto&&...) { OnPlayerKilled(killer, victim); });
  _gameMode.OnCoinsDroppedEvent.Add(this, &MoneyBagBotsGlobalContext::OnCoinsDropped);
}

std::unique_ptr<BotContext> MoneyBagBotsGlobalContext::CreateBotContext(BattlePlayerAIController& bot) {
  return std::make_unique<MoneyBagBotContext>(bot, _gameMode, *this);
}

// --- The richest enemy

IBattlePlayer* MoneyBagBotsGlobalContext::GetRichestEnemy(const BattlePlayerAIController& bot) const {
  return _gameMode.RichestPlayer(ScoreTeam::GetOpositeTeamColor(bot.BotPlayer().Team()));
}

void MoneyBagBotsGlobalContext::Update() {
  for (const BattleTeam team : {BattleTeam::Swat, BattleTeam::Terror}) {
    Chasers& chasers = _botsChasingRichestEnemy[team];
    const IBattlePlayer* const enemy = _gameMode.RichestPlayer(ScoreTeam::GetOpositeTeamColor(team));
    if (!enemy) {
      chasers.clear();
      continue;
    }
    std::erase_if(chasers, [](const auto& bot) { return !bot || !bot->IsSpawned(); });
    while (std::ssize(chasers) < MAX_BOTS_COUNT_TO_FOLLOW_RICHEST_ENEMY) {
      BattlePlayerAIController* nearest = nullptr;
      for (const auto& bot : _battleAI.Bots()) {
        if (!bot->IsSpawned() || bot->BotPlayer().Team() != team || CanChaseRichestEnemy(*bot)) continue;
        const auto distanceTo = [&](const auto& some) { return Distance(some.GetPosition(), enemy->WorldPosition()); };
        if (!nearest || distanceTo(*bot) < distanceTo(*nearest)) nearest = bot.get();
      }
      if (!nearest) break;
      chasers.emplace_back(nearest);
    }
  }
}

bool MoneyBagBotsGlobalContext::CanChaseRichestEnemy(const BattlePlayerAIController& bot) const {
  const auto chasers = _botsChasingRichestEnemy.find(bot.BotPlayer().Team());
  return chasers != _botsChasingRichestEnemy.end() &&
         std::ranges::any_of(chasers->second, [&](const auto& chaser) { return chaser.Get() == &bot; });
}

// --- Dropped coins

void MoneyBagBotsGlobalContext::OnPlayerKilled(IBattlePlayer& killer, IBattlePlayer& victim) {
  BattlePlayerAIController* const bot = &killer != &victim ? _battleAI.Find(killer.ActorID()) : nullptr;
  if (!bot) return;
  auto& plan = static_cast<MoneyBagBotContext&>(bot->BotContext());
  plan.LastKilledEnemy = victim.ActorID();
  plan.LastKilledEnemyDeathPlace.reset();
}

// Called shortly after `owner` has died and dropped coins at `place`. Two bots then search for the coins: the dead one
// after its next spawn, and the one that killed `owner`.
void MoneyBagBotsGlobalContext::OnCoinsDropped(ActorId owner, const Vec3& place) {
  for (const auto& bot : _battleAI.Bots()) {
    auto& plan = static_cast<MoneyBagBotContext&>(bot->BotContext());
    if (bot->BotPlayer().ActorID() == owner) plan.NeedToCheckLastOwnDeathPlace = true;
    if (plan.LastKilledEnemy == owner) plan.LastKilledEnemyDeathPlace = place;
  }
}

// --- Coins

CoinView* MoneyBagBotsGlobalContext::GetClosestCoin(const BattlePlayerAIController& bot) const {
  const float reach = _gameMode.Rules().CoinPickupRadius + CoinView::kOwnerPosOffset.y;
  const auto isTaken = [&](const CoinView& coin) {
    return std::ranges::any_of(_battleAI.Bots(), [&](const auto& other) {
      return other.get() != &bot && other->BotPlayer().Team() == bot.BotPlayer().Team() && other->IsSpawned() &&
             static_cast<const MoneyBagBotContext&>(other->BotContext()).CoinToPick == &coin;
    });
  };
  CoinView* closest = nullptr;
  float leastDistance = 0;
  for (const auto& [id, coin] : _gameMode.FreeCoins()) {
    if (!coin || IsIgnored(*coin) || isTaken(*coin)) continue;
    const float distance = Distance(coin->CoinData().Position, bot.GetPosition());
    if ((closest && distance >= leastDistance) || !Navigation::Sample(coin->CoinData().Position, reach)) continue;
    closest = coin.Get();
    leastDistance = distance;
  }
  return closest;
}

void MoneyBagBotsGlobalContext::AddCoinToIgnore(const CoinView& coin) {
  _coinsToIgnore[coin.CoinData().ID] = coin.CoinData().Position;
}

bool MoneyBagBotsGlobalContext::IsIgnored(const CoinView& coin) const {
  const auto ignored = _coinsToIgnore.find(coin.CoinData().ID);
  return ignored != _coinsToIgnore.end() && Distance(ignored->second, coin.CoinData().Position) < 0.1f;
}
