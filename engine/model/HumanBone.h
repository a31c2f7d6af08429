#pragma once

#include "engine/base/Enum.h"

namespace engine {

// The bones that every human figure has, by the numbers that a model gives them with `human`. None is no bone.
ENGINE_ENUM(HumanBone, int32_t, Hips, LeftUpperLeg, RightUpperLeg, LeftLowerLeg, RightLowerLeg, LeftFoot, RightFoot,
            Spine, Chest, Neck, Head, LeftShoulder, RightShoulder, LeftUpperArm, RightUpperArm, LeftLowerArm,
            RightLowerArm, LeftHand, RightHand, LeftToes, RightToes, UpperChest = 54, None);

}  // namespace engine
