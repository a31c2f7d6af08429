#include "game/profile/items/Grenade.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/profile/records/ItemRecords.h"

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
  using enum ::GrenadeType;
  static const std::pair<::GrenadeType, std::vector<std::string_view>> kNames[] = {
      {Explosive,
       {"Frag", "M61", "M61_Legendary", "M67", "M67_NewYear", "RGD33", "Stielhandgranate", "F1_Grenade", "Halloween",
        "SturmpistoleRocket", "CrossbowExploGrenade", "CrossbowExploGrenadeBlood"}},
      {Flashbang, {"Flash", "M84", "FlarepistoleRocket"}},
      {Smoke, {"Smoke", "M18", "CrossbowSmokeGrenade"}},
      {Fire, {"Fire", "M14", "MolotovWhiskey", "MolotovSoviet", "CrossbowFireGrenade"}},
      {Toxic, {"M18Toxic", "CrossbowToxicGrenade"}},
      {Mine, {"Mine"}},
      {RemoteExplosive, {"SatchelCharge"}},
  };
  for (const auto& [type, names] : kNames) {
    if (std::ranges::find(names, systemName) != names.end()) return type;
  }
  Log::Error("[DetermineGrenadeTypeByItsSystemName] Unknown system name '{0}'! GrenadeType.Explosion will be used!",
             systemName);
  return Explosive;
}

std::string Grenade::ToString() const {
  return Format("[Grenade] ItemID={0}, Count={1}, Slot={2}({2:D})", ItemID, Count, Slot);
}
