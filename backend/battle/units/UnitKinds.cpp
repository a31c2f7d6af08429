/*
 * Keeps a constant table with one row of properties per kind of unit and looks rows up by type and
 * grenade type. A row names only what differs from the defaults in UnitKind. UnitKind::Of hands
 * out references to this static data, so a unit can keep a pointer to its row for as long as it
 * lives. A combination without a row gets a row of plain defaults instead of an error.
 */
#include "backend/battle/units/UnitKinds.h"

namespace backend {

namespace {

using enum BattleUnitType;

// Shared by both turrets. It has no type or size yet, so it must pass through OfSize before it can
// be found. With topSpeed left at 0, Units::Launch derives the speed limit from the record's
// MoveSpeed.
constexpr UnitKind kGunOnTheGround{.blow = BlowEffect::Blast,
                                   .moves = true,
                                   .shoots = true,
                                   .breaks = true,
                                   .blowsAsWreck = true,
                                   .endsWithBlow = true,
                                   .endsWithRounds = true,
                                   .survivesHandOver = false,
                                   .isTarget = true,
                                   .sparesOwner = true};
// Without `breaks`, a drone that is shot down ends at once and leaves no wreck. It has no blow
// either.
constexpr UnitKind kDrone{.moves = true, .shoots = true, .endsWithRounds = true, .isTarget = true, .topSpeed = 25};

// Takes the kind by value, so the shared template stays unchanged and can serve for further rows.
constexpr UnitKind OfSize(UnitKind kind, BattleUnitType type, float size) {
  kind.type = type;
  kind.size = size;
  return kind;
}

// Each pair of type and grenade may occur only once, because the search stops at the first match.
// C++ requires the fields of a row in the order in which UnitKind declares them.
constexpr UnitKind kUnitKinds[] = {
    // Grenades, rockets and bombs.
    {.type = Grenade, .grenade = GrenadeType::Explosive, .blow = BlowEffect::Blast, .survivesHandOver = false},
    {.type = Grenade, .grenade = GrenadeType::Flashbang, .blow = BlowEffect::Blind, .survivesHandOver = false},
    {.type = Grenade, .grenade = GrenadeType::Smoke, .blow = BlowEffect::Smother, .survivesHandOver = false},
    {.type = Grenade, .grenade = GrenadeType::Fire, .blow = BlowEffect::Burn, .survivesHandOver = false},
    {.type = Grenade, .grenade = GrenadeType::Toxic, .blow = BlowEffect::Burn, .survivesHandOver = false},
    {.type = Grenade,
     .grenade = GrenadeType::Mine,
     .blow = BlowEffect::Blast,
     .isLaid = true,
     .survivesHandOver = false},
    {.type = Grenade,
     .grenade = GrenadeType::RemoteExplosive,
     .blow = BlowEffect::Blast,
     .isLaid = true,
     .survivesHandOver = false},
    {.type = Grenade, .grenade = GrenadeType::ClusterExplosive, .blow = BlowEffect::Blast, .survivesHandOver = false},
    {.type = ClusterExplosiveGrenadeChild, .blow = BlowEffect::Blast, .survivesHandOver = false},
    {.type = Rocket, .blow = BlowEffect::Blast},
    {.type = RocketHoming, .blow = BlowEffect::Blast, .moves = true, .topSpeed = 40, .sparesOwner = true},
    {.type = PlaneBombingLineProjectile, .blow = BlowEffect::Blast, .sparesOwner = true},
    {.type = RocketArtilleryProjectile, .blow = BlowEffect::Blast, .sparesOwner = true},

    // Units of killstreaks. Some of them turn into wrecks before they explode.
    OfSize(kGunOnTheGround, Turret, 1.8f),
    OfSize(kGunOnTheGround, TurretMovable, 2),
    {.type = WeaponPursuer,
     .blow = BlowEffect::Blast,
     .moves = true,
     .shoots = true,
     .breaks = true,
     .endsWithBlow = true,
     .survivesHandOver = false,
     .isTarget = true,
     .size = 1.5f,
     .topSpeed = 15},  // high, because the pursuer jumps at its last victim
    {.type = RadioCar,
     .blow = BlowEffect::Blast,
     .moves = true,
     .breaks = true,
     .endsWithBlow = true,
     .isTarget = true,
     .size = 1.2f,
     .sparesOwner = true},
    OfSize(kDrone, Copter, 2.5f),
    OfSize(kDrone, CopterFlamer, 2.5f),
    {.type = Dog, .moves = true, .shoots = true, .isTarget = true, .size = 1.5f},
    {.type = MGPlane, .moves = true, .shoots = true, .endsWithRounds = true, .size = 8, .topSpeed = 150},
    {.type = PlaneBombingLine,
     .moves = true,
     .launches = PlaneBombingLineProjectile,
     .shotSpeedFactor = 5,
     .size = 8,
     .topSpeed = 150},
    {.type = RocketArtilleryLauncher, .launches = RocketArtilleryProjectile},
    {.type = Wall, .isTarget = true, .size = 3},
    {.type = Shield, .isTarget = true, .isWorn = true, .size = 2.2f},
    {.type = EnergyShield, .isTarget = true, .isWorn = true, .size = 2.5f},

    // Units of the game mode, which the server controls.
    {.type = BombInBombGameMode, .belongsToMode = true},
    {.type = CS_DefuseKit, .belongsToMode = true},
    {.type = Provision, .belongsToMode = true},
    {.type = SupplyCase, .belongsToMode = true},
    {.type = DeathArea, .belongsToMode = true}};
// Does nothing and is no target. It is also the kind of a Unit that has not been given one,
// because no row has the type None.
constexpr UnitKind kUnknownKind;

}  // namespace

// Both values must match. Of(Rocket) finds its row through the default None, but Of(Grenade)
// without a grenade type ends up with kUnknownKind, because each Grenade row names one.
const UnitKind& UnitKind::Of(BattleUnitType type, GrenadeType grenade) {
  for (const UnitKind& kind : kUnitKinds) {
    if (kind.type == type && kind.grenade == grenade) return kind;
  }
  return kUnknownKind;
}

}  // namespace backend
