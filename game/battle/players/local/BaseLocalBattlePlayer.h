#pragma once

#include <memory>

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/IBombCarrier.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IHands.h"
#include "game/battle/players/local/ControlledFighter.h"

// This folder has the player at this device: a fighter or a spectator.

class BaseImpactController;
class BaseWeaponViewController;
class FirstLookBoosterController;
class FirstLookColdWeaponController;
class FirstLookGrenadesBattleUnitController;
class IFirstLookWeaponController;
class RespawnShaderAnimator;
class VoiceAudioPlayer;
enum class ZoomState : int32_t;
namespace battle {
struct KitDC;
struct MotorSettingDataContract;
}  // namespace battle

// Base class of the fighter whom the player controls. It owns and updates the controllers, carries out what the battle
// requests, and notifies the HUD through its events. Subclasses create the controllers and the visible body.
class BaseLocalBattlePlayer : public BaseCombatUnit,
                              public IFirstLookBattlePlayer,
                              public IHands,
                              public IBombCarrier,
                              public IPoolObject {
 public:
  BaseLocalBattlePlayer();
  ~BaseLocalBattlePlayer() override;

  // --- Life cycle
  void Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData,
            const battle::ShotAssistConfigDataContract& sadc, IBattle& battle) override;
  // A record without team, position, health or armour logs an error and leaves the player dead. Throws
  // std::runtime_error if the kit's weapons cannot be created; the player stays dead then, too.
  void Spawn(const battle::SpawnDC& spawnData, uint8_t curWpnSlotIndex, int invulnerabilityDurMSec) override;
  void Kill(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) override;
  void InstantKill(battle::KillerType kt) override;
  void Hide() override;
  void CustomUpdate() override;

  void OnPop() override {}
  void OnSendToPool() override {}
  // Puts all parts that came from a pool back into it. The player's own object is destroyed with the root of the
  // battle.
  void AddToPool() override;

  // --- As a combat unit
  ::CombatUnitType CombatUnitType() const override { return ::CombatUnitType::LocalPlayer; }
  bool MustTakePartInAutoAiming() const override;
  engine::Vec3 ViewDirection() const override;

  // --- Health and armour
  void Hit(const battle::ShotTarget& shotTarget) override;
  void ImpactUpdate(ImpactType type, int16_t hpDmg, int16_t apDmg, uint8_t value) override;
  bool IsInvulnerable() const override;
  void FinishPlayerInvulnerability() override;

  // --- Movement
  const PlayerMotionState& MotionState() const override { return _motionState; }
  bool SetPlayerMotionState(MotionStateType state, bool value) override;
  bool SetInAirLocal(bool inAirLocal) override;
  void SetShooting(bool isShooting) override { SetPlayerMotionState(MotionStateType::SHOOTING, isShooting); }
  // Blocks movement, view and shots, and switches off the cameras. Ignored while the player is dead.
  void BlockCharacterControlSystem(bool block);
  bool IsCharacterControlSystemBlocked() const { return _isCharacterControlSystemBlocked; }

  // Lets the player control a unit, which then receives the fire buttons. The player's body is blocked until the unit
  // is gone or the player dies.
  void EnableCustomControlSystemForBattleUnit(IBattleUnitWithCustomControl& bu);
  void DisableCustomControlSystemForBattleUnit();

  // --- Hands: BaseLocalBattlePlayerHands.cpp
  bool SwitchWeaponTo(uint8_t wpnSlotIndex, std::optional<int> timeWhenSwitchingWillBeFinished) override;
  void OnWeaponSwitchingHasBeenFinished() override;
  void HardSwitchWeapon(uint8_t wpnSlotIndexToSelect) override;
  bool ShowWeapon(engine::Callback<BattleWeapon&> onDoneHandler) override;
  bool HideWeapon(engine::Callback<BattleWeapon&> onDoneHandler) override;
  void PutWeaponAside() override;
  void ShowCurrentWeaponAfterTemporaryHiding() override;
  void StartWeaponReloading() override;
  void ProcessReloadingData(int weaponID, int timeWhenReloadingWillBeFinished, int16_t loadedAmmo,
                            int16_t reservedAmmo) override;
  bool InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) override;
  void OnWeaponReloadingHasFinishedCallback(BattleWeapon& weapon) override { OnWeaponReloadingFinishedEvent(weapon); }
  bool OnShot(BattleWeapon& shootWeapon) override;
  void PickWeapon(BattleWeapon& weapon) override;
  void PickDroppedWeapon(BattleWeapon& weapon, bool drawsIt) override;
  void LaunchBooster() override;
  void PickGrenade(uint8_t slotIndex, const battle::GrenadeDC& record) override;
  void ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType ksType,
                                           engine::Callback<> onDoneHandler) override;
  void PickKillstreakWeapon(BattleWeapon& weapon) override { PickWeapon(weapon); }
  void TryLaunchPlant() override;
  void TryLaunchDefuse() override { TryLaunchPlant(); }
  void LaunchPlant(int) override { GiveHandsToBomb(true); }
  void AbortPlant() override { TakeHandsFromBomb(); }
  void FinishPlant() override { TakeHandsFromBomb(); }
  void LaunchDefuse(int) override { GiveHandsToBomb(false); }
  void AbortDefuse() override { TakeHandsFromBomb(); }
  void FinishDefuse() override { TakeHandsFromBomb(); }
  IControllerProcessor* controllerProcessor() const override { return _controllerProcessor.Get(); }
  bool IsInProcessorChanging() const override { return _isInProcessorChanging; }

  // --- Controllers; null before Init
  IFirstLookBattlePlayer& Fighter() override { return *this; }
  IControlledFighter& Controlled() override { return _controlled; }
  ISoldierController* SoldierController() const override { return _soldierController.get(); }
  IShotController* ShotController() const override { return _shotController.get(); }
  IWeaponController* WeaponController() const override { return _weaponController.get(); }
  IColdWeaponController* ColdWeaponController() const override;
  ::BoosterController* BoosterController() const override;
  BattleKillstreaksController* BattleKillstreakCtrl() const override;
  FirstLookGrenadesBattleUnitController* GrenadesCtrl() const override { return _grenadesCtrl.get(); }
  engine::Camera* Camera() const override;
  engine::AudioSource* Audio() const override;
  engine::AudioSource* SpeakerAudioSource() const override { return _speakerAudioSource.Get(); }
  void PlayVoiceEvent(VoiceEventType eventType) override;

  static void Describe(engine::ClassBuilder<BaseLocalBattlePlayer>& is);

 protected:
  // --- Created by the subclass. The weapon controller must also be an IFirstLookWeaponController and an
  // IControllerProcessor.
  virtual std::unique_ptr<IShotController> CreateShotController(IBattle& battle) = 0;
  virtual std::unique_ptr<IWeaponController> CreateWeaponController(IBattle& battle) = 0;
  virtual std::unique_ptr<BattleKillstreaksController> CreateKillstreaksController(IBattle& battle) = 0;
  virtual std::unique_ptr<ISoldierController> CreateSoldierController(const battle::MotorSettingDataContract& msdc,
                                                                      const battle::ShotAssistConfigDataContract& sadc,
                                                                      IBattle& battle) = 0;
  virtual std::unique_ptr<FirstLookGrenadesBattleUnitController> CreateGrenadesController(IBattle& battle) = 0;
  virtual std::unique_ptr<FirstLookColdWeaponController> CreateColdWeaponController(IBattle& battle) = 0;
  virtual std::unique_ptr<BaseImpactController> CreateImpactController() = 0;
  virtual IControllerProcessor& BombProcessor(bool isPlanting) = 0;
  virtual void InitPlayerAppearance(const battle::KitDC& kit) = 0;
  // Dresses the body for the player's team, and returns the skin's system name.
  virtual std::string RefreshView() = 0;
  virtual void RefreshViewManagers() {}  // dresses the arms that hold a new item

  // --- The visible body
  virtual void ShowSpawn() = 0;  // called after a spawn
  virtual void ShowDeath() = 0;  // called after a death; the fall is shown separately
  virtual void HideBody() = 0;   // called when the player leaves the battle
  virtual void ShowMotion(MotionStateType state, bool value) = 0;
  // Whether a change of `state` is sent immediately, instead of with the next move.
  virtual bool IsSentAtOnce(MotionStateType state) const;

  BattleWeapon* CurrentWeapon() const;
  FirstLookBoosterController& Boosters() const { return *_boosterCtrl; }
  // Subscriptions that end with the player's death.
  engine::Subscriptions& LifeSubscriptions() { return _lifeSubscriptions; }

 private:
  void InitUserKit(const battle::KitDC& kit);
  void InitEquipment(const battle::KitDC& kit);
  void StartInvulnerability(const battle::SpawnDC& spawnData, int durationMSec);
  uint8_t ChooseSpawnSlot(uint8_t wanted) const;
  void Die(void (IWeaponController::*dropWeapons)(), battle::KillerType kt);
  void UpdateWeaponViewSpeed();

  BaseWeaponViewController* CurrentView() const;
  void SetWeaponZoomState(ZoomState zoomState);
  void ChangeProcessorHandler(IControllerProcessor& newProcessor, engine::Callback<> onChange);
  void UseBooster();
  void GiveHandsToBomb(bool isPlanting);
  void TakeHandsFromBomb();

  // --- Set by the template
  engine::Ref<engine::AudioSource> _speakerAudioSource;
  engine::Ref<FirstLookBoosterController> _boosterCtrl;
  engine::Ref<VoiceAudioPlayer> _voiceAudioPlayer;  // may be null
  engine::Ref<RespawnShaderAnimator> _respawnShaderAnimator;

  // --- Created by Init
  engine::Ref<IBattle> _battle;
  std::unique_ptr<FirstLookColdWeaponController> _coldWeaponController;
  std::unique_ptr<IShotController> _shotController;
  std::unique_ptr<FirstLookGrenadesBattleUnitController> _grenadesCtrl;
  std::unique_ptr<IWeaponController> _weaponController;
  engine::Ref<IFirstLookWeaponController> _firstLookWpnCtrl;  // the same object as `_weaponController`
  engine::Ref<IControllerProcessor> _weaponsProcessor;        // also the same object as `_weaponController`
  std::unique_ptr<BattleKillstreaksController> _killstreaks;
  std::unique_ptr<BaseImpactController> _impactController;
  std::unique_ptr<ISoldierController> _soldierController;
  ControlledFighter _controlled{*this};

  PlayerMotionState _motionState;
  std::optional<int> _timeUntilRespawnShieldWillBeActive;  // server time at which the protection ends
  bool _isCharacterControlSystemBlocked = false;
  engine::Ref<IControllerProcessor> _controllerProcessor;  // occupies the hands; null before the first spawn
  bool _isInProcessorChanging = false;
  // Whether the player has requested to plant or defuse, and whether the server has allowed it.
  bool _isBombActionRequested = false, _isBombActionAllowed = false;
  engine::Subscriptions _lifeSubscriptions;
};
