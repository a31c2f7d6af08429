#pragma once

#include <functional>
#include <string>

#include "engine/base/Callback.h"

// This folder contains what all windows with items share: the list of cards, the panel of the selected item, the popups
// of upgrades, and the links to where the player can get an item.
//
//   EquipmentSelectWindowV2   base class of these windows
//   EquipmentBaseInfoViewV2   base class of the panel, with a view for each state of the item, such as "not owned"
//   ItemSources               opens the window in which the player can get an item

class CCItem;

// The handlers of the panel's buttons. Most receive the item that the panel shows.
struct ItemCallbacks {
  engine::Callback<CCItem&> onBuy, onCraft, onUpgrade, onEquip, onInChests, onInBank, onInSeason, onInEvent, onInGacha;
  engine::Callback<> onTakeOff;                           // takes off the equipped item
  engine::Callback<const std::string&> onBuyByRealMoney;  // the argument is the store's product id
  std::function<bool(const CCItem&)> isItemEquipped;      // empty: CCItem::IsUsedByLocalUser is used
};
