#include "game/profile/kits/LocalWeaponPartSlot.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/user/SignedChange.h"
#include "game/records/InventoryRecords.h"

using namespace engine;

LocalWeaponPartSlot::LocalWeaponPartSlot(::Weapon& weapon) : _wpn(&weapon) {}

void LocalWeaponPartSlot::Parse(const JSON_InventoryWeapon& invWpn) {
  const PartIDs held{invWpn.s1, invWpn.s2, invWpn.s3, invWpn.s4, invWpn.s5, invWpn.s6, invWpn.s7, invWpn.s8};
  // Keeps changes that the player has made meanwhile, because they are newer than the server's record.
  const bool isChanging = _pendingRequests > 0 || IDs() != _sentParts;
  isChanging ? void(_currentWeaponParts = held) : Accept(held);
}

void LocalWeaponPartSlot::CopyValuesFromPrevUpgradeLevel(const LocalWeaponPartSlot* partsSlotToCopy) {
  if (!partsSlotToCopy) return;
  // Checks that this weapon is an upgrade of the other one. `Upgrade` is a weapon's next level, so this weapon must
  // have a higher one. The last weapon of a chain has no next level, and is an upgrade of all others.
  const bool isUpgrade =
      _wpn->Upgrade ? _wpn->Upgrade->IsPrevLevel(partsSlotToCopy->_wpn->Upgrade.Get()) : _wpn->UpgradeID != 0;
  if (isUpgrade) Accept(partsSlotToCopy->IDs());
}

void LocalWeaponPartSlot::Accept(const PartIDs& ids) {
  WeaponPartSlot::Parse(ids);
  _currentWeaponParts = _sentParts = IDs();
}

bool LocalWeaponPartSlot::Set(WeaponPart& part, bool useCallback) {
  if (std::ranges::find(part.AllowedWeapons, _wpn) == part.AllowedWeapons.end()) {
    Log::Error("[LocalWeaponPartSlot.Set(...)] You can`t equip part={0} to weapon={1}", part, *_wpn);
    return false;
  }
  WeaponPart* const previous = (*this)[part.PartType];
  if (!SetSlot(part)) return false;
  if (useCallback) OnSet(*_wpn, &part, previous);
  return true;
}

void LocalWeaponPartSlot::Unset(WeaponPart& part) {
  if (!IsSet(part)) {
    return Log::Error("[LocalWeaponPartSlot.Unset(...)] Part {0} isn`t equipped to weapon {1}", part, *_wpn);
  }
  ResetSlot(part.PartType);
  OnUnset(*_wpn, part);
}

bool LocalWeaponPartSlot::Set(const std::vector<WeaponPart*>& parts, bool delayedRequest) {
  bool isChanged = false;
  for (WeaponPart* part : parts) isChanged |= part && Set(*part, false);
  if (!isChanged) return false;
  SendChangesToAjax(delayedRequest);
  OnSet(*_wpn, nullptr, nullptr);
  return true;
}

bool LocalWeaponPartSlot::SendChangesToAjax(bool delayedRequest) {
  const PartIDs ids = IDs();
  if (ids == _currentWeaponParts && _pendingRequests == 0) return false;
  std::string query = Format("&wid={0}", _wpn->ItemID);
  for (int i = 0; i < SlotsCount; ++i) query += Format("&s{0}={1}", i + 1, ids[i]);

  _sentParts = ids;
  const SignedChange change{WebUrls::GetUrl(UrlType::USER_KIT_CHANGE_WPN_PART_URL, query),
                            &GMNetworkManager::SetWeaponPart, delayedRequest};
  _pendingRequests += change.Send({this, [this, ids, delayedRequest](const SignedChange::Reply& reply) {
                                     --_pendingRequests;
                                     if (!reply.record) return reply.TakeBack(delayedRequest);
                                     if (reply.IsAccepted()) {
                                       _currentWeaponParts = ids;
                                     } else if (IDs() == ids) {
                                       Accept(_currentWeaponParts);
                                     }
                                     // The server may not have the last set, because its request was dropped as a
                                     // duplicate, or because an older request reached the server after it. Then send
                                     // the set again.
                                     const bool isLast = IDs() == _sentParts && _sentParts != _currentWeaponParts;
                                     if (_pendingRequests == 0 && isLast) SendChangesToAjax(false);
                                     OnResponse();
                                     reply.TakeBack(delayedRequest);
                                   }});
  return true;
}
