#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/profile/items/WeaponPartSlot.h"

struct JSON_InventoryWeapon;

// The parts that the player has fitted to a weapon, in whichever kit it is. He tries them on one by one and sends the
// whole set; a set that the server refuses gives way to the last one that it accepted.
class LocalWeaponPartSlot : public WeaponPartSlot {
 public:
  explicit LocalWeaponPartSlot(::Weapon& weapon);

  ::Weapon& Weapon() const { return *_wpn; }
  // What the server holds. Parts that the player has fitted, and that it does not know yet, stay.
  void Parse(const JSON_InventoryWeapon& invWpn);
  // The weapon is an upgrade of the other one and keeps its parts, as the server has it by itself.
  void CopyValuesFromPrevUpgradeLevel(const LocalWeaponPartSlot* partsSlotToCopy);

  // These two tell the server nothing. The first answers whether it changed anything, and raises OnSet then if
  // `useCallback` says so.
  bool Set(WeaponPart& part, bool useCallback);
  void Unset(WeaponPart& part);
  // Sends the set, and answers true, if that changed anything.
  bool Set(const std::vector<WeaponPart*>& parts, bool delayedRequest);
  // False when the server has this set already.
  bool SendChangesToAjax(bool delayedRequest);

  engine::Event<::Weapon&, WeaponPart*, WeaponPart*> OnSet;  // new, previous; both null after a list
  engine::Event<::Weapon&, WeaponPart&> OnUnset;
  engine::Event<> OnResponse;  // the slots are as the server has decided

 private:
  void Accept(const PartIDs& ids);

  engine::Ref<::Weapon> _wpn;
  PartIDs _currentWeaponParts{};  // the set that the server holds
  PartIDs _sentParts{};           // the last one that was sent, or came from there
  int _unanswered = 0;            // other sets that are on their way to it
};
