#pragma once

#include <string>

// This folder has the small messages of the HUD: the kill feed, joining and leaving players, and the latest chat lines.

class KillStreak;
class Weapon;
struct FragKill;
namespace engine {
class Sprite;
}

// The icons for the cause of a death.
namespace FragSigns {

inline constexpr const char* HEADSHOT_ICON_NAME = "Killicons_headshot";

// The name of the kill's icon. Suicides and some hit zones, such as the head, have icons of their own. All other kills
// use GetCauseSpriteName.
std::string GetSpriteName(const FragKill& frag);
std::string GetCauseSpriteName(const FragKill& frag);

// Loads the icon with a name from GetSpriteName or GetCauseSpriteName. If it does not exist, logs an error and returns
// the icon of a suicide.
engine::Sprite* Load(const std::string& spriteName);
engine::Sprite* OfWeapon(const Weapon& weapon);

// The killstreak whose weapon was used. Null if it was a weapon of the killer's kit.
KillStreak* KillstreakOfWeapon(const FragKill& frag);

}  // namespace FragSigns
