/*
 * Connects the controller to the look controller on the body's object and passes its zoom events
 * on. Construction fetches the look controller, initialises it and then subscribes to its events.
 * Aim input goes to both the motion flags and the look controller.
 */
#include "game/battle/control/BaseSoldierController.h"

#include "engine/render/Camera.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"

using namespace engine;

BaseSoldierController::BaseSoldierController(IFirstLookBattlePlayer& localPlayer,
                                             const SoldierControlSettings& settings,
                                             const ShotAssistSetting& shotAssistSettings, IBattle& battle)
    : _localPlayer(&localPlayer),
      _battle(&battle),
      _look(localPlayer.Body().GetComponent<ILookController>()),
      _settings(settings) {
  // The derived part is not constructed yet, so a virtual call that Init makes on this controller
  // would not reach a derived class's override.
  _look->Init(*this, battle, shotAssistSettings);
  _look->OnZoomIn.Add(this, [this] { OnZoomIn(); });
  _look->OnZoomOut.Add(this, [this] { OnZoomOut(); });
  _look->OnZoomingIn.Add(this, [this] { OnZoomingIn(); });
  _look->OnZoomingOut.Add(this, [this] { OnZoomingOut(); });
  _look->OnZoomProgressUpdate.Add(this, [this](float progress) { OnZoomProgressUpdate(progress); });
  _look->OnZoomOverlay.Add(this, [this](const ZoomOverlay& overlay) { OnZoomOverlay(overlay); });
}

IBattleInputController* BaseSoldierController::InputCtrl() const {
  return _battle ? _battle->InputCtrl() : nullptr;
}

SceneObject* BaseSoldierController::ShootingOrigin() const {
  return &MainCamera()->Owner();
}

std::unique_ptr<Texture> BaseSoldierController::GetCapturedView(int screenWidth, int screenHeight) {
  return _look->CaptureView(screenWidth, screenHeight);
}

void BaseSoldierController::SetAimInput(bool aim) {
  // SoldierController::UpdateStance reads this flag to make an aiming player walk.
  _localPlayer->SetPlayerMotionState(MotionStateType::AIM, aim);
  _look->SetAimInput(aim);
}
