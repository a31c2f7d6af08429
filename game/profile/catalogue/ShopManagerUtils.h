#pragma once

#include <string>

namespace ShopManagerUtils {

// The id of the tutorial's grenade in battles. No item of the catalogue has it.
inline constexpr int kTutorialGrenadeID = 1;

// Logs an error and returns an empty string if the catalogue has no such grenade. Returns the name of the first
// explosive grenade for kTutorialGrenadeID.
std::string GetGrenadeSystemName(int grenadeID);

}  // namespace ShopManagerUtils
