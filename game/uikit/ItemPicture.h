#pragma once

class CCItem;
class Weapon;

namespace engine {
class Sprite;
}

// The sprite that represents an item on all screens. A painted weapon has the sprite of its paint. If the image file is
// missing, returns the vector icon with the file's name from assets/signs/, or else the icon of the item's class.
engine::Sprite* ItemPicture(CCItem& item);
engine::Sprite* PlainItemPicture(CCItem& item);  // ignores the paint that the local player has applied
engine::Sprite* KindSign(const CCItem& item);    // the vector icon of the item's class
// The sprite of another player's weapon with this paint. Without a paint, or if the weapon does not have it, the plain
// weapon.
engine::Sprite* PaintedWeaponPicture(Weapon& weapon, std::string_view paint);
