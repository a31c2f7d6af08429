#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Event.h"
#include "engine/ui/Graphic.h"

namespace engine {

ENGINE_ENUM(TweenStyle, uint8_t, Once, Loop, PingPong);

// Moves one property of its object from one value to another.
//
//   _fade->OnFinished.Add(this, &Popup::Close);
//   _fade->PlayReverse();
class Tween : public Component {
 public:
  // From where it stands, so that turning round in the middle does not jump.
  void PlayForward() { Play(1); }
  void PlayReverse() { Play(-1); }
  void Stop() { _direction = 0; }
  // Shows the start and stops there.
  void ResetToBeginning();
  // Shows this share of the way, 0..1, shaped by the curve.
  void Sample(float factor);
  bool IsPlaying() const { return _direction != 0; }
  float Progress() const { return _progress; }  // 0..1, before the curve

  float Duration() const { return _duration; }  // seconds of game time
  void SetDuration(float seconds) { _duration = seconds; }
  float Delay() const { return _delay; }  // before each run
  void SetDelay(float seconds) { _delay = seconds; }
  const Curve& GetCurve() const { return _curve; }
  void SetCurve(Curve curve) { _curve = std::move(curve); }
  TweenStyle Style() const { return _style; }
  void SetStyle(TweenStyle style) { _style = style; }
  void SetPlaysOnEnable(bool plays) { _playsOnEnable = plays; }

  Event<> OnFinished;  // a run that ends by itself, in either direction

  static void Describe(ClassBuilder<Tween>& is);

 protected:
  void OnEnable() override;
  void OnFrame() override;
  virtual void Apply(float factor) = 0;

 private:
  void Play(int direction);

  float _duration = 0.25f, _delay = 0;
  Curve _curve = Curve::EaseInOut(0, 0, 1, 1);
  TweenStyle _style = TweenStyle::Once;
  bool _playsOnEnable = false;
  int _direction = 0;
  float _progress = 0, _waited = 0;
};

template <class Value>
class ValueTween : public Tween {
 public:
  const Value& From() const { return _from; }
  const Value& To() const { return _to; }
  void SetFrom(const Value& from) { _from = from; }
  void SetTo(const Value& to) { _to = to; }

 protected:
  ValueTween(const Value& from, const Value& to) : _from(from), _to(to) {}
  Value _from, _to;
};

// Of the object's CanvasGroup, or of its graphic where it has no group.
class TweenAlpha : public ValueTween<float> {
 public:
  TweenAlpha() : ValueTween(0, 1) {}
  static void Describe(ClassBuilder<TweenAlpha>& is);

 protected:
  void Apply(float factor) override;
};

class TweenScale : public ValueTween<Vec3> {
 public:
  TweenScale() : ValueTween({0.9f, 0.9f, 1}, {1, 1, 1}) {}
  static void Describe(ClassBuilder<TweenScale>& is);

 protected:
  void Apply(float factor) override;
};

// Of the rectangle's anchored position.
class TweenPosition : public ValueTween<Vec2> {
 public:
  TweenPosition() : ValueTween({}, {}) {}
  static void Describe(ClassBuilder<TweenPosition>& is);

 protected:
  void Apply(float factor) override;
};

// Of the object's graphic.
class TweenColor : public ValueTween<Color> {
 public:
  TweenColor() : ValueTween({}, {}) {}
  static void Describe(ClassBuilder<TweenColor>& is);

 protected:
  void Apply(float factor) override;
};

}  // namespace engine
