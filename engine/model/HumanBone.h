#pragma once

#include "engine/base/Enum.h"

namespace engine {

// The bones of a human figure. A model assigns them to its own bones by number, with the option `human`.
ENGINE_ENUM(HumanBone, int32_t, Hips, LeftUpperLeg, RightUpperLeg, LeftLowerLeg, RightLowerLeg, LeftFoot, RightFoot,
            Spine, Chest, Neck, Head, LeftShoulder, RightShoulder, LeftUpperArm, RightUpperArm, LeftLowerArm,
            RightLowerArm, LeftHand, RightHand, LeftToes, RightToes, UpperChest = 54, None);

}  // namespace engine
