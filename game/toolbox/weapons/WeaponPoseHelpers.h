#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/WeaponType.h"

// Moves its object between its original position and another one. Rotations are in degrees.
class WeaponZoomTweener : public engine::Component {
 public:
  // Moves to the given position or back. `speed` is in complete movements per second.
  void Setup(bool isForward, const engine::Vec3& position, const engine::Vec3& rotation, float speed);
  // Interpolates each axis in the shorter direction.
  static engine::Vec3 LerpAngle(const engine::Vec3& from, const engine::Vec3& to, float t);

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<WeaponZoomTweener>& is);

 private:
  void Place();

  engine::Vec3 targetPosition, targetRotation, basePosition, baseRotation;
  bool _isForward = false;  // true: towards the target pose; false: back
  float _tweenSpeed = 0, _timeFactor = 0;
};

// Speed and limits for rotating a weapon, in degrees.
struct WeaponLook : engine::Component {
  float sensitivityX = 200, sensitivityY = 200;
  float minimumX = -360, maximumX = 360, minimumY = -13, maximumY = 25;
  static void Describe(engine::ClassBuilder<WeaponLook>& is);
};

// The camera position for aiming in third-person view, for one weapon or for all weapons of a type.
struct ZoomSettings {
  std::string name;
  WeaponType type = WeaponType::NONE;
  engine::Vec3 positonOffset;
  engine::Quat rotationOffset;
  static void Describe(engine::ClassBuilder<ZoomSettings>& is);
};

struct TopDownLocalPlayerLookZoomSettings : engine::Component {
  // Returns the settings for the weapon, or else for its type, or else the first ones. Null if there are none.
  const ZoomSettings* GetSettings(const std::string& systemName, WeaponType weaponType) const;

  std::vector<ZoomSettings> zoomSettings;
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerLookZoomSettings>& is);
};
