/*
 * Lists the fields by which the engine describes a stored transform.
 */
#include "game/animation/rig/TransformSerializationSet.h"

ENGINE_DESCRIBE(TransformSerializationSet) {
  is.Fields<&TransformSerializationSet::position, &TransformSerializationSet::rotation,
            &TransformSerializationSet::scale>();
}
