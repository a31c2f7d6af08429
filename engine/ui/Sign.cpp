// Renders signs to pixels.

#include "engine/base/TaskQueue.h"
#include "engine/render/Painter.h"
#include "engine/render/Texture.h"
#include "engine/ui/Shapes.h"
#include "engine/ui/Signs.h"

namespace engine {

namespace {

// Fill samples each pixel along this many horizontal lines, and each line adds at most a quarter
// of the coverage. Along x the coverage is exact.
constexpr int kRowsAPixel = 4;
// Signs larger than kMaxSideInAtlas get their own textures, because they would use up the atlas. Above kMaxSide, the
// texture is stretched.
constexpr int kMaxSideInAtlas = 256, kMaxSide = 1024;  // pixels

// Transparent white. Alpha is in the top byte, then blue, green and red. Filtering a texture mixes
// in the colour of clear neighbours, and black there would darken the edges.
constexpr uint32_t kClearPixel = 0x00ffffff;

// Returns the pixel after removing the fraction `taken` of it and adding `paint` with the opacity `added`.
uint32_t Blend(uint32_t pixel, const Color& paint, float taken, float added) {
  // Colours are averaged by their share of the resulting alpha. Half a red over opaque blue keeps
  // 0.5 and adds 0.5, so both channels become 127. When cutting, `added` is 0: the colour stays
  // and only the alpha falls.
  const float kept = static_cast<float>(pixel >> 24) / 255 * (1 - taken), alpha = kept + added;
  // Also avoids dividing by an alpha of 0 below.
  if (alpha < 0.002f) return kClearPixel;
  const float old = kept / alpha, fresh = 255 * added / alpha;
  const auto part = [&](int shift, float color) {
    // Adding 0.4 rounds, and a full channel of 255.4 still truncates to 255, so it cannot spill
    // into the next channel.
    return static_cast<uint32_t>(static_cast<float>(pixel >> shift & 255) * old + color * fresh + 0.4f) << shift;
  };
  return part(0, paint.r) | part(8, paint.g) | part(16, paint.b) | static_cast<uint32_t>(alpha * 255 + 0.4f) << 24;
}

// The coverage of each pixel by one layer.
class CoverageGrid {
 public:
  CoverageGrid(int width, int height) : _width(width), _height(height), _cells(static_cast<size_t>(width) * height) {}

  // Even-odd fill: on each sample line, the stretches between the first and second crossing, the
  // third and fourth and so on are inside, so an outline that overlaps itself leaves a hole. Needs
  // at least one point. Coverage adds up over calls, so two forms that meet within a pixel fill it
  // together.
  void Fill(const std::vector<Vec2>& points) {
    const auto [top, bottom] = std::ranges::minmax(points, {}, &Vec2::y);
    std::vector<float> crossings;
    const int end = std::min(_height * kRowsAPixel, static_cast<int>(bottom.y * kRowsAPixel) + 1);
    for (int row = std::max(0, static_cast<int>(top.y * kRowsAPixel)); row < end; ++row) {
      const float y = (static_cast<float>(row) + 0.5f) / kRowsAPixel;
      crossings.clear();
      // Starting from the last point closes the outline, whether or not the first point is
      // repeated at the end.
      const Vec2* a = &points.back();
      for (const Vec2& b : points) {
        // Counting a point exactly on the line as above it makes a corner shared by two edges
        // count once, which keeps the number of crossings even. Level edges never pass the test,
        // so the division is by a non-zero height.
        if ((a->y <= y) != (b.y <= y)) crossings.push_back(a->x + (y - a->y) / (b.y - a->y) * (b.x - a->x));
        a = &b;
      }
      std::ranges::sort(crossings);
      for (size_t i = 0; i + 1 < crossings.size(); i += 2) AddSpan(row / kRowsAPixel, crossings[i], crossings[i + 1]);
    }
  }

  // Coverage falls from 1 to 0 over one pixel around the edge of the line. With a width of 2,
  // reach is 1.5: a pixel centre 0.5 away gets 1, at 1 it gets 0.5, and at 1.5 nothing. Distance
  // is measured to the nearest point of the segment, which makes ends and joints round. A single
  // point draws nothing.
  void Stroke(const std::vector<Vec2>& points, float width) {
    const float reach = width / 2 + 0.5f;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
      const Vec2 a = points[i], way = points[i + 1] - a;
      // Two equal points give a length of 0; the minimum turns that segment into a dot instead of
      // dividing by 0.
      const float squared = std::max(way.SqrLength(), 1e-6f);
      const int left = Clamp(static_cast<int>(a.x + std::min(0.0f, way.x) - reach), 0, _width);
      const int right = Clamp(static_cast<int>(a.x + std::max(0.0f, way.x) + reach) + 1, 0, _width);
      const int top = Clamp(static_cast<int>(a.y + std::min(0.0f, way.y) - reach), 0, _height);
      const int bottom = Clamp(static_cast<int>(a.y + std::max(0.0f, way.y) + reach) + 1, 0, _height);
      for (int y = top; y < bottom; ++y) {
        float* const cells = Row(y, left, right);
        for (int x = left; x < right; ++x) {
          const Vec2 p = Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} - a;
          // The maximum, not the sum, so that joints where segments overlap do not get heavier.
          cells[x] = std::max(cells[x], reach - (p - way * Clamp01(Dot(p, way) / squared)).Length());
        }
      }
    }
  }

  // Draws the layer into the image and clears the grid.
  void PaintOn(std::vector<uint32_t>& picture, const Sign::Layer& layer) {
    for (int y = _top; y < _bottom; ++y) {
      const Color paint =
          Lerp(layer.top, layer.bottom, static_cast<float>(y - _top) / static_cast<float>(_bottom - _top));
      const uint32_t solid = layer.erases ? kClearPixel : paint.ToBytes();
      float* const cells = &_cells[static_cast<size_t>(y) * _width];
      uint32_t* const pixels = &picture[static_cast<size_t>(y) * _width];
      for (int x = _left; x < _right; ++x) {
        if (cells[x] <= 0) continue;
        // Fill may have added up to more than 1 where forms overlap, hence the limit.
        const float share = (cells[x] < 1 ? cells[x] : 1) * paint.a;
        pixels[x] = share > 0.998f ? solid : Blend(pixels[x], paint, share, layer.erases ? 0 : share);
        cells[x] = 0;
      }
    }
    // With empty bounds a layer that covers nothing skips the loops above.
    _left = _top = INT32_MAX;
    _right = _bottom = 0;
  }

 private:
  // Widens the bounds that PaintOn visits, so cells must be written only through this. The result
  // points to column 0 of the row, not to `left`.
  float* Row(int y, int left, int right) {
    _left = std::min(_left, left);
    _right = std::max(_right, right);
    _top = std::min(_top, y);
    _bottom = std::max(_bottom, y + 1);
    return &_cells[static_cast<size_t>(y) * _width];
  }

  // Gives each touched cell a full share, then takes back what lies outside at both ends. From
  // 1.25 to 3.5, cells 1 to 3 get 0.1875, 0.25 and 0.125, together 2.25 / 4. It also holds when
  // both ends are in one cell.
  void AddSpan(int y, float from, float to) {
    from = std::max(from, 0.0f);
    to = std::min(to, static_cast<float>(_width));
    if (to <= from) return;
    const int first = static_cast<int>(from), end = static_cast<int>(std::ceil(to));
    float* const cells = Row(y, first, end);
    for (int x = first; x < end; ++x) cells[x] += 1.0f / kRowsAPixel;
    cells[first] -= (from - static_cast<float>(first)) / kRowsAPixel;
    cells[end - 1] -= (static_cast<float>(end) - to) / kRowsAPixel;
  }

  int _width, _height;
  std::vector<float> _cells;
  int _left = INT32_MAX, _top = INT32_MAX, _right = 0, _bottom = 0;  // bounds of the covered cells
};

}  // namespace

Sign::Sign(Vec2 size, std::vector<Layer> layers) : Sprite(size), _layers(std::move(layers)) {}
// Having no layers is what tells Draw that this sign is a theme shape.
Sign::Sign(Shape shape, const Color& color) : Sprite(Vec2{}), _shape(shape), _color(color) {}
Sign::~Sign() = default;

// Reads only the size and the layers, none of the mutable caches, so a worker can run it on a copy
// of the sign.
std::vector<uint32_t> Sign::ToPixels(int width, int height) const {
  const Vec2 scale{static_cast<float>(width) / Size().x, static_cast<float>(height) / Size().y};
  std::vector<uint32_t> picture(static_cast<size_t>(width) * height, kClearPixel);
  CoverageGrid coverage(width, height);
  for (const Layer& layer : _layers) {
    // The points are copied because scaling must not change the sign. All forms of a layer are
    // collected before it is painted, so overlaps do not show in a translucent colour.
    for (std::vector<Vec2> points : layer.forms) {
      for (Vec2& point : points) point = point * scale;
      layer.stroke > 0 ? coverage.Stroke(points, layer.stroke * scale.y) : coverage.Fill(points);
    }
    coverage.PaintOn(picture, layer);
  }
  return picture;
}

void Sign::Draw(Painter& painter, const Rect& area, const Color& tint) const {
  if (_layers.empty()) return DrawShape(painter, _shape, area, _color * tint);
  const int width = RoundToInt(area.width), height = RoundToInt(area.height);
  if (width < 1 || height < 1) return;
  if (std::max(width, height) > kMaxSideInAtlas) {
    painter.SetTexture(&LargePicture(area.Size()));
    return painter.Add(area, {0, 0, 1, 1}, tint);
  }
  // A new generation of the atlas makes the stored regions worthless. The exchange notes the new
  // number, so the entries are dropped once and not on each draw.
  if (std::exchange(_atlasGeneration, Atlas::Generation()) != Atlas::Generation()) _atlasEntries.clear();
  auto entry =
      std::ranges::find_if(_atlasEntries, [&](const AtlasEntry& d) { return d.width == width && d.height == height; });
  if (entry == _atlasEntries.end()) {
    // Each whole-pixel size gets its own entry, so a sign that grows smoothly adds one for every
    // size it passes through.
    entry = _atlasEntries.insert(entry, {width, height, Atlas::AddPixels(width, height, ToPixels(width, height))});
  }
  painter.Add({area.x, area.y, static_cast<float>(width), static_cast<float>(height)}, entry->region.Uv(), tint);
}

Texture& Sign::LargePicture(Vec2 pixels) const {
  Texture& picture = FindLarge(pixels);
  picture.RequestReload();
  return picture;
}

void Sign::PrepareLargePicture(Vec2 pixels) const {
  Texture& picture = FindLarge(pixels);
  if (!picture.IsGone()) return;
  const auto made = std::make_shared<std::vector<uint32_t>>();
  // The worker gets its own sign, which outlives the task's need for it and shares no caches with
  // this one. The size comes from the texture, as FindLarge may return one that differs from
  // `pixels`.
  const auto draw = [made, sign = std::make_shared<Sign>(Size(), _layers), width = picture.Width(),
                     height = picture.Height()] { *made = sign->ToPixels(width, height); };
  const auto take = [&picture, made] {
    if (!picture.IsGone()) return;  // drawing the texture in the meantime has already rendered the sign
    picture.ReplacePixels(std::move(*made));
    picture.DisableMipmaps();
  };
  TaskQueue::RunInBackground(draw, {&picture, take});
}

Texture& Sign::FindLarge(Vec2 pixels) const {
  const Vec2 size = pixels * std::min(1.0f, kMaxSide / std::max(pixels.x, pixels.y));
  const int width = std::max(1, RoundToInt(size.x)), height = std::max(1, RoundToInt(size.y));
  const auto fits = [&](const auto& picture) {
    const Vec2 has{static_cast<float>(picture->Width()), static_cast<float>(picture->Height())};
    // Accepts a texture up to about 13% too small and less than twice as wide as needed. For a
    // width of 1000 that means 870 to 1999, so small changes of size reuse one texture.
    return has.x * 1.15f >= size.x && has.y * 1.15f >= size.y && has.x < size.x * 2;
  };
  auto picture = std::ranges::find_if(_large, fits);
  if (picture == _large.end()) {
    picture = _large.insert(picture, Texture::Clear(width, height));
    Texture& made = **picture;
    // The source keeps `this` and the texture's address. The texture stays in place when _large
    // grows, because the vector holds pointers.
    made.SetSource({&made, [this, &made] {
                      made.ReplacePixels(ToPixels(made.Width(), made.Height()));
                      made.DisableMipmaps();
                    }});
  }
  return **picture;
}

Sprite& Sign::AsPicture() const {
  if (_picture) return *_picture;
  const int width = RoundToInt(Size().x * kPicturePixels), height = RoundToInt(Size().y * kPicturePixels);
  // Made before the sprite, which refers to it by plain pointer. A sign of 24 units becomes 144
  // pixels wide, and the result is kept for later calls.
  _pictureTexture = Texture::FromPixels(width, height, ToPixels(width, height));
  _picture = Sprite::Make({}, _pictureTexture.get(), {0, 0, static_cast<float>(width), static_cast<float>(height)});
  return *_picture;
}

}  // namespace engine
