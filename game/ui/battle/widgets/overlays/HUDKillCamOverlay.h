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

// After the player's death a camera flies from his body to his killer, and arrives at a picture of the moment. The
// flight ends early when either of them has left.
class HUDKillCamOverlay : public BaseHUDObjectV2 {
 public:
  HUDKillCamOverlay();
  ~HUDKillCamOverlay() override;

  void Show(engine::SceneObject& localPlayerTr, engine::SceneObject& killerTr);  // anew
  void Hide();
  void OnDeathOf(const engine::SceneObject& fighter);  // the picture would show a dead killer alive
  bool IsFlying() const;

  // With true before the picture is taken and false after it, for signs in the world that should not be on it.
  engine::Event<bool> OnTakingPicture;

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<HUDKillCamOverlay>& is);

 private:
  engine::Routine KillCamProcess(engine::Ref<engine::SceneObject> localPlayerTr,
                                 engine::Ref<engine::SceneObject> killerTr);

  engine::Curve _showCurve = engine::Curve::Linear(0, 0, 1, 1);  // the picture's alpha along the flight
  float _cameraSpeed = 20;                                       // metres a second
  float _waitForShowDeathDummy = 1, _waitForShowKillTex = 2;     // seconds before the flight, and after it
  float _eyeHeight = 1.5f, _distance = 2.2f;                     // metres: the camera stops before his face
  engine::Ref<engine::RawImage> _screenshotTex;

  engine::Ref<engine::Camera> _killCam;  // in the world, where no canvas scales it
  uint32_t _killCamLayers = 0;
  std::unique_ptr<engine::Texture> _screenshot;
  engine::Ref<engine::SceneObject> _killer;  // on the picture
  engine::RoutineHandle _killcamRoutine;
};
