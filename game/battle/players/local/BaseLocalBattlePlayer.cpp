#include "game/battle/players/local/BaseLocalBattlePlayer.h"

#include "engine/render/Camera.h"
#include "game/assets/audio/AudioPlayers.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/ISoldierController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/boosters/FirstLookBoosterController.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/knife/FirstLookColdWeaponController.h"
#include "game/battle/players/impacts/BaseImpactController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/wear/RespawnShaderAnimator.h"
#include "game/core/config/Configuration.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/state/PlayerRecords.h"

using namespace engine;

ENGINE_DESCRIBE(BaseLocalBattlePlayer) {
  using P = BaseLocalBattlePlayer;
  is.Base<BaseCombatUnit>();
  is.Fields<&P::_speakerAudioSource, &P::_boosterCtrl, &P::_voiceAudioPlayer, &P::_respawnShaderAnimator>();
}

BaseLocalBattlePlayer::BaseLocalBattlePlayer() = default;
BaseLocalBattlePlayer::~BaseLocalBattlePlayer() = default;

// --- Init

void BaseLocalBattlePlayer::Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData,
                                 const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) {
  const battle::PlayerInfoDataContract& info = playerData.ActorInfo.value();
  _battle = &battle;
  _profile = PlayerProfile::Of(actorNr, playerData);
  ChangeHealth(static_cast<float>(info.Health), true, false);
  ChangeEnergy(static_cast<float>(info.Energy), true, false);
  SetTeam(info.Team);

  _coldWeaponController = CreateColdWeaponController(battle);
  _shotController = CreateShotController(battle);
  _weaponController = CreateWeaponController(battle);
  _firstLookWpnCtrl = dynamic_cast<IFirstLookWeaponController*>(_weaponController.get());
  _weaponsProcessor = dynamic_cast<IControllerProcessor*>(_weaponController.get());
  _killstreaks = CreateKillstreaksController(battle);
  _grenadesCtrl = CreateGrenadesController(battle);
  InitEquipment(info.CurrentKit);
  _impactController = CreateImpactController();

  _soldierController = CreateSoldierController(info.MotorSettingDC, sadc, battle);
  _soldierController->OnZoomIn.Add(this, [this] { SetWeaponZoomState(ZoomState::ZoomIn); });
  _soldierController->OnZoomOut.Add(this, [this] { SetWeaponZoomState(ZoomState::ZoomOut); });
  _soldierController->OnZoomingIn.Add(this, [this] { SetWeaponZoomState(ZoomState::ZoomedIn); });
  _soldierController->OnZoomingOut.Add(this, [this] { SetWeaponZoomState(ZoomState::ZoomedOut); });
  CollectAssistTargets();
}

void BaseLocalBattlePlayer::InitEquipment(const battle::KitDC& kit) {
  _weaponController->InitWeaponInstances(*this, kit.Weapons ? &*kit.Weapons : nullptr, *_battle);
  _boosterCtrl->Init(*this, kit.Boosters ? &*kit.Boosters : nullptr);
  _grenadesCtrl->InitGrenadesData(kit.Grenades ? &*kit.Grenades : nullptr);
  _killstreaks->InitUserKillstreaksData(kit.Killstreaks ? &*kit.Killstreaks : nullptr);
  InitPlayerAppearance(kit);
}

void BaseLocalBattlePlayer::InitUserKit(const battle::KitDC& kit) {
  InitEquipment(kit);
  _soldierController->UpdateSpeed(kit.Speed, kit.CrouchSpeed, kit.RunSpeed, kit.SprintSpeed);
  if (kit.TotalSpeedMultiplier) _soldierController->UpdateSpeedMultiplier(*kit.TotalSpeedMultiplier);
}

// --- Life cycle

void BaseLocalBattlePlayer::Spawn(const battle::SpawnDC& spawnData, uint8_t curWpnSlotIndex,
                                  int invulnerabilityDurMSec) {
  if (!spawnData.Team || !spawnData.Transform || !spawnData.Health || !spawnData.Energy) {
    return Log::Error("[FirstLookBattlePlayer.Spawn] The spawn of {0} lacks team, place, health or armour!",
                      ToIDsAndNameString());
  }
  if (!_isDead) InstantKill(battle::KillerType::GameMode);  // a new round also respawns living players
  SetTeam(*spawnData.Team);
  if (spawnData.UserKits) InitUserKit(*spawnData.UserKits);
  _weaponController->Spawn(Audio());
  if (!_weaponController->IsValid() || !_weaponController->HasWeapon()) {
    throw std::runtime_error(Format("invalid weapon restoration AuthID: {0}", UserID()));
  }
  _boosterCtrl->Spawn();
  _boosterCtrl->SetAudioSource(Audio());
  _boosterCtrl->RestartBoosters();
  _grenadesCtrl->InitGrenadesViews(Audio());
  _killstreaks->InitKillstreakViews();

  LastSpawnPosition = spawnData.Transform->Position();
  Owner().SetPosition(LastSpawnPosition);
  _isDead = false;
  _motionState.ResetState();
  BlockCharacterControlSystem(false);
  ImpactEffectModification.reset();
  StartInvulnerability(spawnData, invulnerabilityDurMSec);
  ChangeHealth(*spawnData.Health, true, false);
  ChangeEnergy(*spawnData.Energy, true, false);
  const std::string skin = RefreshView();
  if (_voiceAudioPlayer) _voiceAudioPlayer->Init(skin);

  if (_controllerProcessor && _controllerProcessor != _weaponsProcessor) _controllerProcessor->Abort();
  _controllerProcessor = _weaponsProcessor;
  OnChangeProcessor();
  _shotController->Spawn();
  SwitchWeaponTo(ChooseSpawnSlot(curWpnSlotIndex), 0);
  _soldierController->Spawn(LastSpawnPosition, spawnData.Transform->Rotation());
  // Tell the weapon the current zoom state, because the zoom of the previous life ended without an event.
  SetWeaponZoomState(_soldierController->zoomState());
  ShowSpawn();
}

uint8_t BaseLocalBattlePlayer::ChooseSpawnSlot(uint8_t wanted) const {
  std::string allSlots;
  for (const auto& [slot, weapon] : _weaponController->Slots())
    allSlots += Format("{0}{1}", allSlots.empty() ? "" : ",", slot);
  if (_weaponController->HasSlot(wanted)) {
    Log::Info("[FirstLookBattlePlayer.Spawn] curWpnSlotIndex={0}, allSlots={1}", wanted, allSlots);
    return wanted;
  }
  const uint8_t first = _weaponController->GetFirstWeaponSlot();
  Log::Error(
      "[FirstLookBattlePlayer.Spawn] Has no curWpnSlotIndex={0}, so first wpn slot index will be selected! "
      "firstWpnSlotIndex={1}, allSlots={2}",
      wanted, first, allSlots);
  return first;
}

void BaseLocalBattlePlayer::CustomUpdate() {
  if (!_soldierController) return;
  _impactController->CustomUpdate();
  _boosterCtrl->CustomUpdate();
  if (_isDead) return;
  _firstLookWpnCtrl->UpdateHands();
  _grenadesCtrl->CustomUpdate();
  _soldierController->CustomUpdate();
  UpdateWeaponViewSpeed();
  _shotController->CustomUpdate();
}

void BaseLocalBattlePlayer::BlockCharacterControlSystem(bool block) {
  if (_isDead) return;
  _isCharacterControlSystemBlocked = block;
  _soldierController->BlockMoveController(MoveBlocker::SteeredUnit, block);
  _soldierController->BlockLookController(block);
  _soldierController->SetSoldierCamerasEnabled(!block, !block);
  _shotController->Block(block);
}

void BaseLocalBattlePlayer::EnableCustomControlSystemForBattleUnit(IBattleUnitWithCustomControl& bu) {
  if (_isDead || _controlled.IsSteeringUnit()) {
    return Log::Error(
        "[FirstLookBattlePlayer.EnableCustomControlSystemForBattleUnit] Can't control a unit, because {0}!",
        _isDead ? "local player is dead" : "another unit is controlled now");
  }
  _controlled.SetSteeredUnit(&bu);
  BlockCharacterControlSystem(true);
}

void BaseLocalBattlePlayer::DisableCustomControlSystemForBattleUnit() {
  if (!_controlled.IsSteeringUnit()) return;
  _controlled.SetSteeredUnit(nullptr);
  BlockCharacterControlSystem(false);
}

// --- Death

void BaseLocalBattlePlayer::Die(void (IWeaponController::*dropWeapons)(), battle::KillerType kt) {
  _isDead = true;
  _grenadesCtrl->OnPlayerHasBeenKilled(kt == battle::KillerType::GameMode);
  LastDeathPosition = Owner().Position();
  _isInProcessorChanging = _isBombActionRequested = _isBombActionAllowed = false;
  _controlled.SetSteeredUnit(nullptr);
  _lifeSubscriptions.End();
  SetPlayerMotionState(MotionStateType::DEAD, true);
  _killstreaks->ProcessOwnerDeath();
  (*_weaponController.*dropWeapons)();
  _boosterCtrl->Kill();
  _impactController->DisableController();
  _shotController->Kill();
  _soldierController->Kill();
  _coldWeaponController->OnFirstLookPlayerDeath();
  ShowDeath();
}

void BaseLocalBattlePlayer::Kill(bool, const Vec3&, PlayerHitZone, battle::KillerType kt) {
  Die(&IWeaponController::Kill, kt);
}

void BaseLocalBattlePlayer::InstantKill(battle::KillerType kt) {
  if (!_soldierController) return;
  Audio()->Stop();
  Die(&IWeaponController::InstantKill, kt);
}

void BaseLocalBattlePlayer::Hide() {
  if (!_soldierController) return;
  if (!_isDead) Die(&IWeaponController::InstantKill, battle::KillerType::GameMode);
  StopAllRoutines();
  _weaponController->Hide();
  _boosterCtrl->Hide();
  HideBody();
}

void BaseLocalBattlePlayer::AddToPool() {
  if (!_soldierController) return;
  Hide();
  _boosterCtrl->Clean();
  _grenadesCtrl->CleanGrenades();
  _killstreaks->Clean();
  _shotController->Clean();
  _soldierController.reset();
}

// --- Health, armour and protection

void BaseLocalBattlePlayer::Hit(const battle::ShotTarget& shotTarget) {
  TakeDamage(shotTarget.HealthDamage, shotTarget.EnergyDamage);
}

void BaseLocalBattlePlayer::ImpactUpdate(ImpactType type, int16_t hpDmg, int16_t apDmg, uint8_t value) {
  _impactController->UpdateEffect(type, value);
  TakeDamage(hpDmg, apDmg);
}

void BaseLocalBattlePlayer::StartInvulnerability(const battle::SpawnDC& spawnData, int durationMSec) {
  if (!spawnData.IsInvulnerable) return FinishPlayerInvulnerability();
  _timeUntilRespawnShieldWillBeActive = spawnData.SpawnTime + durationMSec;
  _respawnShaderAnimator->Init(static_cast<float>(*_timeUntilRespawnShieldWillBeActive - BattleTimeMSec()) * 0.001f);
}

bool BaseLocalBattlePlayer::IsInvulnerable() const {
  return _timeUntilRespawnShieldWillBeActive && BattleTimeMSec() < *_timeUntilRespawnShieldWillBeActive;
}

void BaseLocalBattlePlayer::FinishPlayerInvulnerability() {
  _timeUntilRespawnShieldWillBeActive.reset();
  _respawnShaderAnimator->Stop();
}

// --- Motion state

bool BaseLocalBattlePlayer::SetPlayerMotionState(MotionStateType state, bool value) {
  const bool hasChanged = _motionState.SetState(state, value);
  if (hasChanged) ShowMotion(state, value);
  // With ENABLE_SIM_TICK, every move contains the motion state.
  if (hasChanged && !Configuration::ENABLE_SIM_TICK && IsSentAtOnce(state)) {
    _battle->Requests().Send(battle::AnimateStateRequest{.State = _motionState.ToByte(), .Time = BattleTimeMSec()});
  }
  return hasChanged;
}

bool BaseLocalBattlePlayer::IsSentAtOnce(MotionStateType state) const {
  return state == MotionStateType::AIR || state == MotionStateType::CROUCH;
}

bool BaseLocalBattlePlayer::SetInAirLocal(bool inAirLocal) {
  return std::exchange(_motionState.InAirLocal, inAirLocal) != inAirLocal;
}

void BaseLocalBattlePlayer::UpdateWeaponViewSpeed() {
  BaseWeaponViewController* const view = CurrentView();
  if (!view || !view->Owner().IsActive()) return;
  const ISoldierController& soldier = *_soldierController;
  view->SetSpeed(soldier.zoomState() != ZoomState::ZoomedOut ? 0
                 : soldier.IsSprinting()                     ? 1.2f
                 : soldier.IsRunning()                       ? 1
                                                             : 0);
}

// --- Controllers

bool BaseLocalBattlePlayer::MustTakePartInAutoAiming() const {
  return !IsInvulnerable() && !(_killstreaks && _killstreaks->IsSpyKillstreakActive());
}

IColdWeaponController* BaseLocalBattlePlayer::ColdWeaponController() const {
  return _coldWeaponController.get();
}

BoosterController* BaseLocalBattlePlayer::BoosterController() const {
  return _boosterCtrl.Get();
}

BattleKillstreaksController* BaseLocalBattlePlayer::BattleKillstreakCtrl() const {
  return _killstreaks.get();
}

Camera* BaseLocalBattlePlayer::Camera() const {
  return _soldierController ? _soldierController->MainCamera() : nullptr;
}

AudioSource* BaseLocalBattlePlayer::Audio() const {
  return _soldierController ? _soldierController->AudioSource() : nullptr;
}

Vec3 BaseLocalBattlePlayer::ViewDirection() const {
  return Camera() ? Camera()->Owner().Forward() : Owner().Forward();
}

void BaseLocalBattlePlayer::PlayVoiceEvent(VoiceEventType eventType) {
  if (_voiceAudioPlayer) _voiceAudioPlayer->PlayClip(eventType);
}
