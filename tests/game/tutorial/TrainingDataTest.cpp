#include <gmock/gmock.h>

#include "engine/json/Json.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Preferences.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/startup/steps/Documents.h"
#include "game/toolbox/maps/TutorialRout.h"
#include "game/tutorial/TutorialConfiguration.h"
#include "game/tutorial/battle/TutorialKit.h"
#include "game/ui/battle/widgets/ControlHints.h"

using namespace engine;
using Config = TutorialConfiguration;

TEST(TrainingData, TheRecruitsKitIsMadeOfTheCataloguesThings) {
  Preferences::Open(":memory:");
  ReadBaseDocuments();
  ReadShopDocuments();
  using Weapons = TutorialFirstLookWeaponsConfig;
  EXPECT_EQ(Weapons::FirstWeapon().WeaponSlot, 0);
  EXPECT_EQ(Weapons::SecondWeapon().WeaponSlot, 1);
  EXPECT_EQ(Weapons::SecondWeapon().Type, WeaponType::HAND_GUN);
  EXPECT_EQ(Weapons::ThirdWeapon().WeaponSlot, 2);
  EXPECT_LE(Weapons::ThirdWeapon().Type, WeaponType::TWO_HANDED_COLD_ARMS);
  EXPECT_EQ(Weapons::RocketLauncherKillstreakWeapon().Type, KillStreakType::RocketLauncher);
  EXPECT_EQ(TutorialFirstLookGrenadesConfig::ExplosiveTutorialGrenade().GType, GrenadeType::Explosive);
  const Wear* const shirt = FindItem(ShopManager::Instance().Wears, Config::SKIN_WEAR_ID);
  ASSERT_TRUE(shirt);
  EXPECT_EQ(shirt->WearType, CCWearType::Shirts);
}

TEST(TrainingData, AnEmptyPlaceOfTheRoutIsAtTheOriginAndAsLargeAsAnyOther) {
  SceneObject& place = SceneObject::Create("Gate");
  place.SetPosition({1, 2, 3});
  place.SetLocalScale({2, 2, 2});
  SceneObject* const places[] = {&place};
  RoutConfigData data(places);
  data.data.push_back(std::nullopt);
  const TutorialRout rout(FromJson<RoutConfigData>(ToJson(data)));

  ASSERT_EQ(rout.DataCount(), 2);
  EXPECT_EQ(rout.GetPosition(0), Vec3(1, 2, 3));
  EXPECT_EQ(rout.GetScale(0), Vec3(2, 2, 2));
  EXPECT_EQ(rout.GetPosition(1), Vec3());
  EXPECT_EQ(rout.GetOrientation(1), Quat());
  EXPECT_EQ(rout.GetScale(1), Vec3(1, 1, 1));
  EXPECT_EQ(TutorialRout::Instance().GetPosition(0).x, Config::LOCAL_PLAYER_SPAWN_POS.x);
}

TEST(TrainingData, AKeyboardAndAGamepadHaveAControlForAllThatTheStepsWant) {
  for (const char* action : {"Player_Movement/Looking", "Player_Movement/Moving", "Player_Tutorial/Fire",
                             "Player_Tutorial/Weapon_2 Player_Tutorial/NextMainWeapon",
                             "Player_Tutorial/ExplosionGrenade", "Player_Tutorial/Killstreak_1"}) {
    for (const char* scheme : {"Keyboards", "Gamepad"}) {
      EXPECT_FALSE(ControlHints::IconsOf(action, scheme).empty()) << action << " with " << scheme;
    }
  }
  EXPECT_EQ(ControlHints::IconsOf("Player_Movement/Moving", "Keyboards").at(1).letter, "A");
}
