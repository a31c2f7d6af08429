#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Tween.h"

// This folder moves pieces of screens: tweens, sliding menus, and animated views.

namespace engine {
class CanvasGroup;
}

// The seven tweens of the interface. They differ at their edges, and screens rely on it: Tweens.cpp has the table.

// The alpha of every graphic from its object down. A run ends one frame short of `to`.
class TweenAlphaV2 : public engine::ValueTween<float> {
 public:
  TweenAlphaV2();
  void SetAlpha(float alpha);
  static void Describe(engine::ClassBuilder<TweenAlphaV2>& is);

 protected:
  void Apply(float way) override { SetAlpha(At(way)); }
  void ShowEnd() override {}
};

// The alpha of a group: its own object's, unless it is given another. In a run of Once the curve shapes the alpha
// itself, not the time.
class TweenAlphaV3 : public engine::ValueTween<float> {
 public:
  TweenAlphaV3();
  float Value() const { return _value; }
  void SetAlpha(float alpha);
  // The pointer passes through the group while it is all but unseen.
  void SetManageRaycastByAlpha(bool manages) { _manageRaycastByAlpha = manages; }

  void OnDisable() override;
  static void Describe(engine::ClassBuilder<TweenAlphaV3>& is);

 protected:
  void Apply(float way) override;
  void Show(float time) override;
  void ShowLoopEnd() override { Show(1); }

 private:
  engine::CanvasGroup* Group() const;

  engine::Ref<engine::CanvasGroup> _rootCanvas;
  bool _manageRaycastByAlpha = false;
  float _raycastAlphaThreshold = 0.1f;
  float _value = 0;
};

// The colour of its object's graphic. A run of Once goes from `from` to `to`, also in reverse.
class TweenColor : public engine::ValueTween<engine::Color> {
 public:
  TweenColor();
  const engine::Color& Value() const { return _value; }
  // These two leave the graphic as it is.
  void ResetToBeginning() override;
  void Finished() override;
  static void Describe(engine::ClassBuilder<TweenColor>& is);

 protected:
  void Apply(float way) override;
  void Show(float time) override { Apply(CurrentState() == engine::TweenerState::PingPong ? Way(time) : time); }
  void ShowEnd() override { Apply(1); }
  void ShowLoopEnd() override {}
  void ShowTurn() override { Show(0); }

 private:
  engine::Color _value;
};

// The anchored position of its object's rectangle.
class TweenPositionV2 : public engine::ValueTween<engine::Vec2> {
 public:
  TweenPositionV2();
  float Value() const { return _shaped; }
  void SetPosition(float x, float y);
  void SetStartToCurrentValue();
  void SetEndToCurrentValue();
  static void Describe(engine::ClassBuilder<TweenPositionV2>& is);

 protected:
  void Apply(float way) override { SetPosition(At(way).x, At(way).y); }
};

// The object's local rotation, in degrees.
class TweenRotationV2 : public engine::ValueTween<engine::Vec3> {
 public:
  TweenRotationV2();
  float Value() const { return _shaped; }
  void SetRotation(const engine::Vec3& degrees) { Owner().SetLocalEulerAngles(degrees); }
  static void Describe(engine::ClassBuilder<TweenRotationV2>& is);

 protected:
  void Apply(float way) override { SetRotation(At(way)); }
};

// The object's local scale.
class TweenScaleV2 : public engine::ValueTween<engine::Vec3> {
 public:
  TweenScaleV2();
  float Value() const { return _shaped; }
  void SetScale(const engine::Vec3& scale) { Owner().SetLocalScale(scale); }
  void ResetToBeginning() override;  // and runs on from there
  void Finished() override;          // where it stands
  static void Describe(engine::ClassBuilder<TweenScaleV2>& is);

 protected:
  void Apply(float way) override { SetScale(At(way)); }
};

// The size delta of its object's rectangle.
class TweenSize : public engine::ValueTween<engine::Vec2> {
 public:
  TweenSize();
  float Value() const { return _shaped; }
  void SetPosition(float x, float y);  // the size, in spite of the name
  void SetStartToCurrentValue();
  void SetEndToCurrentValue();
  void ResetToBeginning() override;  // a run starts over, without a new wait
  void Finished() override;          // with the callback and the event
  engine::Event<> eventAfterOncePlay;
  static void Describe(engine::ClassBuilder<TweenSize>& is);

 protected:
  void Apply(float way) override { SetPosition(At(way).x, At(way).y); }
  void ShowEnd() override { Show(1); }
  void OnRunEnded() override { eventAfterOncePlay(); }
};
