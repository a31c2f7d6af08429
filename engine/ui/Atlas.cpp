#include "engine/ui/Atlas.h"

#include "engine/base/Log.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

constexpr int kSide = 2048;
constexpr uint32_t kNothing = 0x00ffffff;
constexpr int kGap = 1;  // so that no neighbour shines through at the edges

constexpr int kLane = 256;

// Regions stand side by side on shelves of their height. Shelves are stacked in lanes, and take no more of them than
// their first region needs: a height that only one region has must not cost the whole width.
struct Shelf {
  int x, y;  // of the room that is left
  int height, right;
};
struct State {
  std::unique_ptr<Texture> texture =
      Texture::FromPixels(kSide, kSide, std::vector<uint32_t>(static_cast<size_t>(kSide) * kSide, kNothing));
  std::vector<Shelf> shelves;
  std::array<int, kSide / kLane> tops{};  // how far each lane is taken
  int generation = 1;
  bool isFull = false;
};
State& TheState() {
  static State& state = *new State;  // outlives the objects that draw
  return state;
}

Shelf* AddShelf(State& state, int width, int height) {
  const int lanes = (width + kLane - 1) / kLane;
  int first = 0, top = kSide;
  for (int lane = 0; lane + lanes <= std::ssize(state.tops); ++lane) {
    const int here = std::ranges::max(std::span(state.tops).subspan(lane, lanes));
    if (here >= top) continue;
    first = lane;
    top = here;
  }
  if (top + height > kSide) return nullptr;
  std::fill_n(state.tops.begin() + first, lanes, top + height);
  return &state.shelves.emplace_back(Shelf{first * kLane, top, height, (first + lanes) * kLane});
}

Shelf* FindShelf(State& state, int width, int height) {
  Shelf* best = nullptr;
  for (Shelf& shelf : state.shelves) {
    const bool fits =
        shelf.height >= height && shelf.height <= height + height / 4 + 2 && shelf.x + width <= shelf.right;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  return best ? best : AddShelf(state, width, height);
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
  const Region region{static_cast<uint16_t>(shelf->x), static_cast<uint16_t>(shelf->y), static_cast<uint16_t>(width),
                      static_cast<uint16_t>(height)};
  shelf->x += width + kGap;
  state.texture->SetPixels(region.x, region.y, width, height, rgba);
  return region;
}

void Atlas::BeginFrame() {
  State& state = TheState();
  if (!state.isFull) return;
  Log::Info("[Atlas] Full, starting anew");
  state.isFull = false;
  state.shelves.clear();
  state.tops = {};
  ++state.generation;
  const std::vector<uint32_t> row(kSide, kNothing);
  for (int y = 0; y < kSide; ++y) state.texture->SetPixels(0, y, kSide, 1, row);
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
