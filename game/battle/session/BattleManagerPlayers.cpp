// The players of a battle: joining, spawning, moving and leaving.

#include "game/animation/weapon/ThirdLookControllers.h"
#include "game/assets/audio/SoundEvents.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/BattleLifecycle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/control/aim/ShotAssistant.h"
#include "game/battle/control/cameras/BattleCameraManager.h"
#include "game/battle/modes/score/GameScore.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/remote/ThirdLookBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/battle/session/bridge/BattleNetworkManager.h"
#include "game/battle/session/loading/PreloadingControllersManager.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/world/Lagometer.h"
#include "game/battle/world/motion/MoveSnapshotsInterpolator.h"
#include "game/battle/world/motion/NetworkPlayerInterpolator.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/BitUtils.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/events/MoveEvents.h"
#include "game/net/battle/operations/RoomOperations.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/FriendsTempDateManager.h"

using namespace engine;
using namespace battle;

// --- Lookup

bool BattleManager::IsLocalPlayer(ActorId actorID) const {
  return _localPlayer && _localPlayer->ActorID() == actorID;
}

ThirdLookBattlePlayer* BattleManager::FindThirdLookPlayer(ActorId actorID) const {
  for (const Ref<ThirdLookBattlePlayer>& player : _thirdLookPlayers) {
    if (player && player->ActorID() == actorID) return player.Get();
  }
  return nullptr;
}

int BattleManager::GetLayerMaskForShooting(const IBattlePlayer&) const {
  using Layers = LayersHelper;
  return Layers::Mask(Layers::DEFAULT, Layers::BROKEN_ITEM, Layers::IGNORE_PHYSICS, Layers::AI_RESERVE_1,
                      Layers::BATTLE_UNIT);
}

void BattleManager::UpdateTargets() {
  ShotAssistant::UpdateTargets(*this, BattleUnits(), *_gameMode);
}

// --- Joining

void BattleManager::PreparePlayerModelsPools(int count) {
  ThirdLookControllers::Preload();
  FighterManager::PreloadToPool(FighterManager::kThirdLookFighter, count);
  if (RoomSettings().IsSpectator) return FighterManager::PreloadToPool(FighterManager::kFighterForSpectating, 1);
  FighterManager::PreloadToPool(FighterManager::LocalFighterOf(RoomSettings().GameMode), 1);
  FighterManager::PreloadToPool(FighterManager::kPlayerCalculator, 1);
}

IFirstLookBattlePlayer& BattleManager::GetFirstLookPlayer() {
  const std::string_view fighter = FighterManager::LocalFighterOf(RoomSettings().GameMode);
  const Ref<SceneObject> body = FighterManager::GetLocalPlayer(fighter, &GameRoot());
  return *body->GetComponent<IFirstLookBattlePlayer>();
}

ThirdLookBattlePlayer* BattleManager::GetThirdLookPlayer(ActorId actorID) {
  if (IsLocalPlayer(actorID)) {
    Log::Info("[BattleManager] actorID is LocalPlayer ID {0}", actorID);
    return nullptr;
  }
  const SceneObject* const body = FighterManager::GetRemotePlayer(LayersHelper::IGNORE_PHYSICS, nullptr);
  if (!body) return nullptr;
  auto* const player = body->GetComponent<ThirdLookBattlePlayer>();
  if (!player) {
    Log::Error("Player with ID<{0}> found but object<{1}> does not contain main player controller component", actorID,
               body->Name());
  }
  return player;
}

void BattleManager::InitPlayers(const GameStateRequestDataContract& state) {
  InitLocalPlayer(state);
  for (const auto& [actorID, data] : state.JoinRoomActors) {
    Log::Guard("BattleManager.InitEnemy", [&, actorID = actorID, &data = data] { InitEnemy(actorID, data); });
  }
}

void BattleManager::InitLocalPlayer(const GameStateRequestDataContract& state) {
  if (_localPlayer) return Log::Error("[BattleManager] Init Me Second Time!!!");
  if (!state.ActorData.ActorInfo) throw WireError("The game state has no ActorInfo of the local player");
  IFirstLookBattlePlayer& player = GetFirstLookPlayer();
  _localPlayer = &player;
  _players.insert(_players.begin(), &player);
  player.Init(state.ActorID, state.ActorData, state.ShotAssistConfig, *this);
  if (state.KillstreakScores && player.BattleKillstreakCtrl())
    player.BattleKillstreakCtrl()->SetKillstreakScores(*state.KillstreakScores);
  if (state.KillstreakCooldowns && player.BattleKillstreakCtrl())
    player.BattleKillstreakCtrl()->SetCooldowns(*state.KillstreakCooldowns);
  _grenadesUsedBefore = state.UsedGrenades.value_or(std::map<int, int>());
  _boostersUsedBefore = state.UsedBoosters.value_or(std::map<int, int>());
  // The first spawn uses the kit that the player chose in the menu.
  if (const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit())
    player.SelectedKitSlot = static_cast<uint8_t>(kit->Slot);

  const int league = state.ActorData.RewardLeague;
  const GameModeType mode = RoomSettings().GameMode;
  Log::Info("[BattleManager] switchLeague: {0} force from server for mode {1}", league, mode);
  if (!BattleServerConfigsController::RewardsConfig().SwitchLeague(mode, league)) {
    Log::Error("[BattleManager] Can't switch league for game mode '{0}', RewardLeague={1}", mode, league);
  }
  _gameMode->ProcessPlayerInitialization(player);
  OnPlayerInited(player);
}

ThirdLookBattlePlayer* BattleManager::InitEnemy(ActorId actorID, const PlayerDataDataContract& playerData) {
  if (playerData.BotActorID) actorID = *playerData.BotActorID;
  if (!playerData.ActorInfo) {
    Log::Error("[BattleManager] InitEnemy() ActorData doesn't contain Actor Info actorID: {0}", actorID);
    return nullptr;
  }
  if (FindThirdLookPlayer(actorID)) {
    Log::Error("[BattleManager] InitEnemy() Player with actorID: {0} already inited", actorID);
    return nullptr;
  }
  ThirdLookBattlePlayer* const player = GetThirdLookPlayer(actorID);
  if (!player) {
    Log::Warning("[BattleManager] InitEnemy() Player is null actorID: {0}", actorID);
    return nullptr;
  }
  player->Init(actorID, playerData, *this);
  _thirdLookPlayers.push_back(player);
  _players.push_back(player);
  _gameMode->ProcessPlayerInitialization(*player);
  const PlayerProfile& profile = player->Profile();
  FriendsTempDateManager::Instance().LastBattleFriendsManager.Add(profile.UserID, profile.Level, profile.UserName,
                                                                  profile.LogoId);
  OnPlayerInited(*player);
  return player;
}

void BattleManager::ChangePlayerTeam(ActorId actorID, BattleTeam newTeam) {
  _gameMode->ProcessPlayerTeamChanging(actorID, newTeam);
}

// --- Spawning

bool BattleManager::SendSpawnRequest(uint8_t kitSlot, std::optional<uint8_t> wpnSlotIndex) {
  if (!PreloadingControllersManager::Instance().LocalPlayerPreloadingCtrl.IsAllNecessaryItemsIsLoaded()) {
    Log::Error("Need resources is not ready yet, skip spawn");
    return false;
  }
  if (!_gameMode->CanSendSpawnRequest()) {
    Log::Error(
        "[BattleManager.SendSpawnRequest] Can't send spawn request, GameMode.CanSendSpawnRequest() returned false! "
        "GameMode={0}",
        _gameMode->Type());
    return false;
  }
  return _battleNetMngr->SendSpawnRequest(kitSlot, wpnSlotIndex);
}

void BattleManager::InitSpawnedPlayers(const ScoreDataDataContract& scores) {
  for (const auto& [actorID, score] : scores.PlayerScores) {
    if (!score.Spawn) continue;
    if (!FindThirdLookPlayer(actorID)) {
      Log::Error("[BattleManager] UpdateScore Player Not Found on Players ActorID:{0}", actorID);
      continue;
    }
    Log::Guard("BattleManager.SpawnPlayer",
               [&, actorID = actorID, &score = score] { SpawnPlayer(actorID, &*score.Spawn); });
  }
}

void BattleManager::SpawnPlayer(ActorId actorID, const SpawnDC* spawnData) {
  const bool isLocal = IsLocalPlayer(actorID);
  if (!spawnData) {
    Log::Error("[BattleManager.SpawnPlayer] spawnData is null! actorID={0}", actorID);
  } else if (spawnData->IsRefused()) {
    Log::Error("[BattleManager.SpawnPlayer] Spawn error! ErrorCode={0}, actorID={1}, spawnData={2}",
               *spawnData->ErrorCode, actorID, *spawnData);
  } else {
    isLocal ? SpawnLocalPlayer(*spawnData) : static_cast<void>(SpawnThirdLookPlayer(actorID, *spawnData));
    return UpdateTargets();
  }
  FailSpawn(isLocal ? _localPlayer.Get() : nullptr);
}

void BattleManager::SpawnLocalPlayer(const SpawnDC& spawnData) {
  IFirstLookBattlePlayer& player = *_localPlayer;
  player.Spawn(spawnData, spawnData.CurrentWeaponSlotIndex.value_or(0), _gameMode->InvulnerabilityDurMSec());
  // The body stays dead if the record has no valid spawn position.
  if (player.IsDead()) return FailSpawn(&player);
  _gameMode->ProcessPlayerSpawn(&player, &spawnData, true);
  OnSpawnPlayer(&player, true);
  _battleCameraController->Deactivate();
  player.PlayVoiceEvent(VoiceEventType::Revival);
}

ThirdLookBattlePlayer* BattleManager::SpawnThirdLookPlayer(ActorId actorID, const SpawnDC& spawnData) {
  ThirdLookBattlePlayer* const player = FindThirdLookPlayer(actorID);
  if (player) {
    player->Owner().SetActive(true);
    player->Spawn(spawnData, spawnData.CurrentWeaponSlotIndex.value_or(0), _gameMode->InvulnerabilityDurMSec());
  } else {
    Log::Error(
        "[BattleManager.SpawnThirdLookPlayer] Can't find player to spawn! actorID={0}, ErrorCode={1}, spawnData={2}",
        actorID, spawnData.ErrorCode.value_or(SpawnErrorCode::None), spawnData);
  }
  if (!player || player->IsDead()) {
    FailSpawn(nullptr);
    return nullptr;
  }
  _battleCameraController->UpdatePlayerCount();
  _gameMode->ProcessPlayerSpawn(player, &spawnData, true);
  OnSpawnPlayer(player, true);
  return player;
}

void BattleManager::FailSpawn(IBattlePlayer* player) {
  _gameMode->ProcessPlayerSpawn(player, nullptr, false);
  OnSpawnPlayer(player, false);
}

void BattleManager::FinishPlayerInvulnerability(ActorId actorID) {
  if (IBattlePlayer* const player = GetPlayer(actorID)) return player->FinishPlayerInvulnerability();
  Log::Error("[BattleManager.FinishPlayerInvulnerability] Can't find player with actor id '{0}'!", actorID);
}

// --- Moving

void BattleManager::MovePlayer(const MoveEvent& moveData) {
  ThirdLookBattlePlayer* const player = FindThirdLookPlayer(moveData.ActorNr);
  if (!player) return;
  const int sinceLast = player->Interpolator_OLD().PushMoveData(moveData);
  if (moveData.Ping) {
    _gameMode->GameScore().UpdatePlayerPing(player->UserID(), *moveData.Ping);
    player->Ping = *moveData.Ping;
  }
  Lagometer::Report(sinceLast, player->Ping);
}

void BattleManager::MovePlayerNew(ActorId actorID, const MoveData& moveData, int simTime, float posQuantReverseScale) {
  ThirdLookBattlePlayer* const player = FindThirdLookPlayer(actorID);
  if (!player) return;
  using namespace BitUtils;
  const Vec3 position{ShortPosToFloat(moveData.PosX, posQuantReverseScale),
                      ShortPosToFloat(moveData.PosY, posQuantReverseScale),
                      ShortPosToFloat(moveData.PosZ, posQuantReverseScale)};
  const Vec3 rotation{ByteAngleToFloat(moveData.RotX) / Configuration::ROT_X_QUANT_SCALE,
                      ByteAngleToFloat(moveData.RotY), 0};
  player->SnapshotsInterpolator().AddSnapshotDataToBuffer({position, rotation, moveData.AnimState, simTime});
}

void BattleManager::ProcessAnimationEvent(ActorId actorID, uint8_t animationState, int timeStamp) {
  if (auto* const player = FindThirdLookPlayer(actorID)) {
    player->Interpolator_OLD().ReceiveAnimationState(animationState, timeStamp);
  }
}

void BattleManager::UpdatePlayerSpeedMovementMultiplier(ActorId actorID, float totalSpeedMultiplier) {
  if (IsLocalPlayer(actorID)) return _localPlayer->SoldierController()->UpdateSpeedMultiplier(totalSpeedMultiplier);
  Log::Error(
      "[BattleManager.UpdatePlayerSpeedMovementMultiplier] Received message for third look. It is does not support! "
      "actorID={0}, totalSpeedMultiplier={1}",
      actorID, totalSpeedMultiplier);
}

void BattleManager::ProcessEnterBaseRequest(int cheatType) {
  if (_localPlayer && !_localPlayer->IsDead()) Requests().Send(ClientCheatRequest{static_cast<uint8_t>(cheatType)});
}

// --- Leaving

void BattleManager::LeaveEnemy(ActorId actorID) {
  const Ref<ThirdLookBattlePlayer> player = FindThirdLookPlayer(actorID);
  if (!player) return;
  const std::string who = Format("User={0}, UserID={1}, ActorID={2}", player->UserName(), player->UserID(), actorID);
  Log::Info("[BattleManager.LeaveEnemy] {0}", who);
  if (_worldState != WorldStateType::Finish) {
    GameScore& score = _gameMode->GameScore();
    score.GetPlayer(player->UserID())
        ? score.OnPlayerHasLeftTheBattle(player->UserID())
        : Log::Error("[BattleManager.LeaveEnemy] User has not found in GameScore! {0}", who);
  }
  OnPlayerRemoved(*player);
  std::erase(_thirdLookPlayers, player);
  std::erase(_players, Ref<IBattlePlayer>(player));
  player->AddToPool();
  // Update the camera and the targets now, because the pool may soon give the body to another player.
  _battleCameraController->UpdatePlayerCount();
  UpdateTargets();
}

void BattleManager::MoveAllPlayerObjectsToPool() {
  LogLifecycle("Move all players objects to pool");
  if (_localPlayer) _localPlayer->AddToPool();
  for (const Ref<ThirdLookBattlePlayer>& player : _thirdLookPlayers) {
    if (player) player->AddToPool();
  }
}
