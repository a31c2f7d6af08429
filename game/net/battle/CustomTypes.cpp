/*
 * Describes the custom wire types of a battle: shot targets, path points, throws, drops and
 * ammunition. The two shot targets pass their own pack and unpack functions, which are templates
 * because both types send the same five values. The other types only list their fields. Every type
 * here has its own code, from 254 down to 248, and both ends must agree on it.
 */
#include "game/net/battle/CustomTypes.h"

#include "engine/wire/Bytes.h"

using namespace engine;

namespace battle {

namespace {

// Packs the target of a shot. Target type and hit zone share the first byte.
template <class Target>
std::string PackTarget(const Target& target) {
  ByteWriter writer;
  // The two values are joined by OR, so types must stay within 0x0f and hit zones must be
  // multiples of 0x10: type 0x02 with zone 0x30 gives 0x32.
  writer.Write<uint8_t>(static_cast<uint8_t>(target.TargetType) | static_cast<uint8_t>(target.HitZone));
  writer.Write(static_cast<int16_t>(target.HealthDamage)).Write(static_cast<int16_t>(target.EnergyDamage));
  if (target.TargetType == ShotTargetType::BATTLE_UNIT) {
    writer.Write(target.TargetID);
  } else {
    // One byte holds ids from 0 to 255 only. The packed target thus takes 6 bytes, or 7 for a
    // battle unit.
    writer.Write(static_cast<uint8_t>(target.TargetID));
  }
  return std::string(writer.Bytes());
}

template <class Target>
bool UnpackTarget(Target& target, std::string_view bytes) {
  ByteReader reader(bytes);
  const auto kind = reader.Read<uint8_t>();
  target.TargetType = static_cast<ShotTargetType>(kind & 0x0f);
  target.HitZone = static_cast<PlayerHitZone>(kind & 0xf0);
  target.HealthDamage = reader.Read<int16_t>();
  target.EnergyDamage = reader.Read<int16_t>();
  // The width of the id depends on the type, so the type has to be decoded before this read.
  target.TargetID = target.TargetType == ShotTargetType::BATTLE_UNIT ? reader.Read<int16_t>() : reader.Read<uint8_t>();
  return true;
}

}  // namespace

ENGINE_DESCRIBE(ShotTarget) {
  is.Custom<&PackTarget<ShotTarget>, &UnpackTarget<ShotTarget>>(254);
  is.Fields<&ShotTarget::TargetID, &ShotTarget::TargetType, &ShotTarget::HitZone, &ShotTarget::HealthDamage,
            &ShotTarget::EnergyDamage>();
}

ENGINE_DESCRIBE(BattleUnitShotTarget) {
  using Self = BattleUnitShotTarget;
  is.Custom<&PackTarget<BattleUnitShotTarget>, &UnpackTarget<BattleUnitShotTarget>>(253);
  is.Fields<&Self::TargetID, &Self::TargetType, &Self::HitZone, &Self::HealthDamage, &Self::EnergyDamage>();
}

ENGINE_DESCRIBE(Vector3Time) {
  is.Custom(252);
  is.Fields<&Vector3Time::Position, &Vector3Time::Timestamp>();
}

ENGINE_DESCRIBE(TrajectoryPoint) {
  is.Custom(251);
  is.Fields<&TrajectoryPoint::Position, &TrajectoryPoint::Rotation, &TrajectoryPoint::Timestamp>();
}

ENGINE_DESCRIBE(Direction) {
  is.Custom(250);
  is.Fields<&Direction::Origin, &Direction::Rotation>();
}

ENGINE_DESCRIBE(WeaponAmmoData) {
  is.Custom(249);
  is.Fields<&WeaponAmmoData::WpnID, &WeaponAmmoData::LoadedAmmo, &WeaponAmmoData::ReservedAmmo>();
}

ENGINE_DESCRIBE(BattleUnitThrowOriginData) {
  is.Custom(248);
  is.Fields<&BattleUnitThrowOriginData::StartTimestamp, &BattleUnitThrowOriginData::Origin,
            &BattleUnitThrowOriginData::Direction>();
}

}  // namespace battle
