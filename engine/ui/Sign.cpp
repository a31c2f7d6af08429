// From a sign's shapes to pixels.

#include "engine/render/Painter.h"
#include "engine/render/Texture.h"
#include "engine/ui/Shapes.h"
#include "engine/ui/Signs.h"

namespace engine {

namespace {

constexpr int kRowsAPixel = 4;
// Larger signs would crowd the letters out of the atlas; they get one picture of their own, which is stretched.
constexpr int kLargestInAtlas = 256, kLargeSide = 1024;  // pixels

// How much of each pixel one layer covers.
class Coverage {
 public:
  Coverage(int width, int height) : _width(width), _height(height), _cells(static_cast<size_t>(width) * height) {}

  void Fill(const std::vector<Vec2>& points) {
    const auto [top, bottom] = std::ranges::minmax(points, {}, &Vec2::y);
    std::vector<float> crossings;
    const int end = std::min(_height * kRowsAPixel, static_cast<int>(bottom.y * kRowsAPixel) + 1);
    for (int row = std::max(0, static_cast<int>(top.y * kRowsAPixel)); row < end; ++row) {
      const float y = (static_cast<float>(row) + 0.5f) / kRowsAPixel;
      crossings.clear();
      const Vec2* a = &points.back();
      for (const Vec2& b : points) {
        if ((a->y <= y) != (b.y <= y)) crossings.push_back(a->x + (y - a->y) / (b.y - a->y) * (b.x - a->x));
        a = &b;
      }
      std::ranges::sort(crossings);
      for (size_t i = 0; i + 1 < crossings.size(); i += 2) AddSpan(row / kRowsAPixel, crossings[i], crossings[i + 1]);
    }
  }

  void Stroke(const std::vector<Vec2>& points, float width) {
    const float reach = width / 2 + 0.5f;
    for (size_t i = 0; i + 1 < points.size(); ++i) {
      const Vec2 a = points[i], way = points[i + 1] - a;
      const float squared = std::max(way.SqrLength(), 1e-6f);
      const int left = Clamp(static_cast<int>(a.x + std::min(0.0f, way.x) - reach), 0, _width);
      const int right = Clamp(static_cast<int>(a.x + std::max(0.0f, way.x) + reach) + 1, 0, _width);
      const int top = Clamp(static_cast<int>(a.y + std::min(0.0f, way.y) - reach), 0, _height);
      const int bottom = Clamp(static_cast<int>(a.y + std::max(0.0f, way.y) + reach) + 1, 0, _height);
      for (int y = top; y < bottom; ++y) {
        float* const cells = Row(y, left, right);
        for (int x = left; x < right; ++x) {
          const Vec2 p = Vec2{static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f} - a;
          cells[x] = std::max(cells[x], reach - (p - way * Clamp01(Dot(p, way) / squared)).Length());
        }
      }
    }
  }

  // Lays the paint on a picture whose colours are multiplied by their alpha, and is empty again.
  void PaintOn(std::vector<Color>& picture, const Sign::Layer& layer) {
    const float kept = layer.erases ? 0 : 1;
    for (int y = _top; y < _bottom; ++y) {
      const Color paint =
          Lerp(layer.top, layer.bottom, static_cast<float>(y - _top) / static_cast<float>(_bottom - _top));
      float* const cells = &_cells[static_cast<size_t>(y) * _width];
      Color* const pixels = &picture[static_cast<size_t>(y) * _width];
      for (int x = _left; x < _right; ++x) {
        if (cells[x] <= 0) continue;
        const float share = (cells[x] < 1 ? cells[x] : 1) * paint.a, added = share * kept, rest = 1 - share;
        Color& p = pixels[x];
        p = {p.r * rest + paint.r * added, p.g * rest + paint.g * added, p.b * rest + paint.b * added,
             p.a * rest + added};
        cells[x] = 0;
      }
    }
    _left = _top = INT32_MAX;
    _right = _bottom = 0;
  }

 private:
  float* Row(int y, int left, int right) {
    _left = std::min(_left, left);
    _right = std::max(_right, right);
    _top = std::min(_top, y);
    _bottom = std::max(_bottom, y + 1);
    return &_cells[static_cast<size_t>(y) * _width];
  }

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
  int _left = INT32_MAX, _top = INT32_MAX, _right = 0, _bottom = 0;  // what has been touched
};

uint32_t Pack(const Color& p) {
  if (p.a < 0.002f) return 0x00ffffff;
  const float scale = 255 / p.a;
  return static_cast<uint32_t>(p.r * scale + 0.4f) | static_cast<uint32_t>(p.g * scale + 0.4f) << 8 |
         static_cast<uint32_t>(p.b * scale + 0.4f) << 16 | static_cast<uint32_t>(p.a * 255 + 0.4f) << 24;
}

}  // namespace

Sign::Sign(Vec2 size, std::vector<Layer> layers) : Sprite(size), _layers(std::move(layers)) {}
Sign::Sign(Shape shape, const Color& color) : Sprite(Vec2{}), _shape(shape), _color(color) {}
Sign::~Sign() = default;

std::vector<uint32_t> Sign::ToPixels(int width, int height) const {
  const Vec2 scale{static_cast<float>(width) / Size().x, static_cast<float>(height) / Size().y};
  std::vector<Color> picture(static_cast<size_t>(width) * height, {0, 0, 0, 0});
  Coverage coverage(width, height);
  for (const Layer& layer : _layers) {
    for (std::vector<Vec2> points : layer.forms) {
      for (Vec2& point : points) point = point * scale;
      layer.stroke > 0 ? coverage.Stroke(points, layer.stroke * scale.y) : coverage.Fill(points);
    }
    coverage.PaintOn(picture, layer);
  }
  std::vector<uint32_t> pixels(picture.size());
  std::ranges::transform(picture, pixels.begin(), &Pack);
  return pixels;
}

void Sign::Draw(Painter& painter, const Rect& area, const Color& tint) const {
  if (_layers.empty()) return DrawShape(painter, _shape, area, _color * tint);
  const int width = RoundToInt(area.width), height = RoundToInt(area.height);
  if (width < 1 || height < 1) return;
  if (std::max(width, height) > kLargestInAtlas) return DrawLarge(painter, area, tint);
  if (std::exchange(_atlasGeneration, Atlas::Generation()) != Atlas::Generation()) _drawn.clear();
  auto drawn = std::ranges::find_if(_drawn, [&](const Drawn& d) { return d.width == width && d.height == height; });
  if (drawn == _drawn.end()) {
    drawn = _drawn.insert(drawn, {width, height, Atlas::AddPixels(width, height, ToPixels(width, height))});
  }
  painter.Add({area.x, area.y, static_cast<float>(width), static_cast<float>(height)}, drawn->region.Uv(), tint);
}

void Sign::DrawLarge(Painter& painter, const Rect& area, const Color& tint) const {
  if (!_large) {
    // A square sign is an icon, and never fills a screen.
    const float side = Size().x == Size().y ? kLargeSide / 2 : kLargeSide;
    const Vec2 size = Size() * (side / std::max(Size().x, Size().y));
    const int width = std::max(1, RoundToInt(size.x)), height = std::max(1, RoundToInt(size.y));
    _large = Texture::FromPixels(width, height, ToPixels(width, height));
  }
  painter.SetTexture(_large.get());
  painter.Add(area, {0, 0, 1, 1}, tint);
}

}  // namespace engine
