#include "engine/render/Renderer.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct RendererTest : testing::Test {
  void SetUp() override { ASSERT_TRUE(Renderer::Open({.width = 64, .height = 48, .isOffscreen = true})); }
  void TearDown() override { Renderer::Close(); }
};

uint32_t PixelAt(const Texture& picture, int x, int y) {
  return picture.Pixels()[static_cast<size_t>(y) * picture.Width() + x];
}

void DrawRect(const Rect& r, const Rect& clip, uint32_t color, Texture* texture = nullptr) {
  const Vertex2D corners[] = {{{r.x, r.y}, {0, 0}, color},
                              {{r.x + r.width, r.y}, {1, 0}, color},
                              {{r.x + r.width, r.y + r.height}, {1, 1}, color},
                              {{r.x, r.y + r.height}, {0, 1}, color}};
  const uint32_t triangles[] = {0, 1, 2, 0, 2, 3};
  Renderer::Draw2D(corners, triangles, texture, clip);
}

}  // namespace

TEST(Texture, SurvivesThePngFormatAndRefusesDamage) {
  const auto texture = Texture::FromPixels(2, 1, {0xff0000ff, 0x8000ff00});
  const std::string png = texture->ToPng();
  const auto read = Texture::FromPng(png);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->Width(), 2);
  EXPECT_EQ(read->Pixels(), texture->Pixels());
  EXPECT_FALSE(Texture::FromPng(png.substr(0, png.size() / 2)));
  EXPECT_FALSE(Texture::FromPng(""));
}

TEST_F(RendererTest, DrawsFlatTrianglesFromTheTopLeftInsideTheirClip) {
  const Rect all{0, 0, 64, 48};
  const auto texture = Texture::FromPixels(2, 2, {0xff0000ff, 0xff00ff00, 0xffff0000, 0xffffffff});
  const Object owner;
  Renderer::OnDraw2D.Add(&owner, [&] {
    DrawRect({0, 0, 32, 32}, {0, 0, 16, 8}, 0xff0000ff);
    DrawRect({32, 0, 32, 32}, all, 0xffffffff, texture.get());
    DrawRect({0, 40, 8, 8}, all, 0x80ffffff);
  });
  Renderer::DrawFrame();
  auto picture = Renderer::Capture();
  EXPECT_EQ(PixelAt(*picture, 2, 2), 0xff0000ff);
  EXPECT_EQ(PixelAt(*picture, 2, 10), 0xff000000);
  EXPECT_EQ(PixelAt(*picture, 34, 2), 0xff0000ff);
  EXPECT_EQ(PixelAt(*picture, 62, 2), 0xff00ff00);
  EXPECT_EQ(PixelAt(*picture, 34, 30), 0xffff0000);
  EXPECT_EQ(PixelAt(*picture, 2, 44), 0xff808080);

  const uint32_t yellow[] = {0xff00ffff};
  texture->SetPixels(0, 0, 1, 1, yellow);
  Renderer::Resize(80, 50);
  Renderer::DrawFrame();
  picture = Renderer::Capture();
  EXPECT_EQ(picture->Width(), 80);
  EXPECT_EQ(PixelAt(*picture, 34, 2), 0xff00ffff);
}

TEST_F(RendererTest, PicturesOutliveTheWindow) {
  const std::vector<uint32_t> pixels = {0xff0000ff, 0xff00ff00, 0xffff0000, 0x80ffffff};
  const auto texture = Texture::FromPixels(2, 2, pixels);
  const Object owner;
  Renderer::OnDraw2D.Add(&owner, [&] { DrawRect({0, 0, 32, 32}, {0, 0, 64, 48}, 0xffffffff, texture.get()); });
  for (int window = 0; window < 2; ++window) {
    ASSERT_TRUE(Renderer::Open({.width = 64, .height = 48, .isOffscreen = true}));
    Renderer::DrawFrame();
    EXPECT_EQ(PixelAt(*Renderer::Capture(), 2, 2), 0xff0000ff);
  }
  Renderer::Close();
  EXPECT_EQ(texture->Pixels(), pixels);
}

TEST(Renderer, ShowsEachPictureForAWholeNumberOfRefreshes) {
  constexpr int kCases[][3] = {{60, 60, 1},  {59, 30, 2},  {75, 60, 1}, {119, 60, 2},
                               {144, 60, 2}, {60, 144, 1}, {144, 0, 1}};
  for (const auto& [refreshRate, limit, refreshes] : kCases) {
    EXPECT_EQ(Renderer::RefreshesAFrame(refreshRate, limit), refreshes) << refreshRate << " " << limit;
  }
}
