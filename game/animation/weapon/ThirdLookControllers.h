#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class AnimatorController;
}

// The controllers for items in the hands of a fighter in third-person view. If an item has no controller file, its
// controller is derived from the way in which it is held; each item gets a controller with its own name. The group
// AnimatorsAssets provides them as "Weapons/thirdlook/NAME", "Boosters/...", "Grenades/...", "Killstreaks/..." and
// "Misc/thirdlook/Bomb".
namespace ThirdLookControllers {

engine::AnimatorController* OfWeapon(std::string_view systemName);
engine::AnimatorController* OfBooster(std::string_view systemName);
engine::AnimatorController* OfGrenade(std::string_view systemName);
// Returns the controller for the device that calls this killstreak, such as a tablet or the whistle for the dog. `type`
// is the name of a KillStreakType.
engine::AnimatorController* OfKillstreak(std::string_view type);
engine::AnimatorController* OfBomb();

// Loads the clips for all ways of holding items in advance, because loading them takes too long for a frame of the
// battle.
void Preload();
std::vector<std::string> ClipFiles();  // the paths of the files that Preload loads

}  // namespace ThirdLookControllers
