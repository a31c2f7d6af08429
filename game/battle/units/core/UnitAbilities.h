#pragma once

#include <optional>

#include "engine/base/Math.h"
#include "game/core/types/ItemTypes.h"

class BaseCombatUnit;
class IBattlePlayer;
class IFirstLookBattlePlayer;
class IThirdLookBattlePlayer;
enum class PlayerHitZone : uint8_t;
enum class WeaponType : uint8_t;
namespace battle {
struct BattleUnitShotEvent;
}

// The abilities of battle units. A unit class derives from those that it has, and the battle checks for them with
// dynamic_cast. Whether a unit can be damaged is a property of its view.

// A unit that may cause damage.
class IDamageSourceBattleUnit {
 public:
  virtual ~IDamageSourceBattleUnit() = default;
  // Whether the victim's damage indicator points to the unit; otherwise it points to the unit's owner.
  virtual bool CanVictimTrackThisUnitPosition() const = 0;
};

class IShotBattleUnit : public virtual IDamageSourceBattleUnit {
 public:
  virtual void ProcessShootingData(const battle::BattleUnitShotEvent& shotData) = 0;
};

// A unit with a gun.
class IWeaponBattleUnit : public IShotBattleUnit {
 public:
  virtual WeaponType WpnType() const = 0;
};

// A unit that launches projectiles. ProcessSpecialShotResponse is called when the server has allowed a launch.
class ISpecialShotBattleUnit {
 public:
  virtual ~ISpecialShotBattleUnit() = default;
  virtual void ProcessSpecialShotResponse() = 0;
};

// A unit that explodes, once or repeatedly.
class IBlowableBattleUnit : public virtual IDamageSourceBattleUnit {
 public:
  // Called after the damage was applied to all targets.
  virtual void ProcessBlowingData(const engine::Vec3& blowPos, std::optional<int> nextTimeToBlow) = 0;
  virtual bool ShouldVibrateOnBlow() const { return true; }

  // Show the effects of the explosion on a victim. The default implementations are those of an ordinary explosion.
  virtual void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer& localPlayer,
                                                        const engine::Vec3& hitPoint, int totalDamage);
  virtual void PlayAdditionalInjuryEffectsOnThirdLookPlayers(IThirdLookBattlePlayer& victim, IBattlePlayer* unitOwner,
                                                             const engine::Vec3& hitPoint, PlayerHitZone hz,
                                                             int totalDamage);
  // Called for every fighter in the battle, hurt or not, to show effects such as a flash or smoke.
  virtual void PlayAdditionalAffectsEffectsOnLocalPlayer() {}
  virtual void PlayAdditionalAffectsEffectsOnThirdLookPlayers() {}
};

class IGrenadeBattleUnit : public IBlowableBattleUnit {
 public:
  virtual ::GrenadeType GrenadeType() const = 0;
};

// A unit that the server activates, or refuses to activate.
class IActivableBattleUnit {
 public:
  virtual ~IActivableBattleUnit() = default;
  virtual void Activate(bool success) = 0;
};

// A unit that can break. It stays on the map for a while, broken, before it disappears.
class IRepairableBattleUnit {
 public:
  virtual ~IRepairableBattleUnit() = default;
  virtual void Break() = 0;
  virtual bool IsBroken() const = 0;
};

// A unit that the local player steers. The player's fighter stands still meanwhile.
class IBattleUnitWithCustomControl {
 public:
  virtual ~IBattleUnitWithCustomControl() = default;
  virtual void OnKillstreaFireButtonPressed() = 0;
  virtual void OnKillstreaFireButtonReleased() = 0;
};
