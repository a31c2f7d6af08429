#include "game/battle/bots/brain/BombBotContext.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"

using namespace engine;

namespace {

const BotsGlobalContext::Row<BombBotsGlobalContext> bombBotsRow(GameModeType::BOMB),
    buyBombBotsRow(GameModeType::CS_BOMB), fastBombBotsRow(GameModeType::CS_BOMB_FAST);

bool IsAliveIn(const BattlePlayerAIController& bot, BattleTeam team) {
  return bot.IsSpawned() && bot.BotPlayer().Team() == team;
}

}  // namespace

BombBotContext::BombBotContext(BattlePlayerAIController& botCtrl, BombRoundsGameMode& gameMode,
                               BombBotsGlobalContext& shared)
    : BotContext(botCtrl, gameMode), Bomb(gameMode.Bomb()), Shared(shared) {}

BombBotsGlobalContext::BombBotsGlobalContext(::BattleAI& battleAI)
    : BotsGlobalContext(battleAI), _gameMode(dynamic_cast<BombRoundsGameMode&>(battleAI.Battle().GameMode())) {
  _gameMode.OnRoundStartedEvent.Add(this, [this](int) { OnRoundStarted(); });
}

std::unique_ptr<BotContext> BombBotsGlobalContext::CreateBotContext(BattlePlayerAIController& bot) {
  return std::make_unique<BombBotContext>(bot, _gameMode, *this);
}

void BombBotsGlobalContext::OnRoundStarted() {
  for (const auto& bot : _battleAI.Bots()) static_cast<BombBotContext&>(bot->BotContext()).PlantArea = nullptr;
  _droppedBombPicker = _bombDefuser = nullptr;
}

// --- Who does what

std::vector<BombBotsGlobalContext::Chosen> BombBotsGlobalContext::NearestToBomb(BattleTeam team) const {
  std::vector<Chosen> bots;
  const std::optional<Vec3> bomb = _gameMode.Bomb().BombPosition();
  if (!bomb) return bots;
  for (const auto& bot : _battleAI.Bots()) {
    if (IsAliveIn(*bot, team)) bots.emplace_back(bot.get());
  }
  std::ranges::sort(bots, {}, [&](const Chosen& bot) { return Distance(bot->GetPosition(), *bomb); });
  return bots;
}

const BattlePlayerAIController* BombBotsGlobalContext::Choose(Chosen& chosen, BattleTeam team) const {
  if (chosen && IsAliveIn(*chosen, team)) return chosen.Get();
  const std::vector<Chosen> bots = NearestToBomb(team);
  chosen = bots.empty() ? nullptr : bots.front().Get();
  return chosen.Get();
}

int BombBotsGlobalContext::SwatPlantAreaToPatrolLoad(const battle::PlaceDC& area) const {
  return static_cast<int>(std::ranges::count_if(_battleAI.Bots(), [&](const auto& bot) {
    return IsAliveIn(*bot, BattleTeam::Swat) &&
           static_cast<const BombBotContext&>(bot->BotContext()).PlantArea == &area;
  }));
}

const BombBotContext* BombBotsGlobalContext::BearersPlan() const {
  const IBattlePlayer* const bearer = _gameMode.Bomb().BombBearer();
  BattlePlayerAIController* const bot = bearer ? _battleAI.Find(bearer->ActorID()) : nullptr;
  return bot ? &static_cast<const BombBotContext&>(bot->BotContext()) : nullptr;
}

// --- The bearer whom Swat has seen

bool BombBotsGlobalContext::DoesSwatSeeBombBearer() const {
  const auto* const bearer = dynamic_cast<const BaseCombatUnit*>(_gameMode.Bomb().BombBearer());
  if (!bearer) return false;
  const auto* const body = dynamic_cast<const BaseThirdLookCombatUnit*>(bearer);
  const bool isSwat = _battleAI.Battle().LocalPlayer()->Team() == BattleTeam::Swat;
  if (isSwat && body && body->VisibilityInfo.IsVisible) return true;
  return std::ranges::any_of(_battleAI.Bots(), [&](const auto& bot) {
    const CurrentTargetData& target = bot->BotCalculator().SelectedTarget();
    return IsAliveIn(*bot, BattleTeam::Swat) && target.IsVisible && target.OwnerUnit.Get() == bearer;
  });
}

void BombBotsGlobalContext::Update() {
  const bool isCarried = _gameMode.Bomb().BombCurrentState() == battle::BombState::Picked;
  if (isCarried && DoesSwatSeeBombBearer()) {
    _timeToForgetBombBearer = Time::Now() + SEC_TO_REMEMBER_BOMB_BEARER_AFTER_SAW_HIM;
  }
  std::vector<Chosen>& chasers = _knownBombBearerChasersSwat;
  if (!isCarried || Time::Now() > _timeToForgetBombBearer) {
    _timeToForgetBombBearer = 0;
    return chasers.clear();
  }
  std::erase_if(chasers, [](const Chosen& bot) { return !bot || !IsAliveIn(*bot, BattleTeam::Swat); });
  if (std::ssize(chasers) == MAX_KNOWN_BOMB_BEARER_CHASERS_COUNT) return;
  for (const Chosen& bot : NearestToBomb(BattleTeam::Swat)) {
    if (std::ssize(chasers) == MAX_KNOWN_BOMB_BEARER_CHASERS_COUNT) return;
    if (!IsKnownBombBearerChaser(*bot)) chasers.push_back(bot);
  }
}

bool BombBotsGlobalContext::IsKnownBombBearerChaser(const BattlePlayerAIController& bot) const {
  return std::ranges::any_of(_knownBombBearerChasersSwat, [&](const Chosen& chaser) { return chaser.Get() == &bot; });
}
