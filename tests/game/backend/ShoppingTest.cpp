#include <gmock/gmock.h>

#include "backend/rules/Catalogue.h"
#include "backend/rules/Chests.h"
#include "engine/text/Localisation.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Assemblage.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/progression/achievements/AchievementManager.h"
#include "game/shop/BankManager.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/uikit/MainSceneGui.h"
#include "tests/game/backend/PurchaseTest.h"

using namespace engine;
using testing::ElementsAre;

namespace {

constexpr int kWasp = 140, kRadar = 110, kToadPlan = 220;

ShopChest& Offer(ChestType type) {
  return **std::ranges::find(ShopManager::Instance().Chests, type, [](const auto& chest) { return chest->Type; });
}

InventoryChest* OwnChest(ChestType type) {
  const auto& owned = Inventory::Instance().Chests();
  const auto found = std::ranges::find(owned, type, [](const auto& chest) { return chest->Type; });
  return found == owned.end() ? nullptr : found->get();
}

}  // namespace

TEST_F(PurchaseTest, ANewcomerBuysAWeaponFitsASightAndUpgradesIt) {
  Weapon& wasp = Find(shop.Weapons, kWasp);
  EXPECT_TRUE(shop.BuyWeapon(wasp));
  EXPECT_FALSE(shop.BuyWeapon(wasp));  // a second click
  Settle();
  EXPECT_EQ(LocalUser::VCur(), 3500);
  EXPECT_EQ(questions, 1);
  EXPECT_TRUE(wasp.IsUsedByLocalUser());
  EXPECT_FALSE(shop.BuyWeapon(wasp));
  ExpectServersAgree();

  WeaponPart* const sight = std::ranges::find_if(wasp.PossibleParts, [](const auto& part) {
                              return part->PartType == WeaponPartType::OPTIC && part->ShopCost &&
                                     part->ShopCost->VCost > 0 && !part->IsBuyed && part->ShopCost->VCost <= 2000 &&
                                     !part->IsLocked();
                            })->Get();
  EXPECT_TRUE(shop.BuyWeaponPart(*sight, wasp));
  ExpectServersAgree();
  EXPECT_TRUE(wasp.PartSlot().IsSet(*sight));

  LocalUser::SetVCur(account.info.vcur = 10'000);
  int ends = 0;
  upgrades.OnBuyWeaponUpgradeRequestDone.Add(this, [&](const BoughtUpgrade& bought) { ends += bought.success; });
  EXPECT_TRUE(upgrades.BuyWeaponUpgrade(*wasp.Upgrade));
  EXPECT_FALSE(upgrades.BuyWeaponUpgrade(*wasp.Upgrade));
  ExpectServersAgree();
  EXPECT_EQ(ends, 1);
  Weapon& better = Find(shop.Weapons, kWasp + 1);
  EXPECT_TRUE(better.IsUsedByLocalUser());
  EXPECT_TRUE(better.PartSlot().IsSet(*sight));
  EXPECT_FALSE(wasp.IsBuyed);
  EXPECT_EQ(account.kits.at(1).weapons[0], kWasp + 1);
  EXPECT_FALSE(account.Owns(CCItemType::WEAPON, kWasp));
}

TEST_F(PurchaseTest, ChestsFeedTheWorkshop) {
  InventoryChest& supply = *OwnChest(ChestType::SUPPLY);
  EXPECT_TRUE(chests.OpenVideoChest(ChestType::SUPPLY, "", ""));
  Settle();
  EXPECT_TRUE(supply.IsUnlockingInProgress());
  EXPECT_FALSE(chests.OpenVideoChest(ChestType::SUPPLY, "", ""));
  ExpectServersAgree();
  EXPECT_TRUE(supply.IsUnlockingInProgress());

  EXPECT_TRUE(chests.BuyChest(Offer(ChestType::COMMON)));
  EXPECT_FALSE(chests.BuyChest(Offer(ChestType::COMMON)));
  ExpectServersAgree();

  std::vector<Blueprint*> plans = Inventory::Instance().Blueprint();
  ASSERT_FALSE(plans.empty());
  for (Blueprint* plan : plans) {
    shop.SellBlueprints(*plan, plan->CurrentCount());
    Settle();
  }
  EXPECT_GT(LocalUser::BCur(), 100);
  LocalUser::SetBalance(ShopCost::Currency::BCur, account.info.bcur = 5000);
  constexpr int kBoar = 160;
  Blueprint& boar = shop.Blueprint.at(kBoar);
  shop.BuyBlueprints(boar, boar.NeededToCraftCount);
  Settle();
  EXPECT_TRUE(boar.CanBeCrafted());
  shop.CraftBlueprint(boar);
  ExpectServersAgree();
  EXPECT_TRUE(Find(shop.Weapons, kBoar).IsUsedByLocalUser());
}

TEST_F(PurchaseTest, AnAdvertCountsThatEndsWhileAnotherChestOpens) {
  int gold = 0;
  chests.OnFreeGoldChestOpenedEvent.Add(this, [&](ChestType, const ChestResult* result) { gold += result != nullptr; });
  EXPECT_TRUE(chests.BuyChest(Offer(ChestType::COMMON)));
  EXPECT_TRUE(chests.OpenFreeGoldChest("5", "iS"));
  EXPECT_TRUE(chests.OpenVideoChest(ChestType::SUPPLY, "", ""));
  EXPECT_TRUE(chests.OpenVideoChest(ChestType::SUPPLY, "", ""));  // a second click
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return gold > 0 && OwnChest(ChestType::SUPPLY)->IsUnlockingInProgress(); }));
  ExpectServersAgree();
  EXPECT_EQ(gold, 1);
  EXPECT_EQ(account.adverts.t5, 1);
}

TEST_F(PurchaseTest, AnUpgradeRunsAcrossARestartAndEndsOnce) {
  LocalUser::SetVCur(account.info.vcur = 50'000);
  LocalUser::SetRCur(account.info.rcur = 500);
  int ends = 0;
  const auto listen = [&] {
    upgrades.OnBuyKillStreakUpgradeRequestDone.RemoveReceiver(*this);
    upgrades.OnBuyKillStreakUpgradeRequestDone.Add(this, [&](const BoughtUpgrade& end) {
      EXPECT_TRUE(end.success);
      ends += end.previous != nullptr;
    });
  };
  listen();

  // The upgrade is complete after its waiting time, even if the player was offline meanwhile.
  EXPECT_TRUE(upgrades.BuyKillStreakUpgrade(*Find(shop.KillStreaks, kRadar).Upgrade, 1));
  Settle();
  EXPECT_FALSE(upgrades.BuyKillStreakUpgrade(*Find(shop.KillStreaks, kRadar).Upgrade, 1));
  const auto restart = [&] {
    CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
    ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
    listen();
    Settle();
  };
  restart();
  EXPECT_TRUE(upgrades.HasActiveDelayedUpgrade());
  Time::AdvanceReal(3600);
  restart();
  ExpectServersAgree();
  EXPECT_EQ(ends, 1);
  EXPECT_EQ(account.kits.at(1).killStreaks[0], kRadar + 1);

  // An advert shortens the waiting time of an upgrade, and gold ends it.
  account.AddCopies(2110, 40);
  account.info.lvl = 20;
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  KillStreak& radar = Find(shop.KillStreaks, kRadar + 1);
  EXPECT_TRUE(upgrades.BuyKillStreakUpgrade(*radar.Upgrade, 1));
  Settle();
  const float before = radar.Upgrade->UpgradeDelaySecLeft();
  EXPECT_TRUE(upgrades.ReduceUpgradeDelayByADS(*radar.Upgrade, "menu & more", "7"));
  Settle();
  EXPECT_NEAR(radar.Upgrade->UpgradeDelaySecLeft(), before - 1800, 5);
  const uint32_t price = radar.Upgrade->ForceFinishUpgradeCost().RCost;
  EXPECT_TRUE(upgrades.ForceFinishKillstreakUpgrade(*radar.Upgrade, 1));
  EXPECT_FALSE(upgrades.ForceFinishKillstreakUpgrade(*radar.Upgrade, 1));
  ExpectServersAgree();
  EXPECT_EQ(LocalUser::RCur(), 500 - static_cast<int>(price));
  EXPECT_EQ(ends, 2);
  EXPECT_FALSE(upgrades.ReduceUpgradeDelayByADS(*radar.Upgrade, "7", "iS"));  // too late: the upgrade is complete
  FrameLoop::Run(5);
  EXPECT_FALSE(upgrades.HasActiveDelayedUpgrade());
  EXPECT_EQ(ends, 2);
}

TEST_F(PurchaseTest, AnUpgradeStartsRightAfterGoldHasEndedThePreviousOne) {
  account.info.lvl = 20;
  account.Earn({.VCost = 50'000, .RCost = 500});
  account.AddCopies(2110, 40);
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  BaseUpgrade& first = *Find(shop.KillStreaks, kRadar).Upgrade;
  EXPECT_TRUE(upgrades.BuyKillStreakUpgrade(first, 1));
  Settle();

  std::vector<bool> ends;
  upgrades.OnBuyKillStreakUpgradeRequestDone.Add(this, [&](const BoughtUpgrade& end) { ends.push_back(end.success); });
  backend.faults.roundTripSeconds.Set(2.0f);
  EXPECT_TRUE(upgrades.ForceFinishKillstreakUpgrade(first, 1));
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return ends.size() == 1; }, 20));
  EXPECT_TRUE(upgrades.BuyKillStreakUpgrade(*first.NextLevel(), 1));
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return ends.size() == 2; }, 20));
  EXPECT_THAT(ends, ElementsAre(true, true));
  ExpectServersAgree();
}

// Each endpoint acts once, even if the first reply is lost and the player clicks twice.
TEST_F(PurchaseTest, WhateverIsAskedForTwiceCountsOnce) {
  account.info.lvl = 30;
  account.Earn({.VCost = 500'000, .RCost = 5000, .PCost = 100, .BCost = 50'000});
  account.AddCopies(2110, 100);
  account.Give({.kind = Reward::Kind::Chest, .id = static_cast<int>(ChestType::LEVEL), .count = 2});
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  const auto upgradeOf = [](KillStreak& item) -> BaseUpgrade& { return *item.Upgrade; };
  Weapon& wasp = Find(shop.Weapons, kWasp);
  KillStreak& radar = Find(shop.KillStreaks, kRadar);
  Wear& hat = **std::ranges::find_if(shop.Wears, [](const auto& wear) {
    return wear->State == ItemStateType::Enable && wear->ShopCost && *wear->ShopCost != ShopCost() && wear->Upgrade;
  });
  KillStreak& streak = **std::ranges::find_if(shop.KillStreaks, [](const auto& item) {
    return item->State == ItemStateType::Enable && !item->IsBuyed && item->ShopCost && *item->ShopCost != ShopCost();
  });
  WeaponPart& part = *std::ranges::find_if(wasp.PossibleParts, [](const auto& each) {
                        return each->State == ItemStateType::Enable && !each->IsBuyed && each->ShopCost &&
                               *each->ShopCost != ShopCost();
                      })->Get();
  Blueprint& plan = shop.Blueprint.at(160);
  const struct {
    const char* name;
    std::function<void()> act;
    std::optional<ShopCost> price;  // empty: free
  } cases[] = {
      {"weapon", [&] { shop.BuyWeapon(wasp); }, wasp.ShopCost},
      {"part", [&] { shop.BuyWeaponPart(part, wasp); }, part.ShopCost},
      {"wear", [&] { shop.BuyWear(hat); }, hat.ShopCost},
      {"killstreak", [&] { shop.BuyKillStreak(streak, 2); }, streak.ShopCost},
      {"grenades", [&] { shop.BuyGrenade(*shop.Grenades[1], DurationType::DAY); }, shop.Grenades[1]->ShopCost},
      {"boosters", [&] { shop.BuyBooster(*shop.Boosters[0], DurationType::DAY); }, shop.Boosters[0]->ShopCost},
      {"weapon upgrade", [&] { upgrades.BuyWeaponUpgrade(*wasp.Upgrade); }, wasp.Upgrade->Cost},
      {"wear upgrade", [&] { upgrades.BuyWearUpgrade(*hat.Upgrade); }, hat.Upgrade->Cost},
      {"killstreak upgrade", [&] { upgrades.BuyKillStreakUpgrade(upgradeOf(radar), 1); }, radar.Upgrade->Cost},
      {"advert", [&] { upgrades.ReduceUpgradeDelayByADS(upgradeOf(radar), "a", "b"); }, ShopCost()},
      {"plans", [&] { shop.BuyBlueprints(plan, 50); }, ShopCostHelper::Multiply(plan.BuyCost, 50)},
      {"craft", [&] { shop.CraftBlueprint(plan); }, plan.CraftCost},
      {"sold plans", [&] { shop.SellBlueprints(plan, 5); }, std::nullopt},
      {"chest", [&] { chests.BuyChest(Offer(ChestType::COMMON)); }, std::nullopt},
      {"own chest", [&] { chests.OpenChest(*OwnChest(ChestType::LEVEL)); }, std::nullopt},
      {"free chest", [&] { chests.OpenFreeGoldChest("a", "b"); }, std::nullopt},
  };
  for (const auto& [name, act, price] : cases) {
    SCOPED_TRACE(name);
    const ShopCost paid = price.value_or(ShopCost());
    const int credits = LocalUser::VCur(), gold = LocalUser::RCur();
    backend.faults.loseReplies.Set(1);
    act();
    act();
    Settle();
    FrameLoop::Run(2);  // watching the advert completes the upgrade
    if (price) {
      EXPECT_EQ(LocalUser::VCur(), credits - static_cast<int>(paid.VCost));
      EXPECT_EQ(LocalUser::RCur(), gold - static_cast<int>(paid.RCost));
    }
    ExpectServersAgree();
  }
  EXPECT_FALSE(Purchase::IsAnyPending());
}

TEST_F(PurchaseTest, AReturningOfferIsSoldOnceInEachRun) {
  constexpr int kPeriodSeconds = 14 * 86'400, kOneTimeOffer = 1;
  account.info.lvl = 6;
  account.info.rcur = 1000;
  BankManager& bank = BankManager::Instance();
  const auto restart = [&] {
    CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
    FrameLoop::Run(0.1f);
    ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
    Settle();
  };
  const auto returning = [&] { return bank.GetAvailableBankSetPack(BankSetPack::PackType::Temporary); };
  restart();
  bank.BuyPack(*FindItem(bank.AllSetPacks, kOneTimeOffer));
  Settle();
  for (int run = 0; run < 3; ++run) {
    SCOPED_TRACE(run);
    ASSERT_EQ(returning().size(), 1u);
    BankSetPack& pack = *returning()[0];
    const int gold = LocalUser::RCur(), price = static_cast<int>(pack.ShopCost->RCost);
    backend.faults.loseReplies.Set(1);
    bank.BuyPack(pack);
    bank.BuyPack(pack);  // a second click
    ExpectServersAgree();
    EXPECT_EQ(LocalUser::RCur(), gold - price);
    restart();
    EXPECT_TRUE(returning().empty());
    Time::AdvanceReal(kPeriodSeconds);
    restart();
    EXPECT_TRUE(bank.IsPackBuyied(*FindItem(bank.AllSetPacks, kOneTimeOffer)));
  }
}

TEST_F(PurchaseTest, ASetCostsWhatIsMissingAndGoesOnAtOnce) {
  constexpr int kGrip = 311, kHelmet = 111, kRhino = 320, kWardrobe = 361;
  account.info.lvl = 30;
  account.Earn({.VCost = 100'000});
  account.Give(CCItemType::WEAR, kGrip + 1);
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  Assemblage& set = *shop.Assemblages[1];
  const std::vector<IUpgradableCCItem*> pieces = set.Pieces();
  ShopCost missing;
  for (const IUpgradableCCItem* piece : pieces) {
    if (piece->ItemID != kGrip) missing.VCost += piece->ShopCost->VCost;
  }
  EXPECT_EQ(shop.MissingPiecesCost(set), missing);

  const int credits = LocalUser::VCur();
  backend.faults.loseReplies.Set(1);
  EXPECT_TRUE(shop.BuyAssemblage(set));
  EXPECT_FALSE(shop.BuyAssemblage(set));
  Settle();
  EXPECT_TRUE(AchievementManager::Instance().Find(kWardrobe)->CanTakeReward());
  ExpectServersAgree();
  EXPECT_EQ(LocalUser::VCur(), credits - static_cast<int>(missing.VCost));
  EXPECT_FALSE(shop.MissingPiecesCost(set));
  EXPECT_FALSE(account.Owns(CCItemType::WEAR, kGrip));  // not bought, because the player owns a better one
  EXPECT_TRUE(Find(shop.Wears, kHelmet).IsUsedByLocalUser());
  EXPECT_TRUE(Find(shop.Wears, kGrip + 1).IsUsedByLocalUser());
  EXPECT_TRUE(Find(shop.Weapons, kRhino).IsUsedByLocalUser());
}

TEST_F(PurchaseTest, WhoQuitsWhileTwoPurchasesAreOnTheirWayLeavesNoError) {
  std::string errors;
  Log::OnLine.Add(this, [&](const LogLine& line) {
    if (line.level == LogLevel::Error) errors += line.text;
  });
  backend.faults.loseReplies.Set(2);
  EXPECT_TRUE(shop.BuyWeapon(Find(shop.Weapons, kWasp)));
  ASSERT_TRUE(FrameLoop::RunUntil(&Purchase::IsAnyPending));
  SceneObject& gui = MainSceneGui::Instance()->Owner();
  FrameLoop::Quit();
  SceneObject::DestroyNow(&gui);
  Purchase::OnPendingChanged();  // as if a purchase ended after the user interface was destroyed
  EXPECT_EQ(errors, "");
}

TEST_F(PurchaseTest, ARefusalSaysWhyAndChangesNothing) {
  std::vector<std::string> told;
  GameError::OnShow.RemoveAll();
  GameError::OnShow.Add(this, [&](const GameError& error) { told.push_back(error.text); });
  int refusals = 0;
  shop.OnBuyWeaponRequestDone.Add(this, [&](Weapon&, bool isBought) { refusals += !isBought; });
  const std::string before = OwnedItems();
  // The shop's windows do not sell weapons above the player's level, so call the shop directly.
  Weapon& mammoth = Find(shop.Weapons, 200);
  LocalUser::SetVCur(200'000);
  EXPECT_TRUE(shop.BuyWeapon(mammoth));
  Settle();
  EXPECT_EQ(refusals, 1);
  EXPECT_EQ(OwnedItems(), before);
  EXPECT_THAT(told, ElementsAre("ErrorsInfoDescr/YOUR_LEVEL_IS_NOT_ENOUGH"));

  FrameLoop::Run(12);  // until the lobby has finished its own requests

  // The request also ends if the servers never reply. Drops more requests than the purchase sends, because the lobby
  // sends some, too.
  backend.faults.dropRequests.Set(100);
  EXPECT_TRUE(shop.BuyWeapon(Find(shop.Weapons, kWasp)));
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return refusals == 2; }, 120));
  backend.faults.dropRequests.Set(0);
  Settle();
  EXPECT_EQ(OwnedItems(), before);
  EXPECT_TRUE(shop.BuyWeapon(Find(shop.Weapons, kWasp)));
}

TEST_F(PurchaseTest, AChestThatIsAskedForTwiceHoldsTheSame) {
  std::vector<ChestResult> seen;
  chests.OnChestBoughtEvent.Add(this, [&](ShopChest&, const ChestResult* result) { seen.push_back(*result); });
  LocalUser::SetVCur(account.info.vcur = 10'000);
  account.luck = "a fixed one";
  for (int chest = 0; chest < 2; ++chest) {
    ChestResult drawn;
    for (const auto& [type, id, count] : backend::DrawChest(account, ChestType::COMMON))
      drawn.push_back(*Reward::Read(RewardSource::Chest, type, id, count));
    backend.faults.loseReplies.Set(3);
    chests.BuyChest(Offer(ChestType::COMMON));
    Settle();
    EXPECT_EQ(seen.back(), drawn);
  }
  EXPECT_NE(seen[0], seen[1]);
  EXPECT_EQ(account.openedChests[static_cast<int>(ChestType::COMMON)], 2);
}

TEST_F(PurchaseTest, ChestsKeepTheirOdds) {
  constexpr int kDraws = 10'000, kGrenade = 24;
  account.luck = "a fixed one";
  std::map<int, int> hits;
  for (int& opened = account.openedChests[static_cast<int>(ChestType::COMMON)]; opened < kDraws; ++opened) {
    for (const backend::Drop& drop : backend::DrawChest(account, ChestType::COMMON)) ++hits[drop.type];
  }
  EXPECT_EQ(hits[1], kDraws);
  EXPECT_NEAR(hits[kGrenade], kDraws / 2, kDraws / 50);
  EXPECT_EQ(hits[21], kDraws);  // every chest contains weapon plans
  EXPECT_NEAR(hits[20], kDraws * 0.4, kDraws / 50);
  EXPECT_NEAR(hits[12], kDraws * 0.05, kDraws / 100);
}

TEST_F(PurchaseTest, AChestPaysTheFullAmountForItsOwnWeaponIfThePlayerHasIt) {
  constexpr int kDraws = 1000, kCredits = 1, kSalamander = 210, kLeast = 6000, kForALegendaryItem = 5000;
  account.luck = "a fixed one";
  account.Give(CCItemType::WEAPON, kSalamander);
  int most = 0;
  for (int& opened = account.openedChests[static_cast<int>(ChestType::LEGENDARY)]; opened < kDraws; ++opened) {
    for (const backend::Drop& drop : backend::DrawChest(account, ChestType::LEGENDARY)) {
      if (drop.type == kCredits) most = std::max(most, drop.count);
    }
  }
  EXPECT_GE(most, kLeast + kForALegendaryItem);
}

TEST_F(PurchaseTest, WhatAChestTellsOfItsOddsIsTrue) {
  using enum ItemRarityType;
  constexpr int kDraws = 400;
  account.luck = "a fixed one";
  for (const auto& chest : shop.Chests) {
    std::map<ItemRarityType, int> hits;
    for (int& opened = account.openedChests[static_cast<int>(chest->Type)]; opened < kDraws; ++opened) {
      std::set<ItemRarityType> rarities;
      for (const auto& [type, id, count] : backend::DrawChest(account, chest->Type)) {
        const Reward reward = *Reward::Read(RewardSource::Chest, type, id, count);
        const Blueprint* const plan = reward.kind == Reward::Kind::Blueprint ? shop.GetBlueprintByID(id) : nullptr;
        const CCItem* const item = plan ? plan->ContainedItem.Get() : nullptr;
        EXPECT_TRUE(!plan || plan->ID != kToadPlan) << "nobody can have the Toad";
        if (item || reward.kind == Reward::Kind::Item)
          rarities.insert((item ? item : shop.GetItemByID(reward.itemType, id))->RarityType);
      }
      if (rarities.erase(UNCOMMON)) rarities.insert(COMMON);
      for (ItemRarityType rarity : rarities) ++hits[rarity];
    }
    for (ItemRarityType rarity : {COMMON, RARE, EPIC, LEGENDARY}) {
      const std::string term = Format("ChestsDrop/dropRate_{0}_{1}", chest->Type, rarity);
      const double told = Localisation::HasTerm(term) ? std::stod(Localisation::Translate(term)) : 0;
      EXPECT_NEAR(hits[rarity] * 100.0 / kDraws, told, told == 0 ? 0.5 : 7) << term;
    }
  }
}
