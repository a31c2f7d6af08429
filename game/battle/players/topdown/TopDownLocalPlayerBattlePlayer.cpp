/*
 * Runs the local player with a full figure seen from outside. BaseLocalBattlePlayer keeps the
 * rules of the fight, and the overrides add what the figure shows through `_hands`, the animators
 * and FigureBody. The Create methods supply the controllers, and several of these share the one
 * FigureHands object, so Init must build it before it calls the base class. After that,
 * CustomUpdate drives the legs and the body's rotation each frame, and CustomLateUpdate moves the
 * origin of the shots.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerBattlePlayer.h"

#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/control/aim/ShotAssistSetting.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "game/battle/hands/carried/WeaponEffectController.h"
#include "game/battle/hands/figure/FigureHands.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/players/FighterManager.h"
#include "game/battle/players/figure/FigureBody.h"
#include "game/battle/players/topdown/TopDownLocalPlayerAnimatorHelper.h"
#include "game/battle/players/topdown/TopDownLocalPlayerBombProcessors.h"
#include "game/battle/players/topdown/TopDownLocalPlayerBoosterController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerColdWeaponController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerHandsContainer.h"
#include "game/battle/players/topdown/TopDownLocalPlayerImpactController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerLookController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerPlayerAnimator.h"
#include "game/battle/players/topdown/TopDownLocalPlayerShotController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerSoldierController.h"
#include "game/battle/players/topdown/TopDownLocalPlayerWeaponController.h"
#include "game/battle/units/killstreaks/KillstreakKits.h"
#include "game/battle/views/body/ThirdLookWeaponAnimatorV2.h"
#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/wear/PlayerAppearance.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/weapons/PlayerBodyPart.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/LayersHelper.h"
#include "game/core/utils/Utils.h"

using namespace engine;
using Self = TopDownLocalPlayerBattlePlayer;

// The animators, the hands container and the shot origin must be set before Init runs, because
// Init and the Create methods dereference them.
ENGINE_DESCRIBE(TopDownLocalPlayerBattlePlayer) {
  is.Base<BaseLocalBattlePlayer>();
  is.Fields<&Self::_trajectoryRenderersCtrl, &Self::_customShotRaycastOriginBone, &Self::_customShotOriginTr,
            &Self::_weaponAnimator, &Self::_playerAnimator, &Self::_handsContainer>();
}

// Defined here, where the types behind the unique pointers are complete, as their deletion
// requires.
Self::TopDownLocalPlayerBattlePlayer() = default;
Self::~TopDownLocalPlayerBattlePlayer() = default;

// --- Creating the controllers

void Self::Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData,
                const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) {
  Utils::SetLayerRecursively(Owner(), LayersHelper::IGNORE_PHYSICS);
  _weaponAnimator->InitDefaultRecoilData(WeaponsConfig::Instance().GetThirdLookDefaultRecoilData());
  _playerAnimator->Init(nullptr);
  // Each of the next objects needs the one before: the helper wraps the animator, the hands use
  // the helper, and the deploy processor uses the hands.
  _animatorHelper = std::make_unique<TopDownLocalPlayerAnimatorHelper>(*_weaponAnimator);
  _hands = std::make_unique<FigureHands>(*this, *_animatorHelper);
  _deployProcessor = std::make_unique<TopDownLocalPlayerDeployProcessor>(*_hands);
  // The booster controller already exists at this point. The cast is unchecked, so Boosters() has
  // to return the top-down type.
  static_cast<TopDownLocalPlayerBoosterController&>(Boosters()).SetFigure(*_hands);
  // Must come after the hands are built, since the Create methods dereference them, and before the
  // lines below, which need the `_soldier` set by CreateSoldierController.
  BaseLocalBattlePlayer::Init(actorNr, playerData, sadc, battle);

  _speedFilter.emplace(_soldier->Settings());
  OnWeaponReloadingDataProcessedEvent.Add(this, &Self::ShowReloading);
  OnWeaponReloadingInterruptedEvent.Add(this, [this](BattleWeapon&) { _weaponAnimator->InterruptReloading(); });
  // Resumes the reload animation when the weapon returns to the hands. A full reload that ends at
  // 10000 and is resumed at 9200 plays for 0.8 s. Once the finish time has passed, nothing is
  // played.
  OnReturnWeapon.Add(this, [this] {
    BattleWeapon* const weapon = CurrentWeapon();
    const bool isLoading = weapon && weapon->IsReloading();
    if (isLoading && weapon->TimeWhenReloadingWillBeFinished() > BattleTimeMSec()) ShowReloading(*weapon);
  });
  _soldier->OnZoomOverlay.Add(this, &Self::OnZoomOverlay);
  // The body stays hidden until RefreshView lets it rise.
  FigureBody::Vanish(Owner());
}

std::unique_ptr<IShotController> Self::CreateShotController(IBattle& battle) {
  return std::make_unique<TopDownLocalPlayerShotController>(battle, *this, *_hands);
}

std::unique_ptr<IWeaponController> Self::CreateWeaponController(IBattle&) {
  // Dereferences ShotController(), so the shot controller has to be created first.
  return std::make_unique<TopDownLocalPlayerWeaponController>(
      *_handsContainer, *ShotController(), *GetComponent<WeaponEffectController>(), *_customShotOriginTr, *_hands);
}

std::unique_ptr<BattleKillstreaksController> Self::CreateKillstreaksController(IBattle& battle) {
  return std::make_unique<TopDownLocalPlayerBattleKillstreaksController>(
      *this, battle, _handsContainer->RightHandContainer(), _handsContainer->LeftHandContainer());
}

std::unique_ptr<ISoldierController> Self::CreateSoldierController(const battle::MotorSettingDataContract& msdc,
                                                                  const battle::ShotAssistConfigDataContract& sadc,
                                                                  IBattle& battle) {
  auto soldier = std::make_unique<TopDownLocalPlayerSoldierController>(*this, SoldierControlSettings(msdc),
                                                                       ShotAssistSetting::FromDataContract(sadc),
                                                                       battle, FighterManager::TakePlayerCalculator());
  // A second, non-owning pointer to the concrete type. The caller owns the controller, so
  // `_soldier` is valid only as long as the caller keeps it.
  _soldier = soldier.get();
  return soldier;
}

std::unique_ptr<FirstLookGrenadesBattleUnitController> Self::CreateGrenadesController(IBattle& battle) {
  return std::make_unique<TopDownLocalPlayerGrenadesBattleUnitController>(battle, *this, _trajectoryRenderersCtrl.Get(),
                                                                          *_handsContainer, *_hands);
}

std::unique_ptr<FirstLookColdWeaponController> Self::CreateColdWeaponController(IBattle& battle) {
  return std::make_unique<TopDownLocalPlayerColdWeaponController>(*this, *_weaponAnimator, *_animatorHelper,
                                                                  battle.Requests());
}

std::unique_ptr<BaseImpactController> Self::CreateImpactController() {
  return std::make_unique<TopDownLocalPlayerImpactController>(*this,
                                                              Configuration::IMPACT_UPDATE_INTERVAL_THIRD_LOOK_SEC);
}

// Ignores its argument: the same processor serves both cases.
IControllerProcessor& Self::BombProcessor(bool) {
  return *_deployProcessor;
}

// Shots start from the origin kept by the look controller, not from a point of this class.
const SceneObject& Self::ShotOrigin() const {
  return GetComponent<TopDownLocalPlayerLookController>()->shootingOrigin();
}

// --- The visible body

void Self::InitPlayerAppearance(const battle::KitDC& kit) {
  // A kit without wears leaves the appearance as it is.
  if (kit.Wears) GetComponent<PlayerAppearance>()->Init(*kit.Wears);
}

std::string Self::RefreshView() {
  const std::string skin = FigureBody::Rise(Owner(), Team(), false, MotionState());
  _hands->Spawn();
  return skin;
}

// Moves the hit colliders of the body to another layer. Kill and ShowSpawn call it as a pair, so a
// new life gets back the layer that the death took away.
void Self::ChangePlayerCollidersLayer(bool killed) const {
  const int layer = killed ? LayersHelper::IGNORE_MY_PHYSICS : LayersHelper::FOR_LOCAL_BOTS_HIT_COLLIDER;
  for (auto* const part : Owner().GetComponentsInChildren<TopDownPlayerBodyPart>(true)) part->Owner().SetLayer(layer);
}

// Hides the figure and its weapon while a scope's overlay fills the screen.
void Self::OnZoomOverlay(const ZoomOverlay& overlay) {
  // `_scopedWeapon` also serves as the flag that the figure is hidden. An event that repeats the
  // present state is ignored, so the weapon is hidden and restored once per zoom.
  if (overlay.isSniperZoom == (_scopedWeapon != nullptr)) return;
  PlayerAppearance& appearance = *GetComponent<PlayerAppearance>();
  if (overlay.isSniperZoom) {
    appearance.Hide();
    // The view is remembered because the current weapon may be another one when the overlay
    // closes, and the hidden view is the one to restore.
    _scopedWeapon = CurrentWeapon()->WeaponView();
    _scopedWeapon->SetVisualState(false);
  } else {
    // Setting the team again brings back the appearance that Hide removed.
    appearance.SetTeam(Team());
    // Empties the member in the same step, so the next overlay starts from a clear state.
    const Ref<BaseWeaponViewController> weapon = std::exchange(_scopedWeapon, {});
    // After a death, the model of a weapon that was picked up is already in its pool, and must stay hidden there.
    if (!IsDead()) weapon->SetVisualState(true);
  }
}

void Self::ShowSpawn() {
  ChangePlayerCollidersLayer(false);
}

void Self::ShowDeath() {
  // Empties the hands before the weapon views are hidden.
  _hands->EmptyHands();
  _hands->HideWeaponViews();
}

void Self::HideBody() {
  FigureBody::Vanish(Owner());
}

void Self::Kill(bool endGame, const Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) {
  // Must be read before the base class handles the death. A second kill of a dead player then
  // doesn't start the fall again.
  const bool wasStanding = !IsDead();
  BaseLocalBattlePlayer::Kill(endGame, shotImpulse, hz, kt);
  ChangePlayerCollidersLayer(true);
  if (wasStanding) FigureBody::Fall(Owner(), shotImpulse, hz);
}

// Lets this body fall immediately. The kill cam follows it, so no other body is needed.
void Self::KillSpawnDummyNextFrame(bool endGame, const Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) {
  Kill(endGame, shotImpulse, hz, kt);
}

void Self::InstantKill(battle::KillerType kt) {
  BaseLocalBattlePlayer::InstantKill(kt);
  // Here the body disappears at once and no fall is played.
  FigureBody::Vanish(Owner());
}

void Self::ShowMotion(MotionStateType state, bool) {
  FigureBody::ShowMotion(Owner(), MotionState(), state);
}

bool Self::IsSentAtOnce(MotionStateType state) const {
  // Aiming is added to the states that the base class already sends at once.
  return state == MotionStateType::AIM || BaseLocalBattlePlayer::IsSentAtOnce(state);
}

void Self::CustomUpdate() {
  // Nothing can be updated before Init has created the soldier controller.
  if (!_soldier) return;
  _animatorHelper->CustomUpdate();
  BaseLocalBattlePlayer::CustomUpdate();
  // The animator helper and the base class are updated even after death, but legs and rotation
  // follow the controls only while the player lives.
  if (IsDead()) return;
  // The filter has to run before UpdateLegs, which reads the movement vector it produces for this
  // frame.
  _speedFilter->Update(_soldier->moveVector(), _soldier->normalizedSpeed());
  _playerAnimator->UpdateLegs(_speedFilter->targetMoveVectorThresholded());
  _weaponAnimator->SetPlayerRotation(_soldier->Orientation().x, 1);
}

// Moves the origin of the shots to the position of `_customShotRaycastOriginBone`. During a burst, only its height
// changes.
void Self::CustomLateUpdate() {
  if (IsDead()) return;
  const Vec3 bone = _customShotRaycastOriginBone->Position(), began = _customShotOriginTr->Position();
  // If the origin is at (1, 1.5, 3) and the bone moves to (1.2, 1.6, 3.1) while shooting, the
  // origin becomes (1, 1.6, 3). Otherwise it takes the whole position of the bone.
  _customShotOriginTr->SetPosition(MotionState().Shooting ? Vec3{began.x, bone.y, began.z} : bone);
}

// --- Hands

bool Self::ShowWeapon(Callback<BattleWeapon&> onDoneHandler) {
  // The figure takes the weapon when the base class reports it as shown. The handler follows
  // directly after this call and isn't tied to the end of the figure's animation.
  return BaseLocalBattlePlayer::ShowWeapon({LifeSubscriptions(), [this, onDoneHandler](BattleWeapon& weapon) {
                                              _hands->TakeWeapon();
                                              onDoneHandler(weapon);
                                            }});
}

bool Self::HideWeapon(Callback<BattleWeapon&> onDoneHandler) {
  // Passes on the weapon that is current when the hands are done, so there must still be one at
  // that time.
  const Callback<> onAway{LifeSubscriptions(), [this, onDoneHandler] { onDoneHandler(*CurrentWeapon()); }};
  return BaseLocalBattlePlayer::HideWeapon({LifeSubscriptions(), [this, onAway](BattleWeapon&) {
                                              // If the hands don't start putting the weapon away,
                                              // `onAway` is called directly. Otherwise the
                                              // caller's handler would never run.
                                              if (!_hands->PutWeaponAway(onAway)) onAway();
                                            }});
}

void Self::ShowCurrentWeaponAfterTemporaryHiding() {
  // Ends the action that the hands are busy with before the base class brings the weapon back.
  _hands->CancelAction();
  BaseLocalBattlePlayer::ShowCurrentWeaponAfterTemporaryHiding();
}

// Plays the reload until the time at which the server fills the magazine. Working the bolt comes after that.
void Self::ShowReloading(BattleWeapon& weapon) {
  // A reload of a weapon that isn't in hand shows nothing. If that weapon is current again when
  // OnReturnWeapon fires, the handler from Init plays what remains.
  if (&weapon != CurrentWeapon()) return;
  if (weapon.ReloadingType == BaseWeapon::ReloadingTypes::Partial) {
    // The ammo counts are passed on as they are. Nothing is added or removed here.
    return _weaponAnimator->PlayPartialReload(weapon.ReloadDurMSec, weapon.LoadedAmmo, weapon.MaxLoadedAmmo,
                                              weapon.AmmoReserve);
  }
  // Uses the remaining time, not the full duration, so a late start still ends on time: with a
  // finish at 12500 and a present time of 11000, the animation lasts 1.5 s.
  const int left = weapon.TimeWhenReloadingWillBeFinished() - BattleTimeMSec();
  _weaponAnimator->Reload(static_cast<float>(left) * 0.001f);
}

// Runs in steps, each started by the callback of the one before: the base class hides the weapon,
// the hands use the device, the weapon is shown again, and then the caller's handler is called.
void Self::ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType ksType,
                                               Callback<> onDoneHandler) {
  const Callback<> onUsed{LifeSubscriptions(), [this, onDoneHandler] {
                            // The base versions of ShowWeapon and HideWeapon are called on
                            // purpose. The overrides above would also make the hands take the
                            // weapon or put it away, while UseDevice is what moves them here.
                            BaseLocalBattlePlayer::ShowWeapon({});
                            onDoneHandler();
                          }};
  // The device is captured as a Ref and not as the raw pointer, because the callback may run later
  // than this call.
  BaseLocalBattlePlayer::HideWeapon({LifeSubscriptions(), [=, this, device = Ref(device)](BattleWeapon&) {
                                       _hands->UseDevice(device.Get(), ksType, onUsed);
                                     }});
}

// --- The bomb

void Self::PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) {
  _hands->CarryBomb(&bomb);
}

void Self::DropBomb() {
  // Null tells the hands that they carry no bomb any more.
  _hands->CarryBomb(nullptr);
}

void Self::FinishPlant() {
  // The bomb is taken out of the hands before the base class completes the planting.
  DropBomb();
  BaseLocalBattlePlayer::FinishPlant();
}
