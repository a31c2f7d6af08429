/*
 * Turns a graphic into corners on the screen and keeps them between frames, so that unchanged
 * graphics cost little. Redraw lets the graphic paint itself in pixels around its pivot, Place
 * moves and tints these corners for the screen, and CutToCircle cuts them for a round mask. Show
 * runs only the steps whose input has changed and then passes the result to the renderer.
 * `corners` stays untouched by Place and CutToCircle, so a graphic can move or fade without being
 * painted again.
 */
#include "engine/ui/Drawing.h"

#include <algorithm>
#include <array>

#include "engine/render/Painter.h"
#include "engine/ui/Atlas.h"

namespace engine {

Rect Intersection(const Rect& a, const Rect& b) {
  const float left = std::max(a.x, b.x), top = std::max(a.y, b.y);
  // Without an overlap the size is 0, not negative: from 0 to 10 and from 20 to 25 gives left 20
  // and width 0.
  return {left, top, std::max(0.0f, std::min(a.x + a.width, b.x + b.width) - left),
          std::max(0.0f, std::min(a.y + a.height, b.y + b.height) - top)};
}

namespace {

// Returns the indices of two triangles per rectangle, shared by all graphics.
std::span<const uint32_t> IndicesFor(size_t corners) {
  static std::vector<uint32_t> indices;
  // The list only grows. Six indices belong to four corners, so the second rectangle starts at
  // corner 6 / 6 * 4 = 4 and adds 4, 5, 6, 6, 7, 4. The returned span is valid until a later call
  // makes the list grow.
  while (indices.size() < corners / 4 * 6) {
    const auto first = static_cast<uint32_t>(indices.size() / 6 * 4);
    for (const uint32_t corner : {0, 1, 2, 2, 3, 0}) indices.push_back(first + corner);
  }
  return {indices.data(), corners / 4 * 6};
}

}  // namespace

bool Graphic::Drawing::Placing::IsUpright() const {
  constexpr float close = 1e-3f;
  return std::abs(right.x - 1) < close && std::abs(right.y) < close && std::abs(up.x) < close &&
         std::abs(up.y - 1) < close;
}

void Graphic::Drawing::Show(Graphic& graphic, Vec2 size, float alpha, const Clip& clip) {
  const Mat4& world = graphic.Owner().LocalToWorld();
  // The columns of the matrix are the directions of the local axes, and their lengths are the
  // pixels per unit.
  const Vec2 right{world.m[0][0], world.m[1][0]}, up{world.m[0][1], world.m[1][1]};
  const float scale = std::max(right.Length(), up.Length());
  const Material* const material = graphic.SharedMaterial();
  Color tint = graphic._stateTint * Color{1, 1, 1, alpha * graphic._rendererAlpha};
  // An invisible graphic stays dirty and is painted when it is shown again.
  if (tint.a <= 0 || scale < 1e-3f) return;

  Drawing& drawing = *graphic._drawing;
  const Vec2 pivot = graphic.Rectangle().Pivot();
  // While the scale changes, the last drawing is stretched. It is only redrawn once the scale stays the same.
  const bool hasNewScale = drawing.scale == 0 || (scale != drawing.scale && scale == drawing.lastScale);
  // Set after the test above, which needs the scale of the previous call. Drawn at 1 and then
  // shown at 1.5, 2 and 2, the graphic is stretched twice and redrawn at the third call.
  drawing.lastScale = scale;
  const int materialVersion = material ? material->Version() : 0;
  const bool isRedrawn =
      graphic._isDirty || hasNewScale || size != drawing.size || pivot != drawing.pivot ||
      materialVersion != drawing.materialVersion ||
      (drawing.usesAtlas && (drawing.atlasGeneration != Atlas::Generation() || drawing.atlasHeight != Atlas::Height()));
  // While the scale still changes, a redraw for another reason keeps the old scale. The tint below
  // must come after this, since Redraw sets materialTint.
  if (isRedrawn) drawing.Redraw(graphic, size, pivot, hasNewScale ? scale : drawing.scale);
  tint = tint * drawing.materialTint;

  // The corners are already in pixels at drawing.scale, so only the remaining rotation and
  // stretching are left in the axes.
  const Placing placing{right / drawing.scale,
                        up / drawing.scale,
                        {world.m[0][3], world.m[1][3]},
                        static_cast<float>(Renderer::Height())};
  const Vec3 circle{clip.center.x, clip.center.y, clip.radius};
  if (isRedrawn || placing != drawing.placing || tint != drawing.tint || circle != drawing.circle) {
    drawing.circle = circle;
    drawing.Place(placing, tint);
    if (clip.radius > 0) drawing.CutToCircle(clip);
  }
  // The bounds are those before the cut to the circle, so they can be visible although no corner
  // is left. That is why onScreen is checked too.
  const Rect visible = Intersection(drawing.bounds, clip.area);
  if (visible.width <= 0 || visible.height <= 0 || drawing.onScreen.empty()) return;
  Texture* const texture = drawing.usesAtlas ? &Atlas::GetTexture() : drawing.texture.Get();
  const Blend2D blend = graphic._isAdditive ? Blend2D::Additive : Blend2D::Over;
  if (texture) Renderer::Draw2D(drawing.onScreen, IndicesFor(drawing.onScreen.size()), texture, clip.area, blend);
}

void Graphic::Drawing::Redraw(Graphic& graphic, Vec2 newSize, Vec2 newPivot, float newScale) {
  size = newSize;
  pivot = newPivot;
  scale = newScale;
  graphic._isDirty = false;
  const Vec2 pixels = size * scale;
  // Both are stored before painting, so that growth of the atlas during Draw or an effect shows up
  // as a different height afterwards.
  atlasGeneration = Atlas::Generation();
  atlasHeight = Atlas::Height();
  corners.clear();
  // The pivot is the origin: a size of 100 x 40 at scale 2 with pivot 0.5 gives a rectangle from
  // -100, -40 with 200 x 80 pixels.
  Painter painter(corners, {-pivot.x * pixels.x, -pivot.y * pixels.y, pixels.x, pixels.y}, scale);
  graphic.Draw(painter);
  texture = painter.GetTexture();
  usesAtlas = !painter.GetTexture();
  const Material* const material = graphic.SharedMaterial();
  materialVersion = material ? material->Version() : 0;
  materialTint = material ? material->MainColor() * Color{1, 1, 1, material->GetFloat("_Alpha")} : Color{};
  if (material) painter.TintSides(*material);
  // What the effects add is counted as `beneath`. Place takes that many corners from the front of
  // the list, so effects must insert theirs before the graphic's own.
  const size_t countBefore = corners.size();
  for (const auto& component : graphic.Owner().Components()) {
    const auto* const effect = dynamic_cast<const GraphicEffect*>(component.get());
    if (effect && effect->IsActiveAndEnabled()) effect->Change(painter);
  }
  // The atlas has grown during drawing, so the texture coordinates are wrong.
  if (atlasHeight != Atlas::Height()) return Redraw(graphic, newSize, newPivot, newScale);
  beneath = corners.size() - countBefore;
  if (std::ranges::all_of(corners, [](const Vertex2D& corner) { return corner.color >> 24 == 0; })) corners.clear();
}

// Corners beneath get the alpha squared, or to the fourth power if they are more than half of all.
// At alpha 0.5, one shadow copy of a text fades to 0.25, and four copies fade to 0.06.
void Graphic::Drawing::Place(const Placing& newPlacing, const Color& newTint) {
  placing = newPlacing;
  tint = newTint;
  onScreen.resize(corners.size());
  const bool isTinted = tint != Color{}, isUpright = placing.IsUpright();
  // A shadow shows through a half transparent text and darkens it, and several copies darken it more. So it fades
  // faster than the text.
  const Color tintBeneath = tint.WithAlpha(std::pow(tint.a, 2 * beneath > corners.size() ? 4.0f : 2.0f));
  // Without corners these values give a negative size, which Intersection turns into 0, so Show
  // draws nothing.
  Vec2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vertex2D& from = corners[i];
    Vec2 place = placing.origin;
    if (isUpright) {
      // Rounds to whole pixels, so that letters and lines are sharp. The offset slightly above 0.5 rounds all halves in
      // the same direction.
      place = {std::floor(place.x + from.position.x + 0.502f), std::floor(place.y + from.position.y + 0.502f)};
    } else {
      place += placing.right * from.position.x + placing.up * from.position.y;
    }
    // Flips y to count from the upper edge, as the clip area does.
    place.y = placing.screenHeight - place.y;
    onScreen[i] = {place, from.uv, isTinted ? Tinted(from.color, i < beneath ? tintBeneath : tint) : from.color};
    min = {std::min(min.x, place.x), std::min(min.y, place.y)};
    max = {std::max(max.x, place.x), std::max(max.y, place.y)};
  }
  bounds = {min.x, min.y, max.x - min.x, max.y - min.y};
}

void Graphic::Drawing::CutToCircle(const Clip& clip) {
  const auto isInside = [&](const Vertex2D& corner) { return Distance(corner.position, clip.center) <= clip.radius; };
  // A circle is convex, so if all corners are inside, the rectangles are too and nothing needs
  // cutting.
  if (std::ranges::all_of(onScreen, isInside)) return;
  // Approximates the circle by a polygon. Each side is given by its inward normal.
  static const auto sides = [] {
    std::array<Vec2, 40> inwards;
    for (size_t i = 0; i < inwards.size(); ++i) {
      const float angle = 2 * kPi * static_cast<float>(i) / inwards.size();
      inwards[i] = {std::cos(angle), std::sin(angle)};
    }
    return inwards;
  }();
  static std::vector<Vertex2D> whole, part, kept;  // static to reuse their memory
  whole = onScreen;
  onScreen.clear();
  for (size_t first = 0; first < whole.size(); first += 4) {
    part.assign(&whole[first], &whole[first] + 4);
    for (const Vec2 inwards : sides) {
      // Each side touches the circle at the point opposite to its normal. For center 100, radius
      // 50 and normal (1, 0), that is x = 50, and what lies to the right is kept. The next side
      // then cuts the remaining polygon, which is why `part` and `kept` are swapped.
      KeepSide(part, clip.center - inwards * clip.radius, inwards, kept);
      part.swap(kept);
    }
    // The polygon can have any number of corners, but IndicesFor expects groups of four, so it has
    // to be added in that form.
    AddPolygon(part, onScreen);
  }
}

}  // namespace engine
