#pragma once

#include <functional>
#include <string>

#include "engine/base/Callback.h"

// This folder has what all windows of items share: the list of cards, the panel beside it that tells about the selected
// item, the popups of upgrades, and the ways to where an item may be had.
//
//   EquipmentSelectWindowV2   base of such a window
//   EquipmentBaseInfoViewV2   base of its panel, with a view for each thing that the item can be to the player
//   ItemSources               where a window sends the player who lacks the item

class CCItem;

// What a window does about the item that its panel shows.
struct ItemCallbacks {
  engine::Callback<CCItem&> onBuy, onCraft, onUpgrade, onEquip, onInChests, onInBank, onInSeason, onInEvent, onInGacha;
  engine::Callback<> onTakeOff;                           // the player wants nothing in the item's place
  engine::Callback<const std::string&> onBuyByRealMoney;  // with the store's product id
  std::function<bool(const CCItem&)> isItemEquipped;      // empty: the item itself says whether it is in use
};
