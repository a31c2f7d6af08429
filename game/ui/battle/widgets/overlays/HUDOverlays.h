#pragma once

#include <memory>

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has what covers the player's whole view.

class BlindEffectTweenV2;
class TweenAlphaV3;
namespace engine {
class CanvasGroup;
class Graphic;
class LocalisedText;
class RawImage;
class Texture;
}  // namespace engine

// A flash: what he saw last stays before his eyes, under a white veil, and both fade when it wears off.
class HUDBlindOverlayV2 : public BaseHUDObjectV2 {
 public:
  HUDBlindOverlayV2();
  ~HUDBlindOverlayV2() override;

  void StartSequence(std::unique_ptr<engine::Texture> screenshot, float power);  // 1 is blind
  void EndSequence();
  void Hide();  // at once

  static void Describe(engine::ClassBuilder<HUDBlindOverlayV2>& is);

 private:
  void OnAnimationDone();

  engine::Ref<engine::Graphic> _whiteTex;
  engine::Ref<engine::RawImage> _screenshotTex;
  engine::Ref<BlindEffectTweenV2> _whiteTexAlphaTween, _screenShotAlphaTween;
  std::unique_ptr<engine::Texture> _screenshot;
  int _startTime = 0;  // the machine's milliseconds
};

// The edges of the view throb red while his health is low.
class HUDBloodOverlayV2 : public BaseHUDObjectV2 {
 public:
  void StartTween();  // one that runs goes on
  void Hide();
  static void Describe(engine::ClassBuilder<HUDBloodOverlayV2>& is);

 private:
  engine::Ref<TweenAlphaV3> _tweenAlpha;  // on the picture
};

// The gunner's seat of the plane: the gun jumps and flashes with each shot, and the frame lags behind his look.
class HUDMGPlaneOverlay : public BaseHUDObjectV2 {
 public:
  void Show(engine::SceneObject& planeCamera);
  void ShowWhatIsLeft(int seconds, int rounds);
  void OnShot();
  void Hide() { Owner().SetActive(false); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDMGPlaneOverlay>& is);

 private:
  engine::Ref<engine::SceneObject> _trToMoveOnRecoil, _trToFollowCamera;  // both rest in their parents' middle
  engine::Ref<engine::Graphic> _shootingLightTexture;
  engine::Ref<engine::LocalisedText> _whatIsLeft;  // of the flight
  float _trToMoveOnRecoilYOffset = 20;
  float _trToMoveOnRecoilDecSpeed = 0.1f, _shootingLightTextureAlphaDecStep = 0.01f;  // in a sixtieth of a second
  float _followOffsetMultiplier = 1, _followBackLerpSpeed = 1;

  engine::Ref<engine::SceneObject> _planeCamera;
  engine::Vec3 _prevCamRot;
};
