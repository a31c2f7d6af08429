/*
 * Formats a pose as text, with the rotation as Euler angles, and describes its two fields to the
 * engine.
 */
#include "game/animation/rig/PositionAndRotationData.h"

#include "engine/base/Format.h"

std::string PositionAndRotationData::ToString() const {
  return engine::Format("position:{0}, rotation:{1}", position, rotation.EulerAngles());
}

ENGINE_DESCRIBE(PositionAndRotationData) {
  is.Fields<&PositionAndRotationData::position, &PositionAndRotationData::rotation>();
}
