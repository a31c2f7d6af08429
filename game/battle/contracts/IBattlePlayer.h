#pragma once

#include <optional>

#include "game/battle/contracts/Combatant.h"
#include "game/battle/contracts/PlayerProfile.h"

// This folder is what the parts of a battle know of each other: interfaces and small shared types. Nearly every file of
// the battle includes some, so they only declare what they name, and include no record of the protocol.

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

// The hit effect that a fighter shows in place of blood, anywhere but at the head.
struct BattlePlayerEffectImpactModification {
  std::string PooledEffectName;
};

// Who takes part in a battle: the local player, the others, bots, a spectator. He is initialised once, then spawned and
// killed any number of times. Times are the battle server's, in milliseconds; slots count from 0.
class IBattlePlayer : public virtual Combatant {
 public:
  // --- Who he is
  virtual bool IsLocalPlayer() const = 0;
  const PlayerProfile& Profile() const { return _profile; }
  ActorId ActorID() const { return _profile.ActorID; }
  UserId UserID() const { return _profile.UserID; }
  const std::string& UserName() const { return _profile.UserName; }
  std::string ToIDsAndNameString() const;

  // --- His life. The battle calls CustomUpdate in every frame, also while he is dead.
  virtual void Spawn(const battle::SpawnDC& spawnData, uint8_t defaultWpnIndex, int invulnerabilityDurMSec) = 0;
  virtual void Kill(bool endGame, const engine::Vec3& shotImpulse, PlayerHitZone hz, battle::KillerType kt) = 0;
  virtual void InstantKill(battle::KillerType kt) = 0;  // without a fall
  virtual void Hide() = 0;                              // out of the battle, without a death
  virtual void CustomUpdate() = 0;
  virtual void CustomLateUpdate() {}
  // What the server says; what it leaves out stays. A hit may take them below 0: only the server kills.
  virtual void UpdateHealth(std::optional<float> health, std::optional<float> maxHealth, std::optional<float> armor,
                            std::optional<float> maxArmor);
  void ChangeHealth(float value, bool useAsMaxValue, bool changedByDamage);
  void ChangeEnergy(float value, bool useAsMaxValue, bool changedByDamage);
  virtual void ImpactUpdate(ImpactType type, int16_t hpDmg, int16_t apDmg, uint8_t value) = 0;
  virtual bool IsInvulnerable() const = 0;  // shielded after a spawn
  virtual void FinishPlayerInvulnerability() = 0;
  engine::Vec3 LastSpawnPosition, LastDeathPosition;
  std::optional<BattlePlayerEffectImpactModification> ImpactEffectModification;  // a spawn clears it

  // --- What he holds. A spectator has no booster, no blade and no killstreaks.
  virtual IWeaponController* WeaponController() const = 0;
  virtual IColdWeaponController* ColdWeaponController() const = 0;
  virtual ::BoosterController* BoosterController() const = 0;
  virtual BattleKillstreaksController* BattleKillstreakCtrl() const = 0;  // null before Init
  // Raise or lower the weapon in hand. False: nothing began, and nobody is called.
  virtual bool ShowWeapon(engine::Callback<BattleWeapon&> onDoneHandler) = 0;
  virtual bool HideWeapon(engine::Callback<BattleWeapon&> onDoneHandler) = 0;
  virtual void PickDroppedWeapon(BattleWeapon& /*weapon*/, bool /*drawsIt*/) {}
  virtual bool SwitchWeaponTo(uint8_t wpnSlotIndex, std::optional<int> timeWhenSwitchingWillBeFinished) = 0;
  virtual void HardSwitchWeapon(uint8_t wpnSlotIndexToSelect) = 0;  // at once
  // With the counts that the server has gone back to, or without.
  virtual bool InterruptReloading(const battle::WeaponAmmoData* interruptedReloadingWpnData) = 0;
  virtual bool OnShot(BattleWeapon& shootWeapon) = 0;  // the server has counted one
  virtual void LaunchBooster() = 0;
  // The fighter puts his weapon away, works the device, which may be missing, and takes the weapon again. The callback
  // comes when the device has been used, unless he dies first.
  virtual void ShowLaunchKillstreakTabletAnimation(BaseItemViewController* device, KillStreakType ksType,
                                                   engine::Callback<> onDoneHandler) = 0;
  virtual void PickKillstreakWeapon(BattleWeapon& weapon) = 0;

  // --- His sounds
  virtual engine::AudioSource* Audio() const = 0;
  virtual engine::AudioSource* SpeakerAudioSource() const = 0;
  virtual void PlayVoiceEvent(VoiceEventType eventType) = 0;

  // --- His money, in the modes that have a shop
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
