#pragma once

#include <memory>
#include <span>

#include "engine/ui/UiRect.h"

namespace engine {

class Painter;

// What a widget draws in its rectangle. A class of its own overrides Draw and calls SetDirty when the result would
// differ; it is then asked once, not every frame.
class Graphic : public Component {
 public:
  Graphic();
  ~Graphic() override;

  const Color& GetColor() const { return _color; }
  void SetColor(const Color& color);
  void SetAlpha(float alpha);  // of the colour
  // Fades the drawing and leaves the colour as it is.
  float RendererAlpha() const { return _rendererAlpha; }
  void SetRendererAlpha(float alpha) { _rendererAlpha = alpha; }
  // False: the pointer passes through to what lies below. So it is with texts, unless they are told otherwise.
  bool IsPointerTarget() const { return _isPointerTarget; }
  void SetPointerTarget(bool target) { _isPointerTarget = target; }

  UiRect& Rectangle() const { return UiRect::Of(Owner()); }
  void SetDirty() { _isDirty = true; }

  // How large it would like to be; for layouts. A width limit counts for what can wrap.
  virtual Vec2 PreferredSize([[maybe_unused]] float maxWidth) { return {}; }

  static void Describe(ClassBuilder<Graphic>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;
  virtual void Draw(Painter& painter) = 0;

 private:
  friend class CanvasWalk;
  friend class Selectable;
  struct Drawing;

  Color _color{1, 1, 1, 1};
  Color _stateTint{1, 1, 1, 1};  // from the control that the graphic belongs to
  float _rendererAlpha = 1;
  bool _isPointerTarget = true;
  bool _isDirty = true;
  std::unique_ptr<Drawing> _drawing;
};

// Draws its object's graphic once more beneath, moved and in another colour.
class Shadow : public Component {
 public:
  const Color& GetColor() const { return _color; }
  void SetColor(const Color& color);
  Vec2 Distance() const { return _distance; }  // canvas units, y up
  void SetDistance(Vec2 distance);

  static void Describe(ClassBuilder<Shadow>& is);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Change();
  friend class Graphic;
  // Where the copies lie, as multiples of the distance.
  virtual std::span<const Vec2> Directions() const;

  Color _color{0, 0, 0, 0.5f};
  Vec2 _distance{1, -1};
};

// Draws it all around, for texts over pictures.
class Outline : public Shadow {
 public:
  static void Describe(ClassBuilder<Outline>& is);

 private:
  std::span<const Vec2> Directions() const override;
};

}  // namespace engine
