#pragma once

#include <optional>
#include <span>
#include <vector>

#include "game/toolbox/weapons/WeaponConfigData.h"

// A place of the training's way, with a size.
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
  std::vector<std::optional<AdditionalOrientationData>> data;  // a place may be left empty

  RoutConfigData() = default;
  // From a scene in which the way was laid out.
  explicit RoutConfigData(std::span<engine::SceneObject* const> transforms);
  static void Describe(engine::ClassBuilder<RoutConfigData>& is);
};

// The way through the training, as its resource has it. An empty place is at the origin, without a turn.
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
