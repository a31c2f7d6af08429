#include "engine/ui/Atlas.h"

#include <gtest/gtest.h>

#include "engine/render/Texture.h"

using namespace engine;

// Glyphs, icons and circles of a few screens on a large display: many heights, with few regions each.
TEST(Atlas, HoldsRegionsOfManyHeightsApartAndStartsAnewWhenItIsFull) {
  std::vector<Atlas::Region> regions;
  const auto add = [&](int side) {
    const std::vector<uint32_t> pixels(side * side, static_cast<uint32_t>(regions.size()));
    return regions.emplace_back(Atlas::AddPixels(side, side, pixels)).width == side;
  };
  for (int side = 10; side < 500; side += side / 8) {
    for (int i = 0; i <= 400 / side; ++i) ASSERT_TRUE(add(side)) << side;
  }
  const Texture& texture = Atlas::GetTexture();
  for (size_t i = 0; i < regions.size(); ++i) {
    for (int y = regions[i].y; y < regions[i].y + regions[i].height; ++y) {
      const uint32_t* const row = &texture.Pixels()[y * texture.Width() + regions[i].x];
      ASSERT_EQ(std::count(row, row + regions[i].width, i), regions[i].width);
    }
  }

  const int generation = Atlas::Generation();
  EXPECT_FALSE(add(2000));
  Atlas::BeginFrame();
  EXPECT_EQ(Atlas::Generation(), generation + 1);
  EXPECT_TRUE(add(2000));
}
