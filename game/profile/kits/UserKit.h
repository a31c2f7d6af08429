#pragma once

#include "game/profile/kits/KitSlots.h"
#include "game/profile/kits/PlayerView.h"

// What the player takes into battle.
struct UserKit {
  ::WeaponSlot WeaponSlot;
  PlayerView View;
  LocalGrenadeSlot GrenadeSlot;
  LocalBoosterSlot BoosterSlot;
  ::KillStreakSlot KillStreakSlot;
};
