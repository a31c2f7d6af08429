#include "game/ui/battle/widgets/controls/TouchDoubleTapController.h"

#include "engine/base/Time.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Pointer.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/hud/EnhancedTouchController.h"

using namespace engine;

ENGINE_DESCRIBE(TouchDoubleTapController) {}

void TouchDoubleTapController::OnFrame() {
  if (!OptionsManager::EnableDoubleTapJump()) return;
  for (const Touch& touch : EnhancedTouchController::Instance().ActiveTouchesArray()) {
    if (touch.phase != TouchPhase::Began || touch.position.x <= Renderer::Width() * 0.5f) continue;
    if (Pointer::ObjectAt(touch.position)) continue;
    if (_lastTouchTime && Time::Now() - *_lastTouchTime <= DOUBLE_TOUCH_TIME_THRESHOLD &&
        (touch.position - _lastTouchPos).Length() <= DOUBLE_TOUCH_DISTANCE_THRESHOLD) {
      _lastTouchTime.reset();
      OnDoubleTapPerformed();
    } else {
      _lastTouchTime = Time::Now();
      _lastTouchPos = touch.position;
    }
  }
}
