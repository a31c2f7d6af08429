/*
 * Checks that catalogue items have real pictures instead of the stub, and that rendered icons are
 * framed well and kept on disk. The first tests go through the catalogue lists or use a bare
 * ItemPictures. The TakenPictures fixture starts the app on a data folder of its own with an
 * offscreen renderer, and skips its tests where none can be opened. Pictures are filled in over
 * later frames, so a test asks for a texture first, runs frames until nothing is busy, and then
 * compares pixels and the number of icons rendered.
 */
#include "game/ui/menu/viewer/ItemPictures.h"

#include <filesystem>
#include <fstream>

#include "engine/device/App.h"
#include "engine/render/Renderer.h"
#include "game/assets/AssetManager.h"
#include "game/core/GameIdentity.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Flag.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Medal.h"
#include "game/ui/menu/viewer/PictureStudio.h"
#include "tests/game/profile/EquippedPlayerTest.h"

using namespace engine;
namespace fs = std::filesystem;

namespace {

using CataloguePictures = EquippedPlayerTest;

TEST_F(CataloguePictures, NoneIsTheStub) {
  Start();
  const auto check = [](Ico& ico, const std::string& name) {
    EXPECT_NE(ico.Sprite()->Name(), Ico::kStubName) << name;
    EXPECT_NE(ico.Texture2D()->Name(), Ico::kStubName) << name;
  };
  const auto checkAll = [&](const auto& items) {
    EXPECT_FALSE(items.empty());
    for (const auto& item : items) {
      check(item->Ico(), item->IcoFileName);
      check(item->IcoBig(), item->IcoBigFileName);
      // Items must not show a vector image in place of their model.
      if (item->IcoFileName.starts_with("Items/")) {
        EXPECT_TRUE(PictureSubject::Of(item->IcoFileName)) << item->IcoFileName;
      }
    }
  };
  // Flags supply just a file name, so an Ico is built for it here and put through the same check.
  const auto checkName = [&](const std::string& name) {
    Ico ico(AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons), name);
    check(ico, name);
  };
  const ShopManager& shop = ShopManager::Instance();
  checkAll(shop.Weapons);
  checkAll(shop.WeaponParts);
  checkAll(shop.Wears);
  checkAll(shop.Grenades);
  checkAll(shop.Boosters);
  checkAll(shop.KillStreaks);
  checkAll(CardList::Instance().Cards);
  checkAll(LogoList::Instance().Logos);
  checkAll(MedalsList::Instance().Medals);
  for (const auto& flag : FlagList::Instance().AllFlags) checkName(flag.IcoFileName());
  for (const auto& chest : shop.Chests) {
    for (const auto& drop : ChestInfoParser::Instance().GetChestItems(chest->Type)) {
      EXPECT_NE(drop.Sprite->Name(), Ico::kStubName) << drop.ToString();
    }
  }
}

TEST(ItemPictures, AreHandedOutWithoutAGraphicsDriverAndStayClear) {
  ItemPictures pictures;
  Sprite* const sprite = pictures.SpriteOf("Items/Weapon/MG_Badger");
  FrameLoop::Run(0.2f);
  ASSERT_TRUE(sprite && sprite->GetTexture());
  // Without a renderer the texture exists but stays fully transparent, so callers get something to
  // draw with and no null.
  EXPECT_EQ(std::ranges::max(sprite->GetTexture()->Pixels()), 0u);
  // An unknown weapon falls back to a general sprite, while a path of another kind yields null.
  EXPECT_EQ(pictures.SpriteOf("Items/Weapon/Unheard")->Name(), "Weapons");
  EXPECT_EQ(pictures.SpriteOf("Maps/Unheard"), nullptr);
}

TEST(ItemPictures, HalvingDoesNotDarkenAnEdge) {
  // Two rows of one opaque and one clear pixel become a single pixel. Alpha is averaged, (255 + 0
  // + 255 + 0) / 4 = 127 = 0x7f, but the clear pixels must not count towards the colour. A plain
  // mean would give 0x7f10207f, a dark fringe.
  EXPECT_EQ(PictureStudio::Halve({0xff2040ff, 0, 0xff2040ff, 0}, 2), std::vector<uint32_t>{0x7f2040ff});
}

class TakenPictures : public testing::Test {
 protected:
  void SetUp() override {
    App::Settings identity = GameIdentity();
    identity.dataFolder = folder.string();
    App::Start(identity);
    // GoogleTest calls TearDown after a skip too, so Renderer::Close also runs when Open has
    // failed.
    if (!Renderer::Open({.width = 64, .height = 64, .isOffscreen = true})) GTEST_SKIP() << "no graphics driver";
  }
  void TearDown() override {
    Renderer::Close();
    fs::remove_all(folder);
  }
  // Loads the rifle's icon as after a restart. Returns its pixels and the number of icons that were rendered.
  static std::pair<std::vector<uint32_t>, int> Rifle() {
    // A new ItemPictures has nothing in memory, so a picture that isn't rendered must come from
    // the disk. The returned pair is built before this object is destroyed.
    ItemPictures pictures;
    const Texture& texture = *pictures.TextureOf("Items/Weapon/MG_Badger");
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return !pictures.IsBusy(); }));
    return {texture.Pixels(), pictures.RenderedCount()};
  }
  std::vector<fs::path> Files() const {
    std::vector<fs::path> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder / "pictures")) {
      if (entry.is_regular_file()) files.push_back(entry);
    }
    return files;
  }

  // The process id keeps test processes that run at the same time out of each other's folders.
  const fs::path folder = fs::temp_directory_path() / Format("pictures-{0}", getpid());
};

TEST_F(TakenPictures, FillTheirFrameOnAClearGroundOneInAFrame) {
  ItemPictures pictures;
  const Texture* const textures[] = {pictures.TextureOf("Items/Weapon/MG_Badger"),
                                     pictures.TextureOf("Items/WeaponSkin/MG_Badger_Sunset"),
                                     pictures.TextureOf("Items/Shirts/Ranger_big")};
  EXPECT_EQ(pictures.RenderedCount(), 0);
  int taken = 0;
  ASSERT_TRUE(FrameLoop::RunUntil([&] {
    // The exchange stores the new count and yields the old one, so the difference is what was
    // rendered since the last check: at most one icon.
    EXPECT_LE(pictures.RenderedCount() - std::exchange(taken, pictures.RenderedCount()), 1);
    return !pictures.IsBusy();
  }));
  EXPECT_NE(textures[0]->Pixels(), textures[1]->Pixels());
  for (const Texture* texture : textures) {
    const int width = texture->Width(), height = texture->Height();
    // Low and high become the bounds of the pixels that aren't clear, as fractions of the frame.
    // Low starts at the far corner so that the first such pixel replaces it.
    Vec2 low{1, 1}, high;
    for (int i = 0; i < width * height; ++i) {
      if (texture->Pixels()[i] >> 24 == 0) continue;
      const Vec2 at{(i % width + 0.5f) / width, (i / width + 0.5f) / height};
      low = {std::min(low.x, at.x), std::min(low.y, at.y)};
      high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    // Pixel centres are measured. In a texture 100 pixels wide, column 0 lies at 0.005 and would
    // fail, column 1 at 0.015 passes.
    EXPECT_GT(std::min({low.x, low.y, 1 - high.x, 1 - high.y}), 0.01f) << texture->Name();
    EXPECT_GT(std::max(high.x - low.x, high.y - low.y), 0.88f) << texture->Name();
  }
}

TEST_F(TakenPictures, AreKeptUntilTheyWouldBeOthersOrAreDamaged) {
  const auto [pixels, taken] = Rifle();
  EXPECT_EQ(taken, 1);
  EXPECT_TRUE(Rifle() == std::pair(pixels, 0));

  std::ofstream(Files().at(0)) << "no picture";
  EXPECT_TRUE(Rifle() == std::pair(pixels, 1));

  const fs::path file = Files().at(0);
  // Half a file and one of 8 GiB: a wrong size must lead to a new rendering, not to broken pixels
  // or a huge read.
  for (const uintmax_t size : {fs::file_size(file) / 2, uintmax_t{8} << 30}) {
    fs::resize_file(file, size);
    EXPECT_TRUE(Rifle() == std::pair(pixels, 1)) << size;
  }
  fs::remove(file);
  // A directory in the file's place can't be read as a picture, yet the icon must still appear.
  fs::create_directory(file);
  EXPECT_TRUE(Rifle() == std::pair(pixels, 1));

  // A picture taken at another quality no longer matches, so it is rendered again. One file is
  // left at the end.
  Renderer::SetQuality(0);
  EXPECT_EQ(Rifle().second, 1);
  Renderer::SetQuality(3);
  EXPECT_EQ(Files().size(), 1u);
}

}  // namespace
