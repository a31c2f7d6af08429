#pragma once

#include <string>

namespace ShopManagerUtils {

// The battle knows the tutorial's grenade by this id, which the catalogue leaves free.
inline constexpr int kTutorialGrenadeID = 1;

// Empty, with an error, for one that the catalogue lacks. The tutorial's is the catalogue's first explosive one.
std::string GetGrenadeSystemName(int grenadeID);

}  // namespace ShopManagerUtils
