#include "game/ui/menu/armory/WeaponInfoV2.h"

#include "engine/base/Format.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Theme.h"
#include "game/profile/UtilsItems.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/armory/SellBlueprintsWindowV2.h"
#include "game/ui/menu/armory/WeaponPartsPanelV2.h"
#include "game/ui/menu/items/WeaponCharacteristics.h"

using namespace engine;

ENGINE_DESCRIBE(WeaponInfoV2) {
  is.Base<EquipmentBaseInfoViewV2>();
  is.Fields<&WeaponInfoV2::_wpnPartsPanel, &WeaponInfoV2::_sellBlueprintBtn>();
}

void WeaponInfoV2::Fill(CCItem& item) {
  EquipmentBaseInfoViewV2::Fill(item);
  ApplyLockedStatsTest(item);
  _wpnPartsPanel->Fill(dynamic_cast<Weapon&>(item));
  if (_sellBlueprintBtn) _sellBlueprintBtn->Fill(item);
}

const CCItem* WeaponInfoV2::EquippedInPlaceOf(const CCItem& item) const {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  const Weapon* const inUse = kit ? kit->WeaponSlot.GetSlotItemModel(dynamic_cast<const Weapon&>(item).Slot) : nullptr;
  return inUse != &item ? inUse : nullptr;
}

std::vector<ItemCharacteristic> WeaponInfoV2::Characteristics(CCItem& item) const {
  const auto& weapon = dynamic_cast<const Weapon&>(item);
  const auto* const inUse = dynamic_cast<const Weapon*>(EquippedInPlaceOf(item));
  const bool isComparable = inUse && weapon.CanCompareWith(*inUse);
  const std::optional<DisplayedWeaponStats> other =
      isComparable ? std::optional<DisplayedWeaponStats>(*inUse) : std::nullopt;
  auto rows = WeaponCharacteristics::Rows(weapon, DisplayedWeaponStats(weapon), other ? &*other : nullptr,
                                          WeaponCharacteristics::BestOfType(weapon));
  // The power that the weapon can reach with all upgrades and the best parts.
  const float reachable = weapon.MaxPower() + static_cast<float>(Utils::GetAdditionalPowerByPart(weapon));
  ItemCharacteristic& power = rows.front();
  power.text = reachable > power.value
                   ? Format("{0}<size=17><color=#96a5b6>/{1}</color></size>", power.value, reachable)
                   : Format("{0} <size=17><color=#{1}>{2}</color></size>", power.value, Theme::Current().good.ToHex(),
                            Localisation::Translate("Items/txtHighestPower"));
  return rows;
}
