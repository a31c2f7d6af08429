#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Canvas;
class CanvasScaler;
class SpriteRenderer;
class UiRect;
}  // namespace engine

// Renders the image for the template "Kit/Backdrop" on a worker thread, so that the first window with it opens without
// a delay. Call it in the Preload of a window.
void PreloadBackdrop(std::string_view sign);

// Scales the canvas of a background to cover the screen, or to fit into it. No screen uses it yet.
class BackgroundScaler : public engine::Component {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BackgroundScaler>& is);

 private:
  engine::Ref<engine::CanvasScaler> _scaler;
  bool _inside = false;
};

// In OnStart, enlarges an image that was made for the reference resolution, so that it covers the screen.
// No screen uses it yet.
class ScaleBackgroundUgui : public engine::Component {
 public:
  void OnStart() override;
  static void Describe(engine::ClassBuilder<ScaleBackgroundUgui>& is);

 private:
  engine::Ref<engine::Canvas> _parentCanvas;  // by default, the nearest parent canvas
};

// Enlarges a sprite in the menu's scene, whose edges would otherwise be visible on wide screens.
// No scene uses it yet.
class ScaleSpriteRendererBackground : public engine::Component {
 public:
  void OnStart() override;
  static void Describe(engine::ClassBuilder<ScaleSpriteRendererBackground>& is);

 private:
  engine::Ref<engine::SpriteRenderer> _fog;  // OnStart sets its sprite
};

// Animates film grain by rotating an image in steps of 90 degrees. No screen uses it yet.
class NoiseScript : public engine::Component {
 public:
  void OnStart() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<NoiseScript>& is);

 private:
  engine::Ref<engine::UiRect> _rect;  // the image that is rotated; null: that of this component's object
  std::vector<int> countIndex{1, 0, 3, 2};
  size_t _index = 0;
  float _deltaTime = 0;
};
