#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/profile/items/WeaponPartSlot.h"

struct JSON_InventoryWeapon;

// The parts that the player has fitted to a weapon. They are the same in all kits. The player tries parts one by one,
// and the whole set is sent at the end. If the server refuses it, the last accepted set is restored.
class LocalWeaponPartSlot : public WeaponPartSlot {
 public:
  explicit LocalWeaponPartSlot(::Weapon& weapon);

  ::Weapon& Weapon() const { return *_wpn; }
  // Reads the parts stored on the server. Changes by the player that the server does not know yet are kept.
  void Parse(const JSON_InventoryWeapon& invWpn);
  // Copies the parts of the previous upgrade level to this weapon. Call this after an upgrade. The server is not
  // notified, because it copies the parts itself.
  void CopyValuesFromPrevUpgradeLevel(const LocalWeaponPartSlot* partsSlotToCopy);

  // These functions change a single part without notifying the server. Set returns whether anything changed. If so, it
  // also raises OnSet, unless `useCallback` is false.
  bool Set(WeaponPart& part, bool useCallback);
  void Unset(WeaponPart& part);
  // Fits several parts. If this changes anything, sends the whole set and returns true.
  bool Set(const std::vector<WeaponPart*>& parts, bool delayedRequest);
  // Returns false if the server already has this set.
  bool SendChangesToAjax(bool delayedRequest);

  // new and previous part; both null after setting several parts
  engine::Event<::Weapon&, WeaponPart*, WeaponPart*> OnSet;
  engine::Event<::Weapon&, WeaponPart&> OnUnset;
  engine::Event<> OnResponse;  // the server has replied, and the slots match its decision

 private:
  void Accept(const PartIDs& ids);

  engine::Ref<::Weapon> _wpn;
  PartIDs _currentWeaponParts{};  // the set stored on the server
  PartIDs _sentParts{};           // the last set that was sent or received
  int _pendingRequests = 0;       // number of requests without a reply
};
