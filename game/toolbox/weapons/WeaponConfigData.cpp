/*
 * Copies names, positions and rotations of scene objects into records, and finds them again by
 * name with a linear search.
 */
#include "game/toolbox/weapons/WeaponConfigData.h"

using namespace engine;

ENGINE_DESCRIBE(PositionData) {
  is.Fields<&PositionData::name, &PositionData::PosX, &PositionData::PosY, &PositionData::PosZ>();
}

ENGINE_DESCRIBE(RotationData) {
  using Self = RotationData;
  is.Fields<&Self::name, &Self::QuatX, &Self::QuatY, &Self::QuatZ, &Self::QuatW>();
}

ENGINE_DESCRIBE(OrientationData) {
  // The name and the position come from the base, so only the rotation is listed below.
  is.Base<PositionData>();
  is.Fields<&OrientationData::QuatX, &OrientationData::QuatY, &OrientationData::QuatZ, &OrientationData::QuatW>();
}

WeaponConfigData::WeaponConfigData(std::span<SceneObject* const> transforms) {
  // The values are copied, so the list does not follow later moves of the objects. The pointers
  // must not be null.
  for (const SceneObject* transform : transforms) {
    data.emplace_back(transform->Name(), transform->Position(), transform->Rotation());
  }
}

Quat WeaponConfigData::GetOrientation(std::string_view name) const {
  const auto place = std::ranges::find(data, name, &OrientationData::name);
  // A missing name looks the same as an entry without rotation; callers that must tell them apart
  // have to search `data`.
  return place == data.end() ? Quat() : place->CreateOrientation();
}
Vec3 WeaponConfigData::GetPosition(std::string_view name) const {
  const auto place = std::ranges::find(data, name, &OrientationData::name);
  return place == data.end() ? Vec3() : place->CreatePosition();
}

ENGINE_DESCRIBE(WeaponConfigData) {
  is.Fields<&WeaponConfigData::data>();
}
