#include "game/battle/units/core/BattleUnitsFactory.h"

#include <map>

#include "game/battle/contracts/IBattlePlayer.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

namespace {

struct KindRow {
  BattleUnitsFactory::Owned owned;
  BattleUnitsFactory::Maker maker;
};

std::map<BattleUnitType, KindRow>& KindTable() {
  static std::map<BattleUnitType, KindRow> kinds;
  return kinds;
}

}  // namespace

bool BattleUnitsFactory::Define(BattleUnitType type, Owned owned, Maker maker) {
  return KindTable().emplace(type, KindRow{owned, maker}).second;
}

std::unique_ptr<BattleUnitBase> BattleUnitsFactory::Create(const battle::BattleUnitDataContract& record,
                                                           IBattle& battle) {
  const bool isOwned = record.OwnerActorID.has_value();
  const auto kind = KindTable().find(record.Type);
  if (kind == KindTable().end() || kind->second.owned == (isOwned ? Owned::ByNobody : Owned::ByPlayer)) {
    Log::Error("[BattleUnitsFactory.Create] Unknown battle unit type '{0}'!", record.Type);
    return nullptr;
  }
  try {
    return kind->second.maker(record, battle);
  } catch (const std::exception& e) {
    Log::Error("[BattleUnitsFactory.Create] {0} ev={1}", e.what(), record);
    return nullptr;
  }
}

void BattleUnitsFactory::ThrowMissing(const char* name) {
  throw std::runtime_error(Format("Has no {0} in BattleUnitDataContract!", name));
}

void BattleUnitsFactory::ThrowNotPositive(const char* name) {
  throw std::runtime_error(Format("{0} in BattleUnitDataContract is not above 0!", name));
}

std::unique_ptr<BattleWeapon> BattleUnitsFactory::CreateBattleWeaponForBattleUnit(
    const battle::BattleUnitDataContract& record, IBattle& battle) {
  IBattlePlayer* const owner = record.OwnerActorID ? battle.GetPlayer(*record.OwnerActorID) : nullptr;
  if (record.WeaponData.Empty() || !owner) return nullptr;
  const auto weapon = battle::LooseWeaponDC::From(record.WeaponData);
  return BattleWeapon::CreateBattleWeaponForBattleUnit({weapon.WeaponSlot, weapon.SystemName, weapon, *owner, battle});
}
