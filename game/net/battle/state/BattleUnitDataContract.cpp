/*
 * Translates a battle unit to and from a dictionary whose keys are small numbers. The describe
 * table ties fields to keys: the unit's id and type are plain keys, while the other keyed fields
 * are optional. Bounds does not fit that scheme, because it travels as two corner points under two
 * keys, so ReadRest and WriteRest convert it by hand. ReadRest prints UnitID and Type in its
 * errors, so it counts on the keyed fields being filled in before it runs.
 */
#include "game/net/battle/state/BattleUnitDataContract.h"

#include "engine/base/Log.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(BattleUnitDataContract) {
  using Self = BattleUnitDataContract;
  is.Key<&Self::UnitID>(1);
  is.OptionalKey<&Self::OwnerActorID>(12);
  is.Key<&Self::Type>(2);
  is.OptionalKey<&Self::Position>(3);
  is.OptionalKey<&Self::Rotation>(4);
  is.OptionalKey<&Self::Health>(18);
  is.OptionalKey<&Self::MaxHealth>(19);
  is.OptionalKey<&Self::Armor>(16);
  is.OptionalKey<&Self::MaxArmor>(17);
  is.OptionalKey<&Self::WeaponData>(10);
  is.OptionalKey<&Self::MoveVector3TimeTrajectory>(20);
  is.OptionalKey<&Self::MoveTrajectoryPoints>(25);
  is.OptionalKey<&Self::ThrowOriginData>(41);
  is.OptionalKey<&Self::BlowNormal>(21);
  is.OptionalKey<&Self::GrenadeID>(23);
  is.OptionalKey<&Self::TimeToBlow>(24);
  is.OptionalKey<&Self::MoveSpeed>(26);
  is.OptionalKey<&Self::BlowRadius>(27);
  is.OptionalKey<&Self::KillstreakID>(28);
  is.OptionalKey<&Self::CustomProjectileSpeed>(29);
  is.OptionalKey<&Self::CustomAmmoTotal>(30);
  is.OptionalKey<&Self::DurationMSec>(31);
  is.OptionalKey<&Self::WaypointsID>(32);
  is.OptionalKey<&Self::Distance>(34);
  is.OptionalKey<&Self::RapidityMSec>(35);
  is.OptionalKey<&Self::SupplyCaseDropType>(36);
  is.OptionalKey<&Self::SupplyCaseDropItemID>(37);
  is.OptionalKey<&Self::ProvisionType>(38);
  is.OptionalKey<&Self::MaxAimDeltaInRad>(40);
  is.OptionalKey<&Self::Velocity>(42);
  is.OptionalKey<&Self::BlowDelayMSec>(43);
  is.OptionalKey<&Self::RotationSpeed>(46);
  is.OptionalKey<&Self::AimSpeed>(47);
  is.OptionalKey<&Self::BlowCounts>(44);
  is.OptionalKey<&Self::IsGrenadeLauncherGrenade>(45);
  // Bounds is listed without a key because it has two. ReadRest and WriteRest use 48 and 49 for
  // it, so no other field of this table may take those numbers.
  is.Fields<&Self::Bounds>();
  is.OptionalKey<&Self::Team>(50);
  is.OptionalKey<&Self::DelaySec>(51);
}

constexpr uint8_t kBoundsMinKey = 48, kBoundsMaxKey = 49;

void BattleUnitDataContract::ReadRest(const Dictionary& table) {
  const auto min = table.GetOptional<Vec3>(kBoundsMinKey), max = table.GetOptional<Vec3>(kBoundsMaxKey);
  if (min && max) {
    // Half the size of the box. Corners (2, 0, 4) and (6, 2, 10) give extents (2, 1, 3), and the
    // next line gives the centre (4, 1, 7).
    const Vec3 extents = (*max - *min) * 0.5f;
    Bounds = {*min + extents, extents};
  } else if (min) {
    // One corner cannot define a box, so Bounds keeps its value and the rest of the unit stays
    // usable.
    Log::Error(
        "[BattleUnitDataContract.ctor] Have BoundsMin, but does not have BoundsMax! UnitID={0}, Type={1}, min={2}",
        UnitID, Type, *min);
  } else if (max) {
    Log::Error(
        "[BattleUnitDataContract.ctor] Have BoundsMax, but does not have BoundsMin! UnitID={0}, Type={1}, max={2}",
        UnitID, Type, *max);
  }
}
void BattleUnitDataContract::WriteRest(Dictionary& table) const {
  // Without bounds neither key is written, so a reader finds no corner at all rather than half a
  // box.
  if (!Bounds) return;
  table.Set(kBoundsMinKey, Bounds->Min());
  table.Set(kBoundsMaxKey, Bounds->Max());
}

}  // namespace battle
