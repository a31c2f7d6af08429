#include "game/battle/weapons/BaseWeapon.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "game/net/battle/state/KitRecords.h"

BaseWeapon::BaseWeapon(uint8_t slotIndex, std::string systemName, const battle::WeaponDC& record)
    : WeaponID(record.WeaponID),
      Type(record.Type),
      SlotIndex(slotIndex),
      SystemName(std::move(systemName)),
      SystemNameHash(engine::StringHash(SystemName)),
      MaxLoadedAmmo(std::max<int>(record.MaxLoadedAmmo, 0)),
      MaxAmmoReserve(std::max<int>(record.MaxReservedAmmo, 0)),
      ReloadingType(static_cast<ReloadingTypes>(record.ReloadingType)),
      IsNeededToBoltAfterShot(record.BoltAction),
      ShotDurMSec(record.ShotInterval),
      ReloadDurMSec(record.ReloadTime),
      ShowingDurationMSec(record.ShowingDurationMSec),
      HidingDurationMSec(record.HidingDurationMSec),
      ZoomInDurationMSec(record.ZoomInDurationMSec),
      ZoomOutDurationMSec(record.ZoomOutDurationMSec),
      ShortRange(record.ShortRange),
      MediumRange(record.MediumRange),
      LongRange(record.LongRange),
      MaxRange(std::max({ShortRange, MediumRange, LongRange})),
      Velocity(record.Velocity / 100.0f),
      WeaponSpread(record),
      AVList(ToBattleValues(record.AVList)) {
  RestoreAmmo();
  ApplyAdditionalValues(AVList);
}

bool BaseWeapon::IsHandgunWeapon() const {
  return Type == WeaponType::HAND_GUN || Type == WeaponType::HAND_GUN_SHIELD || SystemName == "SG_Citori725";
}

bool BaseWeapon::IsAutoshotForbidden() const {
  return IsKillstreakWeapon() || Type == WeaponType::GRENADE_LAUNCHER;
}

std::string_view BaseWeapon::GetSystemName(WeaponType type) {
  switch (type) {
    case WeaponType::HAND_GUN:
      return "HG_Glock18";
    case WeaponType::MACHINE_GUN:
      return "MG_AK47";
    case WeaponType::SHOT_GUN:
      return "SG_Remington870";
    case WeaponType::SNIPER_RIFLE:
      return "SR_AWP";
    default:
      return "MG_Famas_F1";
  }
}

void BaseWeapon::RestoreAmmo() {
  LoadedAmmo = std::min(MaxLoadedAmmo, MaxAmmoReserve);
  AmmoReserve = MaxAmmoReserve - LoadedAmmo;
}

void BaseWeapon::ResetAmmo() {
  LoadedAmmo = MaxLoadedAmmo;
  AmmoReserve = MaxAmmoReserve;
}

void BaseWeapon::ResetAmmoToZero() {
  LoadedAmmo = AmmoReserve = 0;
}

void BaseWeapon::ApplyAdditionalValues(const BattleAdditionalValues& values) {
  using enum battle::ItemValueType;
  for (const auto& [type, value] : values) {
    const float factor = 1 + value / 100;
    switch (type) {
      case CharacterSpeed:
        SpeedValue += value / 100;
        break;
      case WeaponSpreadAll:
        WeaponSpread.ApplyMultiplier(factor);
        break;
      case WeaponSpreadRun:
        WeaponSpread.ApplyMultiplier(&WeaponSpreadPreset::MinMoving, factor);
        break;
      case WeaponSpreadMax:
        WeaponSpread.ApplyMultiplier(&WeaponSpreadPreset::Max, factor);
        break;
      case WeaponSpreadMin:
        WeaponSpread.ApplyMultiplier(&WeaponSpreadPreset::Min, factor);
        break;
      case WeaponOptic:
        Optics = value;
        break;
      case EffectAntiradar:
        Silence = value;
        RadarSqrDistance = value * value;
        break;
    }
  }
}

std::string BaseWeapon::ToString() const {
  return engine::Format("[BaseWeapon] SN={0}, WpnID={1}, Type={2}, Class={3}", SystemName, WeaponID, Type, TypeName());
}
