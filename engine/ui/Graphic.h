#pragma once

#include <memory>
#include <span>
#include <vector>

#include "engine/render/Material.h"
#include "engine/ui/UiRect.h"

namespace engine {

class Painter;
struct Vertex2D;

// Base class of everything that a widget draws in its rectangle. Derived classes override Draw, and call SetDirty when
// its result changes; Draw is not called every frame.
class Graphic : public Component {
 public:
  Graphic();
  ~Graphic() override;

  const Color& GetColor() const { return _color; }
  void SetColor(const Color& color);
  void SetAlpha(float alpha);  // changes only the alpha of the colour
  // An additional opacity that leaves the colour unchanged.
  float RendererAlpha() const { return _rendererAlpha; }
  void SetRendererAlpha(float alpha) { _rendererAlpha = alpha; }
  // Additive blending, for glows and flashes.
  bool IsAdditive() const { return _isAdditive; }
  void SetAdditive(bool isAdditive) { _isAdditive = isAdditive; }

  // A material tints the graphic and can hide parts of it, see Material.h. Several graphics can share it.
  Material* SharedMaterial() const { return _material.Get(); }
  void SetSharedMaterial(Material* material) { _material = material; }
  // This graphic's own copy of the material, created on first use.
  Material& OwnMaterial() { return _material.Own(); }
  // False: pointer events go to what lies below. This is the default for texts.
  bool IsPointerTarget() const { return _isPointerTarget; }
  void SetPointerTarget(bool target);

  UiRect& Rectangle() const { return UiRect::Of(Owner()); }
  void SetDirty() { _isDirty = true; }

  // The preferred size, used by layouts. Call UiRect::MarkLayoutDirty when it changes. `maxWidth` limits content that
  // can wrap.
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
  Color _stateTint{1, 1, 1, 1};  // tint of the control that contains the graphic, by its state
  float _rendererAlpha = 1;
  bool _isPointerTarget = true, _isAdditive = false;
  bool _isDirty = true;
  std::unique_ptr<Drawing> _drawing;
};

// Changes the vertices of its object's graphic before they are shown. Several effects on one object are applied in
// order.
class GraphicEffect : public Component {
 public:
  virtual void Change(Painter& painter) const = 0;

  void SetDirty();  // call it after a change that affects the result of Change

  static void Describe(ClassBuilder<GraphicEffect>& is);

 protected:
  void OnEnable() override { SetDirty(); }
  void OnDisable() override { SetDirty(); }
};

// Draws a copy of its object's graphic behind it, moved and in another colour.
class Shadow : public GraphicEffect {
 public:
  const Color& GetColor() const { return _color; }
  void SetColor(const Color& color);
  Vec2 Distance() const { return _distance; }  // canvas units, y up
  void SetDistance(Vec2 distance);

  void Change(Painter& painter) const override;
  static void Describe(ClassBuilder<Shadow>& is);

 protected:
  // Adds the shadow of one rectangle, given by its four corners. `move` is the offset in pixels.
  virtual void AddBeneath(std::span<const Vertex2D> rectangle, Vec2 move, Painter& painter) const;

  Color _color{0, 0, 0, 0.5f};
  Vec2 _distance{1, -1};
};

// Draws copies of its object's graphic around it in eight directions, so that texts on images stay legible.
class Outline : public Shadow {
 public:
  static void Describe(ClassBuilder<Outline>& is);

 protected:
  void AddBeneath(std::span<const Vertex2D> rectangle, Vec2 move, Painter& painter) const override;
};

}  // namespace engine
