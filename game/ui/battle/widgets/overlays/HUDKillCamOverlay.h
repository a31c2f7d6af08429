#pragma once

#include <memory>

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

namespace engine {
class Camera;
class RawImage;
class Texture;
}  // namespace engine

// The kill cam: a camera flies from the player's body to his killer, and then shows an image of the killer at the
// moment of the kill. Ends early if one of the two players leaves.
class HUDKillCamOverlay : public BaseHUDObjectV2 {
 public:
  HUDKillCamOverlay();
  ~HUDKillCamOverlay() override;

  void Show(engine::SceneObject& localPlayerTr, engine::SceneObject& killerTr);  // restarts a running kill cam
  void Hide();
  void OnDeathOf(const engine::SceneObject& fighter);  // ends the kill cam of a killer who has died
  bool IsFlying() const;

  // Raised with true before the image is rendered, and with false afterwards. Used to hide the panels over fighters.
  engine::Event<bool> OnTakingPicture;

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<HUDKillCamOverlay>& is);

 private:
  engine::Routine KillCamProcess(engine::Ref<engine::SceneObject> localPlayerTr,
                                 engine::Ref<engine::SceneObject> killerTr);

  engine::Curve _showCurve = engine::Curve::Linear(0, 0, 1, 1);  // alpha of the image by the progress of the flight
  float _cameraSpeed = 20;                                       // metres per second
  float _waitForShowDeathDummy = 1, _waitForShowKillTex = 2;     // seconds before the flight, and after it
  float _eyeHeight = 1.5f, _distance = 2.2f;  // metres; `_distance` is from the killer's face to the end of the flight
  engine::Ref<engine::RawImage> _screenshotTex;

  engine::Ref<engine::Camera> _killCam;  // not a child of the HUD, because its canvas would scale it
  uint32_t _killCamLayers = 0;
  std::unique_ptr<engine::Texture> _screenshot;
  engine::Ref<engine::SceneObject> _killer;  // the player whom the image shows
  engine::RoutineHandle _killcamRoutine;
};
