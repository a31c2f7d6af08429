#pragma once

#include "engine/debug/Console.h"
#include "engine/scene/Component.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/Inventory.h"

// Console commands for the player's account: kits, parts, decorations, blueprints and statistics. "Show profile" lists
// the ids of the player's items. On the local servers, "BackendGiveEverything" and "Refresh profile" add all other
// items.
//
//   Item = 140
//   Equip weapon
//
// "Buy weapon" and similar commands ask for confirmation like the shop: "click Buy" confirms.
class ProfileConsole : public engine::Component {
 public:
  void OnStart() override;

 private:
  void AddEquipping();
  void AddKits();
  void AddParts();
  void AddBlueprints();
  void AddStatistics();
  void AddShop();  // buying, upgrading and opening chests
  void AddBank();
  // Adds a command for the owned item whose id is in `Item`.
  template <class T>
  void AddForOwned(const char* name, std::function<void(T&)> run) {
    AddForItem(
        name, [](int id) -> CCItem* { return FindItem(Inventory::Instance().Owned<T>(), id); },
        [run](CCItem& item) { run(static_cast<T&>(item)); });
  }
  void AddForItem(const char* name, CCItem* (*find)(int id), std::function<void(CCItem&)> run);

  engine::ConsoleVariable<int> _item{"Item", 0};     // id of an item, a blueprint or a player, or a ChestType
  engine::ConsoleVariable<int> _slot{"Slot", 1};     // number of a kit, or of a slot for a weapon, killstreak or medal
  engine::ConsoleVariable<int> _count{"Count", 10};  // number of blueprint copies, or of currency exchanges
  engine::ConsoleVariable<std::string> _product{"Product", "gold1"};  // product id in the store
};
