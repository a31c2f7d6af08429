#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

class TweenAlphaV3;
class TweenScaleV2;

// Animates the alpha and the scale of a widget together, by the two tweens on its object.
class UIAlphaScaleTweenerV2 : public engine::Component {
 public:
  // `force`: jumps to the end of the animation.
  void PlayForward(bool force);
  void PlayReverse(bool force);
  void ForceSetToStartValues() { PlayReverse(true); }
  void ForceSetToTargetValues() { PlayForward(true); }
  float MaxTweenDuration() const;
  bool CanPlayReverse() const;  // true while the object is mostly visible

  static void Describe(engine::ClassBuilder<UIAlphaScaleTweenerV2>& is);

 private:
  TweenAlphaV3& Alpha() const;
  TweenScaleV2& Scale() const;

  engine::Ref<TweenAlphaV3> _tAlpha;  // null: the tweens on this component's object
  engine::Ref<TweenScaleV2> _tScale;
};

// Plays several UIAlphaScaleTweenerV2 together.
class UIAlphaScaleTweenersGroupV2 : public engine::Component {
 public:
  // Play, PlayForward and PlayReverse return the duration of the slowest tween in seconds.
  float Play(bool forward, bool force);
  float PlayForward(bool force) { return Play(true, force); }
  float PlayReverse(bool force) { return Play(false, force); }
  void ForceSetToStartValues() { Play(false, true); }
  void ForceSetToTargetValues() { Play(true, true); }
  bool CanPlayReverse() const { return !_effectsTweeners.empty() && _effectsTweeners.front()->CanPlayReverse(); }

  void OnCreate() override;
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<UIAlphaScaleTweenersGroupV2>& is);

 private:
  std::vector<engine::Ref<UIAlphaScaleTweenerV2>> _effectsTweeners;
  bool _resetOnCreate = false, _playOnEnable = false;
  engine::RoutineHandle _delayedPlay;
};
