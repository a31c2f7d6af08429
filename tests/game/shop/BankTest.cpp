/*
 * Checks what the bank offers, when an offer appears, ends or gives way to another, and how the
 * product data of different stores is read. The product tests read single records without a bank.
 * The others build on SmallBank, which answers web requests locally and records their addresses.
 * They load offers from JSON text through Open, move the time with Pass and then look at the
 * offers again. BankManager is a shared instance, so Open has to come before a test reads offers.
 */
#include <gmock/gmock.h>

#include "engine/device/LocalServices.h"
#include "engine/text/Localisation.h"
#include "engine/web/Http.h"
#include "game/net/web/Ajax.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/Inventory.h"
#include "game/records/BankGoods.h"
#include "game/records/InventoryRecords.h"
#include "game/shop/BankManager.h"
#include "game/shop/LangBankPackManager.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/shop/store/OtherStores.h"
#include "tests/game/catalogue/SmallCatalogueTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

// A bank with a few offers whose values the tests know.
struct SmallBank : SmallCatalogueTest {
  SmallBank() {
    Store::Install(std::make_unique<LocalStore>());
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string&) {
      asked.push_back(url);
      return HttpReply{.body = R"({"result":true})"};
    });
    Inventory::Instance().Init(FromJson<JSON_Inventory>(R"({"result":true,"data":{}})"));
    DurationManager::Instance().Init();
  }

  void Open(const std::string& products, const std::string& setPacks, const std::string& exchange = "[]") {
    bank.InitBegin();
    bank.InitIAP(Listing<JSON_BANK_IAP>(products));
    bank.InitPremiums(Listing<JSON_BANK_PREMIUM>("[]"));
    bank.InitCurExchangePacks(Listing<JSON_BANK_MONEY>(exchange));
    bank.InitSetPacks(Listing<JSON_BANK_PACKAGE>(setPacks));
    bank.InitEnd();
  }
  // The ids of the packs on offer, in display order.
  std::vector<int> Offered() {
    // Time, level and inventory change between calls, so a list kept from the last call could be
    // out of date.
    bank.InvalidateCache();
    std::vector<int> ids;
    for (const BankSetPack* pack : bank.GetAvailableBankSetPack()) ids.push_back(pack->ItemID);
    return ids;
  }
  static void Pass(int seconds) {
    Time::SetPhysicsDelta(0);
    // Takes the whole time in one frame and then adds 1.1 s of ordinary frames, so that a check
    // made once a second happens after the jump. Pass(kDay) thus lasts a little longer than a day.
    FrameLoop::Step(static_cast<float>(seconds));
    FrameLoop::Run(1.1f);
  }
  std::string CurrentPig() const {
    const PigInfo::CurrentPigInfo* const info = bank.PigInfo.CurrentInfo();
    return info && info->CurrentPigPack() ? info->CurrentPigPack()->SystemName : "none";
  }

  BankManager& bank = BankManager::Instance();
  std::vector<std::string> asked;
};

std::string Pack(int id, const std::string& rest) {
  // The rest comes last and may repeat a key. The later value wins, so an lM of 4 overrides the
  // 99, and an il replaces the empty list.
  return Format(R"({"i":{0},"ena":true,"l":1,"lM":99,"sc":{"r":1},"il":"[]",{1}})", id, rest);
}

}  // namespace

TEST(StoreProducts, SayWhatTheyGive) {
  const auto read = [](int type, const std::string& values) {
    return BaseIAPItem::Read({.sn = "x", .t = type, .da = values});
  };
  EXPECT_EQ(read(3, R"({"v":"100","vo":"80"})")->ValueOld, 80);
  // The field d is in hours and the reward in seconds, so 24 gives 86,400.
  EXPECT_EQ(*read(2, R"({"d":"24"})")->Reward, (Reward{.kind = Reward::Kind::Premium, .count = kDay}));
  EXPECT_EQ(*read(1, R"({"i":"7","c":"50"})")->Reward, (Reward{.kind = Reward::Kind::Blueprint, .id = 7, .count = 50}));
  // An unreadable old value counts as 0 for this type, while type 10 refuses the product.
  EXPECT_EQ(read(7, R"({"v":"5","vo":"?"})")->ValueOld, 0);
  EXPECT_THROW(read(10, R"({"v":"5","vo":"?"})"), std::runtime_error);
  EXPECT_EQ(read(17, "{}"), nullptr);
  EXPECT_EQ(read(259, "{}"), nullptr) << "no currency that happens to have the same low bits";

  const auto box = read(14, R"({"v":"1000","vc":"1","tPr":"100","tPb":"7"})");
  const auto& pig = static_cast<const PigIAP&>(*box);
  // The payout grows with the content: 250 of 1000 is a quarter, which gives 25 of 100, and 1.75
  // of 7, rounded down to 1. Above 1000 it stays at the full 100 and 7.
  EXPECT_EQ(pig.PayoutAt(250), (ShopCost{.RCost = 25, .BCost = 1}));
  EXPECT_EQ(pig.PayoutAt(2000), (ShopCost{.RCost = 100, .BCost = 7}));
  EXPECT_TRUE(pig.OldPigSystem && pig.ValueClean);
  EXPECT_FALSE(static_cast<const PigIAP&>(*read(14, R"({"v":"1","nB":"next"})")).OldPigSystem);
}

TEST(StoreProducts, ReadAlikeWhicheverStoreSellsThem) {
  const auto first = iOS::ReadProduct(Json::Parse(
      R"({"productID":"sub30","title":"Pass","price":0.99,"currencySymbol":"€","subInfo":{"subGroupID":"1"}})"));
  EXPECT_EQ(first.FormattedPrice, "0.99 €");
  // The price in millionths, calculated here from 0.99. The second store sends this number itself.
  EXPECT_EQ(first.PriceAmountMicros, 990'000);
  const auto second = Huawei::ReadProduct(
      Json::Parse(R"({"productId":"sub30","productName":"Pass","price":"€ 0.99","microsPrice":990000,"priceType":2})"));
  EXPECT_EQ(second.Title, first.Title);

  const auto sent = [](const CommonPurchase& purchase) {
    std::string text = ToText(purchase.PurchaseState);
    for (const auto& [name, value] : purchase.FormForFrontServer()) text += Format(" {0}={1}", name, value);
    return text;
  };
  const std::string common = R"("payment":{"quantity":1,"productIdentifier":"sub30"},"transactionIdentifier":"7",)";
  EXPECT_EQ(sent(iOS::ReadPurchase(Json::Parse("{" + common + R"("transactionState":1,"receiptData":"r"})"), first)),
            "Purchased data[productID]=sub30 data[orderId]=7 data[sig]=r sub=1");
  const auto failed = iOS::ReadPurchase(
      Json::Parse("{" + common + R"("transactionState":2,"error":{"code":3,"desc":"No card"}})"), first);
  EXPECT_EQ(failed.PlatformStoreErrorInfo->Description, "No card");
  // A failed purchase carries the error but leaves nothing to send to the server.
  EXPECT_TRUE(failed.DataForFrontServer.empty());
  EXPECT_EQ(sent(Huawei::ReadPurchase(Json::Parse(R"({"productId":"sub30","purchaseToken":"t","subscriptionId":"s"})"),
                                      second)),
            "Purchased data[purchaseToken]=t data[productID]=hw.sub30 data[subscriptionID]=s sub=1");
}

TEST_F(SmallBank, OffersPacksToThoseForWhomTheyAre) {
  GiveProfile(R"({"info":{"u_id":13,"lvl":5}})");
  const std::string sword = R"("il":"[{\"it\":1,\"id\":10,\"v\":25},{\"it\":7,\"id\":8,\"v\":25}]")";
  // Pack 5 ends at level 4, below the player's 5, and pack 9 has not started. Packs 3 and 4 are
  // ruled out by m10 and uig. Packs 6 and 7 exclude each other, and 6 wins because its ord is
  // lower. The remaining packs appear by ord: 1, 2, 2, 3, 4.
  Open("[]", "[" + Pack(1, R"("ord":3)") + "," + Pack(2, R"("ord":1,"m10":"3,5")") + "," + Pack(3, R"("m10":"4")") +
                 "," + Pack(4, R"("uig":5)") + "," + Pack(5, R"("lM":4)") + "," + Pack(6, R"("ord":4,"eIds":"7,1")") +
                 "," + Pack(7, R"("ord":5,"eIds":"6")") + "," + Pack(8, R"("ord":2,)" + sword) + "," +
                 Pack(9, R"("t":1,"sD":"2030-01-01 00:00:00","eD":"2031-01-01 00:00:00")") + "," +
                 Pack(10, R"("t":1,"ord":2,"sD":"2020-01-01 00:00:00","eD":"2026-01-02 00:00:00")") + "]");
  // Pack 6 excludes the packs 1 and 7. Pack 1 is still offered, because it comes before pack 6.
  EXPECT_THAT(Offered(), ElementsAre(2, 10, 8, 1, 6));
  const auto& items = FindItem(bank.AllSetPacks, 8)->Items;
  // A weapon counts once, whatever number the pack gives. The other item keeps its 25.
  EXPECT_EQ(items[0].Count, 1);
  EXPECT_EQ(items[1].Count, 25);
  EXPECT_EQ(Gun(10).BankSetRel.Get(), FindItem(bank.AllSetPacks, 8));

  // The player gets the rifle from another source, and the temporary pack 10 expires.
  Inventory::Instance().AddItem(&Gun(10), false);
  Pass(kDay);
  EXPECT_THAT(Offered(), ElementsAre(2, 6)) << "1 stays excluded until the next start";
}

TEST_F(SmallBank, APackIsWithdrawnWhenThePlayerCraftsItsWeapon) {
  constexpr int kRifle = 30, kPlan = 3;
  Open("[]", "[" + Pack(1, R"("il":"[{\"it\":1,\"id\":30,\"v\":1}]")") + "]");
  Inventory::Instance().AddBlueprint(kPlan, 10);
  const BankSetPack& pack = *FindItem(bank.AllSetPacks, 1);
  EXPECT_TRUE(bank.IsOnOffer(pack));
  shop.CraftBlueprint(shop.Blueprint.at(kPlan));
  // Crafting is complete only when the web request has been answered, so the checks must wait for
  // it.
  FrameLoop::RunUntil(&Ajax::Complete);
  EXPECT_TRUE(Gun(kRifle).IsBuyed);
  EXPECT_FALSE(bank.IsOnOffer(pack));
}

TEST_F(SmallBank, APackComesWithALevelAndGoesWithItsTime) {
  // For this type the end date is a duration counted from the start of 1970: one day after it
  // means that the pack stays for 86,400 s once it has appeared.
  const std::string day = R"("t":2,"eD":"1970-01-02 00:00:00","tr":)";
  // Pack 1 comes at the levels 5 and 10. Pack 2 waits until pack 3, named in its tr, has been
  // applied.
  Open("[]", "[" + Pack(1, day + R"("{\"lvls\":[5,10]}")") + "," + Pack(2, R"("t":3,"tr":"{\"id\":3}")") + "," +
                 Pack(3, R"("t":0)") + "]");
  EXPECT_THAT(Offered(), ElementsAre(1, 3));
  LocalUser::SetLevel(6);
  EXPECT_THAT(Offered(), ElementsAre(1, 3)) << "it stays to its end";
  EXPECT_NEAR(bank.GetAvailableBankSetPack()[0]->AvailabilitySecLeft(), kDay, 3);
  Pass(kDay + 2);
  EXPECT_THAT(Offered(), ElementsAre(3));
  LocalUser::SetLevel(5);
  EXPECT_THAT(Offered(), ElementsAre(3)) << "not again at the same level";
  LocalUser::SetLevel(10);
  EXPECT_THAT(Offered(), ElementsAre(1, 3));

  BankSetPack& third = *FindItem(bank.AllSetPacks, 3);
  bank.ApplyBankSetPack(third);
  EXPECT_THAT(Offered(), ElementsAre(1, 2));
  // Pack 3 has already been applied, so buying it again must not send a request.
  bank.BuyPack(third);
  EXPECT_THAT(asked, IsEmpty());
  bank.ForceAddBankSetDebug(third);
  EXPECT_THAT(Offered(), testing::Contains(3));
}

TEST_F(SmallBank, AMoneyBoxIsFollowedByTheNext) {
  // The first letter gives the place in the order: a is 0 and c is 2. The field d is in minutes,
  // so 60 is the hour that each Pass below exceeds. The field nB names the box that follows a
  // purchase, and nD the one that follows when the time runs out.
  const auto box = [](const char* name, const char* rest) {
    return Format(R"({"sn":"{0}","t":14,"o":{1},"ena":true,"da":"{\"v\":\"300\",\"d\":\"60\"{2}}"})", name,
                  name[0] - 'a', rest);
  };
  Open("[" + box("a", R"(,\"nB\":\"b\")") + "," + box("b", R"(,\"nD\":\"c\")") + "," + box("c", "") + "]", "[]");
  EXPECT_EQ(CurrentPig(), "a");
  Pass(kHour + 2);
  EXPECT_EQ(CurrentPig(), "a") << "the first begins anew";
  EXPECT_THAT(asked, ElementsAre(HasSubstr("pl/cpg/")));

  InAppPurchasesManager::Instance().OnPurchaseCompletedEvent("a");
  EXPECT_EQ(CurrentPig(), "b");
  const int64_t boughtAt = Time::UtcMilliseconds() / 1000;
  Pass(kHour + 2);
  EXPECT_EQ(CurrentPig(), "c");
  // Box c must not start before b has ended, an hour after the purchase, or part of its time would
  // be gone from the beginning.
  EXPECT_GE(bank.PigInfo.CurrentInfo()->StartTime, boughtAt + kHour);
  EXPECT_EQ(asked.size(), 2u);
  bank.PigInfo.CheckCurrentPigPack();
  EXPECT_EQ(CurrentPig(), "c") << "at the next start, too";
  Pass(kHour + 2);
  // Box c names no successor, so the chain ends when its time is up.
  EXPECT_EQ(CurrentPig(), "none");
}

TEST_F(SmallBank, KnowsItsRatesAndNames) {
  // Pack 1 is for sale. Pack 2, with an en of 2, only supplies a rate and stays locked, and pack
  // 3, with an en of 0, is dropped.
  Open("[]", "[]",
       R"([{"i":1,"en":1,"gid":1,"l":5,"sc":{"r":1}},{"i":2,"en":2,"gid":3,"l":4},{"i":3,"en":0,"gid":4}])");
  ASSERT_EQ(bank.CurExchangePacks.size(), 1u);
  EXPECT_FALSE(bank.CurExchangePacks[0]->IsLocked());
  EXPECT_TRUE(bank.GetCurrecnyExchangeRatePack(CurrencyExchangeGroup::GCur)->IsLocked());
  EXPECT_EQ(bank.GetCurrecnyExchangeRatePack(CurrencyExchangeGroup::SCur), nullptr);

  auto& names = LangBankPackManager::Instance();
  names.InitLoc(Listing<JSON_LANG_BANK_PACKAGE>(R"([{"i":1,"en":"Fair","de":"Markt"},{"i":2,"en":"Only here"}])"));
  ASSERT_TRUE(Localisation::SetCurrentLanguage("German"));
  EXPECT_EQ(names.GetLocBankPack(1), "Markt");
  // Without a German name the English one is used, while an unknown ID gives an empty text.
  EXPECT_EQ(names.GetLocBankPack(2), "Only here");
  EXPECT_EQ(names.GetLocBankPack(3), "");
}

TEST_F(SmallBank, LooksAtASubscriptionWhenItEnds) {
  const int64_t now = Time::UtcMilliseconds() / 1000;
  // The query comes 60 s after the end: 43,199 + 60 = 43,259. From 12 hours, or 43,200 s, none is
  // planned. The exact sums need the function to read the same second as the line above.
  EXPECT_EQ(InAppPurchasesManager::SecondsToQueryAfter(now + 43'199), 43'259);
  EXPECT_EQ(InAppPurchasesManager::SecondsToQueryAfter(now + 43'200), std::nullopt);
  EXPECT_EQ(InAppPurchasesManager::SecondsToQueryAfter(now - kDay), 1) << "not at once, again and again";
}
