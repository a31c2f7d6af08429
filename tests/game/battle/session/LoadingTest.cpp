/*
 * Checks that weapon models are read and pooled before a battle needs them, and that leaving early
 * or asking for a missing model blocks nothing. A preloader is started with DoLoad and finishes
 * some frames later, so tests wait for it before they count the instances in PoolWrapper by group
 * and model name. Errors() is called once after the menu is reached where the later check should
 * see only errors of the loading.
 */
#include "engine/scene/SceneInternals.h"
#include "game/battle/session/loading/LocalPlayerPickWeaponRequestController.h"
#include "game/battle/session/loading/PreloadingControllersManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/kits/UserKitsController.h"
#include "tests/game/battle/EachView.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct BattleLoading : ClientBattleTest {
  // Counts the instances that wait in the pool. One that a fighter has taken is no longer
  // included, which is how a spawn becomes visible as a fall from 1 to 0.
  static int Pooled(GroupKey group, const Weapon& weapon) {
    return PoolWrapper::Instance().CountInPool(group, weapon.ModelName);
  }
  static const Weapon& FirstOfKit() { return *LocalUser::KitsCtrl().DefaultKit()->WeaponSlot[1]; }
  // The search result is dereferenced at once, so the shop must hold a gatling gun.
  static const Weapon& OfNoKit() {
    return **std::ranges::find(ShopManager::Instance().Weapons, WeaponType::GATLING_GUN,
                               [](const auto& each) { return each->WeaponType; });
  }

  PreloadingControllersManager& preloading = PreloadingControllersManager::Instance();
};

class OwnModels : public WithEachView<BattleLoading> {};
INSTANTIATE_TEST_SUITE_P(Seen, OwnModels, kEachView, &NameOfView);

TEST_P(OwnModels, AreAwaitedByTheMapAndTakenByTheSpawn) {
  BattleManager::OnBattleCreated.Add(
      this, [](BattleManager&) { EXPECT_EQ(Pooled(GroupKey::FirstLookWeapon, FirstOfKit()), 1); });
  // The second round shows that the pool is filled anew for each battle, as the spawn of the first
  // has taken the instance. The subscriber above checks this again when the next battle is
  // created.
  for (int battle = 0; battle < 2; ++battle) {
    Begin(0);
    SpawnMe();
    EXPECT_EQ(Pooled(GroupKey::FirstLookWeapon, FirstOfKit()), 0);
    Connection().LeaveRoomByUser();
  }
}

TEST_F(BattleLoading, WhatOthersMayBringIsReadBeforeTheMapAppears) {
  PreloadingControllersManager::PreloadsEquipment = true;
  EnterMenu();
  Errors();
  const auto isRead = [] { return SceneInternals::Get().Templates().Find(OfNoKit().ModelName) != nullptr; };
  // Without this check the test would also pass if the model had been read earlier for another
  // reason.
  EXPECT_FALSE(isRead());
  preloading.DoLoad(kTeams);
  ASSERT_TRUE(Await([&] { return preloading.IsAllNecessaryItemsIsLoaded(); }));
  EXPECT_TRUE(isRead());
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(BattleLoading, TheHudRestsWhenTheBattleIsLeftByAClick) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  Enemy().Shoot(Me().ActorID());  // a shot makes an enemy appear on the radar
  Run(0.3f);
  // Clicks are handled at the beginning of a frame.
  FrameLoop::OnInput.Add(this, [] {
    if (IsInBattle()) Connection().LeaveRoomByUser();
  });
  EXPECT_TRUE(AwaitMenu());
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(BattleLoading, AModesWeaponsAreReadyForEverybodyAndAllPreloadersAreAwaited) {
  EnterMenu();
  Errors();
  const Weapon& weapon = OfNoKit();
  // This mode has no preloader of its own. The request gives null and logs the first of the two
  // errors expected at the end.
  EXPECT_EQ(preloading.GetGameModePreloadingController(kTeams), nullptr);
  preloading.GetGameModePreloadingController(GameModeType::PICK_WEAPON)->Init({}, 10);
  // The repeated weapon is pooled only once, and the unknown id -5 is logged and skipped. For 10
  // players that makes 1 instance for the player's own view and 9 for the others.
  preloading.GetGameModePreloadingController(GameModeType::GUN_GAME)->Init({weapon.ItemID, -5, weapon.ItemID}, 10);
  preloading.DoLoad(kTeams);
  EXPECT_FALSE(preloading.IsAllNecessaryItemsIsLoaded());
  ASSERT_TRUE(Await([&] { return preloading.IsAllNecessaryItemsIsLoaded(); }));
  EXPECT_EQ(Pooled(GroupKey::FirstLookWeapon, weapon), 1);
  EXPECT_EQ(Pooled(GroupKey::ThirdLookWeapon, weapon), 9);
  EXPECT_EQ(Pooled(GroupKey::FirstLookWeapon, FirstOfKit()), 1);
  EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Unknown game mode"), HasSubstr("Can't find weapon with id -5")));
}

TEST_F(BattleLoading, NeitherAMissingModelNorOneGivenUpKeepsAnybodyWaiting) {
  EnterMenu();
  TutorialPreloadingController preloader({"NoSuchGun", FirstOfKit().SystemName});
  int ends = 0;
  preloader.DoLoad({this, [&] { ends += 100; }});
  // Gives up the first load, whose callback would add 100. A result of exactly 1 shows that only
  // the second load reported its end, and that it did so once despite the missing model.
  preloader.CleanUp();
  preloader.DoLoad({this, [&] { ++ends; }});
  Run(0.5f);
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(Pooled(GroupKey::FirstLookWeapon, FirstOfKit()), 1);

  LocalPlayerPickWeaponRequestController picks;
  const Weapon& weapon = OfNoKit();
  std::vector<int> picked;
  ASSERT_TRUE(picks.IsNeedRequest(weapon.ModelName));
  picks.RequestPick(1, weapon.ModelName);
  // No such model exists, yet this pick must be completed like one that was loaded, or whoever
  // waits for drop 2 would wait forever.
  picks.RequestPick(2, "NoSuchGun");
  picks.OnCompletePickRequest = {this, [&](int dropID) { picked.push_back(dropID); }};
  EXPECT_FALSE(picks.IsDone());
  EXPECT_TRUE(Await([&] { return !picks.IsNeedRequest(weapon.ModelName); }));
  EXPECT_TRUE(Await([&] { return !picked.empty(); }));
  EXPECT_THAT(picked, ElementsAre(2));
}

TEST_F(BattleLoading, AMapOfARoomThatWasLeftNeverAppears) {
  EnterMenu();
  RoomConnectorsFactory::FastJoinRoom(kTeams);
  ASSERT_TRUE(Await([] { return Connection().CurrentRoomState() == RoomState::Play; }));
  // The room is already in play but the map is not yet shown. Leaving in this gap is what the test
  // is about.
  ASSERT_NE(Scenes::Active().name, "Harbor");
  Connection().LeaveRoomByUser();
  // The full two seconds pass here, as the map must not appear. The battle begun afterwards shows
  // that the abandoned load does not hinder the next one.
  EXPECT_FALSE(Await([] { return Scenes::Active().name == "Harbor"; }, 2));
  Begin(0);
  SpawnMe();
}

}  // namespace
