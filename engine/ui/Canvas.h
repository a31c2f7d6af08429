#pragma once

#include <memory>
#include <vector>

#include "engine/render/Camera.h"
#include "engine/ui/UiRect.h"

// This folder is what screens are made of: canvases, layout, text and images, controls, the theme, and the builder that
// reads them from templates.

namespace engine {

// The root of a screen's widgets: its rectangle is the drawing area. Canvases are drawn over the scene, those with a
// higher order above the others, equal ones as they were woken.
class Canvas : public Component {
 public:
  Canvas();
  ~Canvas() override;

  int Order() const { return _order; }
  void SetOrder(int order) { _order = order; }
  // A canvas below another one is drawn in its place. With an own order, it lies among all canvases as the order says.
  bool HasOwnOrder() const { return _hasOwnOrder; }
  void SetOwnOrder(bool own) { _hasOwnOrder = own; }
  // With a camera, the canvas fills that camera's part of the screen, shows only while the camera does, and lies below
  // all canvases without one.
  Camera* GetCamera() const { return _camera.Get(); }
  void SetCamera(Camera* camera) { _camera = camera; }
  // Pixels for one canvas unit.
  float ScaleFactor() const { return _scaleFactor; }

  // The topmost of its widgets that takes the pointer there; null if that is seen through.
  SceneObject* ObjectAt(Vec2 screenPoint) const;

  // Lays out every canvas now.
  static void UpdateAll();
  // The canvases that are seen, the lowest first, without those that are drawn in their places.
  static std::vector<Canvas*> Layers();
  static void GetLayers(std::vector<Canvas*>& layers);  // the same, in memory that is there

  UiRect& Rectangle() const { return UiRect::Of(Owner()); }

  static void Describe(ClassBuilder<Canvas>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  static void DrawAll();
  // Takes the screen's size, in units of the scaler.
  void FitScreen();
  bool IsRoot() const { return Rectangle().RootCanvas() == this; }
  bool IsSeen() const;
  CanvasWalk& Walk();

  int _order = 0;
  bool _hasOwnOrder = false;
  Ref<Camera> _camera;
  float _scaleFactor = 1;
  std::unique_ptr<CanvasWalk> _walk;  // through all below it, if it is a root
};

// Fit: all of the reference is seen, and the canvas is wider or higher than it. Cover: the reference fills the screen,
// and is cut. Match: as the scaler's number says.
ENGINE_ENUM(ScaleMode, uint8_t, Fit, Cover, Match);

// Scales its canvas so that a screen drawn for the reference resolution fits any window.
class CanvasScaler : public Component {
 public:
  Vec2 ReferenceResolution() const { return _referenceResolution; }
  void SetReferenceResolution(Vec2 size) { _referenceResolution = size; }
  void SetMode(ScaleMode mode) { _mode = mode; }
  // 0: the canvas is as wide as the reference; 1: as high; between them, a blend.
  float MatchFor(Vec2 screen) const;
  void SetMatch(float match);
  float ScaleFor(Vec2 screen) const;

  static void Describe(ClassBuilder<CanvasScaler>& is);

 private:
  Vec2 _referenceResolution{1600, 900};
  ScaleMode _mode = ScaleMode::Fit;
  float _match = 1;
};

// Fades and locks everything at and below its object.
class CanvasGroup : public Component {
 public:
  float Alpha() const { return _alpha; }
  void SetAlpha(float alpha) { _alpha = alpha; }
  bool IsInteractable() const { return _isInteractable; }
  void SetInteractable(bool interactable) { _isInteractable = interactable; }
  // False: the pointer passes through.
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

// Cuts off what its children draw outside of its rectangle.
class Mask : public Component {
 public:
  // Outside of the largest circle in it, too. That edge is not smoothed: lay a ring over it. Of round masks within each
  // other, the innermost counts.
  bool isRound = false;

  static void Describe(ClassBuilder<Mask>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

}  // namespace engine
