#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace engine {
class AnimatorController;
}

// The controllers of the items in the hands of a fighter who is seen from outside. One that has no file of its own is
// derived from how its item is held; each name has its own, which bears that name. The group AnimatorsAssets gives
// them out as "Weapons/thirdlook/NAME", "Boosters/...", "Grenades/...", "Killstreaks/..." and "Misc/thirdlook/Bomb".
namespace ThirdLookControllers {

engine::AnimatorController* OfWeapon(std::string_view systemName);
engine::AnimatorController* OfBooster(std::string_view systemName);
engine::AnimatorController* OfGrenade(std::string_view systemName);
engine::AnimatorController* OfKillstreak(std::string_view type);  // a KillStreakType's name: the dog is whistled for
engine::AnimatorController* OfBomb();

// Reads the clips of every way of holding, which is too slow for a frame of the battle.
void Preload();
std::vector<std::string> ClipFiles();  // where those stand

}  // namespace ThirdLookControllers
