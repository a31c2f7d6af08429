#include "engine/ui/Shapes.h"

#include "engine/render/Painter.h"
#include "engine/ui/Atlas.h"

namespace engine {

namespace {

enum class Form : uint8_t { Box, Round, Check, Cross, ArrowDown };

enum Corner : uint8_t { kTopLeft = 1, kTopRight = 2, kBottomRight = 4, kBottomLeft = 8, kAll = 15 };

// One layer of a shape. Lengths are in canvas units.
struct Layer {
  Form form = Form::Box;
  float cut = 0;  // size of the cut corners
  uint8_t corners = 0;
  float stroke = 0;           // line width; 0: filled
  float blur = 0;             // how far the glow extends beyond the area
  float top = 1, bottom = 1;  // brightness factors at the top and the bottom
  float white = 0;            // fraction of white mixed into the colour
  float topAlpha = 1, bottomAlpha = 1;
};

constexpr uint8_t kSlant = kTopLeft | kBottomRight;

std::span<const Layer> LayersOf(Shape shape) {
  switch (shape) {
    case Shape::Slot: {  // a placeholder for an image
      static constexpr Layer layers[] = {
          {.cut = 6, .corners = kBottomRight, .topAlpha = 0.05f, .bottomAlpha = 0.03f},
          {.cut = 6, .corners = kBottomRight, .stroke = 1, .topAlpha = 0.1f, .bottomAlpha = 0.1f}};
      return layers;
    }
    case Shape::Panel: {
      static constexpr Layer layers[] = {
          {.cut = 18, .corners = kSlant, .blur = 34, .top = 0, .bottom = 0, .topAlpha = 0.4f, .bottomAlpha = 0.4f},

          {.cut = 18, .corners = kSlant, .top = 1.12f, .bottom = 0.82f},
          {.cut = 18, .corners = kSlant, .stroke = 1.5f, .white = 1, .topAlpha = 0.16f, .bottomAlpha = 0.05f}};
      return layers;
    }
    case Shape::Card: {
      static constexpr Layer layers[] = {
          {.cut = 10, .corners = kBottomRight, .top = 1.1f, .bottom = 0.86f},
          {.cut = 10, .corners = kBottomRight, .stroke = 1.2f, .white = 1, .topAlpha = 0.12f, .bottomAlpha = 0.05f}};
      return layers;
    }
    case Shape::Header: {
      static constexpr Layer layers[] = {{.top = 1.1f, .bottom = 0.9f, .bottomAlpha = 0.75f}};
      return layers;
    }
    case Shape::Button: {
      static constexpr Layer layers[] = {
          {.cut = 12, .corners = kSlant, .top = 1.2f, .bottom = 0.88f},
          {.cut = 12, .corners = kSlant, .stroke = 1.5f, .white = 1, .topAlpha = 0.26f, .bottomAlpha = 0.08f}};
      return layers;
    }
    case Shape::MainButton: {
      static constexpr Layer layers[] = {
          {.cut = 12, .corners = kSlant, .blur = 26, .topAlpha = 0.34f, .bottomAlpha = 0.34f},
          {.cut = 12, .corners = kSlant, .top = 1.12f, .bottom = 0.84f},
          {.cut = 12, .corners = kSlant, .stroke = 1.8f, .white = 0.6f, .topAlpha = 0.9f, .bottomAlpha = 0.15f}};
      return layers;
    }
    case Shape::Field: {
      static constexpr Layer layers[] = {
          {.cut = 8, .corners = kBottomRight, .top = 0.8f, .bottom = 1.1f},
          {.cut = 8, .corners = kBottomRight, .stroke = 1.5f, .white = 1, .topAlpha = 0.12f, .bottomAlpha = 0.2f}};
      return layers;
    }
    case Shape::Track: {
      static constexpr Layer layers[] = {
          {.cut = 3, .corners = kAll},
          {.cut = 3, .corners = kAll, .stroke = 1, .white = 1, .topAlpha = 0.06f, .bottomAlpha = 0.14f}};
      return layers;
    }
    case Shape::Bar: {
      static constexpr Layer layers[] = {{.cut = 3, .corners = kAll, .top = 1.15f, .bottom = 0.85f}};
      return layers;
    }
    case Shape::Knob: {
      static constexpr Layer layers[] = {
          {.cut = 6, .corners = kSlant, .blur = 8, .top = 0, .bottom = 0, .topAlpha = 0.45f, .bottomAlpha = 0.45f},
          {.cut = 6, .corners = kSlant, .top = 1.05f, .bottom = 0.8f}};
      return layers;
    }
    case Shape::Box: {
      static constexpr Layer layers[] = {
          {.cut = 7, .corners = kSlant, .top = 0.8f, .bottom = 1.1f},
          {.cut = 7, .corners = kSlant, .stroke = 1.8f, .white = 1, .topAlpha = 0.3f, .bottomAlpha = 0.22f}};
      return layers;
    }
    case Shape::Frame: {
      static constexpr Layer layers[] = {{.cut = 12, .corners = kSlant, .stroke = 2.5f}};
      return layers;
    }
    case Shape::CardFrame: {
      static constexpr Layer layers[] = {{.cut = 10, .corners = kBottomRight, .topAlpha = 0.16f, .bottomAlpha = 0.04f},
                                         {.cut = 10, .corners = kBottomRight, .stroke = 2.5f}};
      return layers;
    }
    case Shape::Glow: {
      static constexpr Layer layers[] = {{.blur = 30, .topAlpha = 0.5f, .bottomAlpha = 0.5f}};
      return layers;
    }
    case Shape::Fade: {
      static constexpr Layer layers[] = {{.topAlpha = 0}};
      return layers;
    }
    case Shape::Round: {
      static constexpr Layer layers[] = {{.form = Form::Round}};
      return layers;
    }
    case Shape::Ring: {
      static constexpr Layer layers[] = {{.form = Form::Round, .stroke = 3}};
      return layers;
    }
    case Shape::Check: {
      static constexpr Layer layers[] = {{.form = Form::Check}};
      return layers;
    }
    case Shape::Cross: {
      static constexpr Layer layers[] = {{.form = Form::Cross}};
      return layers;
    }
    case Shape::ArrowDown: {
      static constexpr Layer layers[] = {{.form = Form::ArrowDown}};
      return layers;
    }
    case Shape::Plain:
      break;
  }
  static constexpr Layer plain[] = {{}};
  return plain;
}

// --- masks: how much of each pixel a layer covers. Distances to the edge are negative inside.

float BoxDistance(Vec2 p, Vec2 half, float cut, uint8_t corners) {
  const uint8_t corner = p.y > 0 ? (p.x < 0 ? kTopLeft : kTopRight) : (p.x < 0 ? kBottomLeft : kBottomRight);
  const Vec2 over{std::abs(p.x) - half.x, std::abs(p.y) - half.y};
  const float straight = over.x > 0 && over.y > 0 ? over.Length() : std::max(over.x, over.y);
  if (!(corners & corner)) return straight;
  return std::max(straight, (over.x + over.y + cut) * 0.70710678f);
}

float LineDistance(Vec2 p, Vec2 from, Vec2 to) {
  const Vec2 way = to - from;
  return (p - from - way * Clamp01(Dot(p - from, way) / way.SqrLength())).Length();
}

// The distance from `p` to the edge of a symbol, negative inside. The symbol fills a square from -1 to 1.
float SymbolDistance(Form form, Vec2 p) {
  constexpr float half = 0.13f;
  switch (form) {
    case Form::Check:
      return std::min(LineDistance(p, {-0.62f, 0.02f}, {-0.18f, -0.45f}),
                      LineDistance(p, {-0.18f, -0.45f}, {0.66f, 0.5f})) -
             half;
    case Form::Cross:
      return std::min(LineDistance(p, {-0.55f, -0.55f}, {0.55f, 0.55f}),
                      LineDistance(p, {-0.55f, 0.55f}, {0.55f, -0.55f})) -
             half;
    case Form::ArrowDown:
      return std::min(LineDistance(p, {-0.6f, 0.28f}, {0, -0.32f}), LineDistance(p, {0, -0.32f}, {0.6f, 0.28f})) - half;
    default:
      return p.Length() - 1;
  }
}

uint8_t Coverage(const Layer& layer, float distance, float scale) {
  float coverage = Clamp01(0.5f - distance);
  if (layer.blur > 0) {
    const float left = Clamp01(1 - std::max(0.0f, distance) / (layer.blur * scale));
    coverage = left * left * left;
  } else if (layer.stroke > 0) {
    coverage *= Clamp01(0.5f + distance + std::max(1.0f, layer.stroke * scale));
  }
  return static_cast<uint8_t>(coverage * 255 + 0.5f);
}

// Cache of masks by layer and size.
struct Masks {
  struct Key {
    const Layer* layer;
    float scale;
    int width, height;
    bool operator==(const Key&) const = default;
  };
  struct Hash {
    size_t operator()(const Key& key) const {
      return std::hash<const void*>()(key.layer) ^ std::hash<float>()(key.scale) ^
             static_cast<size_t>(key.width * 4099 + key.height) * 0x9e3779b97f4a7c15;
    }
  };
  std::unordered_map<Key, Atlas::Region, Hash> regions;
  int generation = 0;

  template <class Distance>
  Atlas::Region Find(const Key& key, Distance distance) {
    if (generation != Atlas::Generation()) regions.clear();
    generation = Atlas::Generation();
    if (const auto found = regions.find(key); found != regions.end()) return found->second;
    std::vector<uint8_t> coverage(static_cast<size_t>(key.width) * key.height);
    // Round masks are the largest, so only a quarter is computed and then mirrored.
    const bool isRound = key.layer->form == Form::Round;
    const int rows = isRound ? (key.height + 1) / 2 : key.height, columns = isRound ? (key.width + 1) / 2 : key.width;
    for (int y = 0; y < rows; ++y) {
      uint8_t* const row = &coverage[static_cast<size_t>(y) * key.width];
      for (int x = 0; x < columns; ++x) {
        const Vec2 middle{static_cast<float>(x) + 0.5f, static_cast<float>(key.height - y) - 0.5f};
        row[x] = Coverage(*key.layer, distance(middle), key.scale);
      }
      std::reverse_copy(row, row + key.width - columns, row + columns);
      const int mirrored = key.height - 1 - y;
      if (mirrored >= rows) std::copy_n(row, key.width, &coverage[static_cast<size_t>(mirrored) * key.width]);
    }
    return regions[key] = Atlas::Add(key.width, key.height, coverage);
  }
};
Masks& TheMasks() {
  static Masks& masks = *new Masks;
  return masks;
}

void DrawBox(Painter& painter, const Layer& layer, const Rect& area, const Color& top, const Color& bottom) {
  // Drawn as a single rectangle, so that the renderer recognises a window that covers what is behind it.
  if (layer.cut == 0 && layer.stroke == 0 && layer.blur == 0) return painter.Add(area, Atlas::White(), top, bottom);
  const float scale = painter.Scale(), blur = std::ceil(layer.blur * scale);
  // Nine-slice: the corners keep their size, and the pixel between them is stretched.
  const float edge = std::ceil(std::max({layer.cut, layer.stroke, layer.blur ? 1.0f : 0.0f}) * scale) + 1 + blur;
  const int side = static_cast<int>(edge) * 2 + 1;
  const float middle = static_cast<float>(side) / 2, half = middle - blur;
  const Atlas::Region region = TheMasks().Find({&layer, scale, side, side}, [&](Vec2 p) {
    return BoxDistance(p - Vec2{middle, middle}, {half, half}, layer.cut * scale, layer.corners);
  });
  const Rect uv = region.Uv();
  const float share = edge / static_cast<float>(side), across = uv.width * share, down = uv.height * share;
  painter.AddSliced({area.x - blur, area.y - blur, area.width + 2 * blur, area.height + 2 * blur}, uv,
                    {edge, edge, edge, edge}, {across, down, across, down}, top, bottom);
}

void DrawSign(Painter& painter, const Layer& layer, const Rect& area, const Color& color) {
  const float scale = painter.Scale(), size = std::floor(std::min(area.width, area.height));
  if (size < 1) return;
  const int side = static_cast<int>(size);
  const Atlas::Region region = TheMasks().Find({&layer, scale, side, side}, [&](Vec2 p) {
    return SymbolDistance(layer.form, p * (2 / size) - Vec2{1, 1}) * size / 2;
  });
  const Vec2 corner = area.Center() - Vec2{size, size} / 2;
  painter.Add({area.x + std::floor(corner.x - area.x), area.y + std::floor(corner.y - area.y), size, size}, region.Uv(),
              color);
}

}  // namespace

void DrawShape(Painter& painter, Shape shape, const Rect& area, const Color& color) {
  for (const Layer& layer : LayersOf(shape)) {
    const auto lit = [&](float brightness, float alpha) {
      const Color base{color.r * brightness, color.g * brightness, color.b * brightness, color.a * alpha};
      return Lerp(base, Color{1, 1, 1, base.a}, layer.white);
    };
    if (layer.form == Form::Box) {
      DrawBox(painter, layer, area, lit(layer.top, layer.topAlpha), lit(layer.bottom, layer.bottomAlpha));
    } else {
      DrawSign(painter, layer, area, lit(1, 1));
    }
  }
}

}  // namespace engine
