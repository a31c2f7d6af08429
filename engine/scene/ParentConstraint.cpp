#include "engine/scene/ParentConstraint.h"

namespace engine {

void ParentConstraint::OnLateFrame() {
  Vec3 position;
  Quat rotation;
  float total = 0;
  for (const Source& source : _sources) {
    if (!source.object || source.weight <= 0) continue;
    total += source.weight;
    position = Lerp(position, source.object->Position(), source.weight / total);
    rotation = Lerp(rotation, source.object->Rotation(), source.weight / total);
  }
  if (total > 0) Owner().SetPositionAndRotation(position, rotation);
}

ENGINE_DESCRIBE(ParentConstraint) {
  is.Base<Component>();
  is.Fields<&ParentConstraint::_sources>();
}

ENGINE_DESCRIBE(ParentConstraint::Source) {
  is.Fields<&Source::object, &Source::weight>();
}

}  // namespace engine
