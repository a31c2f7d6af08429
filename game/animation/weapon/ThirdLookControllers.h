#pragma once

#include <string_view>

namespace engine {
class AnimatorController;
}

// The controllers of the items in the hands of a fighter who is seen from outside. One that has no file of its own is
// derived from how its item is held; each name has its own, which bears that name. The group AnimatorsAssets gives
// them out as "Weapons/thirdlook/NAME" and "Boosters/thirdlook/NAME".
namespace ThirdLookControllers {

engine::AnimatorController* OfWeapon(std::string_view systemName);
engine::AnimatorController* OfBooster(std::string_view systemName);

// Reads the clips of every way of holding, which is too slow for a frame of the battle.
void Preload();

}  // namespace ThirdLookControllers
