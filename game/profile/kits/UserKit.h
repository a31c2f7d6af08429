#pragma once

#include "game/profile/kits/LocalKitSlots.h"
#include "game/profile/kits/LocalPlayerView.h"

struct Loadout;

// What the player takes into battle.
class UserKit : public engine::Object {
 public:
  // A kit that is not bought yet: its containers have no slots.
  explicit UserKit(int kitSlot);
  UserKit(int kitSlot, const Loadout& loadout);

  const int Slot;  // the kit's number
  const bool IsEmpty;

  LocalWeaponSlot WeaponSlot;
  LocalPlayerView View;
  LocalGrenadeSlot GrenadeSlot;
  LocalBoosterSlot BoosterSlot;
  LocalKillStreakSlot KillStreakSlot;

  // Takes what a fighter can carry of the other kit, and tells the servers.
  void CopyFrom(const UserKit& other);
  // The server says that it holds this.
  void Restore(const Loadout& loadout);
  std::string ToString() const;
};
