#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/utils/RangeData.h"

// Lets the player zoom a viewer's model with two fingers. A tap returns to the normal size. Differences in scale of
// less than about 2 are ignored, so the object `_target` needs a scale of about 100. Its local units are then
// centimetres.
class View3DScaler : public engine::Component {
 public:
  using Range = RangeData<engine::Vec3>;

  // Sets the range of scales, from the target's current scale to the maximum zoom.
  void InitStartAndMaxScale();
  void ResetToInitial() { CurrentScaleRange = _initialScaleRange; }
  Range CurrentScaleRange;

  bool IsZoomed() const;
  bool IsZoomingActive() const { return _isZoomingActive; }  // the scale is still changing
  // Whether the player has zoomed in. Unlike IsZoomed, false if something else has enlarged the target.
  bool IsZoomWanted() const;
  void ZoomOut(bool force);  // `force`: immediately, not smoothly
  void SetScaleToMinimum();

  static bool IsTouchInsideActionBounds(engine::Vec2 point);  // whether the point is on the screen

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<View3DScaler>& is);

 private:
  engine::Vec3 WantedScale() const;
  bool FollowFingers();  // returns false while a finger is outside the screen
  bool WasTapped();      // with a single finger

  engine::Ref<engine::SceneObject> _target;
  float _maxZoomScaleFactor = 2;
  float _zoomLerpSpeed = 2;  // fraction of the remaining change per second
  float _sens = 0.005f;      // change of the zoom factor per pixel that the fingers move apart

  Range _initialScaleRange;
  engine::Vec3 _startScalingScale{1, 1, 1};  // at the start of the pinch
  float _startDist = 0;                      // distance of the fingers at the start of the pinch, in pixels
  float _dist = 1;                           // zoom factor of the pinch
  bool _isZoomingActive = false;
  bool _isOnPanel = false;  // ignores the fingers, because one of them is not on the model
  bool _isPinch = false;    // from the second finger's touch until all fingers are lifted
};
