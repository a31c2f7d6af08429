#include "game/battle/bots/BattleManagerAI.h"

#include "engine/base/Log.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/SessionUnits.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/events/MoveEvents.h"
#include "game/net/battle/state/GameState.h"

using namespace engine;
using namespace battle;

BattleManagerAI::BattleManagerAI(BattleNetworkManager& bridge, std::shared_ptr<const RoomSettingsResponse> room,
                                 GameGlobalRoutineHost& routineHost)
    : BattleManager(bridge, std::move(room), routineHost) {
  Units().OnThirdPlayerHitEvent.Add(this, &BattleManagerAI::OnHitByUnit);
}

BattleManagerAI::~BattleManagerAI() = default;

BattlePlayerAIController* BattleManagerAI::FindOwnBot(ActorId actorID) const {
  return _battleAI ? _battleAI->Find(actorID) : nullptr;
}

// --- The battle's life cycle

void BattleManagerAI::PreparePlayerModelsPools(int count) {
  if (!RoomSettings().IsSpectator) FighterManager::PreloadToPool(FighterManager::kAICalculator, count);
  BattleManager::PreparePlayerModelsPools(count);
}

void BattleManagerAI::SetGameState(const GameStateRequestDataContract& state,
                                   const MapWaypointsDataContract& waypoints) {
  if (!state.AIData && !RoomSettings().IsSpectator) Log::Error("[BattleAI.ctor] aiData is null!");
  _battleAI = std::make_unique<BattleAI>(*this, state.AIData);
  BattleManager::SetGameState(state, waypoints);
  _battleAI->Start();
}

void BattleManagerAI::CustomUpdate() {
  if (IsPlayed() && BotUpdateEnabled) _battleAI->Update();
  BattleManager::CustomUpdate();
}

void BattleManagerAI::ProcessWorldStateFinish(const PlayersScoresDataContract* playerScores,
                                              const TeamScoresDataContract* teamScores) {
  _battleAI->Dispose();
  BattleManager::ProcessWorldStateFinish(playerScores, teamScores);
}

// Destroys the bots' controllers while their bodies still exist.
void BattleManagerAI::Clean() {
  if (_battleAI) Log::Guard("BattleAI.Clean", [this] { _battleAI->Clean(); });
  BattleManager::Clean();
}

// --- Adding and removing bots

ThirdLookBattlePlayer* BattleManagerAI::InitEnemy(ActorId actorID, const PlayerDataDataContract& playerData) {
  ThirdLookBattlePlayer* const body = BattleManager::InitEnemy(actorID, playerData);
  if (!body) return nullptr;
  const MotorSettingDataContract& motor = playerData.ActorInfo->MotorSettingDC;
  _moveSpeeds[body->ActorID()] = {{motor.Speed, motor.RunSpeed}, motor.TotalSpeedMultiplier};
  // A spectator runs no bots. Without this check he would take over all bots without an owner, because they have the
  // owner 0, which is also his actor number.
  if (playerData.BotActorID && IsLocalPlayer(actorID) && !RoomSettings().IsSpectator) TakeBot(*body);
  return body;
}

void BattleManagerAI::LeaveEnemy(ActorId actorID) {
  _battleAI->RemoveBot(actorID);
  _moveSpeeds.erase(actorID);
  BattleManager::LeaveEnemy(actorID);
}

IBattleRequests* BattleManagerAI::RequestsOf(ActorId actorID) const {
  if (BattlePlayerAIController* const bot = FindOwnBot(actorID)) return &bot->Requests();
  return BattleManager::RequestsOf(actorID);
}

void BattleManagerAI::PassBot(ActorId newOwner, ActorId passedBotActorID, std::optional<int> gameModeMoney) {
  Log::Info("[PassBot] PassedBotActorID={0}, NewOwnerActorID={1}, LocalPlayerActorID={2}", passedBotActorID, newOwner,
            LocalPlayer()->ActorID());
  ThirdLookBattlePlayer* const body = FindThirdLookPlayer(passedBotActorID);
  if (!body) {
    return Log::Error("[BattleManagerAI.PassBot] Can't find bot to pass! BotActorID={0}, NewOwnerActorID={1}",
                      passedBotActorID, newOwner);
  }
  const bool isMine = IsLocalPlayer(newOwner) && !RoomSettings().IsSpectator;
  if (isMine == _battleAI->IsBotPlayer(passedBotActorID)) return;
  if (isMine) {
    body->ResetGameModeMoney(gameModeMoney);
    // The scores known here are out of date. The server sends the current ones next.
    body->BattleKillstreakCtrl()->ResetKillstreakScores();
    return TakeBot(*body);
  }
  Units().LoseControlOfBotUnits(passedBotActorID);
  _battleAI->RemoveBot(passedBotActorID);
  if (!body->IsDead()) body->StartInterpolation();
}

void BattleManagerAI::TakeBot(ThirdLookBattlePlayer& body) {
  BattlePlayerAIController* const bot = _battleAI->AddBotPlayer(body);
  if (!bot) return;
  ApplySpeeds(body.ActorID());
  body.BattleKillstreakCtrl()->AbandonLaunch();
  bot->Pass();
  Units().TakeBotUnitsUnderControl(body.ActorID());
}

// --- Movement

void BattleManagerAI::ApplySpeeds(ActorId actorID) {
  BattlePlayerAIController* const bot = FindOwnBot(actorID);
  if (!bot) return;
  const MoveSpeeds& own = _moveSpeeds[actorID];
  bot->SetSpeedParameters(own.speeds);
  bot->SetTotalSpeedMultiplierParameter(own.totalSpeedMultiplier);
}

void BattleManagerAI::SpawnPlayer(ActorId actorID, const SpawnDC* spawnData) {
  if (spawnData && spawnData->UserKits && !IsLocalPlayer(actorID)) {
    const KitDC& kit = *spawnData->UserKits;
    _moveSpeeds[actorID] = {{kit.Speed, kit.RunSpeed}, kit.TotalSpeedMultiplier.value_or(1)};
  }
  BattlePlayerAIController* const bot = FindOwnBot(actorID);
  if (!bot) return BattleManager::SpawnPlayer(actorID, spawnData);

  // After a refusal there is nothing to do, because the bot's behaviour graph requests the spawn again.
  if (!spawnData) return Log::Error("[BattleManagerAI.SpawnPlayer] spawnData is null for bot! actorID={0}", actorID);
  if (spawnData->IsRefused()) {
    return Log::Error("[BattleManagerAI.SpawnPlayer] Spawn error! ErrorCode={0}, actorID={1}, spawnData={2}",
                      *spawnData->ErrorCode, actorID, *spawnData);
  }
  // The bot may still be alive, because a new round respawns all bots.
  if (bot->IsSpawned()) bot->Kill();
  if (SpawnThirdLookPlayer(actorID, *spawnData)) {
    ApplySpeeds(actorID);
    bot->Spawn();
  }
  UpdateTargets();
}

// Ignores the moves of this client's own bots, because the server sends them to all clients.
void BattleManagerAI::MovePlayer(const MoveEvent& moveData) {
  if (!FindOwnBot(moveData.ActorNr)) BattleManager::MovePlayer(moveData);
}

void BattleManagerAI::MovePlayerNew(ActorId actorID, const MoveData& moveData, int simTime,
                                    float posQuantReverseScale) {
  if (!FindOwnBot(actorID)) BattleManager::MovePlayerNew(actorID, moveData, simTime, posQuantReverseScale);
}

void BattleManagerAI::UpdatePlayerSpeedMovementMultiplier(ActorId actorID, float totalSpeedMultiplier) {
  if (IsLocalPlayer(actorID)) return BattleManager::UpdatePlayerSpeedMovementMultiplier(actorID, totalSpeedMultiplier);
  if (BattlePlayerAIController* const bot = FindOwnBot(actorID)) {
    return bot->SetTotalSpeedMultiplierParameter(totalSpeedMultiplier);
  }
  Log::Error(
      "[BattleManagerAI.UpdatePlayerSpeedMovementMultiplier] Can't find bot with actor ID '{0}'! "
      "totalSpeedMultiplier={1}",
      actorID, totalSpeedMultiplier);
}

// --- Combat

int BattleManagerAI::GetLayerMaskForShooting(const IBattlePlayer& player) const {
  const int mask = BattleManager::GetLayerMaskForShooting(player);
  return player.IsLocalPlayer() ? mask : mask | LayersHelper::Mask(LayersHelper::FOR_LOCAL_BOTS_HIT_COLLIDER);
}

void BattleManagerAI::UpdateTargets() {
  BattleManager::UpdateTargets();
  _battleAI->UpdatePossibleTargets();
}

void BattleManagerAI::ShotEnemy(IBattlePlayer& shooter, const ShotTarget& shotTarget, const Vec3& hitPoint,
                                const BattleWeapon& shotWpn) {
  BattleManager::ShotEnemy(shooter, shotTarget, hitPoint, shotWpn);
  BattlePlayerAIController* const bot = FindOwnBot(shotTarget.TargetID);
  auto* const attacker = dynamic_cast<BaseCombatUnit*>(&shooter);
  if (!bot || !attacker || attacker == &bot->BotPlayer()) return;
  if (shotTarget.HealthDamage + shotTarget.EnergyDamage > 0) bot->BotCalculator().Hit(*attacker);
}

// The bot notices an attacker that it could shoot at, such as a turret. A grenade that has exploded is no target.
void BattleManagerAI::OnHitByUnit(BattleUnitBase& unit, const BattleUnitShotTarget& target) {
  BattlePlayerAIController* const bot = FindOwnBot(target.TargetID);
  BattleUnitViewBase* const attacker = unit.BattleUnitView();
  if (!bot || !attacker || !attacker->MustTakePartInAutoAiming() || unit.UnitOwner() == &bot->BotPlayer()) return;
  bot->BotCalculator().Hit(*attacker);
}

void BattleManagerAI::KillEnemy(IBattlePlayer& victim, const Death& death) {
  if (BattlePlayerAIController* const bot = FindOwnBot(victim.ActorID())) bot->Kill();
  BattleManager::KillEnemy(victim, death);
}

// --- Rewards

void BattleManagerAI::KillFrag(IBattlePlayer& killer, IBattlePlayer& victim, const KillPlayerEvent& kpe) {
  BattleManager::KillFrag(killer, victim, kpe);
  if (FindOwnBot(killer.ActorID())) AddGotRewardArray(killer, kpe.KillType);
  BattlePlayerAIController* const assistant = kpe.AssistActorID ? FindOwnBot(*kpe.AssistActorID) : nullptr;
  if (assistant) AddGotRewardArray(assistant->BotPlayer(), kpe.AssistType);
}

void BattleManagerAI::AddGotReward(IBattlePlayer& player, RewardType rt) {
  if (player.IsLocalPlayer()) return BattleManager::AddGotReward(player, rt);
  const RewardData* const reward = BattleServerConfigsController::RewardsConfig().GetReward(rt);
  if (!reward || !reward->Enable()) return;
  player.TryApplyGameMoneyReward(reward->GMMoney);
  player.BattleKillstreakCtrl()->AddRewardKillstreakScore(*reward);
}
