#include "game/profile/items/CCItem.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/records/ItemRecords.h"

using namespace engine;

CCItem::CCItem(const JSON_BaseItem& json)
    : SystemName(json.sname.empty() ? json.sn : json.sname),
      RarityType(ItemRarityTypeHelper::ConvertOldToNew(static_cast<ItemRarityType>(json.rar))),
      AdditionalValues(JSON_AdditionalValues{FromJson<std::vector<JSON_AdditionalValues::JSON_Value>>(json.val)}),
      ShopCost(ToShopCost(json.sc)),
      PrevShopCost(ToShopCost(json.psc)),
      Discount(json.d),
      IsHit(json.p),
      NeedLvl(json.nl),
      State(static_cast<ItemStateType>(json.ena)),
      IsEnabled(State != ItemStateType::Disable && State != ItemStateType::Upgrade) {
  if (!json.sname.empty()) Log::Error("!!!!!!!!!!! USING SNAME");
}

Ico& CCItem::Ico() {
  return ::Ico::OfItem(_ico, IcoFileName);
}

Ico& CCItem::IcoBig() {
  return ::Ico::OfItem(_icoBig, IcoBigFileName.empty() ? IcoFileName : IcoBigFileName);
}

void CCItem::UnloadAsset() {
  if (_ico) _ico->UnloadAsset();
  if (_icoBig) _icoBig->UnloadAsset();
}

bool CCItem::IsUsedByLocalUser() const {
  throw std::logic_error("CCItem.IsUsedByLocalUser() have not implemented.");
}

void CCItem::EquipToLocalUser(bool) {
  throw std::logic_error("CCItem.EquipToLocalUser() have not implemented.");
}

void CCItem::SetLocalization(const std::string& stem) {
  Name = stem + "_name";
  Desc = stem + "_desc";
  SubTypeDesc = stem + "_subType";
}

void CCItem::SetIcons(const std::string& name) {
  IcoFileName = name;
  IcoBigFileName = name + "_big";
}

std::string CCItem::ToString() const {
  return Format(
      "[CCItem] SystemName={0}, ItemID={1}, Enabled={2}, IsBuyed={3}, IsNewAdded={4}, NeedLvl={5}, ItemType={6}, "
      "State={7}, RarityType={8}, IsContainedInAnyBankSet={9}",
      SystemName, ItemID, IsEnabled, IsBuyed, IsNewlyAdded, NeedLvl, ItemType(), State, RarityType,
      IsContainedInAnyBankSet());
}
