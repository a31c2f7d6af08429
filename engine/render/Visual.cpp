#include "engine/render/Visual.h"

#include <algorithm>

#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<Visual*> activeVisuals;

}  // namespace

Material* Visual::SharedMaterial(int slot) const {
  return slot < MaterialCount() ? _materials[slot].Get() : nullptr;
}

void Visual::SetSharedMaterial(Material* material, int slot) {
  if (slot >= MaterialCount()) SetMaterialCount(slot + 1);
  _materials[slot] = material;
}

Material& Visual::OwnMaterial(int slot) {
  if (slot >= MaterialCount()) SetMaterialCount(slot + 1);
  return _materials[slot].Own(PlainMaterial());
}

Bounds Visual::WorldBounds() const {
  const Mesh* const mesh = DrawnMesh();
  return mesh ? mesh->LocalBounds().Transformed(DrawnPlace()) : Bounds{Owner().Position(), {}};
}

const Material& Visual::PlainMaterial() const {
  return Material::Plain();
}

const std::vector<Visual*>& Visual::Active() {
  return activeVisuals;
}

void Visual::OnEnable() {
  _activeIndex = static_cast<int>(activeVisuals.size());
  activeVisuals.push_back(this);
}

void Visual::OnDisable() {
  activeVisuals[_activeIndex] = activeVisuals.back();
  activeVisuals[_activeIndex]->_activeIndex = _activeIndex;
  activeVisuals.pop_back();
}

ENGINE_DESCRIBE(Visual) {
  is.Base<Component>();
  is.Fields<&Visual::_materials, &Visual::castsShadow, &Visual::liesInFront, &Visual::sortingOrder>();
}

ENGINE_DESCRIBE(MeshRenderer) {
  is.Base<Visual>();
  is.Fields<&MeshRenderer::_mesh>();
}

}  // namespace engine
