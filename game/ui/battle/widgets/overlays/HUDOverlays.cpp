/*
 * Shows, animates and hides three separate effects over the battle view, which share no state. The
 * blindness stays at a fixed alpha from StartSequence until EndSequence plays two tweens, and the
 * longer one hides the object when it is done. The blood effect is left to its tween. The gunner's
 * view is moved by hand: OnShot and the turns of the camera push its parts away, and OnFrame
 * brings them back a little each frame.
 */
#include "game/ui/battle/widgets/overlays/HUDOverlays.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/uikit/motion/CustomTweenBase.h"
#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(HUDBlindOverlayV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDBlindOverlayV2::_whiteTex, &HUDBlindOverlayV2::_screenshotTex, &HUDBlindOverlayV2::_whiteTexAlphaTween,
            &HUDBlindOverlayV2::_screenShotAlphaTween>();
}
ENGINE_DESCRIBE(HUDBloodOverlayV2) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDBloodOverlayV2::_tweenAlpha>();
}
ENGINE_DESCRIBE(HUDMGPlaneOverlay) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&HUDMGPlaneOverlay::_trToMoveOnRecoil, &HUDMGPlaneOverlay::_trToFollowCamera,
            &HUDMGPlaneOverlay::_shootingLightTexture, &HUDMGPlaneOverlay::_whatIsLeft,
            &HUDMGPlaneOverlay::_trToMoveOnRecoilYOffset, &HUDMGPlaneOverlay::_trToMoveOnRecoilDecSpeed,
            &HUDMGPlaneOverlay::_shootingLightTextureAlphaDecStep, &HUDMGPlaneOverlay::_followOffsetMultiplier,
            &HUDMGPlaneOverlay::_followBackLerpSpeed>();
}

// --- Blindness

HUDBlindOverlayV2::HUDBlindOverlayV2() = default;
// Defined here because the header only declares Texture, and the unique_ptr needs the complete
// type to delete it.
HUDBlindOverlayV2::~HUDBlindOverlayV2() = default;

void HUDBlindOverlayV2::StartSequence(std::unique_ptr<Texture> screenshot, float power) {
  Owner().SetActive(true);
  _screenshot = std::move(screenshot);
  _screenshotTex->SetTexture(_screenshot.get());
  // Both callbacks are cleared, so that a fade interrupted by a new flash leaves no
  // OnAnimationDone behind that would hide the new one.
  for (const auto& tween : {_whiteTexAlphaTween, _screenShotAlphaTween}) {
    tween->InitCallback({});
    tween->StopHardly();
    tween->SetMaxValue(power);
  }
  // Only the alpha is clamped. A power of 1.5 shows as 1, but the tweens get 1.5 as their maximum.
  _whiteTex->SetAlpha(Clamp01(power));
  _screenshotTex->SetAlpha(Clamp01(power));
  _startTime = Time::TickCount();
}

void HUDBlindOverlayV2::EndSequence() {
  if (!Owner().IsActive()) return;
  // The callback goes to the longer tween, because OnAnimationDone hides both layers. With 3 and 2
  // seconds, the one of 3 gets it; if both are equal, the screenshot's tween does.
  const bool isWhiteLast =
      _whiteTexAlphaTween->TotalOneCycleDuration() > _screenShotAlphaTween->TotalOneCycleDuration();
  (isWhiteLast ? _whiteTexAlphaTween : _screenShotAlphaTween)
      ->InitCallback({this, &HUDBlindOverlayV2::OnAnimationDone});
  _whiteTexAlphaTween->Play(true);
  _screenShotAlphaTween->Play(true);
}

void HUDBlindOverlayV2::OnAnimationDone() {
  Hide();
  Log::Info("[Blindness duration for first look] {0} sec", (Time::TickCount() - _startTime) * 0.001f);
}

void HUDBlindOverlayV2::Hide() {
  // Deactivated first, because the RawImage was only given a pointer to the picture that is freed
  // next.
  Owner().SetActive(false);
  _screenshot.reset();
}

// --- Blood

void HUDBloodOverlayV2::StartTween() {
  // The active flag of the tween's object doubles as the mark of a running pulse, so repeated
  // calls change nothing until Hide clears it.
  if (_tweenAlpha->Owner().IsActiveSelf()) return;
  _tweenAlpha->Owner().SetActive(true);
  Replay(*_tweenAlpha);
}

void HUDBloodOverlayV2::Hide() {
  _tweenAlpha->Owner().SetActive(false);
}

// --- The plane

void HUDMGPlaneOverlay::Show(SceneObject& planeCamera) {
  Owner().SetActive(true);
  _planeCamera = &planeCamera;
  // Starts from the current rotation, so that the first OnFrame does not take the whole angle for
  // a turn.
  _prevCamRot = planeCamera.EulerAngles();
  _trToMoveOnRecoil->SetLocalPosition({});
  _shootingLightTexture->SetRendererAlpha(0);
}

void HUDMGPlaneOverlay::ShowWhatIsLeft(int seconds, int rounds) {
  _whatIsLeft->SetParameter("SEC", ToText(seconds));
  _whatIsLeft->SetParameter("ROUNDS", ToText(rounds));
}

void HUDMGPlaneOverlay::OnShot() {
  _shootingLightTexture->SetRendererAlpha(1);
  // Adds to the current offset, so quick shots pile up: a second shot at height 15 lifts the gun
  // to 35 with the default of 20.
  _trToMoveOnRecoil->SetLocalPosition(_trToMoveOnRecoil->LocalPosition() + Vec3::Up() * _trToMoveOnRecoilYOffset);
}

void HUDMGPlaneOverlay::OnFrame() {
  // Converts the frame time to steps of 1/60 s, which keeps the decay independent of the frame
  // rate. A frame of 1/30 s counts as 2 steps.
  const float steps = Time::Delta() * 60;
  _shootingLightTexture->SetRendererAlpha(
      std::max(0.0f, _shootingLightTexture->RendererAlpha() - _shootingLightTextureAlphaDecStep * steps));
  _trToMoveOnRecoil->SetLocalPosition(
      {0, std::max(0.0f, _trToMoveOnRecoil->LocalPosition().y - _trToMoveOnRecoilDecSpeed * steps), 0});

  // Without a camera the turn is zero, and the frame only drifts back to the centre.
  const Vec3 angles = _planeCamera ? _planeCamera->EulerAngles() : _prevCamRot;
  // DeltaAngle handles the wrap at 360: between 359 and 1 degrees lie 2 degrees, not 358.
  const Vec3 turn{DeltaAngle(angles.y, _prevCamRot.y), -DeltaAngle(angles.x, _prevCamRot.x), 0};
  _prevCamRot = angles;
  const Vec3 swayed = _trToFollowCamera->LocalPosition() + turn * _followOffsetMultiplier;
  // The clamp keeps a long frame from throwing the offset past the centre to the other side.
  _trToFollowCamera->SetLocalPosition(swayed * (1 - Clamp01(Time::Delta() * _followBackLerpSpeed)));
}
