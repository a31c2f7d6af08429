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

// What some battle units can do. A kind derives from those that fit it, and the battle asks with a dynamic_cast. What
// can be damaged says its view.

// A unit that may hurt.
class IDamageSourceBattleUnit {
 public:
  virtual ~IDamageSourceBattleUnit() = default;
  // Whether the victim is shown where the unit is; else where its owner is.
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

// The server has let it launch something.
class ISpecialShotBattleUnit {
 public:
  virtual ~ISpecialShotBattleUnit() = default;
  virtual void ProcessSpecialShotResponse() = 0;
};

// A unit that explodes, once or again and again.
class IBlowableBattleUnit : public virtual IDamageSourceBattleUnit {
 public:
  // Everybody who is hurt has been told.
  virtual void ProcessBlowingData(const engine::Vec3& blowPos, std::optional<int> nextTimeToBlow) = 0;
  virtual bool ShouldVibrateOnBlow() const { return true; }

  // For whoever was hurt: as an explosion does it, unless a kind says otherwise.
  virtual void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer& localPlayer,
                                                        const engine::Vec3& hitPoint, int totalDamage);
  virtual void PlayAdditionalInjuryEffectsOnThirdLookPlayers(IThirdLookBattlePlayer& victim, IBattlePlayer* unitOwner,
                                                             const engine::Vec3& hitPoint, PlayerHitZone hz,
                                                             int totalDamage);
  // For everybody in the battle, hurt or not: a flash blinds, smoke hides.
  virtual void PlayAdditionalAffectsEffectsOnLocalPlayer() {}
  virtual void PlayAdditionalAffectsEffectsOnThirdLookPlayers() {}
};

class IGrenadeBattleUnit : public IBlowableBattleUnit {
 public:
  virtual ::GrenadeType GrenadeType() const = 0;
};

// The server arms it, or does not.
class IActivableBattleUnit {
 public:
  virtual ~IActivableBattleUnit() = default;
  virtual void Activate(bool success) = 0;
};

// A unit that breaks before it is gone.
class IRepairableBattleUnit {
 public:
  virtual ~IRepairableBattleUnit() = default;
  virtual void Break() = 0;
  virtual bool IsBroken() const = 0;
};

// The player steers it himself, and stands still meanwhile.
class IBattleUnitWithCustomControl {
 public:
  virtual ~IBattleUnitWithCustomControl() = default;
  virtual void OnKillstreaFireButtonPressed() = 0;
  virtual void OnKillstreaFireButtonReleased() = 0;
};
