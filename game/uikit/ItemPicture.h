#pragma once

class CCItem;
class Weapon;

namespace engine {
class Sprite;
}

// What screens show of an item: its picture, which for a painted weapon is that of its paint. An item without one has
// the sign that bears its picture's name, else the sign of its class.
engine::Sprite* ItemPicture(CCItem& item);
engine::Sprite* PlainItemPicture(CCItem& item);  // whatever paint the player has given his own
engine::Sprite* KindSign(const CCItem& item);    // of its class, whichever item it is
// Of somebody else's, by the name of its paint. One that the weapon does not have, or none, leaves it plain.
engine::Sprite* PaintedWeaponPicture(Weapon& weapon, std::string_view paint);
