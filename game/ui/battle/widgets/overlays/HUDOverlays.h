#pragma once

#include <memory>

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has the effects that cover the whole view.

class BlindEffectTweenV2;
class TweenAlphaV3;
namespace engine {
class CanvasGroup;
class Graphic;
class LocalisedText;
class RawImage;
class Texture;
}  // namespace engine

// The blindness after a flashbang: the last view of the player under a white layer. Both fade out at the end.
class HUDBlindOverlayV2 : public BaseHUDObjectV2 {
 public:
  HUDBlindOverlayV2();
  ~HUDBlindOverlayV2() override;

  void StartSequence(std::unique_ptr<engine::Texture> screenshot, float power);  // a `power` of 1 is complete blindness
  void EndSequence();
  void Hide();  // without a fade

  static void Describe(engine::ClassBuilder<HUDBlindOverlayV2>& is);

 private:
  void OnAnimationDone();

  engine::Ref<engine::Graphic> _whiteTex;
  engine::Ref<engine::RawImage> _screenshotTex;
  engine::Ref<BlindEffectTweenV2> _whiteTexAlphaTween, _screenShotAlphaTween;
  std::unique_ptr<engine::Texture> _screenshot;
  int _startTime = 0;  // milliseconds of Time::TickCount
};

// The edges of the view pulse in red while the player's health is low.
class HUDBloodOverlayV2 : public BaseHUDObjectV2 {
 public:
  void StartTween();  // does not restart a running pulse
  void Hide();
  static void Describe(engine::ClassBuilder<HUDBloodOverlayV2>& is);

 private:
  engine::Ref<TweenAlphaV3> _tweenAlpha;  // on the object of the image
};

// The view of the plane's gunner. The gun recoils and flashes with each shot, and the frame lags behind his movements.
class HUDMGPlaneOverlay : public BaseHUDObjectV2 {
 public:
  void Show(engine::SceneObject& planeCamera);
  void ShowWhatIsLeft(int seconds, int rounds);
  void OnShot();
  void Hide() { Owner().SetActive(false); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDMGPlaneOverlay>& is);

 private:
  engine::Ref<engine::SceneObject> _trToMoveOnRecoil, _trToFollowCamera;  // both rest in the centre of their parents
  engine::Ref<engine::Graphic> _shootingLightTexture;
  engine::Ref<engine::LocalisedText> _whatIsLeft;  // remaining seconds and rounds
  float _trToMoveOnRecoilYOffset = 20;
  float _trToMoveOnRecoilDecSpeed = 0.1f, _shootingLightTextureAlphaDecStep = 0.01f;  // per 1/60 s
  float _followOffsetMultiplier = 1, _followBackLerpSpeed = 1;

  engine::Ref<engine::SceneObject> _planeCamera;
  engine::Vec3 _prevCamRot;
};
