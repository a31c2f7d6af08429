#include "game/uikit/motion/BaseSideActionMenuV2.h"

#include "engine/base/Log.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(BaseSideActionMenuV2) {
  is.Fields<&BaseSideActionMenuV2::_posTween, &BaseSideActionMenuV2::_fullScreenCloseWidget>();
  is.Methods<&BaseSideActionMenuV2::OnFullScreenCloseWidgetClicked, &BaseSideActionMenuV2::OnCloseBtnClicked>();
}

void BaseSideActionMenuV2::SetShown(bool isShown) {
  if (std::exchange(_IsShown, isShown) == isShown) return;
  // Stops a running slide, which would otherwise continue and leave the menu in the wrong position.
  _posTween->SetTweenerState(TweenerState::Empty);
  isShown ? _posTween->PlayForward() : _posTween->PlayReverse();
  SetCloseAreaState(isShown);
}

void BaseSideActionMenuV2::SetCloseAreaState(bool active) {
  if (!_fullScreenCloseWidget) return Log::Error("_fullScreenCloseWidget component is missing");
  _fullScreenCloseWidget->SetActive(active);
}

bool BaseSideActionMenuV2::OnBack() {
  if (!_IsShown) return false;
  OnCloseBtnClicked();
  return true;
}

// Closes the menu when the window is hidden, so that it is also closed when the window is shown again.
void BaseSideActionMenuV2::OnDisable() {
  if (!std::exchange(_IsShown, false)) return;
  if (_posTween) _posTween->JumpTo(0);
  if (_fullScreenCloseWidget) _fullScreenCloseWidget->SetActive(false);
}
