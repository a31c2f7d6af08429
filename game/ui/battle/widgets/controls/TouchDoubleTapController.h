#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// Detects double taps on free space in the right half of the screen, if the player has enabled jumping by double tap.
class TouchDoubleTapController : public engine::Component {
 public:
  static constexpr float DOUBLE_TOUCH_TIME_THRESHOLD = 0.28f;    // seconds
  static constexpr float DOUBLE_TOUCH_DISTANCE_THRESHOLD = 100;  // pixels

  engine::Event<> OnDoubleTapPerformed;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TouchDoubleTapController>& is);

 private:
  std::optional<float> _lastTouchTime;  // empty after a double tap, so that a third tap starts a new one
  engine::Vec2 _lastTouchPos;
};
