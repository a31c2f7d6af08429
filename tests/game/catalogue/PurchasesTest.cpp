#include <gmock/gmock.h>

#include "game/net/web/Ajax.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/records/InventoryRecords.h"
#include "tests/game/catalogue/SmallCatalogueTest.h"

using namespace engine;
using namespace ShopCostHelper;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using Prices = SmallCatalogueTest;

// A web server that sends the same reply to every request.
struct Blueprints : SmallCatalogueTest {
  Blueprints() {
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string&) {
      asked.push_back(url);
      return HttpReply{.body = reply};
    });
    inventory.Init(FromJson<JSON_Inventory>(R"({"result":true,"data":{}})"));
  }
  static void Wait() { FrameLoop::RunUntil(&Ajax::Complete); }

  std::string reply = R"({"result":true})";
  std::vector<std::string> asked;
  Inventory& inventory = Inventory::Instance();
  Blueprint& plan = shop.Blueprint.at(3);
};

}  // namespace

TEST_F(Prices, AreShownInOneCurrency) {
  const std::pair<ShopCost, const char*> cases[] = {
      {{}, "PVPCur 0 IconKeyPupr IconKeyPupr BgInfoTableKey"},
      {{.VCost = 100, .RCost = 5}, "VCur 5 IconMoney IconGoldWhiteMood BgInfoTableSilver"},
      {{.RCost = 5}, "RCur 5 IconGold IconGemWhiteMood BgInfoTableGold"},
      {{.SCost = 1, .BCost = 2}, "SCur 2 IconSPoints IconFragment BgAzureInfoTable"},
      {{.TCost = 3}, "PVPCur 3 IconKeyPupr IconKeyPupr BgInfoTableKey"},
      {{.ACost = 4}, "ACur 4 IconACur IconAbilityPoints BgInfoTableGlory"},
  };
  for (const auto& [price, shown] : cases) {
    EXPECT_EQ(
        Format("{0} {1} {2} {3} {4}", SelectedCurrency(price), GetSelectedShopPrice(price),
               GetSelectedShopCostSprite(price), GetPrevSelectedShopSprite(price), GetBuyBtnSelectedCostSprite(price)),
        shown);
  }
  for (const CurrencyInfo& info : CurrencyInfo::All()) EXPECT_EQ(&CurrencyInfo::Of(info.currency), &info);
}

TEST_F(Prices, APlayerWhoIsShortIsSentWhereTheCallerWants) {
  using enum NotEnoughMoneyBehaviourType;
  std::string sent;
  OnShowNoMoneyPopup.Add(this, [&](Currency currency) { sent += Format("popup {0},", currency); });
  OnShowAppropriateShopTab.Add(this, [&](const CurrencyInfo& info) { sent += Format("place {0},", info.source); });
  EXPECT_TRUE(CanBuyCheck({.VCost = 500, .RCost = 999}, ShowNoMoneyPopup));
  EXPECT_TRUE(CanBuyCheck({.TCost = 1}, ShowNoMoneyPopup));
  EXPECT_FALSE(CanBuyCheck({.VCost = 501}, None));
  EXPECT_FALSE(CanBuyCheck({.RCost = 201}, ShowNoMoneyPopup));
  EXPECT_FALSE(CanBuyCheck({.BCost = 1}, ShowAppropriateShopTab));
  EXPECT_EQ(sent, "popup RCur,place 1,");

  EXPECT_FALSE(IsEnoughMoney(ShopCost{.VCost = 500, .RCost = 999}));
  EXPECT_FALSE(IsEnoughMoney(std::nullopt));
  EXPECT_TRUE(IsEnoughMoney(ShopCost{.RCost = 200, .DCost = 1}));
  LocalUser::SetRCur(-10);
  EXPECT_EQ(GetMissingCost({.VCost = 400, .RCost = 5}), ShopCost{.RCost = 15});
}

TEST_F(Prices, NeverWrapRoundToABargain) {
  EXPECT_EQ(Multiply(ShopCost{.VCost = 1u << 31, .RCost = 3, .FCost = 1}, 2),
            (ShopCost{.VCost = UINT32_MAX, .RCost = 6}));
  EXPECT_EQ(Add(ShopCost{.VCost = 1}, ShopCost{.VCost = 2, .ACost = 3}), (ShopCost{.VCost = 3, .ACost = 3}));
  EXPECT_EQ(Add(std::nullopt, ShopCost{.VCost = 2}), ShopCost{.VCost = 2});
}

TEST_F(Blueprints, AreBoughtCraftedAndSold) {
  shop.CraftBlueprint(plan);
  shop.BuyBlueprints(plan, 50);
  Wait();
  EXPECT_THAT(asked, ElementsAre(testing::AllOf(HasSubstr("buy/bbp/"), HasSubstr("&id=3&cnt=50"))));
  EXPECT_EQ(LocalUser::RCur(), 100);
  EXPECT_THAT(inventory.Blueprint(), ElementsAre(&plan));

  LocalUser::SetLevel(6);
  shop.CraftBlueprint(plan);
  Wait();
  EXPECT_EQ(plan.CurrentCount(), 40);
  EXPECT_EQ(LocalUser::VCur(), 400);
  EXPECT_THAT(inventory.Weapons(), ElementsAre(&Gun(30)));
  EXPECT_TRUE(Gun(30).IsUsedByLocalUser());
  EXPECT_TRUE(Part(3).IsBuyed && Part(3).IsUsedByLocalUser());

  int sold = 0;
  shop.SellBlueprints(plan, 40, {this, [&](Blueprint&, int count, bool isSold) { sold = isSold ? count : -1; }});
  Wait();
  EXPECT_EQ(sold, 40);
  EXPECT_EQ(LocalUser::VCur(), 520);
  EXPECT_THAT(inventory.Blueprint(), IsEmpty());
}

TEST_F(Blueprints, ACraftedKillstreakIsOwnedWithoutTakingASlot) {
  inventory.AddBlueprint(2, 1);
  shop.CraftBlueprint(shop.Blueprint.at(2));
  Wait();
  EXPECT_THAT(inventory.Killstreaks(), ElementsAre(shop.KillStreaks[0].get()));
  EXPECT_EQ(shop.Blueprint.at(2).CurrentCount(), 0);
}

TEST_F(Blueprints, ARefusalChangesNothing) {
  inventory.AddBlueprint(3, 10);
  int failures = 0;
  shop.OnBlueprintsPurchaseRequestDone.Add(this, [&](Blueprint&, bool isBought) { failures += !isBought; });
  for (const char* refusal : {R"({"result":false,"code":101})", "<html>"}) {
    reply = refusal;
    shop.CraftBlueprint(plan);
    shop.BuyBlueprints(plan, 10);
    shop.SellBlueprints(plan, 10, {this, [&](Blueprint&, int, bool isSold) { failures += !isSold; }});
    Wait();
  }
  EXPECT_EQ(failures, 4);
  EXPECT_EQ(std::tuple(plan.CurrentCount(), LocalUser::VCur(), LocalUser::RCur()), std::tuple(10, 500, 200));
  EXPECT_FALSE(Gun(30).IsBuyed);
}

TEST_F(Blueprints, AReplyThatOutlivesTheCatalogueIsDropped) {
  shop.BuyBlueprints(plan, 10);
  shop.InitBegin();
  Wait();
  EXPECT_EQ(LocalUser::RCur(), 200);
}

TEST_F(Blueprints, TheMissingPartsOfAnOwnedWeaponAreAskedForOnce) {
  shop.CheckDefaultWeaponParts(&Gun(30), false);
  inventory.AddItem(&Gun(30), false);
  for (int i = 0; i < 2; ++i) {
    shop.CheckDefaultWeaponParts(&Gun(30), false);
    Wait();
  }
  EXPECT_THAT(asked, ElementsAre(HasSubstr("buy/dweapp/")));
  EXPECT_THAT(inventory.WeaponParts(), ElementsAre(&Part(3)));
  EXPECT_FALSE(Part(3).IsUsedByLocalUser());
}
