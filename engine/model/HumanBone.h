#pragma once

#include "engine/base/Enum.h"

namespace engine {

// The standard bones of a human figure. A model file marks a bone as one of them with the option `human N`, where N is
// the number in this enumeration.
ENGINE_ENUM(HumanBone, int32_t, Hips, LeftUpperLeg, RightUpperLeg, LeftLowerLeg, RightLowerLeg, LeftFoot, RightFoot,
            Spine, Chest, Neck, Head, LeftShoulder, RightShoulder, LeftUpperArm, RightUpperArm, LeftLowerArm,
            RightLowerArm, LeftHand, RightHand, LeftToes, RightToes, UpperChest = 54, None);

}  // namespace engine
