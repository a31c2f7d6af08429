/*
 * Plain records that store positions and rotations as separate numbers under a name. Their
 * constructors take a Vec3 or Quat apart, and CreatePosition and CreateOrientation put it together
 * again. OrientationData holds both, and WeaponConfigData keeps a list of these and searches it by
 * name.
 */
#pragma once

#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

// Named positions in configuration files.

struct PositionData {
  std::string name;
  float PosX = 0, PosY = 0, PosZ = 0;

  PositionData() = default;
  PositionData(std::string name, const engine::Vec3& position)
      : name(std::move(name)), PosX(position.x), PosY(position.y), PosZ(position.z) {}
  engine::Vec3 CreatePosition() const { return {PosX, PosY, PosZ}; }
  static void Describe(engine::ClassBuilder<PositionData>& is);
};

struct RotationData {
  std::string name;
  // With W = 1 and zeros elsewhere, the default is the identity quaternion, which means no
  // rotation.
  float QuatX = 0, QuatY = 0, QuatZ = 0, QuatW = 1;

  RotationData() = default;
  RotationData(std::string name, const engine::Quat& rot)
      : name(std::move(name)), QuatX(rot.x), QuatY(rot.y), QuatZ(rot.z), QuatW(rot.w) {}
  engine::Quat CreateOrientation() const { return {QuatX, QuatY, QuatZ, QuatW}; }
  static void Describe(engine::ClassBuilder<RotationData>& is);
};

struct OrientationData : PositionData {
  // Repeats the fields of RotationData, as only PositionData is a base. A change to one has to be
  // made in the other as well.
  float QuatX = 0, QuatY = 0, QuatZ = 0, QuatW = 1;

  OrientationData() = default;
  OrientationData(std::string name, const engine::Vec3& position, const engine::Quat& rot)
      : PositionData(std::move(name), position), QuatX(rot.x), QuatY(rot.y), QuatZ(rot.z), QuatW(rot.w) {}
  engine::Quat CreateOrientation() const { return {QuatX, QuatY, QuatZ, QuatW}; }
  static void Describe(engine::ClassBuilder<OrientationData>& is);
};

struct WeaponConfigData {
  // Keeps the order of the objects it was built from, and may hold a name twice; the order then
  // decides which entry is found.
  std::vector<OrientationData> data;

  WeaponConfigData() = default;
  explicit WeaponConfigData(std::span<engine::SceneObject* const> transforms);
  // Return the values of the first entry with this name; without one, no rotation and the origin.
  engine::Quat GetOrientation(std::string_view name) const;
  engine::Vec3 GetPosition(std::string_view name) const;
  static void Describe(engine::ClassBuilder<WeaponConfigData>& is);
};
