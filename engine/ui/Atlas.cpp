#include "engine/ui/Atlas.h"

#include "engine/base/Log.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

constexpr int kSide = 2048;
constexpr uint32_t kNothing = 0x00ffffff;
constexpr int kGap = 1;  // so that no neighbour shines through at the edges

// Regions stand side by side on shelves of their height.
struct Shelf {
  int y, height, used;
};
struct State {
  std::unique_ptr<Texture> texture =
      Texture::FromPixels(kSide, kSide, std::vector<uint32_t>(static_cast<size_t>(kSide) * kSide, kNothing));
  std::vector<Shelf> shelves;
  int top = 0;
  int generation = 1;
  bool isFull = false;
};
State& TheState() {
  static State& state = *new State;  // outlives the objects that draw
  return state;
}

Shelf* FindShelf(State& state, int width, int height) {
  Shelf* best = nullptr;
  for (Shelf& shelf : state.shelves) {
    const bool fits = shelf.height >= height && shelf.height <= height + height / 4 + 2 && shelf.used + width <= kSide;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  if (best || state.top + height > kSide) return best;
  state.top += height;
  return &state.shelves.emplace_back(Shelf{state.top - height, height, 0});
}

}  // namespace

Rect Atlas::Region::Uv() const {
  constexpr float pixel = 1.0f / kSide;
  return {x * pixel, y * pixel, width * pixel, height * pixel};
}

Atlas::Region Atlas::Add(int width, int height, std::span<const uint8_t> coverage) {
  std::vector<uint32_t> pixels(coverage.size());
  std::ranges::transform(coverage, pixels.begin(), [](uint8_t c) { return kNothing | static_cast<uint32_t>(c) << 24; });
  return AddPixels(width, height, pixels);
}

Atlas::Region Atlas::AddPixels(int width, int height, std::span<const uint32_t> rgba) {
  State& state = TheState();
  if (width <= 0 || height <= 0 || width + kGap > kSide || height + kGap > kSide) return {};
  Shelf* shelf = FindShelf(state, width + kGap, height + kGap);
  if (!shelf) {
    state.isFull = true;
    return {};
  }
  const Region region{static_cast<uint16_t>(shelf->used), static_cast<uint16_t>(shelf->y), static_cast<uint16_t>(width),
                      static_cast<uint16_t>(height)};
  shelf->used += width + kGap;
  state.texture->SetPixels(region.x, region.y, width, height, rgba);
  return region;
}

void Atlas::BeginFrame() {
  State& state = TheState();
  if (!state.isFull) return;
  Log::Info("[Atlas] Full, starting anew");
  state.isFull = false;
  state.shelves.clear();
  state.top = 0;
  ++state.generation;
  state.texture->SetPixels(0, 0, kSide, kSide, std::vector<uint32_t>(static_cast<size_t>(kSide) * kSide, kNothing));
}

Rect Atlas::White() {
  static Region region;
  static int generation = 0;
  if (generation != Generation()) {
    constexpr std::array<uint8_t, 9> white = {255, 255, 255, 255, 255, 255, 255, 255, 255};
    region = Add(3, 3, white);
    generation = Generation();
  }
  const Rect uv = region.Uv();
  return {uv.Center().x, uv.Center().y, 0, 0};
}

int Atlas::Generation() {
  return TheState().generation;
}
Texture& Atlas::GetTexture() {
  return *TheState().texture;
}

}  // namespace engine
