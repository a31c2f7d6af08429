#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/render/Material.h"
#include "engine/ui/UiRect.h"

namespace engine {

class Painter;
struct Vertex2D;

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
  // The graphic's light is added to what lies below, which it never darkens: for glows and flashes.
  bool IsAdditive() const { return _isAdditive; }
  void SetAdditive(bool isAdditive) { _isAdditive = isAdditive; }

  // A material tints the drawing and may show a part of it, as Material.h says. It may be on many graphics.
  Material* SharedMaterial() const { return _material.Get(); }
  void SetSharedMaterial(Material* material) { _material = material; }
  // A copy that only this graphic has, made when it is first asked for.
  Material& OwnMaterial() { return _material.Own(); }
  // False: the pointer passes through to what lies below. So it is with texts, unless they are told otherwise.
  bool IsPointerTarget() const { return _isPointerTarget; }
  void SetPointerTarget(bool target);

  UiRect& Rectangle() const { return UiRect::Of(Owner()); }
  void SetDirty() { _isDirty = true; }

  // How large it would like to be; for layouts, which are told by UiRect::MarkLayoutDirty when this changes. A width
  // limit counts for what can wrap.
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
  MaterialSlot _material;
  Color _stateTint{1, 1, 1, 1};  // from the control that the graphic belongs to
  float _rendererAlpha = 1;
  bool _isPointerTarget = true, _isAdditive = false;
  bool _isDirty = true;
  std::unique_ptr<Drawing> _drawing;
};

// Changes what its object's graphic has drawn before it is shown. An object may have several; they follow each other.
class GraphicEffect : public Component {
 public:
  virtual void Change(Painter& painter) const = 0;

  void SetDirty();  // the result would differ

  static void Describe(ClassBuilder<GraphicEffect>& is);

 protected:
  void OnEnable() override { SetDirty(); }
  void OnDisable() override { SetDirty(); }
};

// Draws its object's graphic once more beneath, moved and in another colour.
class Shadow : public GraphicEffect {
 public:
  const Color& GetColor() const { return _color; }
  void SetColor(const Color& color);
  Vec2 Distance() const { return _distance; }  // canvas units, y up
  void SetDistance(Vec2 distance);

  void Change(Painter& painter) const override;
  static void Describe(ClassBuilder<Shadow>& is);

 protected:
  // Adds what lies beneath one rectangle, given by its four corners. `move` is the distance in pixels.
  virtual void AddBeneath(std::span<const Vertex2D> rectangle, Vec2 move, Painter& painter) const;

  Color _color{0, 0, 0, 0.5f};
  Vec2 _distance{1, -1};
};

// Draws it all around, for texts over pictures.
class Outline : public Shadow {
 public:
  static void Describe(ClassBuilder<Outline>& is);

 protected:
  void AddBeneath(std::span<const Vertex2D> rectangle, Vec2 move, Painter& painter) const override;
};

}  // namespace engine
