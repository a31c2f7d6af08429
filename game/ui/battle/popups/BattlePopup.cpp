#include "game/ui/battle/popups/BattlePopup.h"

#include "engine/base/Time.h"
#include "game/input/battle/BattleInputController.h"

using namespace engine;

ENGINE_DESCRIBE(BattlePopup) {
  is.Base<PopupInfoV2>();
}

void BattlePopup::TryInitPopupInputActionMap() {
  const auto& controls = BattleInputController::CurrentInputCtrlForUI;
  if (!controls) return PopupInfoV2::TryInitPopupInputActionMap();
  ListenTo(controls->EnableUIActionMapForPopup(Owner().InstanceId(), CurrentType()));
}

void BattlePopup::OnDisable() {
  _whileSeen.End();
  PopupInfoV2::OnDisable();
}

ENGINE_DESCRIBE(TimedPopup) {
  is.Base<PopupInfoV2>();
}

void TimedPopup::OnEnable() {
  PopupInfoV2::OnEnable();
  _currentLifeTime = _lifeTime;
}

void TimedPopup::OnFrame() {
  _currentLifeTime -= Time::Delta();
  if (_currentLifeTime < 0) Destroy();
}
