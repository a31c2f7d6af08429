#pragma once

#include <optional>

#include "engine/scene/SceneObject.h"

// A charm that hangs straight down, and swings for a while after its parent has been tilted.
class GravitySwinger : public engine::Component {
 public:
  void SetMainConnector(engine::SceneObject* connector) { _mainConnector = connector; }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<GravitySwinger>& is);

 private:
  void SwingAfterTurn(const engine::Quat& connector);

  engine::Ref<engine::SceneObject> _mainConnector;
  float _angleRange = 15, _swingSpeed = 5;
  float _damping = 1;  // degrees per second by which the swing decreases
  bool useLimits = false;
  float zMinLimit = 0, zMaxLimit = 0;  // degrees, relative to the parent

  std::optional<engine::Quat> _connectorLastRotation;
  float _currentXSwingRateAngle = 0, _currentZSwingRateAngle = 0;
};
