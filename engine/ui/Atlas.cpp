/*
 * Packs small images into one texture that is 2048 pixels wide. The space is divided into shelves,
 * and an image goes on the flattest shelf that suits its height, or on a new one. If a new shelf
 * needs more rows, the texture grows; at full height the image is refused and a clear is
 * requested, which BeginFrame carries out. Growing changes texture coordinates, and clearing
 * changes Generation, so callers must watch both before they reuse a result.
 */
#include "engine/ui/Atlas.h"

#include <map>

#include "engine/base/Log.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

constexpr int kSide = 2048;
constexpr int kHeightStep = 512;  // initial height in rows, and the step by which it grows
// Transparent white. Add puts the coverage into the top byte, so the colour is white even where
// that is 0.
constexpr uint32_t kClearTexel = 0x00ffffff;
constexpr int kGap = 1;  // prevents filtering from blending neighbouring regions

constexpr int kLaneWidth = 256;

// A horizontal strip of the atlas for regions with similar heights. Its width is a multiple of kLaneWidth, and just
// enough for its first region. So a single region with an unusual height does not use up the whole width.
struct Shelf {
  int x, y;  // start of the free space
  int height, right;
};
struct State {
  int height = kHeightStep;
  std::unique_ptr<Texture> texture =
      Texture::FromPixels(kSide, height, std::vector<uint32_t>(static_cast<size_t>(kSide) * height, kClearTexel));
  std::vector<Shelf> shelves;
  std::array<int, kSide / kLaneWidth> tops{};  // used rows in each vertical lane of kLaneWidth pixels
  std::map<std::array<int, 6>, Atlas::Region> outlineRegions;
  // Starts at 1, so that White, which starts at 0, adds its region on first use.
  int generation = 1;
};
bool isClearRequested = false;  // not part of State, so that setting it does not create the atlas
State& TheState() {
  static State& state = *new State;  // outlives the objects that draw
  return state;
}

// Replaces the texture by a taller one. The width stays, so the old pixels keep their places, but
// references from GetTexture become invalid.
void Grow(State& state) {
  state.height += kHeightStep;
  std::vector<uint32_t> pixels = state.texture->Pixels();
  pixels.resize(static_cast<size_t>(kSide) * state.height, kClearTexel);
  state.texture = Texture::FromPixels(kSide, state.height, std::move(pixels));
}

Shelf* AddShelf(State& state, int width, int height) {
  // Rounds up: a width of 300 takes two lanes.
  const int lanes = (width + kLaneWidth - 1) / kLaneWidth;
  int first = 0, top = kSide;
  for (int lane = 0; lane + lanes <= std::ssize(state.tops); ++lane) {
    // The shelf must start below the fullest of its lanes. With tops of 40, 10, 10 in three lanes
    // and a shelf of two, it starts in lane 1 at row 10.
    const int laneTop = std::ranges::max(std::span(state.tops).subspan(lane, lanes));
    if (laneTop >= top) continue;
    first = lane;
    top = laneTop;
  }
  if (top + height > kSide) return nullptr;
  while (top + height > state.height) Grow(state);
  std::fill_n(state.tops.begin() + first, lanes, top + height);
  // The pointer is valid until the next shelf is added.
  return &state.shelves.emplace_back(Shelf{first * kLaneWidth, top, height, (first + lanes) * kLaneWidth});
}

Shelf* FindShelf(State& state, int width, int height) {
  Shelf* best = nullptr;
  for (Shelf& shelf : state.shelves) {
    // A height of 20 accepts shelves of 20 to 27 rows, so that flat regions do not waste high
    // shelves.
    const bool fits =
        shelf.height >= height && shelf.height <= height + height / 4 + 2 && shelf.x + width <= shelf.right;
    if (fits && (!best || shelf.height < best->height)) best = &shelf;
  }
  return best ? best : AddShelf(state, width, height);
}

}  // namespace

Rect Atlas::Region::Uv() const {
  constexpr float across = 1.0f / kSide;
  const float down = 1.0f / static_cast<float>(Height());
  return {x * across, y * down, width * across, height * down};
}

Atlas::Region Atlas::Add(int width, int height, std::span<const uint8_t> coverage) {
  std::vector<uint32_t> pixels(coverage.size());
  std::ranges::transform(coverage, pixels.begin(),
                         [](uint8_t c) { return kClearTexel | static_cast<uint32_t>(c) << 24; });
  return AddPixels(width, height, pixels);
}

Atlas::Region Atlas::AddPixels(int width, int height, std::span<const uint32_t> rgba) {
  State& state = TheState();
  // Clearing would not help an empty or oversized image, so none is requested.
  if (width <= 0 || height <= 0 || width + kGap > kSide || height + kGap > kSide) return {};
  Shelf* shelf = FindShelf(state, width + kGap, height + kGap);
  if (!shelf) {
    ClearNextFrame();
    return {};
  }
  const Region region{static_cast<uint16_t>(shelf->x), static_cast<uint16_t>(shelf->y), static_cast<uint16_t>(width),
                      static_cast<uint16_t>(height)};
  shelf->x += width + kGap;
  state.texture->SetPixels(region.x, region.y, width, height, rgba);
  return region;
}

void Atlas::ClearNextFrame() {
  isClearRequested = true;
}

void Atlas::BeginFrame() {
  if (!std::exchange(isClearRequested, false)) return;
  Log::Info("[Atlas] Starting anew");
  State& state = TheState();
  state = {.generation = state.generation + 1};
}

std::optional<Rect> Atlas::Around(const Rect& uv, Vec2 size, Vec2 reach) {
  if (uv.width == 0 && uv.height == 0) return uv;  // the region of a plain colour is a single point
  State& state = TheState();
  const auto rows = static_cast<float>(state.height);
  const int left = RoundToInt(uv.x * kSide), top = RoundToInt(uv.y * rows);
  const int width = RoundToInt(uv.width * kSide), height = RoundToInt(uv.height * rows);
  const int aside = RoundToInt(reach.x), above = RoundToInt(reach.y);
  if (width <= 0 || height <= 0 || width != RoundToInt(size.x) || height != RoundToInt(size.y)) return std::nullopt;
  const auto [found, isNew] = state.outlineRegions.try_emplace({left, top, width, height, aside, above});
  if (isNew) {
    const int fullWidth = width + 2 * aside, fullHeight = height + 2 * above;
    const std::vector<uint32_t>& pixels = state.texture->Pixels();
    // Holds what each pixel still lets through. Two copies with coverage 128 leave 127, then 127 *
    // 127 / 255 = 63, which gives a coverage of 192.
    std::vector<uint8_t> clear(static_cast<size_t>(fullWidth) * fullHeight, 255);
    // The steps are the cells of a 3 x 3 grid without the middle, 4. Step 5 moves the image right
    // by `aside`, as the middle lies at (aside, above).
    for (const int step : {0, 1, 2, 3, 5, 6, 7, 8}) {
      const int right = step % 3 * aside, down = step / 3 * above;
      for (int y = 0; y < height; ++y) {
        const uint32_t* const from = &pixels[static_cast<size_t>(top + y) * kSide + left];
        uint8_t* const to = &clear[static_cast<size_t>(y + down) * fullWidth + right];
        for (int x = 0; x < width; ++x) to[x] = static_cast<uint8_t>(to[x] * (255 - (from[x] >> 24)) / 255);
      }
    }
    std::ranges::transform(clear, clear.begin(), [](uint8_t c) { return 255 - c; });
    // Add may replace the texture, so `pixels` must not be used after it. A failed Add leaves an
    // empty region, which stays here until the atlas is cleared.
    found->second = Add(fullWidth, fullHeight, clear);
  }
  return found->second.width > 0 ? std::optional(found->second.Uv()) : std::nullopt;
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
  // A point in the middle of 3 x 3 white pixels, so that filtering meets no other colour.
  return {uv.Center().x, uv.Center().y, 0, 0};
}

int Atlas::Generation() {
  return TheState().generation;
}
int Atlas::Height() {
  return TheState().height;
}
Texture& Atlas::GetTexture() {
  return *TheState().texture;
}

}  // namespace engine
