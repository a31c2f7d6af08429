#pragma once

#include "engine/debug/Console.h"
#include "engine/scene/Component.h"

// What testers do with the player's belongings from the console: kits, parts, looks, blueprints and statistics. "Show
// profile" lists the ids of what he owns; against the local servers "BackendGiveEverything" and "Refresh profile" add
// all the rest.
//
//   Item = 140
//   Equip weapon
class ProfileConsole : public engine::Component {
 public:
  void OnStart() override;

 private:
  void AddEquipping();
  void AddKits();
  void AddParts();
  void AddBlueprints();
  void AddStatistics();
  // An action on the owned item whose id is in `Item`.
  template <class T>
  void AddForOwned(const char* name, std::function<void(T&)> run);

  engine::ConsoleVariable<int> _item{"Item", 0};     // the id of an item, a blueprint or a player
  engine::ConsoleVariable<int> _slot{"Slot", 1};     // a kit's number, or the slot of a weapon, killstreak or medal
  engine::ConsoleVariable<int> _count{"Count", 10};  // copies of a blueprint
};
