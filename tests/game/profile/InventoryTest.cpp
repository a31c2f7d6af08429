/*
 * Checks how the client builds the player's belongings from the server's data and keeps them up to
 * date through refreshes, purchases, upgrades and crafting. Some tests compare the client's kit or
 * plans with the account after a real start, others feed the inventory a reply or call the shop's
 * handlers directly. Events are observed too, since listeners rely on when and how often they
 * come.
 */
#include "game/core/config/UnixTime.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Chests.h"
#include "tests/game/Support.h"
#include "tests/game/profile/EquippedPlayerTest.h"

using namespace engine;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

using Owning = EquippedPlayerTest;

TEST_F(Owning, ANewPlayersKitIsMadeOfWhatHeOwns) {
  // The equipped account is replaced by a beginner's, but its id, device and registration are
  // kept.
  player = [&] {
    backend::Account fresh = backend::Account::New(player.Id(), "Ann");
    fresh.device = player.device;
    fresh.registration = player.registration;
    return fresh;
  }();
  // A wrong value to begin with, so that a difference near 0 can only come from the reply.
  UnixTime::TimeDifferenceWithPHP = 999;
  Start();
  EXPECT_NEAR(UnixTime::TimeDifferenceWithPHP, 0, 1);  // the reply contained the server's time

  const Loadout& stored = player.kits.at(1);
  EXPECT_EQ(Kit().WeaponSlot.GetSlotIDs(), stored.weapons);
  EXPECT_EQ(Kit().GrenadeSlot.GetSlotIDs(), stored.grenades);
  EXPECT_EQ(Kit().BoosterSlot.GetSlotIDs(), stored.boosters);
  EXPECT_EQ(Kit().KillStreakSlot.GetSlotIDs(), stored.killStreaks);
  for (const CCWearType type : PlayerView::kSlots) {
    // The types count from 1 and the stored list from 0.
    EXPECT_EQ(Kit().View.GetWearID(type), stored.wears[static_cast<int>(type) - 1]);
  }
  // The tutorial lets the player equip the rocket launcher. He has several cards, and uses the first.
  for (const CCItem* item : Inventory::Instance().Owned<CCItem>()) {
    const bool isSpareCard = item->ItemType() == CCItemType::CARD && item->ItemID != 1;
    EXPECT_EQ(item->IsUsedByLocalUser(), item != KillStreakOf(kRockets) && !isSpareCard) << item->Name;
  }
}

TEST_F(Owning, RentsAndDelaysEndByTheServersClock) {
  Start();
  LoggedLines log;
  Inventory& inventory = Inventory::Instance();
  // The reply sets the time to 5000, and the second in which something ends still counts. A rent
  // until 5000 has 1 second left, one until 4999 is over, and the upgrade due at 5100 needs 101
  // more. Item 140 has an end date as well, but with its u_id it counts as bought for good.
  inventory.Refresh(FromJson<JSON_Inventory>(R"({"result":true,"st":5000,"data":{
      "we":[{"id":120,"eD":5000},{"id":130,"eD":4999},{"id":999},{"id":140,"eD":1,"u_id":140},{"id":110},{"id":111}],
      "ks":[{"id":110,"u_id":110,"u_eD":5100}], "gr":[{"id":2,"cnt":0}],
      "ch":[{"cT":2,"cnt":5,"opTime":5060},{"cT":2,"cnt":9}]}})"));
  EXPECT_NEAR(WeaponOf(kHeron)->RentDurationLeft->TotalSecLeft(), 1, 0.01);
  EXPECT_FALSE(WeaponOf(kBison)->IsBuyed);
  EXPECT_TRUE(WeaponOf(kWasp)->IsBuyed && !WeaponOf(kWasp)->RentDurationLeft);
  // The upgrade has replaced the previous level.
  EXPECT_TRUE(WeaponOf(kBadger2)->IsBuyed && !WeaponOf(kBadger)->IsBuyed);
  EXPECT_NEAR(ShopManager::Instance().UpgradesManager.CurrentActiveDelayedUpgrade()->UpgradeDelaySecLeft(), 101, 0.01);
  EXPECT_TRUE(inventory.HaveItemWithID(GrenadeOf(kFrag)));
  // A grenade with a count of 0 is still owned, but it is not offered for a slot.
  EXPECT_FALSE(inventory.GetNotEmptyGrenade(GrenadeSlotType::Explosive));
  ASSERT_EQ(inventory.Chests().size(), 1u);
  // Two rows of the same chest type make one chest. Its count is one more than the first row's 5,
  // and the second row's 9 is not added.
  EXPECT_EQ(inventory.Chests()[0]->Count, 6u);
  FrameLoop::Run(0.1f);
  // The unknown weapon is logged and does not stop the refresh: the items after it in the list
  // were read as well.
  EXPECT_THAT(log.Take(LogLevel::Exception), Contains(HasSubstr("There is no weapon with id=999")));

  // Data without content is an error, and the items of the earlier refresh must not remain after
  // it.
  EXPECT_THROW(inventory.Init({}), std::runtime_error);
  EXPECT_FALSE(inventory.Initialized());
  EXPECT_TRUE(inventory.Weapons().empty());
}

TEST_F(Owning, WhoeverHearsOfHisPlansSeesWhatHeOwns) {
  player.AddCopies(kBadger, 17);
  Start();
  Blueprint& plan = *WeaponOf(kBadger)->BlueprintRel;
  // During a reload, the weapons have to be in place before the counts are announced. Otherwise a
  // listener would take the plan of an owned weapon for one not yet crafted.
  plan.OnCurrentCountUpdatedEvent.Add(this, [&] { EXPECT_TRUE(plan.IsCrafted()); });
  GMNetworkManager::Instance().ReloadProfile();
  Settle();
  EXPECT_EQ(plan.CurrentCount(), 17);
}

TEST_F(Owning, PurchasesAndPlansAreTakenOnce) {
  Start();
  Restart();
  Inventory& inventory = Inventory::Instance();
  ShopManager& shop = ShopManager::Instance();
  std::vector<int> bought, news;
  inventory.OnAddedSomeItem.Add(this, [&](CCItem& item) { bought.push_back(item.ItemID); });
  CCItem::OnNewItemAdded.Add(this, [&](CCItem& item) { news.push_back(item.ItemID); });
  const size_t weapons = inventory.Weapons().size();

  // The failed purchase adds nothing. Each success is announced, but the second one does not put
  // the weapon into the inventory again.
  for (const bool result : {false, true, true}) shop.OnBuyWeaponRequestDone(*WeaponOf(kWasp), result);
  EXPECT_THAT(bought, ElementsAre(kWasp, kWasp));
  EXPECT_EQ(inventory.Weapons().size(), weapons + 1);

  Blueprint& plan = *WeaponOf(kBison)->BlueprintRel;
  EXPECT_FALSE(inventory.AddBlueprint(999, 1));
  // One copy short of what crafting needs, so there is no news yet. The single copy added below
  // completes the plan and announces the bison, after the card, which is new just the first time.
  inventory.AddBlueprint(plan.ID, plan.NeededToCraftCount - 1);
  for (int twice = 0; twice < 2; ++twice) inventory.AddCard(3, true);
  inventory.AddBlueprint(plan.ID, 1);
  shop.UpgradesManager.ReplaceItem(*WeaponOf(kBadger), *WeaponOf(kBadger2));
  inventory.AddBlueprint(kBadger, 50);  // not announced, because the player already owns an upgrade of this weapon
  EXPECT_THAT(news, ElementsAre(3, kBison));
  EXPECT_THAT(inventory.Blueprint(), ElementsAre(&plan, WeaponOf(kBadger)->BlueprintRel.Get()));
  shop.OnBlueprintCraftRequestDone(plan);
  EXPECT_TRUE(WeaponOf(kBison)->IsBuyed);
}
