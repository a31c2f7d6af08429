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
    : BotContext(botCtrl, gameMode), Mode(gameMode), Bomb(gameMode.Bomb()), Shared(shared) {}

// Returns false while the bot plants or defuses, because it completes that before it uses its booster.
bool BombBotContext::AreHandsFree() const {
  return !Bomb.IsBusy(BotCtrl.BotPlayer());
}

BombBotsGlobalContext::BombBotsGlobalContext(::BattleAI& battleAI)
    : BotsGlobalContext(battleAI), _gameMode(dynamic_cast<BombRoundsGameMode&>(battleAI.Battle().GameMode())) {
  _gameMode.OnRoundStartedEvent.Add(this, [this](int) { OnRoundStarted(); });
}

std::unique_ptr<BotContext> BombBotsGlobalContext::CreateBotContext(BattlePlayerAIController& bot) {
  return std::make_unique<BombBotContext>(bot, _gameMode, *this);
}

void BombBotsGlobalContext::OnRoundStarted() {
  for (const auto& bot : _battleAI.Bots()) static_cast<BombBotContext&>(bot->BotContext()).PlantArea = nullptr;
  DroppedBombPicker = BombDefuser = nullptr;
}

// --- Distribution of tasks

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

// --- The carrier that Swat has seen

void BombBotsGlobalContext::Update() {
  if (DroppedBombPicker && !IsAliveIn(*DroppedBombPicker, BattleTeam::Terror)) DroppedBombPicker = nullptr;
  if (BombDefuser && !IsAliveIn(*BombDefuser, BattleTeam::Swat)) BombDefuser = nullptr;

  if (DoesLocalPlayerSeeBombBearer()) MarkBombBearerAsVisibleBySwat();
  const battle::BombState state = _gameMode.Bomb().BombCurrentState();
  const bool isCarried = state == battle::BombState::Picked || state == battle::BombState::Planting;
  if (!isCarried || Time::Now() > _timeToForgetBombBearer) {
    _timeToForgetBombBearer = 0;
    return _knownBombBearerChasersSwat.clear();
  }
  const auto isGone = [](const Chosen& bot) { return !bot || !IsAliveIn(*bot, BattleTeam::Swat); };
  if (std::erase_if(_knownBombBearerChasersSwat, isGone) > 0) ChooseChasers();
}

bool BombBotsGlobalContext::DoesLocalPlayerSeeBombBearer() const {
  const auto* const body = dynamic_cast<const BaseThirdLookCombatUnit*>(_gameMode.Bomb().BombBearer());
  const IBattlePlayer& player = *_battleAI.Battle().LocalPlayer();
  return body && player.Team() == BattleTeam::Swat && !player.IsDead() && body->VisibilityInfo.IsVisible;
}

void BombBotsGlobalContext::MarkBombBearerAsVisibleBySwat() {
  if (_gameMode.Bomb().BombCurrentState() != battle::BombState::Picked) return;
  _timeToForgetBombBearer = Time::Now() + SEC_TO_REMEMBER_BOMB_BEARER_AFTER_SAW_HIM;
  ChooseChasers();
}

void BombBotsGlobalContext::ChooseChasers(const BattlePlayerAIController* excludedBot) {
  const std::optional<Vec3> bearer = _gameMode.Bomb().BombPosition();
  const auto places = MAX_KNOWN_BOMB_BEARER_CHASERS_COUNT - std::ssize(_knownBombBearerChasersSwat);
  if (!bearer || places < 1) return;
  std::vector<Chosen> free;
  for (const auto& bot : _battleAI.Bots()) {
    if (bot.get() != excludedBot && IsAliveIn(*bot, BattleTeam::Swat) && !IsKnownBombBearerChaser(*bot)) {
      free.emplace_back(bot.get());
    }
  }
  std::ranges::sort(free, {}, [&](const Chosen& bot) { return Distance(bot->GetPosition(), *bearer); });
  free.resize(std::min<size_t>(free.size(), places));
  std::ranges::copy(free, std::back_inserter(_knownBombBearerChasersSwat));
}

bool BombBotsGlobalContext::IsKnownBombBearerChaser(const BattlePlayerAIController& bot) const {
  return std::ranges::any_of(_knownBombBearerChasersSwat, [&](const Chosen& chaser) { return chaser.Get() == &bot; });
}

void BombBotsGlobalContext::UnmarkBotAsKnownBombBearerChaser(const BattlePlayerAIController& bot) {
  const auto isThisBot = [&](const Chosen& chaser) { return chaser.Get() == &bot; };
  if (std::erase_if(_knownBombBearerChasersSwat, isThisBot) > 0) ChooseChasers(&bot);
}
