#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Tween.h"

// This folder contains animations of screens: tweens, sliding menus and animated views.

namespace engine {
class CanvasGroup;
}

// The seven tweens of the user interface. Screens rely on the small differences between them, which the table in
// Tweens.cpp lists.

// Animates the alpha of all graphics at and below its object. A run ends one frame before `to` is reached.
class TweenAlphaV2 : public engine::ValueTween<float> {
 public:
  TweenAlphaV2();
  void SetAlpha(float alpha);
  static void Describe(engine::ClassBuilder<TweenAlphaV2>& is);

 protected:
  void Apply(float progress) override { SetAlpha(At(progress)); }
  void ShowEnd() override {}
};

// Animates the alpha of a CanvasGroup, by default the one on its own object. In a run with the style Once, the curve is
// applied to the alpha instead of the time.
class TweenAlphaV3 : public engine::ValueTween<float> {
 public:
  TweenAlphaV3();
  float Value() const { return _value; }
  void SetAlpha(float alpha);
  // Whether the group ignores the pointer while it is almost invisible.
  void SetManageRaycastByAlpha(bool manages) { _manageRaycastByAlpha = manages; }

  void OnDisable() override;
  static void Describe(engine::ClassBuilder<TweenAlphaV3>& is);

 protected:
  void Apply(float progress) override;
  void Show(float time) override;
  void ShowLoopEnd() override { Show(1); }

 private:
  engine::CanvasGroup* Group() const;

  engine::Ref<engine::CanvasGroup> _rootCanvas;
  bool _manageRaycastByAlpha = false;
  float _raycastAlphaThreshold = 0.1f;
  float _value = 0;
};

// Animates the colour of its object's graphic. A run with the style Once always goes from `from` to `to`, even in
// reverse.
class TweenColor : public engine::ValueTween<engine::Color> {
 public:
  TweenColor();
  const engine::Color& Value() const { return _value; }
  // ResetToBeginning and Finished do not change the graphic.
  void ResetToBeginning() override;
  void Finished() override;
  static void Describe(engine::ClassBuilder<TweenColor>& is);

 protected:
  void Apply(float progress) override;
  void Show(float time) override { Apply(CurrentState() == engine::TweenerState::PingPong ? Way(time) : time); }
  void ShowEnd() override { Apply(1); }
  void ShowLoopEnd() override {}
  void ShowTurn() override { Show(0); }

 private:
  engine::Color _value;
};

// Animates the anchored position of its object's rectangle.
class TweenPositionV2 : public engine::ValueTween<engine::Vec2> {
 public:
  TweenPositionV2();
  float Value() const { return _curveValue; }
  void SetPosition(float x, float y);
  void SetStartToCurrentValue();
  void SetEndToCurrentValue();
  static void Describe(engine::ClassBuilder<TweenPositionV2>& is);

 protected:
  void Apply(float progress) override { SetPosition(At(progress).x, At(progress).y); }
};

// Animates the local rotation of its object, in degrees.
class TweenRotationV2 : public engine::ValueTween<engine::Vec3> {
 public:
  TweenRotationV2();
  float Value() const { return _curveValue; }
  void SetRotation(const engine::Vec3& degrees) { Owner().SetLocalEulerAngles(degrees); }
  static void Describe(engine::ClassBuilder<TweenRotationV2>& is);

 protected:
  void Apply(float progress) override { SetRotation(At(progress)); }
};

// Animates the local scale of its object.
class TweenScaleV2 : public engine::ValueTween<engine::Vec3> {
 public:
  TweenScaleV2();
  float Value() const { return _curveValue; }
  void SetScale(const engine::Vec3& scale) { Owner().SetLocalScale(scale); }
  void ResetToBeginning() override;  // shows the first value and continues to run
  void Finished() override;          // stops at the current value
  static void Describe(engine::ClassBuilder<TweenScaleV2>& is);

 protected:
  void Apply(float progress) override { SetScale(At(progress)); }
};

// Animates the size delta of its object's rectangle.
class TweenSize : public engine::ValueTween<engine::Vec2> {
 public:
  TweenSize();
  float Value() const { return _curveValue; }
  void SetPosition(float x, float y);  // sets the size, despite its name
  void SetStartToCurrentValue();
  void SetEndToCurrentValue();
  void ResetToBeginning() override;  // restarts a run without its delay
  void Finished() override;          // also calls the callback and raises `eventAfterOncePlay`
  engine::Event<> eventAfterOncePlay;
  static void Describe(engine::ClassBuilder<TweenSize>& is);

 protected:
  void Apply(float progress) override { SetPosition(At(progress).x, At(progress).y); }
  void ShowEnd() override { Show(1); }
  void OnRunEnded() override { eventAfterOncePlay(); }
};
