#pragma once

#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/items/GrenadeViewController.h"
#include "game/battle/weapons/WeaponSettings.h"

// This folder turns items into 3D models: what fighters hold, what they wear, and how both are animated.

// Marks the device itself in a killstreak's model. If the mark is on a child, the root is only a wrapper around the
// device.
class KillstreakSettings : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<KillstreakSettings>& is);
};
