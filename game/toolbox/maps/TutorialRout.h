#pragma once

#include <optional>
#include <span>
#include <vector>

#include "game/toolbox/weapons/WeaponConfigData.h"

// A position on the route of the tutorial, with a scale.
struct AdditionalOrientationData : OrientationData {
  float sclX = 1, sclY = 1, sclZ = 1;

  AdditionalOrientationData() = default;
  AdditionalOrientationData(std::string name, const engine::Vec3& position, const engine::Quat& rot,
                            const engine::Vec3& scale)
      : OrientationData(std::move(name), position, rot), sclX(scale.x), sclY(scale.y), sclZ(scale.z) {}
  engine::Vec3 CreateScale() const { return {sclX, sclY, sclZ}; }
  static void Describe(engine::ClassBuilder<AdditionalOrientationData>& is);
};

struct RoutConfigData {
  std::vector<std::optional<AdditionalOrientationData>> data;  // entries may be empty

  RoutConfigData() = default;
  // Reads the positions from a scene in which the route was designed.
  explicit RoutConfigData(std::span<engine::SceneObject* const> transforms);
  static void Describe(engine::ClassBuilder<RoutConfigData>& is);
};

// The route of the tutorial, as stored in its resource. An empty entry is at the origin, without rotation.
class TutorialRout {
 public:
  static constexpr const char* PATH = "TutorialConfig/config";

  explicit TutorialRout(RoutConfigData data) : _data(std::move(data)) {}
  static const TutorialRout& Instance();

  int DataCount() const { return static_cast<int>(_data.data.size()); }
  engine::Vec3 GetPosition(int index) const { return At(index).CreatePosition(); }
  engine::Quat GetOrientation(int index) const { return At(index).CreateOrientation(); }
  engine::Vec3 GetScale(int index) const { return At(index).CreateScale(); }

 private:
  AdditionalOrientationData At(int index) const { return _data.data.at(index).value_or(AdditionalOrientationData{}); }

  const RoutConfigData _data;
};
