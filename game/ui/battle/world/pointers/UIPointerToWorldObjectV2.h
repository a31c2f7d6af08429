#pragma once

#include <optional>

#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// This folder has the marks of the screen that follow something in the world.

namespace engine {
class Camera;
}

// Sits over its target while that is in view, through whichever eye the player looks. Else it waits at the edge, with
// an arrow towards it. Its parent covers the screen.
class UIPointerToWorldObjectV2 : public engine::Component {
 public:
  // In parts of the screen, from its middle.
  struct ViewportMinMax {
    float _min = -0.5f, _max = 0.5f;
    bool Holds(float value) const { return _min < value && value < _max; }
    float Clamp(float value) const { return engine::Clamp(value, _min, _max); }
    static void Describe(engine::ClassBuilder<ViewportMinMax>& is);
  };

  // The handler hears in every frame whether the target is in view.
  void Init(engine::Callback<bool> onVisibleStateChanged) { _onVisibleStateChanged = std::move(onVisibleStateChanged); }
  void SetTransformToPointAt(const engine::SceneObject& target);
  void SetWorldPosToPointAt(const engine::Vec3& point) { _worldPosToPoint = point; }  // an object goes before it

  void Enable();  // once it has a target
  void Disable() { Owner().SetActive(false); }
  bool IsPointerActive() const { return Owner().IsActiveSelf(); }
  bool IsVisible() const { return _isVisible; }
  void UpdatePointer();

  void OnLateFrame() override { UpdatePointer(); }
  static void Describe(engine::ClassBuilder<UIPointerToWorldObjectV2>& is);

 protected:
  float DistanceToTarget() const;              // from the eye, on the ground
  bool IsBeside() const { return _isBeside; }  // at the left or the right edge, also for what is behind
  void HideStates();                           // until the next frame: it is here, and there is nowhere to point

 private:
  float GetYViewportCoord(const engine::Vec3& point, const engine::Camera& eye) const;
  void UpdatePointerScale(float distance);

  engine::Ref<engine::SceneObject> _visibleState, _invisibleState;
  engine::Ref<engine::SceneObject> _uiArrowTr;  // points up at rest; there may be none
  // The pointer's scale is the factor over the distance, in the states that want it.
  float _scaleFactor = 10, _minScale = 0.1f, _maxScale = 1000;
  bool _rescaleVisible = false, _rescaleInvisible = false;
  bool _clampXIfTargetIsBehind = true;  // out of view, it goes to the left or the right edge
  ViewportMinMax _viewportClampX, _viewportClampY;
  engine::Vec3 _worldTargetOffset;  // lifts it, and leaves the test for the view alone

  engine::Ref<const engine::SceneObject> _worldObjToPoint;
  std::optional<engine::Vec3> _worldPosToPoint;
  engine::Callback<bool> _onVisibleStateChanged;
  bool _isVisible = false, _isBeside = false;
};

// One of a pool. It may wait a moment before it is seen.
class HUDUIPointerToWorldV2 : public UIPointerToWorldObjectV2 {
 public:
  void Init(const engine::SceneObject& worldObject, float enableDelay,
            engine::Callback<bool> onVisibleStateChanged = {});

  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<HUDUIPointerToWorldV2>& is);

 private:
  engine::Ref<engine::SceneObject> _container;  // all that is seen of it
  float _delayLeft = 0;                         // seconds
};
