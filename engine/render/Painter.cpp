/*
 * Builds the quads of a 2D graphic and then clips or tints them. The sprite version of Add and
 * AddSliced end in the basic Add, which appends four corners to a list that the caller owns. Cut,
 * CutSector and TintSides rework whatever that list holds when they are called. Cut must run
 * before CutSector, because it expects upright rectangles and CutSector leaves triangles.
 */
#include "engine/render/Painter.h"

namespace engine {

// Walks along the edges, keeps the corners on the wanted side and adds a point wherever an edge
// crosses the line. `kept` is cleared first, so it must not hold the polygon itself. It stays
// empty if nothing lies on that side.
void KeepSide(std::span<const Vertex2D> polygon, Vec2 point, Vec2 side, std::vector<Vertex2D>& kept) {
  kept.clear();
  for (size_t i = 0; i < polygon.size(); ++i) {
    const Vertex2D &a = polygon[i], &b = polygon[i + 1 < polygon.size() ? i + 1 : 0];
    // Only the signs and the ratio of these distances matter, so `side` need not have length 1.
    const float from = Dot(a.position - point, side), to = Dot(b.position - point, side);
    if (from >= 0) kept.push_back(a);
    if ((from >= 0) == (to >= 0)) continue;
    // The signs differ here, so the divisor is not 0. With from = 3 and to = -1, t is 0.75.
    const float t = from / (from - to);
    kept.push_back({Lerp(a.position, b.position, t), Lerp(a.uv, b.uv, t), t < 0.5f ? a.color : b.color});
  }
}

// Makes a fan around the first corner: five corners become three quads. Fewer than three add
// nothing. `polygon` must not point into `corners`, which can move when it grows.
void AddPolygon(std::span<const Vertex2D> polygon, std::vector<Vertex2D>& corners) {
  for (size_t k = 2; k < polygon.size(); ++k) {
    corners.insert(corners.end(), {polygon[0], polygon[k - 1], polygon[k], polygon[k]});
  }
}

void Painter::Add(const Rect& area, const Rect& uv, const Color& top, const Color& bottom) {
  // AddSliced relies on this to drop the rows and columns of borders without a width.
  if (area.width <= 0 || area.height <= 0) return;
  const float right = area.x + area.width, upper = area.y + area.height;
  const uint32_t topColor = top.ToBytes(), bottomColor = bottom.ToBytes();
  _corners.push_back({{area.x, upper}, {uv.x, uv.y}, topColor});
  _corners.push_back({{right, upper}, {uv.x + uv.width, uv.y}, topColor});
  _corners.push_back({{right, area.y}, {uv.x + uv.width, uv.y + uv.height}, bottomColor});
  _corners.push_back({{area.x, area.y}, {uv.x, uv.y + uv.height}, bottomColor});
}

void Painter::AddSliced(const Rect& area, const Rect& uv, const SpriteBorder& widths, const SpriteBorder& uvWidths,
                        const Color& top, const Color& bottom) {
  // Shrinks the borders if the rectangle is too small for them.
  const float shrinkX = std::min(1.0f, area.width / std::max(widths.left + widths.right, 1e-3f));
  // The lower limit avoids a division by 0 without borders. Borders of 30 and 30 in a height of 40
  // shrink to 20 each, which leaves no middle.
  const float shrinkY = std::min(1.0f, area.height / std::max(widths.top + widths.bottom, 1e-3f));
  const float x[] = {0, widths.left * shrinkX, area.width - widths.right * shrinkX, area.width};
  const float y[] = {0, widths.top * shrinkY, area.height - widths.bottom * shrinkY, area.height};
  const float u[] = {0, uvWidths.left, uv.width - uvWidths.right, uv.width};
  const float v[] = {0, uvWidths.top, uv.height - uvWidths.bottom, uv.height};
  for (int row = 0; row < 3; ++row) {
    const Color upper = Lerp(top, bottom, y[row] / area.height), lower = Lerp(top, bottom, y[row + 1] / area.height);
    for (int column = 0; column < 3; ++column) {
      // `y` counts down from the top edge, but the area has y up, so the lower edge of a row comes
      // from the next entry.
      Add({area.x + x[column], area.y + area.height - y[row + 1], x[column + 1] - x[column], y[row + 1] - y[row]},
          {uv.x + u[column], uv.y + v[row], u[column + 1] - u[column], v[row + 1] - v[row]}, upper, lower);
    }
  }
}

void Painter::Add(const Rect& area, const Sprite& sprite, const Color& color) {
  // This replaces the texture for everything in the Painter, so its sprites have to share one.
  SetTexture(sprite.GetTexture());
  const Rect uv = sprite.Uv();
  const SpriteBorder& border = sprite.Border();
  if (border == SpriteBorder{}) return Add(area, uv, color);
  // Converts borders to texture fractions: if a sprite 64 wide covers 0.25 of the texture, a
  // border of 8 becomes 0.03125.
  const Vec2 pixel{uv.width / sprite.Size().x, uv.height / sprite.Size().y};
  AddSliced(area, uv, {border.left * _scale, border.top * _scale, border.right * _scale, border.bottom * _scale},
            {border.left * pixel.x, border.top * pixel.y, border.right * pixel.x, border.bottom * pixel.y}, color,
            color);
}

void Painter::CutSector(const Rect& area, float amount, bool isReversed) {
  if (amount >= 1) return;
  // Takes an angle as a fraction of a full turn from 12 o'clock. Returns the normal of the radius at this angle, which
  // points in the direction of the fill.
  const auto ahead = [&](float turn) {
    // Dividing by the size makes the angle follow the shape of the area: an eighth of a turn
    // points at its corner even if it is not square.
    const Vec2 normal{std::cos(turn * 2 * kPi) / area.width, -std::sin(turn * 2 * kPi) / area.height};
    return Vec2{isReversed ? -normal.x : normal.x, normal.y};
  };
  // All Painters share these lists, so two threads must not be in here at once.
  static std::vector<Vertex2D> whole, half, part;  // static to reuse their memory
  whole = _corners;
  _corners.clear();
  // Two cuts can bound at most half a turn, so each half is cut separately. An amount of 0.75
  // gives 0 to 0.5 and 0.5 to 0.75; an amount of 0 keeps nothing.
  for (const float from : {0.0f, 0.5f}) {
    for (size_t i = 0; from < amount && i < whole.size(); i += 4) {
      KeepSide({&whole[i], 4}, area.Center(), ahead(from), half);
      KeepSide(half, area.Center(), ahead(std::min(amount, from + 0.5f)) * -1, part);
      AddPolygon(part, _corners);
    }
  }
}

void Painter::Cut(const Rect& area) {
  for (size_t i = 0; i < _corners.size(); i += 4) {
    Vertex2D* const c = &_corners[i];
    // Copies, because the loop overwrites these corners while it still needs their old values.
    const Vertex2D upperLeft = c[0], lowerRight = c[2];
    const Vec2 size = lowerRight.position - upperLeft.position;
    for (int k = 0; k < 4; ++k) {
      Vertex2D& v = c[k];
      v.position = {Clamp(v.position.x, area.x, area.x + area.width),
                    Clamp(v.position.y, area.y, area.y + area.height)};
      const Vec2 way = v.position - upperLeft.position;
      // Moves the texture coordinates along with the corner: if a quad from 0 to 10 is cut at 4, u
      // lies 0.4 of the way across. A side without length counts as 0.
      v.uv = upperLeft.uv +
             (lowerRight.uv - upperLeft.uv) * Vec2{size.x ? way.x / size.x : 0, size.y ? way.y / size.y : 0};
    }
  }
}

float Painter::ShownSector(const Material* material) {
  static const MaterialProperty kProgress = "_Progress", kMissing = "_Arc1";
  float shown = 1;
  if (material && material->Has(kProgress)) shown = material->GetFloat(kProgress);
  // This property counts the missing degrees, so 90 shows 0.75. It wins if the material has both.
  if (material && material->Has(kMissing)) shown = 1 - material->GetFloat(kMissing) / 360;
  return Clamp01(shown);
}

void Painter::TintSides(const Material& material) {
  static const MaterialProperty kLeft = "_Color1", kLeftPower = "_LeftColorPower", kRight = "_Color2",
                                kRightPower = "_RightColorPower";
  const float leftPower = material.GetFloat(kLeftPower), rightPower = material.GetFloat(kRightPower);
  if (leftPower <= 0 && rightPower <= 0) return;
  const Color left = Lerp(Color{}, material.GetColor(kLeft), leftPower);
  const Color right = Lerp(Color{}, material.GetColor(kRight), rightPower);
  for (Vertex2D& corner : _corners) {
    // The gradient spans the whole graphic and not each rectangle, so adjoining quads match.
    corner.color =
        Tinted(corner.color, Lerp(left, right, InverseLerp(_area.x, _area.x + _area.width, corner.position.x)));
  }
}

}  // namespace engine
