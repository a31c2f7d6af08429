#include "game/profile/items/Grenade.h"

#include "engine/base/Log.h"
#include "game/core/types/ItemRules.h"
#include "game/records/ItemRecords.h"

using namespace engine;

Grenade::Grenade(const JSON_Grenade& json)
    : IConsumableCCItem(json),
      GrenadeType(static_cast<::GrenadeType>(json.gt)),
      Slot(static_cast<GrenadeSlotType>(static_cast<uint8_t>(json.ws))),
      Ammo(json.am),
      Damage(json.stDa) {
  ItemID = json.i;
  Order = json.ord;
  SetIcons(Format("Items/Grenades/{0}", ItemID));
  SetLocalization(Format("Grenades/g_{0}", ItemID));
  SubTypeDesc = Format("Grenades/g_{0}_subType", SystemName);
  if (json.gt < 1) {
    Log::Error("Warning! Grenade type has been determined by its system name!");
    GrenadeType = DetermineGrenadeTypeByItsSystemName(SystemName);
  }
}

GrenadeType Grenade::DetermineGrenadeTypeByItsSystemName(std::string_view systemName) {
  if (const auto type = ItemRules::Of(systemName).grenadeType; type != ::GrenadeType::None) return type;
  Log::Error("[DetermineGrenadeTypeByItsSystemName] Unknown system name '{0}'! GrenadeType.Explosion will be used!",
             systemName);
  return ::GrenadeType::Explosive;
}

std::string Grenade::ToString() const {
  return Format("[Grenade] ItemID={0}, Count={1}, Slot={2}({2:D})", ItemID, Count, Slot);
}
