#pragma once

#include <optional>

#include "game/battle/contracts/Combatant.h"
#include "game/battle/contracts/PlayerProfile.h"

// This folder has the interfaces and small shared types through which the parts of a battle know each other. Nearly
// every file of the battle includes some of them, so they only forward-declare other types, and include no record of
// the protocol.

class BaseItemViewController;
class BattleKillstreaksController;
class BattleWeapon;
class BoosterController;
class IColdWeaponController;
class IWeaponController;
enum class KillStreakType : uint8_t;
enum class PlayerHitZone : uint8_t;
enum class VoiceEventType : int32_t;
namespace battle {
struct SpawnDC;
struct WeaponAmmoData;
enum class KillerType : int32_t;
}  // namespace battle
namespace engine {
class AudioSource;
}

// The hit effect that a fighter shows instead of blood. Hits on the head still show blood.
struct BattlePlayerEffectImpactModification {
  std::string PooledEffectName;
};

// A participant of the battle: the local player, another player, a bot or a spectator. Initialised once, then spawned
// and killed any number of times. Times are the battle server's, in milliseconds; slots count from 0.
class IBattlePlayer : public virtual Combatant {
 public:
  // --- Identity
  virtual bool IsLocalPlayer() const = 0;
  const PlayerProfile& Profile() const { return _profile; }
  ActorId ActorID() const { return _profile.ActorID; }
  UserId UserID() const { return _profile.UserID; }
  const std::string& UserName() const { return _profile.UserName; }
  std::string ToIDsAndNameString() const;

  // --- Life cycle. The battle calls CustomUpdate in every frame, also while the player is dead.
  virtual void Spawn(const battle::SpawnDC& spawnData, uint8_t defaultWpnIndex, int invulnerabilityDurMSec) = 0;
  virtual void Kill(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) = 0;
  virtual void InstantKill(battle::KillerType kt) = 0;  // without a death animation
  virtual void Hide() = 0;                              // removes the player from view without a death
  virtual void CustomUpdate() = 0;
  virtual void CustomLateUpdate() {}
  // Applies the server's values; empty ones stay unchanged. Damage may take health below 0, because only the server
  // decides about deaths.
  virtual void UpdateHealth(std::optional<float> health, std::optional<float> maxHealth, std::optional<float> armor,
                            std::optional<float> maxArmor);
  void ChangeHealth(float value, bool useAsMaxValue, bool changedByDamage);
  void ChangeEnergy(float value, bool useAsMaxValue, bool changedByDamage);
  virtual void ImpactUpdate(ImpactType type, int16_t hpDmg, int16_t apDmg, uint8_t value) = 0;
  virtual bool IsInvulnerable() const = 0;  // whether the player is protected after a spawn
  virtual void FinishPlayerInvulnerability() = 0;
  engine::Vec3 LastSpawnPosition, LastDeathPosition;
  std::optional<BattlePlayerEffectImpactModification> ImpactEffectModification;  // cleared by each spawn

  // --- Equipment. A spectator has no booster, no melee weapon and no killstreaks.
  virtual IWeaponController* WeaponController() const = 0;
  virtual IColdWeaponController* ColdWeaponController() const = 0;
  virtual ::BoosterController* BoosterController() const = 0;
  virtual BattleKillstreaksController* BattleKillstreakCtrl() const = 0;  // null before Init
  // Raise or lower the current weapon. Return false without calling `onDoneHandler` if nothing started.
  virtual bool ShowWeapon(engine::Callback<BattleWeapon&> onDoneHandler) = 0;
  virtual bool HideWeapon(engine::Callback<BattleWeapon&> onDoneHandler) = 0;
  virtual void PickDroppedWeapon(BattleWeapon& /*weapon*/, bool /*drawsIt*/) {}
  virtual bool SwitchWeaponTo(uint8_t wpnSlotIndex, std::optional<int> timeWhenSwitchingWillBeFinished) = 0;
  virtual void HardSwitchWeapon(uint8_t wpnSlotIndexToSelect) = 0;  // without an animation
  // Ends a reload, and applies the server's ammunition counts. Does nothing and returns false if they are null, or if
  // the player no longer has the weapon.
  virtual bool InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) = 0;
  // Called when the server has confirmed a shot. Returns false if no round was taken from the magazine.
  virtual bool OnShot(BattleWeapon& shootWeapon) = 0;
  virtual void LaunchBooster() = 0;
  // The fighter lowers the weapon, uses the device, which may be null, and raises the weapon again. `onDoneHandler` is
  // called once the device has been used, unless the fighter dies first.
  virtual void ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType ksType,
                                                   engine::Callback<> onDoneHandler) = 0;
  virtual void PickKillstreakWeapon(BattleWeapon& weapon) = 0;

  // --- Audio
  virtual engine::AudioSource* Audio() const = 0;
  virtual engine::AudioSource* SpeakerAudioSource() const = 0;
  virtual void PlayVoiceEvent(VoiceEventType eventType) = 0;

  // --- Money, in the modes that have a shop
  int GameModeMoney() const { return _gameModeMoney; }
  void TryApplyGameMoneyReward(float gmMoney) { _gameModeMoney += static_cast<int>(gmMoney); }
  void TakeGameModeWeaponCost(int wpnCost) { _gameModeMoney -= wpnCost; }
  void ResetGameModeMoney(std::optional<int> defaultValue = {}) { _gameModeMoney = defaultValue.value_or(0); }

 protected:
  void TakeDamage(int healthDamage, int energyDamage);

  PlayerProfile _profile;

 private:
  int _gameModeMoney = 0;
};
