#pragma once

#include <string>

#include "game/battle/views/items/BaseItemViewController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/weapons/WeaponSettings.h"

// This folder turns items into models: what a fighter holds, what he wears, and what moves them.

// On the model of a grenade.
class BaseGrenadeViewController : public engine::Component {
 public:
  std::string SystemName;
  static void Describe(engine::ClassBuilder<BaseGrenadeViewController>& is);
};

// Marks the usable object of a killstreak's device: without one, it lies below a wrapper.
class KillstreakSettings : public engine::Component {
 public:
  static void Describe(engine::ClassBuilder<KillstreakSettings>& is);
};
