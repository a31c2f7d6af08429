#include "engine/render/Visual.h"

#include <algorithm>

#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<Visual*> active;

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
  return active;
}

void Visual::OnEnable() {
  _activeIndex = static_cast<int>(active.size());
  active.push_back(this);
}

void Visual::OnDisable() {
  active[_activeIndex] = active.back();
  active[_activeIndex]->_activeIndex = _activeIndex;
  active.pop_back();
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
