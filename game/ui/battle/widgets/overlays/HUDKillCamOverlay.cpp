#include "game/ui/battle/widgets/overlays/HUDKillCamOverlay.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "engine/render/Fading.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "engine/ui/Image.h"

using namespace engine;

ENGINE_DESCRIBE(HUDKillCamOverlay) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDKillCamOverlay::_showCurve, &HUDKillCamOverlay::_cameraSpeed,
            &HUDKillCamOverlay::_waitForShowDeathDummy, &HUDKillCamOverlay::_waitForShowKillTex,
            &HUDKillCamOverlay::_eyeHeight, &HUDKillCamOverlay::_distance, &HUDKillCamOverlay::_screenshotTex>();
}

HUDKillCamOverlay::HUDKillCamOverlay() = default;
HUDKillCamOverlay::~HUDKillCamOverlay() = default;

void HUDKillCamOverlay::Show(SceneObject& localPlayerTr, SceneObject& killerTr) {
  Hide();
  if (!_killCam) {
    _killCam = Templates::Instantiate("Battle/HUD/KillCamera")->GetComponent<Camera>();
    _killCamLayers = _killCam->cullingMask;
  }
  _killCam->cullingMask = _killCamLayers;
  _killer = &killerTr;
  _killcamRoutine = StartRoutine(KillCamProcess(&localPlayerTr, &killerTr));
}

void HUDKillCamOverlay::Hide() {
  _killcamRoutine.Stop();
  if (_killCam) _killCam->SetEnabled(false);
  _screenshotTex->Owner().SetActive(false);
  _screenshot.reset();
}

void HUDKillCamOverlay::OnDeathOf(const SceneObject& fighter) {
  if (_killer == &fighter) Hide();
}

bool HUDKillCamOverlay::IsFlying() const {
  return _killCam && _killCam->IsEnabled();
}

void HUDKillCamOverlay::OnDestroy() {
  if (_killCam) SceneObject::Destroy(&_killCam->Owner());
}

// Hides all other players near the camera in this frame, so that they do not cover the killer.
static void HideNearbyPlayers(const Vec3& lens, const SceneObject& killer) {
  constexpr float kHideRadius = 1.4f;  // metres
  for (Fading* const body : Fading::Active()) {
    const Vec3 way = body->Owner().Position() - lens;
    if (&body->Owner() != &killer && Vec2{way.x, way.z}.Length() < kHideRadius) body->opacity = 0;
  }
}

Routine HUDKillCamOverlay::KillCamProcess(Ref<SceneObject> localPlayerTr, Ref<SceneObject> killerTr) {
  const Vec3 eye = Vec3::Up() * _eyeHeight, start = localPlayerTr->Position() + eye, face = killerTr->Position() + eye;
  const float distance = (face - start).Length(), leastDistance = std::min(distance, _distance);
  // Limits the slope, because from far below the camera would only see the killer's boots.
  constexpr float kMaxSlope = 0.4f;
  const Vec3 way = start - face;
  const float lowest = -kMaxSlope * std::max(Vec2{way.x, way.z}.Length(), 1.0f);
  const Vec3 target = face + Vec3{way.x, std::max(way.y, lowest), way.z}.Normalized() * leastDistance;
  const Ref<SceneObject> camera = &_killCam->Owner();

  camera->SetPosition(target);
  camera->LookAt(face);
  HideNearbyPlayers(target, *killerTr);
  OnTakingPicture(true);
  // The image fades in over the scene, so it needs no higher resolution than the scene has.
  const float scale = Renderer::SceneScale();
  _screenshot = _killCam->RenderToTexture(CeilToInt(Renderer::Width() * scale), CeilToInt(Renderer::Height() * scale));
  OnTakingPicture(false);
  _screenshotTex->SetTexture(_screenshot.get());
  co_await WaitSeconds(_waitForShowDeathDummy);

  const float flightTime = distance / _cameraSpeed;
  for (float elapsed = 0; elapsed < flightTime + _waitForShowKillTex; elapsed += Time::Delta()) {
    // When a player leaves, his body becomes inactive and returns to its pool.
    if (!localPlayerTr || !killerTr || !killerTr->IsActive() || !camera) break;
    const float share = elapsed < flightTime ? elapsed / flightTime : 1;
    _killCam->SetEnabled(true);
    // At the end of the flight, the camera renders nothing, because the image of the killer covers the whole screen.
    _killCam->cullingMask = share < 1 ? _killCamLayers : 0;
    // Keeps the distance if the killer moves towards the camera, so that it does not pass through his head.
    const Vec3 head = killerTr->Position() + eye, fromHim = Lerp(start, target, share) - head;
    camera->SetPosition(head + fromHim.Normalized() * std::max(fromHim.Length(), leastDistance));
    camera->LookAt(head);
    _screenshotTex->Owner().SetActive(true);
    _screenshotTex->SetRendererAlpha(share < 1 ? _showCurve.Evaluate(share) : 1);
    co_await NextFrame();
  }
  Hide();
}
