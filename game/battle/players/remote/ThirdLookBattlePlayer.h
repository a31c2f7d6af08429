#pragma once

#include <map>
#include <memory>

#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/contracts/BaseCombatUnit.h"
#include "game/battle/contracts/IBombCarrier.h"
#include "game/battle/contracts/IThirdLookBattlePlayer.h"
#include "game/battle/contracts/PlayerMotionState.h"
#include "game/battle/players/remote/PaceEstimates.h"
#include "game/core/types/ItemTypes.h"

// This folder has the fighter seen from outside.

class BaseGrenadesBattleUnitController;
class BattleGrenade;
class FigureHands;
class IBattle;
class MoveSnapshotsInterpolator;
class NetworkPlayerInterpolator;
class PlayerAppearance;
class RespawnShaderAnimator;
class ThirdLookAnimatorHelper;
class ThirdLookBoosterController;
class ThirdLookPlayerAnimator;
class ThirdLookWeaponAnimatorV2;
class ThirdLookWeaponController;
class ThirdlLookColdWeaponController;
class ThirdlLookImpactController;
class VoiceAudioPlayer;
namespace battle {
struct BattleUnitShotTarget;
struct KitDC;
struct PlayerDataDataContract;
struct ShotTarget;
}  // namespace battle
namespace engine {
class Collider;
}

// The body of another player or of a bot, and the one that shows the local player's death. It makes no decisions, but
// shows what the battle tells it. After it is taken from the pool it is initialised once, then spawned and killed any
// number of times, and finally returned to the pool.
class ThirdLookBattlePlayer : public BaseThirdLookCombatUnit,
                              public IThirdLookBattlePlayer,
                              public IBombCarrier,
                              public IPoolObject {
 public:
  ThirdLookBattlePlayer();
  ~ThirdLookBattlePlayer() override;

  // --- Life cycle
  // `playerData` must have its ActorInfo. The object may still be inactive.
  virtual void Init(ActorId actorNr, const battle::PlayerDataDataContract& playerData, IBattle& battle);
  // A record without team, position, health or armour logs an error and leaves the fighter dead.
  void Spawn(const battle::SpawnDC& spawnData, uint8_t curWpnSlotIndex, int invulnerabilityDurMSec) override;
  // Spawns only the figure, dressed and with empty hands. `rotation` is in degrees.
  virtual void SpawnBody(const engine::Vec3& position, const engine::Vec3& rotation, BattleTeam team);
  void Kill(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) override;
  void InstantKill(battle::KillerType kt) override;
  void Hide() override;
  void CustomUpdate() override;

  void OnPop() override;
  void OnSendToPool() override;
  void AddToPool() override;

  // --- As a combat unit
  ::CombatUnitType CombatUnitType() const override { return ::CombatUnitType::ThirdLookPlayer; }
  bool MustTakePartInAutoAiming() const override { return !IsInvulnerable() && !IsSpy(); }
  bool MustShowCombatUnitInfoPanel() const override { return !IsSpy(); }
  bool MustBeVisibleOnRadar() const override { return true; }
  void SetupCapsuleCollider() override;
  void SetupBodyPartCollidersLayer(int layerID);
  std::string ToString() const;

  // --- Movement. ENABLE_SIM_TICK selects the interpolator that is used.
  MoveSnapshotsInterpolator& SnapshotsInterpolator() const { return *_moveSnapshotsInterpolator; }
  NetworkPlayerInterpolator& Interpolator_OLD() const { return *_interpolator_OLD; }
  void StopInterpolation();   // until the next spawn; call it when this client begins to move the fighter
  void StartInterpolation();  // call it when this client no longer moves the fighter
  void TransformPlayer(const engine::Vec3& position, float orbitalRotationAngle, float upsideDownRotationAngle,
                       float coefficient, float seconds) override;
  const PlayerMotionState& MotionState() const { return motionState; }
  // Returns whether the flag has changed. `forceSet` updates the animation in any case.
  bool SetPlayerMotionState(MotionStateType state, bool value, bool forceSet);
  void SetPlayerMotionStates(uint8_t state, bool forceSet) override;
  int16_t Ping = 0;

  // --- Health and armour. The fighter flinches away from the direction of a hit.
  void Hit(const battle::ShotTarget& shotTarget, const engine::Vec3& from);
  void Hit(const battle::BattleUnitShotTarget& shotTarget, const engine::Vec3& from);
  void ImpactUpdate(ImpactType type, int16_t hpDmg, int16_t apDmg, uint8_t value) override;
  float NormalizedTotalHealth() const;
  float NormalizedTotalHealthAndArmor() const;
  bool IsInvulnerable() const override;
  void FinishPlayerInvulnerability() override;
  bool IsGetHitBefore = false;  // whether the fighter was hit in this life

  // --- Hands: ThirdLookBattlePlayerHands.cpp. The controllers are null before Init.
  IWeaponController* WeaponController() const override;
  IColdWeaponController* ColdWeaponController() const override;
  ::BoosterController* BoosterController() const override;
  BattleKillstreaksController* BattleKillstreakCtrl() const override;
  // `timeWhenSwitchingWillBeFinished` is in server time. With it, the animation catches up with a switch that started
  // before the message arrived.
  bool SwitchWeaponTo(uint8_t wpnSlotIndex, std::optional<int> timeWhenSwitchingWillBeFinished) override;
  void HardSwitchWeapon(uint8_t wpnSlotIndexToSelect) override;
  // Raises the weapon. A handler is not supported and logs an error.
  bool ShowWeapon(engine::Callback<BattleWeapon&> onDoneHandler) override;
  bool HideWeapon(engine::Callback<BattleWeapon&> onDoneHandler) override;
  void StartWeaponReloading();  // reloads the whole magazine, or one cartridge if the weapon is loaded one at a time
  bool InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) override;
  bool OnShot(BattleWeapon& shootWeapon) override;
  void PlayShotAnimation(WeaponType weaponType) override;
  BattleWeapon* GetWeaponByType(WeaponType type) const;
  void PickDroppedWeapon(BattleWeapon& weapon, bool drawsIt) override;
  void PickWeapon(BattleWeapon& wpn);  // from the map, dropped by a player, or lent by a killstreak
  void LaunchBooster() override;
  BaseGrenadesBattleUnitController& Grenades() const { return *_grenadesCtrl; }
  void LaunchGrenadeAnimation_Swing(const BattleGrenade& g);  // the grenade is drawn and held until it is thrown
  void FinishGrenadeAnimation_Swing(GrenadeType gt);          // the grenade is thrown
  void LaunchRemoteExplosiveBattleUnitBlow(const BattleGrenade& g);
  void ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType ksType,
                                           engine::Callback<> onDoneHandler) override;
  void PickKillstreakWeapon(BattleWeapon& weapon) override { PickWeapon(weapon); }
  engine::Event<> OnPlayerWeaponSwitchTo;
  // Shows the bomb on the fighter's back, and in the hands while planting. Defusing looks like planting, but without
  // the bomb.
  void PickBomb(BombInBombGameModeBattleUnitUncontrollable& bomb) override;
  void DropBomb() override;
  void LaunchPlant(int whenPlantingWillFinishMSec) override;
  void AbortPlant() override;
  void FinishPlant() override;
  void LaunchDefuse(int whenDefusingWillFinishMSec) override { LaunchPlant(whenDefusingWillFinishMSec); }
  void AbortDefuse() override { AbortPlant(); }
  void FinishDefuse() override { AbortPlant(); }

  // --- Components
  ThirdLookPlayerAnimator& ThirdLookMainAnimator() const { return *_mainAnimator; }
  ThirdLookWeaponAnimatorV2& WeaponAnimator() const { return *weaponAnimator; }
  ThirdLookAnimatorHelper* AnimatorHelper() const { return _animatorHelper.get(); }  // null before Init
  ::PlayerAppearance& PlayerAppearance() const { return *_appearance; }
  engine::AudioSource* Audio() const override { return mainAudioSource.Get(); }
  engine::AudioSource* SpeakerAudioSource() const override { return _speakerAudioSource.Get(); }
  void PlayVoiceEvent(VoiceEventType eventType) override;

  // --- Estimates for spectators, updated by BattleManagerSpectator
  SpeedEstimate ApproximateSpeed;
  FirerateEstimate ApproximateFirerate;

  static void Describe(engine::ClassBuilder<ThirdLookBattlePlayer>& is);

 protected:
  // Shows a hit that does not kill.
  virtual void Flinch(PlayerHitZone zone, const engine::Vec3& from);

 private:
  void InitKit(const battle::KitDC& kit);
  void InitAnimation();
  void StartInvulnerability(const battle::SpawnDC& spawnData, int durationMSec);
  void Die();
  void TakeHit(int healthDamage, int energyDamage, PlayerHitZone zone, const engine::Vec3& from);

  static void PreloadWeapons(const battle::KitDC& kit);
  void SpawnHands(uint8_t slotIndex);
  BattleWeapon* CurrentWeapon() const;
  bool IsSpy() const;

  // --- Set by the template
  engine::Ref<NetworkPlayerInterpolator> _interpolator_OLD;
  engine::Ref<MoveSnapshotsInterpolator> _moveSnapshotsInterpolator;
  engine::Ref<engine::Collider> characterCollider;  // collides with other fighters
  engine::Ref<engine::AudioSource> mainAudioSource, _speakerAudioSource;
  engine::Ref<VoiceAudioPlayer> _voiceAudioPlayer;
  engine::Ref<ThirdLookBoosterController> _boosterCtrl;
  engine::Ref<::PlayerAppearance> _appearance;
  engine::Ref<RespawnShaderAnimator> _respawnShaderAnimator;
  engine::Ref<ThirdLookPlayerAnimator> _mainAnimator;
  engine::Ref<ThirdLookWeaponAnimatorV2> weaponAnimator;

  // --- Created by Init
  engine::Ref<IBattle> _battleMngr;
  std::unique_ptr<ThirdLookWeaponController> _thirdLookWpnCtrl;
  std::unique_ptr<ThirdLookAnimatorHelper> _animatorHelper;
  std::unique_ptr<FigureHands> _hands;
  const std::unique_ptr<BaseGrenadesBattleUnitController> _grenadesCtrl;
  std::unique_ptr<ThirdlLookColdWeaponController> _coldWeaponController;
  std::unique_ptr<ThirdlLookImpactController> _impactController;
  std::unique_ptr<BattleKillstreaksController> _killstreaks;

  PlayerMotionState motionState;
  std::optional<uint8_t> _awaitedSlot;  // slot that was selected at the spawn, but whose weapon has not arrived yet
  // Duration of the rest of the throw animation, after the grenade has left the hand.
  std::map<GrenadeType, int> _launchedGrenadesThrowAnimDurMsec;
  std::optional<int> TimeUntilRespawnShieldWillBeActive;  // end of the spawn protection, server time
};
