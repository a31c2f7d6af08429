#pragma once

#include <optional>
#include <vector>

#include "backend/battle/fight/Damage.h"
#include "backend/battle/fight/Verdict.h"
#include "backend/battle/kits/Gear.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/battle/CustomTypes.h"

namespace backend {

// What a fighter carries through one life, what is in his hand, and when each thing is ready again. It answers with a
// verdict and sends nothing. `time` is when his client says that he has done it.
class Arsenal {
 public:
  struct Weapon {
    WeaponStats stats;
    int loaded = 0, reserve = 0;
    int nextShot = 0;
    int killstreak = 0;     // that has put it into his hands; 0: none
    bool isPicked = false;  // it is not his kit's

    uint8_t Slot() const { return stats.sent.WeaponSlot; }
    battle::WeaponAmmoData Rounds() const;
  };

  // Everything is full. The wished slot is in hand if it holds a weapon, else the first.
  Arsenal(const Gear& gear, std::optional<uint8_t> slot);

  const Weapon& InHand() const { return _weapons[_inHand]; }
  const Weapon* InSlot(uint8_t slot) const;
  const Weapon* WithID(int id) const;
  // The fighter's client may not know yet that it is gone.
  bool HadJustNow(int id) const { return _justRemovedID == id; }
  bool HadSlotJustNow(uint8_t slot) const { return _justRemoved == slot; }
  // Another weapon has taken the slot that he holds: until his client hears of it, it fires the last one.
  bool MayFireReplaced(int now) const;

  // Whether this gun has been heard so lately that it cannot be ready, whatever his stamps say. `now` is the server's.
  bool IsReceivedTooSoon(uint8_t slot, int now) const;
  void NoteShot(int now, int time);
  // Takes a round, or the stroke that a blade was launched for.
  Verdict Fire(uint8_t slot, int time);
  // Allows one stroke, whatever is in hand.
  Verdict LaunchBlade(bool isQuick, int now);

  // The counts move at once. Returns when he can fire again; nothing when there is nothing to load.
  std::optional<int> Reload(int time);

  struct Switch {
    int readyAt = 0;
    std::optional<battle::WeaponAmmoData> undoneReload;  // the counts of the weapon that he has put away
  };
  // Nothing for an empty slot. `now` is when it is heard.
  std::optional<Switch> SwitchTo(uint8_t slot, int time, int now);
  // For a weapon that the server hands him. What he had before may still fire on its way here.
  std::optional<Switch> HandOver(uint8_t slot, int now);
  int DrawnAt() const { return _drawnAt; }  // what is in hand

  // --- What comes and goes in the course of a life
  const std::vector<Weapon>& Weapons() const { return _weapons; }
  // Not the last one, nor a blade, nor a killstreak's.
  bool MayDrop(uint8_t slot) const;
  // What comes into his hand with these is drawn as any other.
  Weapon Remove(uint8_t slot, int now);
  // The weapon replaces whatever its slot holds.
  void Take(Weapon weapon, int now);
  void SetRounds(int id, int loaded, int reserve);

  struct Grenade {
    GrenadeStats stats;
    int left = 0, readyAt = 0;
    int given = 0;  // of those, picked up in the battle: he has not bought them
  };
  const std::vector<Grenade>& Grenades() const { return _grenades; }
  Grenade* GrenadeInSlot(uint8_t slot);  // null for an empty one
  // One more of what the slot holds, or another kind in its place.
  const Grenade& Take(const GrenadeStats& grenade);

  const BoosterStats* FindBooster(int id) const;
  // Takes a charge, or says why not. `missing` is what he lacks of his full health and armour.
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
  int _busyUntil = 0;                   // with the last shot or switch, from when it was heard
  std::optional<Reloading> _reloading;  // of the weapon in hand; it stays after its time
  std::optional<int> _strokeUntil;
  std::optional<uint8_t> _justRemoved;  // or taken from his hand: shots from this slot may still be on their way
  std::optional<int> _justRemovedID;
  std::optional<int> _replacedAt;  // in his hand
};

}  // namespace backend
