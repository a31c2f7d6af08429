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

// The ways to where an item may be had, for the windows in which the player finds that he lacks it. Where the game has
// no such place yet, he is told so.
namespace ItemSources {

// Makes it from its blueprint if there are copies enough; else leads to where there are more.
void Craft(CCItem& item);
void ShowChests(CCItem& item);
void ShowChest(ShopChest& chest);
void ShowBank(CCItem& item);  // at its packs
void ShowSeason(CCItem& item);
void ShowEvent(CCItem& item);
void ShowGacha(CCItem& item);

// The black market is shown, and shall tell of this chest.
inline engine::Event<ShopChest&> OnChestWanted;
// The events are shown, in this window, and shall tell of the one that brings this item.
inline engine::Event<WindowBaseV2&, CCItem&> OnEventWanted;
// For what sells copies of a blueprint. Without it, the player is led to the chests.
inline engine::Event<::Blueprint&> OnBlueprintWanted;

// Where an item is that the shop does not sell, in the player's words. Null for one that it sells, or that is crafted.
struct Source {
  ItemStateType state;
  std::string_view sign, hint, button;  // the last two are terms
  engine::Callback<CCItem&> ItemCallbacks::*action;
  int (*value)(const CCItem&) = nullptr;  // the "VALUE" of the hint: a level, a day; -1: unknown
};
const Source* SourceOf(const CCItem& item);

// What the store asks for an item that is sold for money alone. Nothing where there is no store.
struct StoreOffer {
  std::string productId;
  std::string price;  // empty while the store does not know the product
};
std::optional<StoreOffer> StoreOfferOf(const CCItem& item);

}  // namespace ItemSources
