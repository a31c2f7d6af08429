#include "game/battle/players/local/FirstLookBattlePlayer.h"

#include "engine/base/Log.h"
#include "game/battle/control/SoldierController.h"
#include "game/battle/control/aim/ShotAssistSetting.h"
#include "game/battle/hands/bomb/FirstLookBombController.h"
#include "game/battle/hands/carried/FirstLookWeaponController.h"
#include "game/battle/hands/grenades/FirstLookHands.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/knife/FirstLookColdWeaponController.h"
#include "game/battle/hands/shot/ShotController.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/impacts/FirstlLookImpactController.h"
#include "game/battle/players/local/FirstLookFighterAIColliders.h"
#include "game/battle/units/killstreaks/KillstreakKits.h"
#include "game/battle/units/objects/BombInBombGameMode.h"
#include "game/battle/views/wear/FirstLookPlayerAppearance.h"
#include "game/core/config/Configuration.h"

using namespace engine;

ENGINE_DESCRIBE(FirstLookBattlePlayer) {
  is.Base<BaseLocalBattlePlayer>();
  using P = FirstLookBattlePlayer;
  is.Fields<&P::_handsContainer, &P::_grenadesHands, &P::_trajectoryRenderersCtrl, &P::_appearance, &P::_bombCtrl,
            &P::_aiColliders>();
}

void FirstLookBattlePlayer::Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData,
                                 const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) {
  BaseLocalBattlePlayer::Init(actorNr, playerData, sadc, battle);
  _deathDummy.Init(actorNr, playerData, battle);
  _aiColliders->Disable();
}

const SceneObject& FirstLookBattlePlayer::ShotOrigin() const {
  return *SoldierController()->ShootingOrigin();
}

std::unique_ptr<IShotController> FirstLookBattlePlayer::CreateShotController(IBattle& battle) {
  return std::make_unique<::ShotController>(battle, *this);
}

std::unique_ptr<IWeaponController> FirstLookBattlePlayer::CreateWeaponController(IBattle&) {
  return std::make_unique<FirstLookWeaponController>(*_handsContainer, *ShotController());
}

std::unique_ptr<BattleKillstreaksController> FirstLookBattlePlayer::CreateKillstreaksController(IBattle& battle) {
  return std::make_unique<FirstLookBattleKillstreaksController>(*this, battle, _handsContainer.Get());
}

std::unique_ptr<ISoldierController> FirstLookBattlePlayer::CreateSoldierController(
    const battle::MotorSettingDataContract& msdc, const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) {
  return std::make_unique<::SoldierController>(*this, SoldierControlSettings(msdc),
                                               ShotAssistSetting::FromDataContract(sadc), battle,
                                               FighterManager::TakePlayerCalculator());
}

std::unique_ptr<FirstLookGrenadesBattleUnitController> FirstLookBattlePlayer::CreateGrenadesController(
    IBattle& battle) {
  return std::make_unique<FirstLookGrenadesBattleUnitController>(battle, *this, _trajectoryRenderersCtrl.Get(),
                                                                 *_grenadesHands);
}

std::unique_ptr<FirstLookColdWeaponController> FirstLookBattlePlayer::CreateColdWeaponController(IBattle& battle) {
  return std::make_unique<FirstLookColdWeaponController>(*this, battle.Requests());
}

std::unique_ptr<BaseImpactController> FirstLookBattlePlayer::CreateImpactController() {
  return std::make_unique<FirstlLookImpactController>(*this, Configuration::IMPACT_UPDATE_INTERVAL_FIRST_LOOK_SEC);
}

void FirstLookBattlePlayer::InitPlayerAppearance(const battle::KitDC& kit) {
  _deathDummy.Dress(kit);
  _appearance->Init(kit.Wears ? &*kit.Wears : nullptr,
                    {dynamic_cast<IFirstLookSkinManager*>(WeaponController()), GrenadesCtrl(),
                     dynamic_cast<IFirstLookSkinManager*>(BattleKillstreakCtrl())});
}

std::string FirstLookBattlePlayer::RefreshView() {
  _appearance->RefreshView(Team());
  return _appearance->currentSkinInfo.SkinSystemName;
}

void FirstLookBattlePlayer::RefreshViewManagers() {
  _appearance->RefreshViewManagers(true);
}

// --- The visible body

void FirstLookBattlePlayer::ShowSpawn() {
  _deathDummy.Hide();
  _deathDummy.LoadOutfit(Team());
  _aiColliders->Stand();
  _aiColliders->Enable();
}

void FirstLookBattlePlayer::ShowDeath() {
  _bombCtrl->Abort();
  _aiColliders->Disable();
}

void FirstLookBattlePlayer::ShowMotion(MotionStateType state, bool value) {
  if (state == MotionStateType::CROUCH) value ? _aiColliders->Crouch() : _aiColliders->Stand();
}

void FirstLookBattlePlayer::Kill(bool endGame, const Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) {
  BaseLocalBattlePlayer::Kill(endGame, shotImpulse, hz, kt);
  if (!endGame) _deathDummy.Fall(*this, false, shotImpulse, hz, kt);
}

void FirstLookBattlePlayer::KillSpawnDummyNextFrame(bool endGame, const Vec3& shotImpulse, PlayerHitZone hz,
                                                    battle::KillerType kt) {
  BaseLocalBattlePlayer::Kill(endGame, shotImpulse, hz, kt);
  SceneObject* const corpse = _deathDummy.Object();
  if (!corpse) {
    return Log::Error(
        "[FirstLookBattlePlayer.KillSpawnDummyNextFrame] Death Dummy not inited. Not able to display death animation!");
  }
  // The body only falls in the next frame, but the kill cam already follows it.
  corpse->SetPositionAndRotation(Owner().Position(), Owner().Rotation());
  StartRoutine([=, this]() -> Routine {
    co_await NextFrame();
    if (_isDead && MotionState().Dead) _deathDummy.Fall(*this, endGame, shotImpulse, hz, kt);
  });
}

void FirstLookBattlePlayer::AddToPool() {
  BaseLocalBattlePlayer::AddToPool();
  _deathDummy.AddToPool();
}

// --- The bomb

void FirstLookBattlePlayer::PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) {
  if (bomb.View()) bomb.View()->AttachBombToFirstLookPlayer(Owner());
  LoadBombHands(true);
}

void FirstLookBattlePlayer::LoadBombHands(bool isPlanting) {
  _bombCtrl->isPlanting = isPlanting;
  _bombCtrl->LoadView();
  if (!_isDead) RefreshViewManagers();  // if the player is dead, the next spawn does this
}

IControllerProcessor& FirstLookBattlePlayer::BombProcessor(bool isPlanting) {
  LoadBombHands(isPlanting);
  return *_bombCtrl;
}
