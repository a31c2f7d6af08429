#include "engine/render/Visual.h"

#include <algorithm>

#include "engine/describe/ClassInfo.h"

namespace engine {

namespace {

std::vector<Visual*> active;

const Material& PlainMaterial() {
  static const Material& plain = *new Material;
  return plain;
}

}  // namespace

MaterialSlot::MaterialSlot(const MaterialSlot& other)
    : _shared(other._shared), _own(other._own ? std::make_unique<Material>(*other._own) : nullptr) {}

MaterialSlot& MaterialSlot::operator=(MaterialSlot other) {
  std::swap(_shared, other._shared);
  std::swap(_own, other._own);
  return *this;
}

Material& MaterialSlot::Own() {
  if (!_own) _own = std::make_unique<Material>(_shared ? *_shared : PlainMaterial());
  return *_own;
}

Material* Visual::SharedMaterial(int slot) const {
  return slot < MaterialCount() ? _materials[slot].Get() : nullptr;
}

void Visual::SetSharedMaterial(Material* material, int slot) {
  if (slot >= MaterialCount()) SetMaterialCount(slot + 1);
  _materials[slot] = material;
}

Material& Visual::OwnMaterial(int slot) {
  if (slot >= MaterialCount()) SetMaterialCount(slot + 1);
  return _materials[slot].Own();
}

Bounds Visual::WorldBounds() const {
  const Mesh* mesh = DrawnMesh();
  if (!mesh) return {Owner().Position(), {}};
  const Bounds& local = mesh->LocalBounds();
  const Mat4& place = Owner().LocalToWorld();
  const auto extent = [&](int row) {
    return std::fabs(place.m[row][0]) * local.extents.x + std::fabs(place.m[row][1]) * local.extents.y +
           std::fabs(place.m[row][2]) * local.extents.z;
  };
  return {place.TransformVector(local.center) + place.Position(), {extent(0), extent(1), extent(2)}};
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

// In a template a slot is the path of a material.
template <>
struct TypeTraits<MaterialSlot> {
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::Reference,
            .size = sizeof(MaterialSlot),
            .copy = &CopyValue<MaterialSlot>,
            .classInfo = &ClassOf<Material>,
            .getObject = [](const void* slot) -> Object* { return static_cast<const MaterialSlot*>(slot)->Get(); },
            .setObject =
                [](void* slot, Object* object) {
                  Material* material = dynamic_cast<Material*>(object);
                  if (object && !material) return false;
                  *static_cast<MaterialSlot*>(slot) = material;
                  return true;
                }};
  }
};

ENGINE_DESCRIBE(Visual)
{
  is.Base<Component>();
  is.Field("materials", &Visual::_materials);
  is.Field("castsShadow", &Visual::castsShadow);
}

ENGINE_DESCRIBE(MeshRenderer)
{
  is.Base<Visual>();
  is.Field("mesh", &MeshRenderer::_mesh);
}

}  // namespace engine
