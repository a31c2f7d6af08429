/*
 * Describes position, rotation and scale as fields named exactly like their members.
 */
#include "game/animation/TransformSerializationSet.h"

ENGINE_DESCRIBE(TransformSerializationSet) {
  is.Field("position", &TransformSerializationSet::position);
  is.Field("rotation", &TransformSerializationSet::rotation);
  is.Field("scale", &TransformSerializationSet::scale);
}
