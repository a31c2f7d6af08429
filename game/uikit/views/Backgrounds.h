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

// Has the picture of a "Kit/Backdrop" drawn aside, since that would hold up its first showing: for the Preload of a
// window.
void PreloadBackdrop(std::string_view sign);

// Makes the canvas of a background cover the screen, or fit inside it.
class BackgroundScaler : public engine::Component {
 public:
  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BackgroundScaler>& is);

 private:
  engine::Ref<engine::CanvasScaler> _scaler;
  bool _inside = false;
};

// Enlarges a picture that was drawn for the reference resolution, once, so that it covers this screen.
class ScaleBackgroundUgui : public engine::Component {
 public:
  void OnStart() override;
  static void Describe(engine::ClassBuilder<ScaleBackgroundUgui>& is);

 private:
  engine::Ref<engine::Canvas> _parentCanvas;  // by default the nearest above it
};

// The same for a sprite in the menu's scene, which only a wider screen would see the end of.
class ScaleSpriteRendererBackground : public engine::Component {
 public:
  void OnStart() override;
  static void Describe(engine::ClassBuilder<ScaleSpriteRendererBackground>& is);

 private:
  engine::Ref<engine::SpriteRenderer> _fog;  // gets its picture here
};

// Turns a picture of grain by quarters, so that it never stands still.
class NoiseScript : public engine::Component {
 public:
  void OnStart() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<NoiseScript>& is);

 private:
  engine::Ref<engine::UiRect> _rect;  // by default its own
  std::vector<int> countIndex{1, 0, 3, 2};
  size_t _index = 0;
  float _deltaTime = 0;
};
