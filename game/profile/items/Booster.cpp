#include "game/profile/items/Booster.h"

#include "engine/base/Format.h"
#include "game/records/ItemRecords.h"

using namespace engine;

Booster::Booster(const JSON_Booster& json)
    : IConsumableCCItem(json),
      BoosterType(static_cast<Type>(json.bt)),
      Slot(json.bs),
      Value(json.bv),
      CooldownMillisec(json.bc),
      UsageLimit(json.am) {
  ItemID = json.i;
  Order = json.ord;
  SetIcons(Format("Items/Boosters/{0}", ItemID));
  SetLocalization(Format("Boosters/b_{0}", ItemID));
}

std::string Booster::ToString() const {
  return Format("[Booster] ItemID={0}, Order={1}, base={2}", ItemID, Order, CCItem::ToString());
}
