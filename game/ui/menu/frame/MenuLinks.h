#pragma once

#include <string_view>

#include "game/core/types/ShopCost.h"

// The ways into parts of the menu that many buttons share.
namespace MenuLinks {

// The shop at the tab of this class: "GoldTabV2".
void ShowShopTab(std::string_view tabClass);
// Wherever more of this currency is to be had.
void ShowSourceOf(ShopCost::Currency currency);
void ShowSettings();

}  // namespace MenuLinks
