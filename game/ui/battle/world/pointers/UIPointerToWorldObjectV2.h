#pragma once

#include <optional>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// This folder has the markers on the screen that follow a target in the world.

namespace engine {
class Camera;
}

// A marker on the screen that follows a target in the world. If the target is outside the main camera's view, the
// marker stays at the screen's edge, with an arrow towards the target. Its parent must cover the screen.
class UIPointerToWorldObjectV2 : public engine::Component {
 public:
  // Fractions of the screen's size, relative to its centre.
  struct ViewportMinMax {
    float _min = -0.5f, _max = 0.5f;
    bool Holds(float value) const { return _min < value && value < _max; }
    float Clamp(float value) const { return engine::Clamp(value, _min, _max); }
    static void Describe(engine::ClassBuilder<ViewportMinMax>& is);
  };

  // The handler is called in every frame, with whether the target is in view.
  void Init(engine::Callback<bool> onVisibleStateChanged) { _onVisibleStateChanged = std::move(onVisibleStateChanged); }
  void SetTransformToPointAt(const engine::SceneObject& target);
  // Ignored while there is a target object.
  void SetWorldPosToPointAt(const engine::Vec3& point) { _worldPosToPoint = point; }

  void Enable();  // does nothing without a target
  void Disable() { Owner().SetActive(false); }
  bool IsPointerActive() const { return Owner().IsActiveSelf(); }
  bool IsVisible() const { return _isVisible; }
  void UpdatePointer();

  void OnLateFrame() override { UpdatePointer(); }
  static void Describe(engine::ClassBuilder<UIPointerToWorldObjectV2>& is);

 protected:
  float DistanceToTarget() const;  // from the feet of a player at the camera, in metres
  // Whether the marker is at the left or right edge. Also true for targets behind the camera.
  bool IsAtSideEdge() const { return _isAtSideEdge; }
  void HideStates();  // hides the marker in this frame, for a player who is at the target

 private:
  float GetYViewportCoord(const engine::Vec3& point, const engine::Camera& eye) const;
  void UpdatePointerScale(float distance);

  engine::Ref<engine::SceneObject> _visibleState, _invisibleState;
  engine::Ref<engine::SceneObject> _uiArrowTr;  // points up if not rotated; may be null
  // The marker's scale is `_scaleFactor` divided by the distance in metres, limited to the range from `_minScale` to
  // `_maxScale`. The two flags enable this for targets in view and out of view.
  float _scaleFactor = 10, _minScale = 0.1f, _maxScale = 1000;
  bool _rescaleVisible = false, _rescaleInvisible = false;
  // Puts the marker at the left or right edge while the target is not in front of the camera.
  bool _clampXIfTargetIsBehind = true;
  ViewportMinMax _viewportClampX, _viewportClampY;
  // Added to the target's position for the marker's height, but not for the test whether the target is in view.
  engine::Vec3 _worldTargetOffset;

  engine::Ref<const engine::SceneObject> _worldObjToPoint;
  std::optional<engine::Vec3> _worldPosToPoint;
  engine::Callback<bool> _onVisibleStateChanged;
  bool _isVisible = false, _isAtSideEdge = false;
};

// A reusable pointer, which may appear after a delay.
class HUDUIPointerToWorldV2 : public UIPointerToWorldObjectV2 {
 public:
  void Init(const engine::SceneObject& worldObject, float enableDelay,
            engine::Callback<bool> onVisibleStateChanged = {});

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<HUDUIPointerToWorldV2>& is);

 private:
  engine::Ref<engine::SceneObject> _container;  // parent of everything visible
  float _delayLeft = 0;                         // seconds
};
