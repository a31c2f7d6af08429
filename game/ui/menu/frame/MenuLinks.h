#pragma once

#include <string_view>

#include "game/core/types/ShopCost.h"

// Opens parts of the menu to which several buttons lead.
namespace MenuLinks {

// Shows the tab of this class in the shop, for example "GoldTabV2". `reason` is a localisation term, whose text
// replaces the tip on the tab.
void ShowShopTab(std::string_view tabClass, std::string_view reason = {});
// Whether the player can get more of the currency for money or by exchange. False for gold, keys and tickets if the
// server has no store.
bool HasOffersOf(ShopCost::Currency currency);
// Shows the window or popup in which the player can get more of the currency. If there are no offers, a popup says how
// to earn it. `isMissing`: says that the player has too little of it for a purchase.
void ShowSourceOf(ShopCost::Currency currency, bool isMissing = false);
void ShowSettings();

}  // namespace MenuLinks
