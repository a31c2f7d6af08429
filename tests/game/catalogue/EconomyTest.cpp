// Checks that everything in the game can be obtained: each item in one way, at a price that a player can pay.

#include <gmock/gmock.h>

#include <cmath>
#include <set>

#include "backend/accounts/Account.h"
#include "backend/battle/kits/Tuning.h"
#include "engine/json/Json.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Resources.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/data/DataManager.h"
#include "game/profile/items/BaseUpgrade.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/records/BankRecords.h"
#include "game/records/EventRecords.h"
#include "game/records/ProgressionRecords.h"
#include "game/records/Reward.h"
#include "game/startup/steps/Documents.h"

using namespace engine;
using testing::SizeIs;

namespace {

using Drop = ChestInfoParser::FakeChestDrop;
using Drops = std::vector<JSON_ChestPossibleDrop::DropItem>;

// The plain `auto` return type makes this a copy of the list `d`, so the result outlives the
// parsed document, which is gone when the function returns. The text is parsed again on each call.
template <class Document>
auto RecordsOf(CRCType type) {
  return FromJson<Document>(DataManager::Instance().GetData(type)).d;
}

// Maps a chest type to its possible drops. The field `i` holds JSON as text inside the record,
// hence the second parse. If two records have the same type, the later one replaces the earlier.
std::map<int, Drops> DropsOfChests() {
  std::map<int, Drops> drops;
  for (const JSON_ChestLoc& chest : RecordsOf<JSON_CHEST_LOC>(CRCType::CHEST_LOC)) {
    drops[chest.t] = FromJson<JSON_ChestPossibleDrop>(chest.i).items;
  }
  return drops;
}

struct Economy : testing::Test {
  // The preferences are opened in memory, so no test leaves a file behind. The drops come last,
  // because Take compares them with the blueprints and weapon parts of the shop.
  Economy() {
    Preferences::Open(":memory:");
    ReadBaseDocuments();
    ReadShopDocuments();
    for (const auto& [type, drops] : DropsOfChests()) {
      for (const auto& drop : drops) Take(drop);
    }
  }

  // Turns one row of a chest into the concrete plans and parts that it can yield. Some rows name a
  // kind of item, mostly with a rarity, and others name one blueprint by its id. All matches are
  // added, so the two sets describe what is possible and not what a single opening gives.
  void Take(const JSON_ChestPossibleDrop::DropItem& drop) {
    const auto type = static_cast<Drop>(drop.t);
    const auto hasRarity = [&](const CCItem& item) { return static_cast<int>(item.RarityType) == drop.r; };
    for (const auto& [id, plan] : shop.Blueprint) {
      const CCItemType makes = plan.ContainedItemType;
      const bool isOfKind = (type == Drop::FAKE_BLUEPRINT_WEAPON && makes == CCItemType::WEAPON) ||
                            (type == Drop::FAKE_BLUEPRINT_WEAR && makes == CCItemType::WEAR);
      const bool isAny = type == Drop::FAKE_BLUEPRINT_KILLSTREAK && makes == CCItemType::KILLSTREAK;
      // Here `i` is the id of the blueprint itself, not of the item that it makes. The comparison
      // relies on the enum values from BLUEPRINT_WEAR to BLUEPRINT_KILLSTREAK being contiguous.
      const bool isIt = type >= Drop::BLUEPRINT_WEAR && type <= Drop::BLUEPRINT_KILLSTREAK && drop.i == id;
      // The rarity is that of the item which the plan makes. It is tested last, so the contained
      // item is only read for a weapon or wear plan whose drop goes by rarity; killstreak plans
      // match at any rarity.
      if (isAny || isIt || (isOfKind && hasRarity(*plan.ContainedItem))) plansInChests.insert(id);
    }
    // Skins have a drop type of their own, so a row for ordinary parts must not make a skin of the
    // same rarity count as obtainable.
    for (const auto& part : shop.WeaponParts) {
      const bool isSkin = part->PartType == WeaponPartType::SKIN;
      const bool isOfKind = type == (isSkin ? Drop::FAKE_WEAPON_PART_SKIN : Drop::FAKE_WEAPON_PART);
      if (isOfKind && hasRarity(*part)) partsInChests.insert(part.get());
    }
  }

  std::vector<const CCItem*> Items() const {
    std::vector<const CCItem*> items;
    // The fold calls for_each once per list, in the order of the arguments, which lets lists of
    // different item types end up in one vector. The pointers are borrowed from the shop and must
    // not outlive its lists.
    const auto add = [&](const auto&... lists) {
      (std::ranges::for_each(lists, [&](const auto& item) { items.push_back(item.get()); }), ...);
    };
    add(shop.Weapons, shop.WeaponParts, shop.Wears, shop.KillStreaks, shop.Grenades, shop.Boosters);
    return items;
  }

  ShopManager& shop = ShopManager::Instance();
  std::set<int> plansInChests;
  // Compared by address, so a lookup needs the very object that the shop holds, as Items() returns
  // it.
  std::set<const CCItem*> partsInChests;
};

// A product that the bank sells for real money.
struct Product {
  enum Kind { kBlueprint = 1, kPackage = 5, kWeapon = 9, kPig = 14 };
  std::string name;
  int kind = 0;
  // The meaning of `i` in here depends on the kind: the id of a blueprint, of a package or of a
  // weapon.
  Json data;
};
std::vector<Product> Products() {
  std::vector<Product> products;
  for (const auto& record : RecordsOf<JSON_BANK_IAP>(CRCType::BANK_IAP)) {
    products.push_back({record.sn, record.t, Json::Parse(record.da)});
  }
  return products;
}

// A weapon's product also covers the parts that come with the weapon, so an attached part counts
// as sold although no product names it.
bool IsSoldByTheBank(const CCItem& item) {
  return std::ranges::any_of(Products(), [&](const Product& product) {
    if (product.kind != Product::kWeapon) return false;
    const Weapon* const weapon = ShopManager::GetItemByID(ShopManager::Instance().Weapons, product.data["i"].Int());
    const auto included = weapon->IncludedPartsSlot.Parts();
    return weapon == &item || std::ranges::find(included, &item) != included.end();
  });
}

bool CanEarn(ShopCost::Currency currency) {
  using enum ShopCost::Currency;
  if (currency == VCur || currency == BCur) return true;  // VCur is earned in battles, BCur by selling blueprints
  // Each number is the kind of bank product that sells the currency. For example, PVPCur is
  // obtainable if at least one product has kind 4. A currency that is not listed here counts as
  // unobtainable.
  const std::map<ShopCost::Currency, int> sold = {{RCur, 3}, {PVPCur, 4}, {SCur, 7}, {GCur, 11}, {ACur, 16}};
  const auto kind = sold.find(currency);
  return kind != sold.end() && std::ranges::count(Products(), kind->second, &Product::kind) > 0;
}

// The price must be in a single currency that players can obtain.
void ExpectPayable(const ShopCost& price) {
  int currencies = 0;
  for (int i = 0; i < ShopCost::kCurrencies; ++i) {
    const auto currency = static_cast<ShopCost::Currency>(i);
    if (price.Amount(currency) == 0) continue;
    ++currencies;
    EXPECT_TRUE(CanEarn(currency)) << EnumText(currency);
  }
  // A price of 100 VCur and 5 RCur counts two currencies and fails. A price of nothing counts none
  // and fails too, so callers must leave out what is meant to be free.
  EXPECT_EQ(currencies, 1) << price.ToString();
}

}  // namespace

TEST_F(Economy, OffersEachItemInOneWay) {
  // The items that all players get for free. New players also get the rocket launcher, but earlier players did not, so
  // the shop still sells it.
  const JSON_InventoryData owned = backend::Account::New(1, "Ann", backend::Account::kTrained).inventory;
  // Ids are compared within the item's own type only, so a wear that shares its number with a
  // given weapon does not pass as given. Parts, grenades and boosters never count as given.
  const auto isGiven = [&](const CCItem& item) {
    const auto isAmong = [&](const auto& items) {
      return std::ranges::any_of(items, [&](const auto& each) { return each.id == item.ItemID; });
    };
    return (item.ItemType() == CCItemType::WEAPON && isAmong(owned.we)) ||
           (item.ItemType() == CCItemType::WEAR && isAmong(owned.wr)) ||
           (item.ItemType() == CCItemType::KILLSTREAK && isAmong(owned.ks));
  };
  std::set<std::pair<CCItemType, bool>> crafted;
  for (const CCItem* item : Items()) {
    SCOPED_TRACE(item->CCItem::ToString());
    // An item can lack a price altogether or have one in which all amounts are zero; neither
    // counts as sold. The first test must come first, as it guards the dereference.
    const bool isSold = item->ShopCost && *item->ShopCost != ShopCost();
    if (isSold) ExpectPayable(*item->ShopCost);
    if (item->State == ItemStateType::OnlyInChest) {
      EXPECT_TRUE(partsInChests.contains(item));
    } else if (item->State == ItemStateType::OnlyInBank) {
      EXPECT_TRUE(IsSoldByTheBank(*item));
    } else if (item->State == ItemStateType::Enable && isGiven(*item)) {
      EXPECT_FALSE(isSold);  // a free item is not sold, but may have a blueprint, whose copies players can sell
    } else if (item->State == ItemStateType::Enable) {
      // With two booleans, "not equal" means exactly one: the item has a price or a blueprint, but
      // not both and not neither.
      EXPECT_NE(isSold, static_cast<bool>(item->BlueprintRel));
      // The flag is true for an item without a price, which by the check above should be one that
      // is crafted. The set is read after the loop to see which ways occur for each type.
      crafted.insert({item->ItemType(), !isSold});
    }
  }
  // Only the windows of these two types sell and craft items.
  for (const CCItemType type : {CCItemType::WEAPON, CCItemType::WEAR}) {
    EXPECT_TRUE(crafted.contains({type, false}) && crafted.contains({type, true})) << EnumText(type);
  }
  EXPECT_FALSE(crafted.contains({CCItemType::KILLSTREAK, true})) << "Their window cannot craft";
}

TEST_F(Economy, GivesNewPlayersEveryCardThatHasNoOtherSource) {
  const JSON_InventoryData owned = backend::Account::New(1, "Ann").inventory;
  const auto chests = DropsOfChests();
  for (const auto& card : CardList::Instance().Cards) {
    SCOPED_TRACE(card->ToString());
    if (card->State == ItemStateType::Enable) {
      EXPECT_TRUE(std::ranges::count(owned.cd, card->ItemID, &JSON_InventoryVisitCards::id) > 0);
    }
    // Cards in any other state need no source. One for chests only needs a row for cards of its
    // rarity in at least one chest; Take does not note cards, so the rows are searched directly.
    if (card->State != ItemStateType::OnlyInChest) continue;
    EXPECT_TRUE(std::ranges::any_of(chests, [&](const auto& chest) {
      return std::ranges::any_of(chest.second, [&](const auto& drop) {
        return static_cast<Drop>(drop.t) == Drop::FAKE_CARD && drop.r == static_cast<int>(card->RarityType);
      });
    }));
  }
}

TEST_F(Economy, DropsThePlansOfEveryUpgradeAndTakesPayableMoney) {
  const ShopUpgradesManager& upgrades = shop.UpgradesManager;
  for (const auto* chains : {&upgrades.WeaponUpgrades, &upgrades.WearUpgrades, &upgrades.KillStreakUpgrades}) {
    for (const auto& [id, chain] : *chains) {
      for (const auto& level : chain.Levels()) {
        SCOPED_TRACE(level->ToString());
        // Rank 0 is the item as it was bought, so it has no upgrade to pay for.
        if (level->Rank == 0) continue;
        ExpectPayable(*level->Cost);
        // An id of 0 means that the level needs no blueprint. Any other id must be among the plans
        // that Take found in the chests.
        EXPECT_TRUE(level->BlueprintID == 0 || plansInChests.contains(level->BlueprintID)) << level->BlueprintID;
      }
    }
  }
  for (const auto& [id, plan] : shop.Blueprint) {
    SCOPED_TRACE(plan.ToString());
    ExpectPayable(plan.BuyCost);
    // This also fixes the currency. The price has a single currency, so if that were not BCur, its
    // BCost would be 0 and could not exceed the selling price.
    EXPECT_GT(plan.BuyCost.BCost, plan.SellCost.BCost) << "A round of trades would gain";
    // The crafting price only matters for enabled items, as the others come from chests or the
    // bank or are not offered.
    const bool isCrafted = plan.ContainedItem->State == ItemStateType::Enable;
    if (isCrafted) ExpectPayable(plan.CraftCost);
  }
}

TEST_F(Economy, HasSomethingInEveryTabForAPlayerOfLevelFive) {
  std::map<std::string, int> lowest;
  const auto note = [&](const CCItem& item, const std::string& tab) {
    // A tab that holds nothing but disabled items gets no entry, so it shows up below as a wrong
    // number of tabs.
    if (!item.IsEnabled) return;
    const auto [entry, isNew] = lowest.try_emplace(tab, item.NeedLvl);
    // For a new tab this changes nothing. For a known one, try_emplace has kept the old level:
    // after items of level 7 and then 3, the entry drops from 7 to 3.
    entry->second = std::min<int>(entry->second, item.NeedLvl);
  };
  for (const auto& weapon : shop.Weapons) note(*weapon, Format("weapon slot {0}", weapon->Slot));
  for (const auto& part : shop.WeaponParts) note(*part, EnumText(part->PartType));
  for (const auto& wear : shop.Wears) note(*wear, EnumText(wear->WearType));
  for (const auto& grenade : shop.Grenades) note(*grenade, Format("grenade slot {0}", grenade->Slot));
  for (const auto& booster : shop.Boosters) note(*booster, Format("booster slot {0}", booster->Slot));
  for (const auto& streak : shop.KillStreaks) note(*streak, "killstreaks");
  // Boosters have a single slot, because a fighter only uses the last booster of his kit.
  constexpr int kSlots = 3 + 2 + 1 + 1, kPartTypes = 8, kWearTypes = 8;
  // The sum is 7 + 8 + 8 = 23. All kinds of tabs share one map, so their texts must differ, which
  // is why the slots carry a prefix. A new slot or type needs a change of these constants.
  EXPECT_THAT(lowest, SizeIs(kSlots + kPartTypes + kWearTypes));
  for (const auto& [tab, level] : lowest) EXPECT_LE(level, 5) << tab;

  // Specialisations are listed in rows by rarity, and each row is unlocked as a whole.
  using enum ItemRarityType;
  // A row needs at least one wear at exactly this level; one that unlocks earlier or later does
  // not satisfy the check.
  for (const auto& [rarity, level] : std::map<ItemRarityType, uint32_t>{{COMMON, 1}, {RARE, 6}, {EPIC, 14}}) {
    for (const CCWearType type : {CCWearType::Gloves, CCWearType::Boots, CCWearType::Heads}) {
      const auto fits = [&](const Wear* wear) { return wear->RarityType == rarity && wear->NeedLvl == level; };
      EXPECT_TRUE(std::ranges::any_of(shop.GetWearsListByType(type), fits)) << EnumText(type) << EnumText(rarity);
    }
  }
}

TEST_F(Economy, ThreeChestsInOneHoldThreeTimesAsMuch) {
  const auto drops = DropsOfChests();
  // std::stoi stops at the dash, so "2-5" gives 2 and 5. A text without a dash, such as "4", gives
  // 4 twice.
  const auto range = [](const std::string& text) {
    const size_t dash = text.find('-');
    return std::pair(std::stoi(text), std::stoi(dash == text.npos ? text : text.substr(dash + 1)));
  };
  for (const auto& [three, one] :
       {std::pair(ChestType::COMMON_X3, ChestType::COMMON), {ChestType::RARE_X3, ChestType::RARE}}) {
    const Drops& many = drops.at(static_cast<int>(three));
    const Drops& few = drops.at(static_cast<int>(one));
    // This must stop the test, because the loop reads both lists with the same index.
    ASSERT_EQ(many.size(), few.size());
    for (size_t i = 0; i < few.size(); ++i) {
      SCOPED_TRACE(Format("{0}, row {1}", three, i));
      // `none` is the chance that three single chests all miss the drop. With 20 percent it is 0.8
      // * 0.8 * 0.8 = 0.512, so the triple chest must state 49 percent, rounded from 48.8.
      const double chance = std::stoi(few[i].p) / 100.0, none = std::pow(1 - chance, 3);
      const auto [least, most] = range(few[i].c);
      EXPECT_EQ(std::tuple(many[i].t, many[i].i, many[i].r), std::tuple(few[i].t, few[i].i, few[i].r));
      EXPECT_EQ(std::stoi(many[i].p), std::lround(100 * (1 - none)));
      // A certain drop falls three times, so "2-5" becomes 6 to 15. One with a lower chance may
      // fall just once, so its least amount stays 2, while the most is still 15.
      EXPECT_EQ(range(many[i].c), std::pair(chance == 1 ? 3 * least : least, 3 * most));
    }
  }
}

TEST_F(Economy, ChestsAndOffersArePayableAndTheBanksProductsExist) {
  for (const auto& chest : shop.Chests) {
    SCOPED_TRACE(chest->ToString());
    if (chest->IsShop) ExpectPayable(chest->Cost);
    // The reverse of the line above: a chest that the shop does not sell must not carry a price.
    EXPECT_TRUE(chest->IsShop || chest->Cost == ShopCost());
  }
  for (const auto& offer : RecordsOf<JSON_BANK_MONEY>(CRCType::BANK_MONEY)) {
    if (offer.en != 0) ExpectPayable(offer.sc->ToShopCost());
  }
  for (const auto& offer : RecordsOf<JSON_BANK_PREMIUM>(CRCType::BANK_PREMIUM)) ExpectPayable(offer.sc->ToShopCost());

  std::string text;
  Resources::ReadText("Config/TestStore", text);
  const Json prices = Json::ParseAuthored(text);
  std::set<int> packsForMoney;
  for (const Product& product : Products()) {
    SCOPED_TRACE(product.name);
    EXPECT_GT(prices[product.name].Number(), 0);
    const int id = product.data["i"].Int();
    if (product.kind == Product::kBlueprint) EXPECT_TRUE(shop.Blueprint.contains(id));
    // Noted here and compared after the loop with the packs that have a price in a game currency.
    if (product.kind == Product::kPackage) packsForMoney.insert(id);
    if (product.kind == Product::kPig) {
      // Both fields hold the name of another product, which must have an entry in the same price
      // list.
      for (const char* next : {"nD", "nB"}) EXPECT_TRUE(prices.Has(product.data[next].Text()));
    }
  }
  for (const auto& pack : RecordsOf<JSON_BANK_PACKAGE>(CRCType::BANK_PACKAGE)) {
    SCOPED_TRACE(pack.i);
    // Each pack is sold in exactly one way, either for a game currency or as a bank product. A
    // pack with both or with neither fails.
    EXPECT_NE(pack.sc.has_value(), packsForMoney.contains(pack.i));
    if (pack.sc) ExpectPayable(pack.sc->ToShopCost());
  }
}

// A price, and the average value of the result.
struct Deal {
  std::string name;
  ShopCost price;
  std::map<ShopCost::Currency, double> gives;
};

// Lists the trades that the game offers: a blueprint bought and sold again, an exchange of
// currencies, and a chest whose contents are turned into money. Only currencies and blueprints
// count as gains; other drops add nothing.
static std::vector<Deal> Deals(const ShopManager& shop) {
  const auto add = [](Deal& deal, const ShopCost& amount, double times) {
    for (int i = 0; i < ShopCost::kCurrencies; ++i) {
      const auto currency = static_cast<ShopCost::Currency>(i);
      if (amount.Amount(currency) != 0) deal.gives[currency] += amount.Amount(currency) * times;
    }
  };
  std::vector<Deal> deals;
  ShopCost dearest;  // price of the most expensive blueprint that can be sold
  for (const auto& [id, plan] : shop.Blueprint) {
    if (plan.BuyCost != ShopCost()) add(deals.emplace_back(Format("plan {0}", id), plan.BuyCost), plan.SellCost, 1);
    // Only BCost decides. The loop must finish before the chests are valued, as they use the final
    // maximum.
    if (plan.SellCost.BCost > dearest.BCost) dearest = plan.SellCost;
  }
  for (const auto& offer : RecordsOf<JSON_BANK_MONEY>(CRCType::BANK_MONEY)) {
    if (offer.en != 0) add(deals.emplace_back(offer.sn, offer.sc->ToShopCost()), offer.rsc->ToShopCost(), 1);
  }
  const auto drops = DropsOfChests();
  for (const auto& chest : shop.Chests) {
    if (!chest->IsShop || !drops.contains(static_cast<int>(chest->Type))) continue;
    // The reference stays valid for this pass only, since the next emplace_back may move the
    // vector's elements.
    Deal& deal = deals.emplace_back(EnumText(chest->Type), chest->Cost);
    for (const auto& drop : drops.at(static_cast<int>(chest->Type))) {
      const size_t dash = drop.c.find('-');
      const double most = std::stod(dash == drop.c.npos ? drop.c : drop.c.substr(dash + 1));
      // The average amount times the chance: "2-4" at 50 percent gives 3 * 0.5 = 1.5.
      const double count = (std::stod(drop.c) + most) / 2 * std::stod(drop.p) / 100;
      const auto money = Reward::Read(RewardSource::Chest, drop.t, 0, 1);
      const auto type = static_cast<Drop>(drop.t);
      const bool isPlan = type == Drop::FAKE_BLUEPRINT_WEAPON || type == Drop::FAKE_BLUEPRINT_WEAR ||
                          type == Drop::FAKE_BLUEPRINT_KILLSTREAK || (money && money->kind == Reward::Kind::Blueprint);
      if (money && money->kind == Reward::Kind::Currency) deal.gives[money->Currency()] += count;
      // Each plan is valued as the dearest one, whichever it is. That overstates the chest, so the
      // test errs on the strict side.
      if (isPlan) add(deal, dearest, count);
    }
  }
  return deals;
}

// Looks for a cycle of trades that ends with at least as much of a currency as it began with. For
// each currency in turn, the deals pass value backwards, from what they give to what they cost,
// until a deal that is paid in the wanted currency shows what one unit brings back.
TEST_F(Economy, NoRoundOfTradesComesBackWithMore) {
  const std::vector<Deal> deals = Deals(shop);
  for (int i = 0; i < ShopCost::kCurrencies; ++i) {
    const auto wanted = static_cast<ShopCost::Currency>(i);
    // Value of one unit of each currency, in the wanted currency.
    std::map<ShopCost::Currency, double> worth{{wanted, 1}};
    // A cycle that visits no currency twice has at most as many deals as there are currencies, so
    // this many rounds carry a value all the way round, whatever the order of the deals.
    for (int round = 0; round < ShopCost::kCurrencies; ++round) {
      for (const Deal& deal : deals) {
        double back = 0;
        // A currency without a known way back to the wanted one is created here with the value 0,
        // so it adds nothing yet.
        for (const auto& [currency, amount] : deal.gives) back += amount * worth[currency];
        const ShopCost::Currency paid = ShopCostHelper::SelectedCurrency(deal.price);
        const double rate = back / ShopCostHelper::GetSelectedShopPrice(deal.price);
        // Say 50 VCur buy 10 GCur, and 100 GCur buy 300 VCur. With GCur wanted, one VCur is worth
        // 0.2, so the second deal returns 300 * 0.2 / 100 = 0.6 and passes. Coming out even, at 1,
        // fails.
        if (paid == wanted) EXPECT_LT(rate, 1) << deal.name;
        if (paid != wanted) worth[paid] = std::max(worth[paid], rate);
      }
    }
  }
}

TEST_F(Economy, EveryGoalCanBeReachedAndPaid) {
  std::set<std::string> codes;
  for (const JSON_AchievementBase& goal : RecordsOf<JSON_ACHIEVEMENTS>(CRCType::ACHIEVEMENT)) {
    EXPECT_TRUE(codes.insert(goal.i).second) << "Two achievements with the code " << goal.i;
  }
  // The reward type number of a chest. The quest windows cannot display any other reward.
  constexpr int kChest = 3;
  for (const JSON_QuestBase& quest : RecordsOf<JSON_CONTRACTS>(CRCType::CONTRACT)) EXPECT_EQ(quest.rT, kChest);

  std::map<int, JSON_GameEventItem> tasks;
  for (const JSON_GameEventItem& task : RecordsOf<JSON_GAME_EVENTS>(CRCType::GAME_EVENT)) tasks[task.i] = task;
  // The ids are a bare list such as "3,7", which the brackets turn into a JSON array. An id
  // without a task makes `at` throw, which fails the test.
  const auto pointsOf = [&](const std::string& ids) {
    int points = 0;
    for (const Json& id : Json::Parse("[" + ids + "]").Items()) points += tasks.at(id.Int()).r;
    return points;
  };
  for (const auto& group : RecordsOf<JSON_GAME_EVENTS_GROUP>(CRCType::GAME_EVENT_GROUP)) {
    for (const JSON_GameEventReward& step : group.il) EXPECT_GE(pointsOf(group.eids), step.cV) << group.i;
  }
  // In these events, each step has a single task. The lobby compares the task's progress (up to `v`) with the points
  // that the step needs (`cV`), so both must be equal.
  for (const auto& group : RecordsOf<JSON_GAME_EVENTS_CIRCULAR_GROUP>(CRCType::GAME_EVENT_GROUP_CIRCULAR)) {
    EXPECT_LE(group.i, 100) << "Beyond lie chains, which have no window";
    for (const JSON_GameEventCircularReward& step : group.il) {
      const JSON_GameEventItem& task = tasks.at(Json::Parse(step.eids).Int());
      EXPECT_EQ(std::pair(task.v, task.r), std::pair(step.cV, step.cV)) << group.i;
    }
  }
  // The free pass can be completed in a month with three battles a day, half of them won.
  const RewardTable& rewards = backend::Tuning::Get().rewards;
  // Counted with 28 days: 28 * 3 = 84 battles, of which 42 are won. The reward for a win is added
  // to the one for the round.
  const float points =
      84 * rewards.at(RewardType::EndRoundTeam).SCur + 42 * rewards.at(RewardType::EndRoundWinTeam).SCur;
  // Only the last step is compared, so it has to be the one that needs the most points.
  for (const JSON_SeasonData& season : RecordsOf<JSON_SEASONS>(CRCType::SEASON)) EXPECT_GE(points, season.il.back().cV);
  for (const JSON_GachaData& draw : RecordsOf<JSON_GACHA>(CRCType::GACHA)) {
    for (size_t i = 0; i < draw.itms.size(); ++i) {
      EXPECT_EQ(draw.itms[i].i, static_cast<int>(i));
      ExpectPayable(draw.itms[i].cst->ToShopCost());
    }
  }
  for (const JSON_Ability_Item& ability : RecordsOf<JSON_ABILITIES>(CRCType::ABILITY)) {
    // Abilities with this value of `en` need no price. All others are checked, whatever their
    // value.
    constexpr int kOnlyInDraws = 2;
    if (ability.en != kOnlyInDraws) ExpectPayable(ability.sc->ToShopCost());
  }
}
