#include "game/battle/bots/BattleAI.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/config/MoveSendTimer.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/units/killstreaks/WeaponKillstreaks.h"

using namespace engine;

BattleAI::BattleAI(IBattle& battle, const std::optional<battle::AIDataContract>& aiData)
    : _battle(&battle), _aiData(aiData.value_or(battle::AIDataContract())), _points(_aiData.AIPoints) {}

BattleAI::~BattleAI() = default;

void BattleAI::Start() {
  BattleKillstreaksManager& killstreaks = _battle->KillstreakMngr();
  killstreaks.OnKillstreakHasBeenActivatedEvent.Add(this, &BattleAI::OnKillstreakActivated);
  killstreaks.OnKillstreakHasBeenFinishedEvent.Add(this, &BattleAI::OnKillstreakFinished);
}

void BattleAI::Update() {
  const bool isPrimaryFrame = ++_framesSinceThought >= _bots.size() && MoveSendTimer::IsDue();
  if (isPrimaryFrame) _framesSinceThought = 0;
  Log::Guard("BotsGlobalContext.Update", [this] { GlobalContext().Update(); });
  // An exception in one bot's update must not stop the other bots.
  for (size_t i = 0; i < _bots.size(); ++i) {
    Log::Guard("BattlePlayerAIController.Update", [&] { _bots[i]->Update(isPrimaryFrame); });
  }
}

void BattleAI::UpdatePossibleTargets() {
  for (const auto& bot : _bots) bot->BotCalculator().UpdatePossibleTargets();
}

void BattleAI::Dispose() {
  for (const auto& bot : _bots) bot->Dispose();
}

// Ends the actions of all bots before it removes the first one.
void BattleAI::Clean() {
  Dispose();
  _bots.clear();
}

BotsGlobalContext& BattleAI::GlobalContext() {
  if (!_globalContext) _globalContext = BotsGlobalContext::Create(*this);
  return *_globalContext;
}

AIPlayersIndexation BattleAI::Indexation() const {
  return {_battle->GameMode().GameScore(), _battle->LocalPlayer()->Team()};
}

// --- Weapons lent by killstreaks

void BattleAI::OnKillstreakActivated(IBattlePlayer& owner, BattleKillstreakBase& killstreak) {
  BattlePlayerAIController* const bot = Find(owner.ActorID());
  const auto* const lender = dynamic_cast<BattleKillstreakWeaponBase*>(&killstreak);
  if (bot && lender && !owner.IsDead()) bot->BotShotController().TakeKillstreakWeapon(lender->KillstreakWeapon());
}

void BattleAI::OnKillstreakFinished(IBattlePlayer& owner, BattleKillstreakBase& killstreak) {
  BattlePlayerAIController* const bot = Find(owner.ActorID());
  if (bot && killstreak.IsWeapon() && !owner.IsDead()) bot->BotShotController().PutKillstreakWeaponAway();
}

// --- The bots

BattlePlayerAIController* BattleAI::AddBotPlayer(ThirdLookBattlePlayer& botPlayer) {
  if (IsBotPlayer(botPlayer.ActorID())) {
    Log::Error("[BattleAI.AddBotPlayer] Bot player is already exist. botActorID={0}", botPlayer.ActorID());
    return nullptr;
  }
  return _bots.emplace_back(std::make_unique<BattlePlayerAIController>(botPlayer, *this)).get();
}

void BattleAI::RemoveBot(ActorId botActorID) {
  BattlePlayerAIController* const bot = Find(botActorID);
  if (!bot) return;
  bot->Dispose();
  bot->BotPlayer().SetupBodyPartCollidersLayer(LayersHelper::IGNORE_PHYSICS);
  std::erase_if(_bots, [bot](const auto& other) { return other.get() == bot; });
}

BattlePlayerAIController* BattleAI::Find(ActorId actorID) const {
  for (const auto& bot : _bots) {
    if (bot->BotPlayer().ActorID() == actorID) return bot.get();
  }
  return nullptr;
}

BattlePlayerAIController* BattleAI::GetRandomBotInTeam(BattleTeam team) const {
  const auto isInTeam = [team](const auto& bot) { return bot->BotPlayer().Team() == team; };
  int toSkip = Random::Range(0, static_cast<int>(std::ranges::count_if(_bots, isInTeam)));
  for (const auto& bot : _bots) {
    if (isInTeam(bot) && toSkip-- == 0) return bot.get();
  }
  return nullptr;
}
