#pragma once

#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/items/GrenadeViewController.h"
#include "game/battle/weapons/WeaponSettings.h"

// This folder turns items into models: what a fighter holds, what he wears, and what moves them.

// Marks the usable object of a killstreak's device: without one, it lies below a wrapper.
class KillstreakSettings : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<KillstreakSettings>& is);
};
