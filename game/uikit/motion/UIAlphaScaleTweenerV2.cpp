#include "game/uikit/motion/UIAlphaScaleTweenerV2.h"

#include "game/uikit/motion/Tweens.h"

using namespace engine;

ENGINE_DESCRIBE(UIAlphaScaleTweenerV2) {
  is.Fields<&UIAlphaScaleTweenerV2::_tAlpha, &UIAlphaScaleTweenerV2::_tScale>();
}

TweenAlphaV3& UIAlphaScaleTweenerV2::Alpha() const {
  return *(_tAlpha ? _tAlpha : Ref(GetComponent<TweenAlphaV3>()));
}

TweenScaleV2& UIAlphaScaleTweenerV2::Scale() const {
  return *(_tScale ? _tScale : Ref(GetComponent<TweenScaleV2>()));
}

void UIAlphaScaleTweenerV2::PlayForward(bool force) {
  for (Tween* tween : std::array<Tween*, 2>{&Alpha(), &Scale()}) force ? tween->JumpTo(1) : tween->PlayForward();
}

void UIAlphaScaleTweenerV2::PlayReverse(bool force) {
  for (Tween* tween : std::array<Tween*, 2>{&Alpha(), &Scale()}) force ? tween->JumpTo(0) : tween->PlayReverse();
}

float UIAlphaScaleTweenerV2::MaxTweenDuration() const {
  return std::max(Alpha().Duration(), Scale().Duration());
}

bool UIAlphaScaleTweenerV2::CanPlayReverse() const {
  return Alpha().Value() > 0.75f;
}

// --- UIAlphaScaleTweenersGroupV2

ENGINE_DESCRIBE(UIAlphaScaleTweenersGroupV2) {
  using Self = UIAlphaScaleTweenersGroupV2;
  is.Fields<&Self::_effectsTweeners, &Self::_resetOnCreate, &Self::_playOnEnable>();
}

float UIAlphaScaleTweenersGroupV2::Play(bool forward, bool force) {
  float longest = 0;
  for (const Ref<UIAlphaScaleTweenerV2>& tweener : _effectsTweeners) {
    forward ? tweener->PlayForward(force) : tweener->PlayReverse(force);
    longest = std::max(longest, tweener->MaxTweenDuration());
  }
  return longest;
}

void UIAlphaScaleTweenersGroupV2::OnCreate() {
  if (_resetOnCreate) ForceSetToStartValues();
}

void UIAlphaScaleTweenersGroupV2::OnEnable() {
  if (!_playOnEnable) return;
  ForceSetToStartValues();
  _delayedPlay.Stop();
  // The frame in which a window opens takes long and would skip half of the animation, so wait two frames.
  _delayedPlay = StartRoutine([this]() -> Routine {
    co_await NextFrame();
    co_await NextFrame();
    PlayForward(false);
  });
}
