#pragma once

#include <optional>
#include <vector>

#include "backend/battle/fight/Damage.h"
#include "backend/battle/fight/Verdict.h"
#include "backend/battle/kits/Gear.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/battle/CustomTypes.h"

namespace backend {

// A fighter's weapons, grenades and boosters during one life, and when each is ready again. Returns verdicts and sends
// nothing. `time` is when the action happened according to the client.
class Arsenal {
 public:
  struct Weapon {
    WeaponStats stats;
    int loaded = 0, reserve = 0;
    int nextShot = 0;
    int killstreak = 0;     // id of the killstreak that lent the weapon; 0: none
    bool isPicked = false;  // from the ground, not from the fighter's kit

    uint8_t Slot() const { return stats.sent.WeaponSlot; }
    battle::WeaponAmmoData Rounds() const;
  };

  // Starts with full ammunition. `slot` is selected if it holds a weapon, otherwise the first weapon.
  Arsenal(const Gear& gear, std::optional<uint8_t> slot);

  const Weapon& InHand() const { return _weapons[_inHand]; }
  const Weapon* InSlot(uint8_t slot) const;
  const Weapon* WithID(int id) const;
  // Whether the weapon was the last one removed. The client may not know yet that it is gone.
  bool WasJustRemoved(int id) const { return _justRemovedID == id; }
  bool WasSlotJustChanged(uint8_t slot) const { return _justRemoved == slot; }
  // Whether the client may still fire the weapon that was just replaced, because it has not been notified yet.
  bool MayFireReplaced(int now) const;

  // Whether the previous shot of this gun arrived too recently for another one, whatever the client's timestamps say.
  // `now` is the server's time.
  bool IsReceivedTooSoon(uint8_t slot, int now) const;
  void NoteShot(int now, int time);
  // Uses up a round, or the stroke that LaunchBlade has allowed.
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
  // Selects the weapon that the server has put into this slot. Shots of the previous one may still be in transit.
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
    int given = 0;  // how many of `left` were found in the battle; they cost the account nothing
  };
  const std::vector<Grenade>& Grenades() const { return _grenades; }
  Grenade* GrenadeInSlot(uint8_t slot);  // null for an empty slot
  // Adds one grenade. Another kind replaces what its slot holds.
  const Grenade& Take(const GrenadeStats& grenade);

  const BoosterStats* FindBooster(int id) const;
  // Uses up a charge, or returns why not. `missing` is what the fighter lacks of full health and armour.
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
  int _busyUntil = 0;  // when the latest shot or weapon switch is over, counted from the arrival of its message
  std::optional<Reloading> _reloading;  // the selected weapon's latest reload; kept after its end
  std::optional<int> _strokeUntil;
  // slot of the last weapon removed or replaced: shots from it may still be in transit
  std::optional<uint8_t> _justRemoved;
  std::optional<int> _justRemovedID;
  std::optional<int> _replacedAt;  // when the selected weapon was last replaced
};

}  // namespace backend
