/*
 * Checks which picture an item shows, using a temporary asset folder that holds a handful of
 * one-pixel icons. The fixture writes the files and points Resources at them; the tests then set
 * file names on weapons and wear and compare the names of the loaded pictures. A name without a
 * file has to give the placeholder without logging an error.
 */
#include "game/assets/Ico.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "engine/storage/Resources.h"
#include "game/profile/UtilsItems.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "tests/TestFolder.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

// An asset folder with the placeholder and these item icons.
struct Icons : testing::Test {
  Icons() {
    const std::string png = Texture::FromPixels(1, 1, {0xffffffff})->ToPng();
    std::filesystem::create_directories(root + "/Gui/Icons");
    // There is a Camo_big but no Camo, so a lookup of the skin's small icon would end at the
    // placeholder.
    for (const char* name : {"errorIcon", "Gun", "Hat", "Hat_big", "Camo_big"}) {
      std::ofstream(root + "/Gui/Icons/" + name + ".png", std::ios::binary) << png;
    }
    Resources::SetRoot(root);
  }

  // Declared before root, which copies its path; both must exist before the constructor body
  // writes files.
  const TestFolder folder;
  const std::string root = folder.path;
  LoggedLines log;
};

}  // namespace

TEST_F(Icons, StandInForMissingPicturesQuietly) {
  Weapon gun;
  gun.IcoFileName = "Gone";
  Sprite* const stub = gun.Ico().Sprite();
  EXPECT_TRUE(Utils::IsStubSprite(stub));
  // A repeated request returns the same placeholder object.
  EXPECT_EQ(gun.Ico().Sprite(), stub);
  EXPECT_TRUE(Utils::IsStubTexture(gun.IcoBig().Texture2D()));
  EXPECT_TRUE(Utils::IsStubSprite(Utils::ParseSpriteForWeapon(&gun)));
  EXPECT_TRUE(log.Take(LogLevel::Error).empty());
}

TEST_F(Icons, LoadAgainAfterTheyWereUnloaded) {
  Weapon gun;
  gun.IcoFileName = "Gun";
  EXPECT_EQ(gun.Ico().Sprite()->Name(), "Gun");
  // After unloading, the next request has to load the file again rather than return a stale
  // sprite.
  gun.Ico().UnloadAsset();
  EXPECT_EQ(gun.Ico().Sprite()->Name(), "Gun");
}

TEST_F(Icons, ShowTheSkinOfAWeaponAndTheBigPictureOfATeamSkin) {
  Weapon gun;
  gun.IcoFileName = "Gun";
  EXPECT_EQ(Utils::ParseTextureForWeapon(&gun)->Name(), "Gun");
  WeaponPart camo;
  camo.PartType = WeaponPart::Type::SKIN;
  camo.IcoFileName = "Camo";
  camo.IcoBigFileName = "Camo_big";
  // From here on the skin's big picture takes precedence over the gun's own icon.
  gun.IncludedPartsSlot.SetSlot(camo);
  EXPECT_EQ(Utils::ParseTextureForWeapon(&gun)->Name(), "Camo_big");
  EXPECT_EQ(Utils::ParseTextureForWeapon(nullptr), nullptr);

  Wear hat;
  hat.IcoFileName = "Hat";
  hat.IcoBigFileName = "Hat_big";
  hat.WearType = CCWearType::Hats;
  EXPECT_EQ(Utils::ParseSpriteForWear(&hat)->Name(), "Hat");
  // Same item, other type: hats show the small icon, pants the big one.
  hat.WearType = CCWearType::Pants;
  EXPECT_EQ(Utils::ParseSpriteForWear(&hat)->Name(), "Hat_big");
}
