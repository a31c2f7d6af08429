#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Event.h"
#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/items/ItemCallbacks.h"

class Blueprint;
class ShopChest;
class WindowBaseV2;

// Opens the windows in which the player can get an item. If a window is still locked, a popup names the needed level.
namespace ItemSources {

// Crafts the item if the player has enough copies of its blueprint. Otherwise shows where to get more.
void Craft(CCItem& item);
void ShowChests(CCItem& item);
void ShowChest(ShopChest& chest);
void ShowBank(CCItem& item);  // opens the tab with packs in the shop
void ShowSeason(CCItem& item);
void ShowEvent(CCItem& item);
void ShowGacha(CCItem& item);

// Asks the open black market to show the contents of this chest.
inline engine::Event<ShopChest&> OnChestWanted;
// Asks the open window of the events to select the one with this item as a reward.
inline engine::Event<WindowBaseV2&, CCItem&> OnEventWanted;
// Asks for the popup that sells copies of a blueprint. Without a handler, the black market is opened instead.
inline engine::Event<::Blueprint&> OnBlueprintWanted;

// Describes to the player how he gets an item that the shop does not sell.
struct Source {
  ItemStateType state;
  std::string_view sign, hint, button;  // `hint` and `button` are localisation terms
  engine::Callback<CCItem&> ItemCallbacks::*action;
  // Returns the parameter "VALUE" of the hint, such as a level, or -1 if it is unknown.
  int (*value)(const CCItem&) = nullptr;
};
const Source* SourceOf(const CCItem& item);  // null if the item is sold or crafted

// Whether the player has the item, or can get it on this server. Items that only the store sells are not obtainable if
// the server has no store.
bool IsObtainable(const CCItem& item);

// The store's price of an item that is sold only for real money. StoreOfferOf returns an empty optional if the server
// has no store.
struct StoreOffer {
  std::string productId;
  std::string price;  // empty while the store does not know the product
};
std::optional<StoreOffer> StoreOfferOf(const CCItem& item);

}  // namespace ItemSources
