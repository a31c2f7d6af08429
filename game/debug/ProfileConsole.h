#pragma once

#include "engine/debug/Console.h"
#include "engine/scene/Component.h"
#include "game/profile/items/CCItem.h"
#include "game/profile/user/Inventory.h"

// What testers do with the player's belongings from the console: kits, parts, looks, blueprints and statistics. "Show
// profile" lists the ids of what he owns; against the local servers "BackendGiveEverything" and "Refresh profile" add
// all the rest.
//
//   Item = 140
//   Equip weapon
//
// "Buy weapon" and its like ask as the shop does: "click Buy" says yes.
class ProfileConsole : public engine::Component {
 public:
  void OnStart() override;

 private:
  void AddEquipping();
  void AddKits();
  void AddParts();
  void AddBlueprints();
  void AddStatistics();
  void AddShop();  // what he buys, upgrades and opens
  void AddBank();
  // An action on the owned item whose id is in `Item`.
  template <class T>
  void AddForOwned(const char* name, std::function<void(T&)> run) {
    AddForItem(
        name, [](int id) -> CCItem* { return FindItem(Inventory::Instance().Owned<T>(), id); },
        [run](CCItem& item) { run(static_cast<T&>(item)); });
  }
  void AddForItem(const char* name, CCItem* (*find)(int id), std::function<void(CCItem&)> run);

  engine::ConsoleVariable<int> _item{"Item", 0};  // the id of an item, a blueprint or a player, or the type of a chest
  engine::ConsoleVariable<int> _slot{"Slot", 1};  // a kit's number, or the slot of a weapon, killstreak or medal
  engine::ConsoleVariable<int> _count{"Count", 10};  // copies of a blueprint, or how often money is exchanged
  engine::ConsoleVariable<std::string> _product{"Product", "gold1"};  // of the store
};
