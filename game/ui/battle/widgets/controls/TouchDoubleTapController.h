#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

// Notices two quick taps on a free place in the screen's right half, for a player who has chosen to jump that way.
class TouchDoubleTapController : public engine::Component {
 public:
  static constexpr float DOUBLE_TOUCH_TIME_THRESHOLD = 0.28f;    // seconds
  static constexpr float DOUBLE_TOUCH_DISTANCE_THRESHOLD = 100;  // pixels

  engine::Event<> OnDoubleTapPerformed;

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<TouchDoubleTapController>& is);

 private:
  std::optional<float> _lastTouchTime;  // none after a pair: a third tap begins the next
  engine::Vec2 _lastTouchPos;
};
