#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/utils/RangeData.h"

// Lets two fingers zoom what a viewer shows. It tells scales apart by whole units, so its target's is about 100: such a
// viewer is measured in centimetres.
class View3DScaler : public engine::Component {
 public:
  using Range = RangeData<engine::Vec3>;

  // From the target's scale as it is now to the largest zoom.
  void InitStartAndMaxScale();
  void ResetToInitial() { CurrentScaleRange = _initialScaleRange; }
  Range CurrentScaleRange;

  bool IsZoomed() const;
  bool IsZoomingActive() const { return _isZoomingActive; }  // the scale is still on its way
  void ZoomOut(bool force);                                  // forced, at once
  void SetScaleToMinimum();

  static bool IsTouchInsideActionBounds(engine::Vec2 point);  // on the screen

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<View3DScaler>& is);

 private:
  bool FollowFingers();  // false while one of them is outside

  engine::Ref<engine::SceneObject> _target;
  float _maxZoomScaleFactor = 2;
  float _zoomLerpSpeed = 2;  // a second
  float _sens = 0.005f;      // of the scale, for each pixel that the fingers part

  Range _initialScaleRange;
  engine::Vec3 _startScalingScale{1, 1, 1};  // when the pinch began
  float _startDist = 0;                      // of the fingers then, in pixels
  float _dist = 1;                           // the pinch's factor
  bool _isZoomingActive = false;
};
