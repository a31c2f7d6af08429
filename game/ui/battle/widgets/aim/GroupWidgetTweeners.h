#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {
class Image;
class SceneObject;
}  // namespace engine

// Common base of the two tweens. In each frame, a tween covers a fraction of the remaining distance. This fraction, the
// progress, starts to grow after `Delay`, so the tween starts slowly and ends fast.
class GroupWidgetTweenerBase {
 public:
  bool ProcessTween = false;
  float Delay = 0;      // seconds
  float LerpSpeed = 1;  // progress per second
  float Progress() const { return _progress; }

 protected:
  void Rewind(float progress);
  float Advance();  // the fraction of the remaining distance for this frame

  std::vector<engine::Ref<engine::Image>> _images;

 private:
  float _delay = 0, _progress = 1;
};

// Fades all images of a container and of the objects below it.
class GroupWidgetAlphaTweenerV2 : public GroupWidgetTweenerBase {
 public:
  GroupWidgetAlphaTweenerV2() = default;
  // The images start with `targetAlpha`. `container` may be null.
  GroupWidgetAlphaTweenerV2(engine::SceneObject* container, float startAlpha, float targetAlpha, float delay,
                            float lerpSpeed);

  float StartAlpha = 1, TargetAlpha = 0;
  float Alpha() const { return _alpha; }
  void ResetToStart();
  void ResetToEnd();
  void Step();

 private:
  void Show(float alpha);

  float _alpha = 0;
};

// Changes the colour of images, but not their alpha.
class GroupWidgetColorTweenerV2 : public GroupWidgetTweenerBase {
 public:
  GroupWidgetColorTweenerV2() = default;
  GroupWidgetColorTweenerV2(std::vector<engine::Ref<engine::Image>> images, const engine::Color& startColor,
                            const engine::Color& targetColor, float delay, float lerpSpeed);

  engine::Color StartColor, TargetColor;
  void ResetToStart(bool resetColor);
  void Step();
  std::string ToString() const;
};
