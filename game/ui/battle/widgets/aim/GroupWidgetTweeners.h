#pragma once

#include <string>
#include <vector>

#include "engine/base/Math.h"
#include "engine/base/Object.h"

namespace engine {
class Image;
class SceneObject;
}  // namespace engine

// What the two have alike: after a delay their progress grows, and in each frame the images go that share of the way
// that is left. So they begin slowly and end fast.
class GroupWidgetTweenerBase {
 public:
  bool ProcessTween = false;
  float Delay = 0;      // seconds
  float LerpSpeed = 1;  // progress a second
  float Progress() const { return _progress; }

 protected:
  void Rewind(float progress);
  float Advance();  // this frame's share of the way

  std::vector<engine::Ref<engine::Image>> _images;

 private:
  float _delay = 0, _progress = 1;
};

// Fades every image from a container down.
class GroupWidgetAlphaTweenerV2 : public GroupWidgetTweenerBase {
 public:
  GroupWidgetAlphaTweenerV2() = default;
  // A new tween stands at its end. Without a container it has nothing to fade.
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

// Takes images to a colour, and leaves their alpha.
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
