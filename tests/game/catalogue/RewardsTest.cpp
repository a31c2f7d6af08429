#include <gmock/gmock.h>

#include "game/net/web/Ajax.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Chests.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUserPremiumData.h"
#include "game/records/InventoryRecords.h"
#include "tests/game/catalogue/SmallCatalogueTest.h"

using namespace engine;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A web server that accepts every request.
struct Rewarded : SmallCatalogueTest {
  Rewarded() {
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string&) {
      asked.push_back(url);
      return HttpReply{.body = R"({"result":true})"};
    });
    inventory.Init(FromJson<JSON_Inventory>(R"({"result":true,"data":{}})"));
    shop.OnBuyWeaponRequestDone.Add(this, [this](Weapon& weapon, bool) { told.push_back(weapon.ItemID); });
    CCItem::OnNewItemAdded.Add(this, [this](CCItem& item) { marked.push_back(item.ItemID); });
  }
  void Grant(RewardSource source, int type, int value, int count) {
    Rewards::Grant(Reward::Read(source, type, value, count).value(), source);
    FrameLoop::RunUntil(&Ajax::Complete);
  }

  std::vector<std::string> asked;
  std::vector<int> told, marked;
  Inventory& inventory = Inventory::Instance();
};

}  // namespace

TEST_F(Rewarded, AWeaponComesWithItsPartsUnlessItsUpgradeIsOwned) {
  Grant(RewardSource::GameEvent, 22, 30, 1);
  EXPECT_THAT(marked, ElementsAre(30));
  EXPECT_THAT(asked, Contains(HasSubstr("buy/dweapp/")));
  EXPECT_TRUE(Part(3).IsBuyed);
  Grant(RewardSource::GameEvent, 22, 30, 1);
  EXPECT_THAT(marked, ElementsAre(30));
  EXPECT_THAT(told, ElementsAre(30, 30));

  inventory.AddItem(&Gun(12), false);
  told.clear();
  Grant(RewardSource::Season, 22, 10, 1);
  EXPECT_FALSE(Gun(10).IsBuyed);
  EXPECT_THAT(told, IsEmpty());
  // A higher level replaces the one that the player owns.
  Rewards::Grant({.kind = Reward::Kind::Item, .itemType = CCItemType::WEAPON, .id = 13}, RewardSource::Glory);
  EXPECT_TRUE(Gun(13).IsBuyed && !Gun(12).IsBuyed);
}

TEST_F(Rewarded, EachSourceHasItsUnits) {
  Grant(RewardSource::Subscription, 13, 30, 0);
  EXPECT_NEAR(LocalUser::PremiumData().RentTotalSecLeft(), 1800, 2);
  Grant(RewardSource::GameEvent, 25, 30, 0);
  EXPECT_NEAR(LocalUser::PremiumData().RentTotalSecLeft(), 109'800, 3);
  Grant(RewardSource::GameEvent, 7, 30, 0);
  EXPECT_EQ(LocalUser::TCur(), 30);
  EXPECT_FALSE(Reward::Read(RewardSource::Season, 7, 30, 0));
  Grant(RewardSource::GameEvent, 27, 7, 3);
  EXPECT_EQ(shop.Grenades[0]->Count, 3);
  Grant(RewardSource::GameEvent, 29, 3, 5);
  Grant(RewardSource::Chest, 21, 3, 5);
  EXPECT_EQ(shop.Blueprint.at(3).CurrentCount(), 10);
  Errors();
  Grant(RewardSource::GameEvent, 24, 5, 0);  // the catalogue has no chest of this type
  EXPECT_THAT(inventory.Chests(), IsEmpty());
}

TEST_F(Rewarded, APackIsPutInUseAtOnce) {
  const auto item = [&](int type, int id, int count) { return *Reward::Read(RewardSource::BankPack, type, id, count); };
  Rewards::Grant({item(1, 10, 1), item(8, 2, 1), item(7, 8, 10), item(20, 0, 2000), item(23, 0, 40)},
                 RewardSource::BankPack);
  FrameLoop::RunUntil(&Ajax::Complete);
  EXPECT_TRUE(Gun(10).IsUsedByLocalUser());
  EXPECT_TRUE(Gun(10).PartSlot().IsSet(Part(2)));
  EXPECT_EQ(shop.Grenades[1]->Count, 10);
  EXPECT_EQ(LocalUser::VCur(), 500);  // unchanged, because the reply to the purchase already contains the new balance
  EXPECT_EQ(LocalUser::BCur(), 40);
}

TEST_F(Rewarded, ARentLastsALittleLongerThanItsName) {
  EXPECT_EQ(Rewards::GetDurationInSecs(DurationType::DAY), 86'460);
  EXPECT_EQ(Rewards::GetDurationInSecs(DurationType::WEEK), 605'220);
  EXPECT_EQ(Rewards::GetDurationInSecs(DurationType::MONTH), 2'593'800);
  Rewards::PrepareItemWithDurationForUsing(Gun(10), 60);
  EXPECT_TRUE(Gun(10).IsBuyed && Gun(10).IsRentActive());
  Rewards::PrepareItemWithDurationForUsing(Gun(30), 0);
  EXPECT_TRUE(Gun(30).IsBuyed && !Gun(30).IsRentActive());
}

TEST_F(Rewarded, AWearMayBringKillstreaks) {
  shop.InitWearRefKillstreak(Listing<JSON_WEAR_REF_KILLSTREAK>(R"([{"i":1,"i1":2,"i2":99}])"));
  const WearRefKillstreakManager& links = shop.WearKillstreakManager;
  EXPECT_EQ(links.GetKillstreak(1, 1), shop.KillStreaks[1].get());
  for (const auto& [wear, slot] : {std::pair(1, 2), {1, 0}, {1, 3}, {2, 1}}) {
    EXPECT_EQ(links.GetKillstreak(wear, slot), nullptr);
  }
}
