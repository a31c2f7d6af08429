#pragma once

#include <string_view>

class PoseData;
class PoseStateMachineController;

// The poses of a weapon that has no files of its own, derived from its model and from how it is held. Each is made
// once.
namespace WeaponPoses {

// The machine that all share, with the hold that brings this weapon's socket "Butt" to the shoulder. Null when the
// shared one is missing.
PoseStateMachineController* MachineOf(std::string_view modelName);

// How the menu's fighter holds it: its file in Weapons/Poses/menu/, else as its style's clip "Menu" begins. Null
// without either.
PoseData* MenuPoseOf(std::string_view modelName);

}  // namespace WeaponPoses
