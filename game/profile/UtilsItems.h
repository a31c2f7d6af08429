#pragma once

#include "game/core/types/WeaponType.h"

// This folder contains the player's profile, and the items that players can own. Begin with user/LocalUser.h. The files
// outside the subfolders are helpers for items, and the change of the player's name.

namespace engine {
class Sprite;
class Texture;
}  // namespace engine

class Weapon;
class Wear;

// Small helpers for items.
namespace Utils {

// --- Images of items. "Stub" names the placeholder image that replaces a missing one.

bool IsStubTexture(const engine::Texture* t);
bool IsStubSprite(const engine::Sprite* s);
// Return the image for lists of items, or null if the item is null.
engine::Texture* ParseTextureForWear(Wear* w);
engine::Sprite* ParseSpriteForWear(Wear* w);
engine::Texture* ParseTextureForWeapon(Weapon* w);
engine::Sprite* ParseSpriteForWeapon(Weapon* w);

// --- Rules

int GetSlotByWeaponType(WeaponType wt);  // returns 0 and logs an error if the catalogue has no weapon of this type
// Returns the power that the weapon would gain from the best part of each type.
int GetAdditionalPowerByPart(const Weapon& selectedWeapon);

}  // namespace Utils
