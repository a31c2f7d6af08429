#pragma once

#include "game/core/types/WeaponType.h"

// This folder has the player and what he owns; begin with user/LocalUser.h. Here are only helpers for items, and the
// change of his name.

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

class Weapon;
class Wear;

// The small helpers that know items.
namespace Utils {

// --- pictures of items. The stub is the picture that stands in for a missing one.

bool IsStubTexture(const engine::Texture* t);
bool IsStubSprite(const engine::Sprite* s);
// What lists of items show; null for a missing item.
engine::Texture* ParseTextureForWear(Wear* w);
engine::Sprite* ParseSpriteForWear(Wear* w);
engine::Texture* ParseTextureForWeapon(Weapon* w);
engine::Sprite* ParseSpriteForWeapon(Weapon* w);

// --- rules

int GetSlotByWeaponType(WeaponType wt);  // 0 with an error when the catalogue has no such weapon
// What the best parts add to the weapon's power.
int GetAdditionalPowerByPart(const Weapon& selectedWeapon);

}  // namespace Utils
