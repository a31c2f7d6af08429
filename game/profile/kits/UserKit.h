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

  // Copies the items that a fighter can carry from the other kit, and notifies the servers.
  void CopyFrom(const UserKit& other);
  // Sets all slots to the server's state.
  void Restore(const Loadout& loadout);
  std::string ToString() const;
};
