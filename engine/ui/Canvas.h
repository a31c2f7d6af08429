#pragma once

#include <memory>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/ui/UiRect.h"

// This folder contains the user interface: canvases, layout, text and images, controls, the theme, and the builder that
// generates screens from classes.

namespace engine {

// The root of a screen's widgets; its rectangle is the drawing area. Canvases are drawn over the scene. One with a
// higher order is drawn above the others; of two with the same order, the one that was activated later.
class Canvas : public Component {
 public:
  Canvas();
  ~Canvas() override;

  int Order() const { return _order; }
  void SetOrder(int order) { _order = order; }
  // A canvas that is a child of another one is drawn together with it. If it has its own order, it is sorted among all
  // canvases instead.
  bool HasOwnOrder() const { return _hasOwnOrder; }
  void SetOwnOrder(bool own) { _hasOwnOrder = own; }
  // With a camera, the canvas fills that camera's viewport, is only visible while the camera is, and is drawn below all
  // canvases without a camera.
  Camera* GetCamera() const { return _camera.Get(); }
  void SetCamera(Camera* camera) { _camera = camera; }
  // Pixels per canvas unit.
  float ScaleFactor() const { return _scaleFactor; }

  // Returns the topmost widget at this point that receives pointer events, or null.
  SceneObject* ObjectAt(Vec2 screenPoint) const;

  // Updates the layout of all canvases immediately.
  static void UpdateAll();
  // The visible canvases, the lowest first, without those that are drawn together with their parent canvas.
  static std::vector<Canvas*> Layers();
  static void GetLayers(std::vector<Canvas*>& layers);  // like Layers, but reuses the memory of `layers`

  UiRect& Rectangle() const { return UiRect::Of(Owner()); }

  static void Describe(ClassBuilder<Canvas>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  static void DrawAll();
  // Sets the canvas size to the screen size, in the units of the scaler.
  void FitScreen();
  bool IsRoot() const { return Rectangle().RootCanvas() == this; }
  bool IsSeen() const;
  CanvasWalk& Walk();

  int _order = 0;
  bool _hasOwnOrder = false;
  Ref<Camera> _camera;
  float _scaleFactor = 1;
  std::unique_ptr<CanvasWalk> _walk;  // null unless this is a root canvas
};

// How the reference resolution is mapped to the screen. Fit: all of it is visible, and the canvas may be larger. Cover:
// it fills the screen, and parts may be cut off. Match: see CanvasScaler::SetMatch.
ENGINE_ENUM(ScaleMode, uint8_t, Fit, Cover, Match);

// Scales its canvas so that a screen drawn for the reference resolution fits any window.
class CanvasScaler : public Component {
 public:
  Vec2 ReferenceResolution() const { return _referenceResolution; }
  void SetReferenceResolution(Vec2 size) { _referenceResolution = size; }
  void SetMode(ScaleMode mode) { _mode = mode; }
  // 0: the canvas has the width of the reference; 1: its height; values between blend both.
  float MatchFor(Vec2 screen) const;
  void SetMatch(float match);
  float ScaleFor(Vec2 screen) const;

  static void Describe(ClassBuilder<CanvasScaler>& is);

 private:
  Vec2 _referenceResolution{1600, 900};
  ScaleMode _mode = ScaleMode::Fit;
  float _match = 1;
};

// Sets the opacity and the input state of its object and everything below it.
class CanvasGroup : public Component {
 public:
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha) { _alpha = alpha; }
  bool IsInteractable() const { return _isInteractable; }
  void SetInteractable(bool interactable) { _isInteractable = interactable; }
  // False: pointer events go to what lies below.
  bool BlocksPointer() const { return _blocksPointer; }
  void SetBlocksPointer(bool blocks) { _blocksPointer = blocks; }

  static void Describe(ClassBuilder<CanvasGroup>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  float _alpha = 1;
  bool _isInteractable = true, _blocksPointer = true;
};

// Clips its children to its rectangle.
class Mask : public Component {
 public:
  // Also clips to the largest circle in the rectangle. The edge of the circle is not antialiased, so cover it with a
  // ring. Only the innermost of nested round masks is used.
  bool isRound = false;

  static void Describe(ClassBuilder<Mask>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
