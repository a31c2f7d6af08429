#include "game/battle/config/Settings.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/storage/Resources.h"
#include "game/battle/config/CharacterWearShopSettingAsset.h"
#include "game/battle/config/GameConfigAsset.h"
#include "game/battle/config/WeaponShotAssetData.h"
#include "game/core/types/WeaponType.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

class TuningAssets : public testing::Test {
 protected:
  TuningAssets() { Resources::SetRoot(_root.path); }
  void Write(const std::string& path, const std::string& text) const { _root.Write(path + ".json", text); }

 private:
  const TestFolder _root;
};

}  // namespace

TEST_F(TuningAssets, AreFoundByWeaponTypeOrName) {
  Write("Config/GameConfig", R"({"WeaponCameraFOV":55})");
  Write("Weapons/Shot/SNIPER_RIFLE", R"({"autoShotDelay":0.7})");
  Write("Weapons/Shot/SR_SteyrScour", R"({"autoShotDelay":0.9})");
  Write("WearConfig/Shirts", R"({"rotationStyle":"Limited","rotationLimit":{"from":-30,"to":30}})");
  Write("WearConfig/Shirt", "{}");

  Settings& settings = Settings::Instance();
  settings.Init();
  settings.Init();
  EXPECT_EQ(settings.gameConfig->WeaponCameraFOV, 55);
  EXPECT_EQ(settings.WeaponShot.size(), 2u);
  EXPECT_EQ(settings.WeaponShot.at(static_cast<int>(WeaponType::SNIPER_RIFLE))->autoShotDelay, 0.7f);
  EXPECT_EQ(settings.WeaponShot.at(StringHash("SR_SteyrScour"))->autoShotDelay, 0.9f);
  EXPECT_EQ(settings.WearShop.size(), 1u);
  EXPECT_EQ(settings.WearShop.at(CCWearType::Shirts)->rotationLimit.to, 30);
}
