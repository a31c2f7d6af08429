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
void ShowBank(CCItem& item);  // opens the packs of the shop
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
  std::string_view sign, hint, button;  // `hint` and `button` are terms
  engine::Callback<CCItem&> ItemCallbacks::*action;
  int (*value)(const CCItem&) = nullptr;  // parameter "VALUE" of the hint, such as a level; -1: unknown
};
const Source* SourceOf(const CCItem& item);  // null if the item is sold or crafted

// Whether the player can get the item on this server, or has it. Without a store, what only the store sells is out of
// reach.
bool IsObtainable(const CCItem& item);

// The store's price of an item that is only sold for real money. Nothing if the server has no store.
struct StoreOffer {
  std::string productId;
  std::string price;  // empty while the store does not know the product
};
std::optional<StoreOffer> StoreOfferOf(const CCItem& item);

}  // namespace ItemSources
