/*
 * Declares the battle player that joins the parts of the over-the-shoulder fighter. Its
 * controllers come from private overrides of factory methods, so callers reach them only through
 * the base class, and each factory hands over ownership with a unique_ptr. The objects created by
 * Init build on the references set by the template, so they are empty before Init has run.
 */
#pragma once

#include <optional>

#include "game/battle/control/motor/LocalSpeedFilterSmooth.h"
#include "game/battle/players/local/BaseLocalBattlePlayer.h"

// This folder has the local player seen over the shoulder.

struct ZoomOverlay;
class FigureHands;
class PlayerTrajectoryRenderersCtrl;
class ThirdLookWeaponAnimatorV2;
class TopDownLocalPlayerAnimatorHelper;
class TopDownLocalPlayerDeployProcessor;
class TopDownLocalPlayerHandsContainer;
class TopDownLocalPlayerPlayerAnimator;
class TopDownLocalPlayerSoldierController;

// The local fighter seen over the shoulder. The whole body is visible: it shows all actions, and falls when the player
// dies. A component on the root of the template "TopDownLocalPlayerFighter".
class TopDownLocalPlayerBattlePlayer : public BaseLocalBattlePlayer {
 public:
  TopDownLocalPlayerBattlePlayer();
  // The unique_ptr members point to types that are only forward-declared here, so the destructor
  // must be defined where those types are complete.
  ~TopDownLocalPlayerBattlePlayer() override;

  void Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData,
            const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) override;
  void Kill(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) override;
  void KillSpawnDummyNextFrame(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz,
                               battle::KillerType kt) override;
  void InstantKill(battle::KillerType kt) override;
  // The fighter's own body is the view of the death, so no separate dummy stands in for it and the
  // body must stay in place while the death is shown.
  engine::SceneObject* DeathView() const override { return &Owner(); }
  void CustomUpdate() override;
  void CustomLateUpdate() override;

  const engine::SceneObject& ShotOrigin() const override;

  bool ShowWeapon(engine::Callback<BattleWeapon&> onDoneHandler) override;
  bool HideWeapon(engine::Callback<BattleWeapon&> onDoneHandler) override;
  void ShowCurrentWeaponAfterTemporaryHiding() override;
  void ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType ksType,
                                           engine::Callback<> onDoneHandler) override;
  void PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) override;
  void DropBomb() override;
  void FinishPlant() override;

  static void Describe(engine::ClassBuilder<TopDownLocalPlayerBattlePlayer>& is);

 private:
  std::unique_ptr<IShotController> CreateShotController(IBattle& battle) override;
  std::unique_ptr<IWeaponController> CreateWeaponController(IBattle& battle) override;
  std::unique_ptr<BattleKillstreaksController> CreateKillstreaksController(IBattle& battle) override;
  std::unique_ptr<ISoldierController> CreateSoldierController(const battle::MotorSettingDataContract& msdc,
                                                              const battle::ShotAssistConfigDataContract& sadc,
                                                              IBattle& battle) override;
  std::unique_ptr<FirstLookGrenadesBattleUnitController> CreateGrenadesController(IBattle& battle) override;
  std::unique_ptr<FirstLookColdWeaponController> CreateColdWeaponController(IBattle& battle) override;
  std::unique_ptr<BaseImpactController> CreateImpactController() override;
  // Hands out a reference, so the processor must outlive its use. One object can serve both values
  // of isPlanting, because the processors for planting and defusing are the same type under two
  // names.
  IControllerProcessor& BombProcessor(bool isPlanting) override;
  void InitPlayerAppearance(const battle::KitDC& kit) override;
  std::string RefreshView() override;

  void ShowSpawn() override;
  void ShowDeath() override;
  void HideBody() override;
  void ShowMotion(MotionStateType state, bool value) override;
  bool IsSentAtOnce(MotionStateType state) const override;

  void ChangePlayerCollidersLayer(bool killed) const;
  void OnZoomOverlay(const ZoomOverlay& overlay);
  void ShowReloading(BattleWeapon& weapon);

  // --- Set by the template
  engine::Ref<PlayerTrajectoryRenderersCtrl> _trajectoryRenderersCtrl;
  engine::Ref<engine::SceneObject> _customShotRaycastOriginBone;  // the shot origin follows this bone
  engine::Ref<engine::SceneObject> _customShotOriginTr;           // shots start here
  engine::Ref<ThirdLookWeaponAnimatorV2> _weaponAnimator;
  engine::Ref<TopDownLocalPlayerPlayerAnimator> _playerAnimator;
  engine::Ref<TopDownLocalPlayerHandsContainer> _handsContainer;

  // --- Created by Init
  std::unique_ptr<TopDownLocalPlayerAnimatorHelper> _animatorHelper;
  // Declared before _deployProcessor, which is constructed on a FigureHands. Members are destroyed
  // in reverse order, so the processor goes before the figure.
  std::unique_ptr<FigureHands> _hands;
  std::unique_ptr<TopDownLocalPlayerDeployProcessor> _deployProcessor;
  // Refers without owning: CreateSoldierController gives its result away as a unique_ptr, so the
  // lifetime of the controller is decided by whoever receives it.
  engine::Ref<TopDownLocalPlayerSoldierController> _soldier;
  // Stored in place, which is why its header is included above rather than forward-declared. It is
  // empty until a filter is assigned, so check it before use.
  std::optional<LocalSpeedFilterSmooth> _speedFilter;
  // The weapon whose scope the player is looking through; it and the figure are hidden meanwhile.
  engine::Ref<BaseWeaponViewController> _scopedWeapon;
};
