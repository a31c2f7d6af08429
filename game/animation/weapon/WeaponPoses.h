#pragma once

#include <string_view>

class PoseData;
class PoseStateMachineController;

// Poses for weapons without pose files, derived from the weapon's model and the way in which it is held. Each pose is
// created only once.
namespace WeaponPoses {

// Returns the state machine that all weapons share, with a pose that moves this weapon's socket "Butt" to the shoulder.
// Null if the shared state machine is missing.
PoseStateMachineController* MachineOf(std::string_view modelName);

// Returns the pose for the menu's fighter: from the file in Weapons/Poses/menu/, or else the start of the clip "Menu"
// for this way of holding. Null if both are missing.
PoseData* MenuPoseOf(std::string_view modelName);

}  // namespace WeaponPoses
