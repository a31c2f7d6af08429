#include "game/battle/Settings.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/storage/Resources.h"
#include "game/battle/control/GameConfigAsset.h"
#include "game/battle/models/CharacterWearShopSettingAsset.h"
#include "game/battle/weapons/WeaponShotAssetData.h"
#include "game/core/types/WeaponType.h"

using namespace engine;

namespace {

class TuningAssets : public testing::Test {
 protected:
  TuningAssets() {
    std::filesystem::create_directories(_root);
    Resources::SetRoot(_root.string());
  }
  ~TuningAssets() override { std::filesystem::remove_all(_root); }
  void Write(const std::string& path, const std::string& text) const {
    const auto file = _root / (path + ".json");
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
  }

 private:
  const std::filesystem::path _root = std::filesystem::temp_directory_path() / Format("tuning-{0}", getpid());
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
