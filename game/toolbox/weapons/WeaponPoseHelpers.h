#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/WeaponType.h"

// Moves its object between where it was made and another place. Rotations are in degrees.
class WeaponZoomTweener : public engine::Component {
 public:
  // Towards the place or back, at so many whole ways a second.
  void Setup(bool isForward, const engine::Vec3& position, const engine::Vec3& rotation, float speed);
  // The short way round, for each axis.
  static engine::Vec3 LerpAngle(const engine::Vec3& from, const engine::Vec3& to, float t);

  void OnCreate() override;
  void OnEnable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<WeaponZoomTweener>& is);

 private:
  void Place();

  engine::Vec3 targetPosition, targetRotation, basePosition, baseRotation;
  bool _isForward = false;
  float _tweenSpeed = 0, _timeFactor = 0;
};

// How fast and how far a weapon may be turned, in degrees.
struct WeaponLook : engine::Component {
  float sensitivityX = 200, sensitivityY = 200;
  float minimumX = -360, maximumX = 360, minimumY = -13, maximumY = 25;
  static void Describe(engine::ClassBuilder<WeaponLook>& is);
};

// Where a camera that stands behind the body goes to aim with one weapon, or with all of a type.
struct ZoomSettings {
  std::string name;
  WeaponType type = WeaponType::NONE;
  engine::Vec3 positonOffset;
  engine::Quat rotationOffset;
  static void Describe(engine::ClassBuilder<ZoomSettings>& is);
};

struct TopDownLocalPlayerLookZoomSettings : engine::Component {
  // The weapon's own, else its type's, else the first. Null without any.
  const ZoomSettings* GetSettings(const std::string& systemName, WeaponType weaponType) const;

  std::vector<ZoomSettings> zoomSettings;
  static void Describe(engine::ClassBuilder<TopDownLocalPlayerLookZoomSettings>& is);
};
