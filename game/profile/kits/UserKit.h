#pragma once

#include "game/profile/kits/LocalKitSlots.h"
#include "game/profile/kits/LocalPlayerView.h"

struct Loadout;

// A loadout: the items that the player takes into battle.
class UserKit : public engine::Object {
 public:
  // Creates a kit that has not been bought yet. It has no slots.
  explicit UserKit(int kitSlot);
  UserKit(int kitSlot, const Loadout& loadout);

  const int Slot;  // the kit's number
  const bool IsEmpty;

  LocalWeaponSlot WeaponSlot;
  LocalPlayerView View;
  LocalGrenadeSlot GrenadeSlot;
  LocalBoosterSlot BoosterSlot;
  LocalKillStreakSlot KillStreakSlot;

  // Puts the items of the other kit into this one, and notifies the servers. Ignores slots that are not used in battle.
  void CopyFrom(const UserKit& other);
  // Sets all slots to the server's state.
  void Restore(const Loadout& loadout);
  std::string ToString() const;
};
