/*
 * Copies the stats of a wear from its catalogue record and derives its text key, icons and menu
 * model path from its type and SystemName.
 */
#include "game/profile/items/Wear.h"

#include "engine/base/Format.h"
#include "game/records/ItemRecords.h"

using namespace engine;

// The number json.wt is cast without a check, so the values of CCWearType must agree with the
// numbers in the records. WearType is set before the body runs, which needs it for the text key
// and the icons.
Wear::Wear(const JSON_Wear& json)
    : IUpgradableCCItem(json),
      WearType(static_cast<CCWearType>(json.wt)),
      Additional_Armor(json.stArm),
      Additional_Health(json.stAHe),
      Additional_MovementSpeed(json.stMSp),
      Additional_Grenades(json.stAGr),
      Additional_DamageProtection(json.stPDa),
      Additional_HeadshotProtection(json.stPHe),
      Additional_ExplosionProtection(json.stPEx),
      Additional_KnifeProtection(json.stPD01),
      Additional_HandgunProtection(json.stPD03),
      Additional_MachineGunProtection(json.stPD04),
      Additional_GatlingGunProtection(json.stPD06),
      Additional_ShotgunProtection(json.stPD07),
      Additional_SniperRifleProtection(json.stPD10),
      Additional_SubMachineGunProtection(json.stPD17),
      Additional_ArmorPenetration(json.stPen),
      Additional_HeadDamage(json.stDHe),
      Additional_GrenadeDamage(json.stDGr),
      Additional_KnifeDamage(json.stD01),
      Additional_HandgunDamage(json.stD03),
      Additional_MachineGunDamage(json.stD04),
      Additional_GatlingGunDamage(json.stD06),
      Additional_ShotgunDamage(json.stD07),
      Additional_SniperRifleDamage(json.stD10),
      Additional_SubMachineGunDamage(json.stD17) {
  ItemID = json.i;
  Order = json.ord;
  ArmoryExp = json.aXp;
  // The key contains the type as well as the name, so wears of different types can share a
  // SystemName and still have separate texts.
  SetLocalization(Format("Wears/wear_{0}_{1}", WearType, SystemName));
  SetIcons(Format("Items/{0}/{1}", WearType, SystemName));
}

std::string Wear::ResourceMenuModelPath() const {
  // Only the type Others has a model path. Callers get an empty string for the rest and must
  // expect it.
  return WearType == CCWearType::Others ? "Wears/" + SystemName : "";
}
