#pragma once

#include <optional>
#include <vector>

#include "backend/battle/fight/Damage.h"
#include "backend/battle/fight/Verdict.h"
#include "backend/battle/kits/Gear.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/battle/CustomTypes.h"

namespace backend {

// A fighter's weapons, grenades and boosters during one life, and when each can be used again. The functions judge
// actions, but do not notify clients. `time` is when the action happened according to the client.
class Arsenal {
 public:
  struct Weapon {
    WeaponStats stats;
    int loaded = 0, reserve = 0;
    int nextShot = 0;
    int killstreak = 0;     // id of the killstreak that lent the weapon; 0: none
    bool isPicked = false;  // whether the fighter found the weapon on the ground

    uint8_t Slot() const { return stats.sent.WeaponSlot; }
    battle::WeaponAmmoData Rounds() const;
  };

  // Starts with full ammunition. `slot` is selected if it holds a weapon, otherwise the first weapon.
  Arsenal(const Gear& gear, std::optional<uint8_t> slot);

  const Weapon& InHand() const { return _weapons[_inHand]; }
  const Weapon* InSlot(uint8_t slot) const;
  const Weapon* WithID(int id) const;
  // Whether this weapon was the last one that the server has removed. The client may still use it, because it may not
  // have been notified yet.
  bool WasJustRemoved(int id) const { return _justRemovedID == id; }
  bool WasSlotJustChanged(uint8_t slot) const { return _justRemoved == slot; }
  // Whether the client may still fire the weapon that was just replaced, because it has not been notified yet.
  bool MayFireReplaced(int now) const;

  // Whether a shot arrives too soon after the previous one of this gun. Compares the times of arrival, because a client
  // can send false timestamps. `now` is the server's time.
  bool IsReceivedTooSoon(uint8_t slot, int now) const;
  void NoteShot(int now, int time);
  // Handles a shot or a stroke. A shot uses up a round. A stroke is only valid after LaunchBlade.
  Verdict Fire(uint8_t slot, int time);
  // Allows one stroke with the blade, even if another weapon is selected.
  Verdict LaunchBlade(bool isQuick, int now);

  // Loads the selected gun. The new counts apply at once. Returns when the gun can fire again, or nothing if there is
  // nothing to load.
  std::optional<int> Reload(int time);

  struct Switch {
    int readyAt = 0;
    std::optional<battle::WeaponAmmoData> undoneReload;  // the previous weapon's rounds, if its reload was cancelled
  };
  // Returns nothing for an empty slot. `now` is when the request arrived.
  std::optional<Switch> SwitchTo(uint8_t slot, int time, int now);
  // Selects the weapon that the server has just put into this slot. The client may still fire the previous weapon.
  std::optional<Switch> HandOver(uint8_t slot, int now);
  int DrawnAt() const { return _drawnAt; }  // when the selected weapon is ready

  // --- Changes during a life
  const std::vector<Weapon>& Weapons() const { return _weapons; }
  // False for the last weapon, a blade and a killstreak's weapon.
  bool MayDrop(uint8_t slot) const;
  // If Remove or Take changes the selected weapon, the new one can only fire after it has been drawn.
  Weapon Remove(uint8_t slot, int now);
  // Replaces the weapon in the same slot.
  void Take(Weapon weapon, int now);
  void SetRounds(int id, int loaded, int reserve);

  struct Grenade {
    GrenadeStats stats;
    int left = 0, readyAt = 0;
    int given = 0;  // how many of `left` the fighter has found during the battle; his account does not pay for them
  };
  const std::vector<Grenade>& Grenades() const { return _grenades; }
  Grenade* GrenadeInSlot(uint8_t slot);  // null for an empty slot
  // Adds one grenade. If its slot contains another kind of grenade, the new one replaces it.
  const Grenade& Take(const GrenadeStats& grenade);

  const BoosterStats* FindBooster(int id) const;
  // Uses up one charge of the booster. Returns Ok, or the reason why the booster cannot be used. `missing` is the
  // health and armour that the fighter has lost.
  battle::ReturnCode UseBooster(int id, const Vitals& missing, int now);

 private:
  struct Reloading {
    int until = 0;
    int loadedBefore = 0, reserveBefore = 0;
  };
  struct Booster {
    BoosterStats stats;
    int readyAt = 0;
  };
  Weapon* FindBlade();
  void ForgiveStroke();
  void Draw(int now);

  std::vector<Weapon> _weapons;
  std::vector<Booster> _boosters;
  std::vector<Grenade> _grenades;
  size_t _inHand = 0;
  int _drawnAt = 0;
  // When the gun is ready after its latest shot, or after a weapon switch. Based on when the messages arrived, not on
  // the client's timestamps.
  int _busyUntil = 0;
  std::optional<Reloading> _reloading;  // the selected weapon's latest reload, even if it has ended
  std::optional<int> _strokeUntil;
  // slot of the last weapon that was removed or replaced; the client may still fire it for a moment
  std::optional<uint8_t> _justRemoved;
  std::optional<int> _justRemovedID;
  std::optional<int> _replacedAt;  // when the selected weapon was last replaced
};

}  // namespace backend
