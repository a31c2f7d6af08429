/*
 * Stores named positions and rotations as plain numbers and gives them back by name. The
 * constructor takes a snapshot of scene objects, so their later movement has no effect on it. The
 * look-ups rebuild a vector or quaternion from the stored numbers.
 */
#include "game/core/anim/WeaponConfigData.h"

using namespace engine;

ENGINE_DESCRIBE(PositionData) {
  is.Field("name", &PositionData::name);
  is.Field("PosX", &PositionData::PosX);
  is.Field("PosY", &PositionData::PosY);
  is.Field("PosZ", &PositionData::PosZ);
}

ENGINE_DESCRIBE(OrientationData) {
  // Adds the name and position fields, which the entries inherit.
  is.Base<PositionData>();
  is.Field("QuatX", &OrientationData::QuatX);
  is.Field("QuatY", &OrientationData::QuatY);
  is.Field("QuatZ", &OrientationData::QuatZ);
  is.Field("QuatW", &OrientationData::QuatW);
}

WeaponConfigData::WeaponConfigData(std::span<SceneObject* const> transforms) {
  for (const SceneObject* transform : transforms) {
    data.emplace_back(transform->Name(), transform->Position(), transform->Rotation());
  }
}

Quat WeaponConfigData::GetOrientation(std::string_view name) const {
  // If several entries share a name, the first one counts. An unknown name gives a default
  // quaternion, without an error.
  const auto place = std::ranges::find(data, name, &OrientationData::name);
  return place == data.end() ? Quat() : place->CreateOrientation();
}
Vec3 WeaponConfigData::GetPosition(std::string_view name) const {
  const auto place = std::ranges::find(data, name, &OrientationData::name);
  return place == data.end() ? Vec3() : place->CreatePosition();
}

ENGINE_DESCRIBE(WeaponConfigData) {
  is.Field("data", &WeaponConfigData::data);
}
