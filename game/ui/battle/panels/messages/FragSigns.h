#pragma once

#include <string>

// This folder is the table of small messages: the kill feed, who joins and leaves, and the chat's latest lines.

class KillStreak;
class Weapon;
struct FragKill;
namespace engine {
class Sprite;
}

// The signs that say how somebody died.
namespace FragSigns {

inline constexpr const char* HEADSHOT_ICON_NAME = "Killicons_headshot";

// Of the place where he was hit, if that has one; else of the cause.
std::string GetSpriteName(const FragKill& frag);
std::string GetCauseSpriteName(const FragKill& frag);

// By one of those names. One that nobody has drawn is an error, and the sign of a suicide.
engine::Sprite* Load(const std::string& spriteName);
engine::Sprite* OfWeapon(const Weapon& weapon);

// The killstreak that lent the weapon which did it; null when it was the killer's own.
KillStreak* FindLender(const FragKill& frag);

}  // namespace FragSigns
