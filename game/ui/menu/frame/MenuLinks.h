#pragma once

#include <string_view>

#include "game/core/types/ShopCost.h"

// The ways into parts of the menu that many buttons share.
namespace MenuLinks {

// The shop at the tab of this class: "GoldTabV2". The term of a reason is said in place of its advice.
void ShowShopTab(std::string_view tabClass, std::string_view reason = {});
// Wherever more of this currency is to be had.
void ShowSourceOf(ShopCost::Currency currency, std::string_view reason = {});
void ShowSettings();

}  // namespace MenuLinks
