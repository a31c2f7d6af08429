/*
 * Registers an enabled graphic with its rectangle, records when it must be drawn again, and adds
 * shadows and outlines to finished vertices. Setters mark the graphic dirty; effects do so through
 * the Graphic on the same object. Shadow::Change empties the painter's vertex list, lets the
 * virtual AddBeneath append copies of each rectangle, and appends the originals last, so that they
 * end up on top.
 */
#include "engine/ui/Graphic.h"

#include "engine/render/Painter.h"
#include "engine/ui/Atlas.h"
#include "engine/ui/Drawing.h"

namespace engine {

ENGINE_DESCRIBE(Graphic) {
  is.Fields<&Graphic::_color, &Graphic::_material, &Graphic::_isPointerTarget, &Graphic::_isAdditive>();
}

// Defined here because the header only declares Drawing, and unique_ptr needs the complete type to
// delete it.
Graphic::Graphic() : _drawing(std::make_unique<Drawing>()) {}
Graphic::~Graphic() = default;

void Graphic::SetColor(const Color& color) {
  if (color == _color) return;
  _color = color;
  SetDirty();
}
void Graphic::SetAlpha(float alpha) {
  SetColor(_color.WithAlpha(alpha));
}

void Graphic::SetPointerTarget(bool target) {
  if (std::exchange(_isPointerTarget, target) != target && IsActiveAndEnabled()) Rectangle().MarkLayoutDirty();
}

void Graphic::OnEnable() {
  Rectangle()._graphic = this;
  Rectangle().MarkLayoutDirty();
  SetDirty();
}
void Graphic::OnDisable() {
  UiRect* const rect = UiRect::Find(Owner());
  // Another graphic of the object may have been enabled since and taken over the rectangle; its
  // registration must stay.
  if (!rect || rect->_graphic != this) return;
  rect->_graphic = nullptr;
  rect->MarkLayoutDirty();
}

ENGINE_DESCRIBE(GraphicEffect) {
  is.Base<Component>();
}
ENGINE_DESCRIBE(Shadow) {
  is.Base<GraphicEffect>();
  is.Fields<&Shadow::_color, &Shadow::_distance>();
}
ENGINE_DESCRIBE(Outline) {
  is.Base<Shadow>();
}

void GraphicEffect::SetDirty() {
  if (Graphic* const graphic = GetComponent<Graphic>()) graphic->SetDirty();
}

void Shadow::SetColor(const Color& color) {
  _color = color;
  SetDirty();
}
void Shadow::SetDistance(Vec2 distance) {
  _distance = distance;
  SetDirty();
}

void Shadow::Change(Painter& painter) const {
  static std::vector<Vertex2D> drawn;  // static to reuse its memory
  std::vector<Vertex2D>& corners = painter.Corners();
  drawn = corners;
  corners.clear();
  const Vec2 move = _distance * painter.Scale();
  // Four vertices form one rectangle, so their number must be a multiple of four. Rounding moves
  // the copies by whole pixels.
  for (size_t i = 0; i < drawn.size(); i += 4) AddBeneath({&drawn[i], 4}, {Round(move.x), Round(move.y)}, painter);
  corners.insert(corners.end(), drawn.begin(), drawn.end());
}

void Shadow::AddBeneath(std::span<const Vertex2D> rectangle, Vec2 move, Painter& painter) const {
  for (const Vertex2D& corner : rectangle) {
    // The copy fades with its original: a vertex alpha of 200 and a shadow alpha of 0.5 give 100.
    // It goes into the top byte, which WithAlpha(0) has left empty.
    const float alpha = static_cast<float>(corner.color >> 24) * _color.a;
    painter.Corners().push_back(
        {corner.position + move, corner.uv, _color.WithAlpha(0).ToBytes() | static_cast<uint32_t>(alpha) << 24});
  }
}

void Outline::AddBeneath(std::span<const Vertex2D> rectangle, Vec2 move, Painter& painter) const {
  const Vertex2D &top = rectangle[0], &bottom = rectangle[2];
  const Rect area{top.position.x, bottom.position.y, bottom.position.x - top.position.x,
                  top.position.y - bottom.position.y};
  const Rect uv{top.uv.x, top.uv.y, bottom.uv.x - top.uv.x, bottom.uv.y - top.uv.y};
  const Vec2 reach{std::abs(move.x), std::abs(move.y)};
  // The atlas is not asked while the painter has a texture of its own; such rectangles get the
  // eight copies below.
  if (const std::optional<Rect> around = painter.GetTexture() ? std::nullopt : Atlas::Around(uv, area.Size(), reach)) {
    // Draws the single image `around` in place of eight copies. About three copies would overlap along each edge, so
    // the image gets the combined opacity of three.
    const float alpha = 1 - std::pow(1 - GetColor().a, 3.0f);
    // Scales by the vertex alpha: under an outline of 0.5, an opaque vertex gets 1 - 0.125 =
    // 0.875, and a faded one less.
    const auto colorOf = [&](const Vertex2D& corner) {
      return GetColor().WithAlpha(alpha * static_cast<float>(corner.color >> 24) / 255);
    };
    painter.Add({area.x - reach.x, area.y - reach.y, area.width + 2 * reach.x, area.height + 2 * reach.y}, *around,
                colorOf(top), colorOf(bottom));
    return;
  }
  for (const Vec2 way : {Vec2{-1, -1}, {0, -1}, {1, -1}, {-1, 0}, {1, 0}, {-1, 1}, {0, 1}, {1, 1}}) {
    Shadow::AddBeneath(rectangle, move * way, painter);
  }
}

}  // namespace engine
