/*
 * Tests how chests unlock, which drops they show and how DurationManager counts times down. The
 * fixture makes chests that end a given number of seconds from the server's present time. The
 * clock, the player's level and the managers are shared, so a test sets what it needs before it
 * looks at a chest. Countdowns is the same fixture under another name, for the tests of
 * DurationManager.
 */
#include "game/profile/items/Chests.h"

#include <gmock/gmock.h>

#include "game/core/config/UnixTime.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/DurationManager.h"
#include "game/records/InventoryRecords.h"
#include "tests/game/catalogue/SmallCatalogueTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct Chests : SmallCatalogueTest {
  std::unique_ptr<InventoryChest> Unlocking(uint32_t type, int seconds) {
    const auto end = static_cast<uint32_t>(UnixTime::CurrentPHPTime() + seconds);
    return std::make_unique<InventoryChest>(JSON_InventoryChest{.opTime = end, .cT = type, .cnt = 1}, offer);
  }
  ShopChest offer{JSON_Chest{}};
};
using Countdowns = Chests;

}  // namespace

TEST_F(Chests, UnlockAtATimeOfTheServer) {
  // The server's clock is set 5000 seconds ahead of the device, so a chest that used the local
  // time would show a wrong remainder.
  UnixTime::SetTimeDifferenceWithPHP(UnixTime::GetLocalUnixSeconds() + 5000);
  const auto chest = Unlocking(2, 30);
  // One second more than the 30 that were asked for. The 32 seconds run below are enough to
  // outlast it.
  EXPECT_EQ(chest->UnlockingTotalSecLeft(), 31);
  EXPECT_EQ(chest->State(), ChestState::Unlocking);
  EXPECT_EQ(chest->ForceUnlockPrice(), 5);
  FrameLoop::Run(32, 0.25f);
  EXPECT_EQ(chest->State(), ChestState::Unlocked);
  chest->Unlock(0);
  EXPECT_EQ(chest->State(), ChestState::Locked);
  EXPECT_EQ(chest->ForceUnlockPrice(), 0);
  // The price is close to one per minute: 3600 seconds are 60 minutes and cost 61, and 86400
  // seconds are 1440 minutes and cost 1468. Short times cost more, as the 5 for half a minute
  // above shows. Very long ones stop at the largest 16-bit number.
  for (const auto& [seconds, gold] : {std::pair{600, 10}, {3600, 61}, {86400, 1468}, {100'000'000, INT16_MAX}}) {
    EXPECT_EQ(InventoryChest::CalcForceUnlockGemPrice(seconds), gold);
  }
}

TEST_F(Chests, ShowTheDropsForThePlayersLevel) {
  ChestInfoParser& parser = ChestInfoParser::Instance();
  // The lower level is also written as the count of the drop, so CountInfo tells which entry was
  // chosen.
  const auto entry = [](int from, int to) {
    return JSON_ChestLoc{.t = 2, .i = Format(R"({{"items":[{{"t":1,"c":"{0}"}}]}})", from), .l = from, .lm = to};
  };
  JSON_CHEST_LOC document;
  document.d = {entry(11, 20), entry(0, 0), entry(1, 10)};
  parser.InitLoc(document);
  // Level 10 is the upper end of 1 to 10, and 11 the lower end of 11 to 20. Level 25 is in neither
  // range and falls back to the entry from 0 to 0.
  for (const auto& [level, count] : {std::pair{10, "1"}, {11, "11"}, {25, "0"}}) {
    LocalUser::SetLevel(level);
    EXPECT_EQ(parser.GetChestItems(ChestType::COMMON).at(0).CountInfo, count);
  }
  EXPECT_TRUE(parser.GetChestItems(ChestType::RARE).empty());
}

TEST_F(Chests, NameEachKindOfDrop) {
  std::vector<std::string> drops;
  // Eight drops go in and eight come out: one that can't be resolved stays in the list with an
  // empty name.
  for (const auto& drop : ChestInfoParser::Parse(R"({"items":[{"t":2},{"t":100,"r":1},{"t":108,"r":1},
           {"t":21,"i":1,"r":4},{"t":23,"i":1},{"t":22,"i":99},{"t":17},{"t":200}]})")) {
    drops.push_back(Format("{0} {1} {2}", drop.Name, drop.Rarity, drop.Sprite && drop.Texture));
  }
  EXPECT_THAT(
      drops, ElementsAre("ChestsDrop/name_RCUR COMMON True", "ChestsDrop/name_FAKE_MASKS_RARE RARE True",
                         "ChestsDrop/name_FAKE_KILLSTRIKE RARE True", "Weapons/w_Rifle_name COMMON True",
                         "Wears/wear_Masks_Visor_name COMMON True", " COMMON False", " COMMON False", " COMMON False"));
  EXPECT_TRUE(ChestInfoParser::Parse("{").empty());
  EXPECT_THAT(Reports(), ElementsAre(HasSubstr("=LOGO."), HasSubstr("=200."), HasSubstr("parsing error")));
}

TEST_F(Countdowns, AreListedOnceForEachClassAndHash) {
  DurationManager& manager = DurationManager::Instance();
  auto first = Unlocking(10, 5);
  const auto second = Unlocking(10, 5), past = Unlocking(3, -1);
  // The gun has no running time yet and `past` has already ended, so both are refused. `second` is
  // refused because `first` has the same class and hash.
  EXPECT_FALSE(manager.Add(&Gun(10)));
  EXPECT_FALSE(manager.Add(past.get()));
  EXPECT_TRUE(manager.Add(first.get()));
  EXPECT_FALSE(manager.Add(second.get()));
  Gun(10).ExtendRentDuration(5);
  EXPECT_TRUE(manager.Add(&Gun(10)));
  // Destroying the listed chest must free its place, or `second` would be refused again.
  first.reset();
  EXPECT_TRUE(manager.Add(second.get()));

  // The first levels of two upgrade chains with the same id.
  for (BaseUpgrade* level : {Gun(10).Upgrade.Get(), shop.KillStreaks[0]->Upgrade.Get()}) {
    level->UpdateUpgradeDelayDuration(Duration(5));
    EXPECT_TRUE(shop.UpgradesManager.CacheActiveDelayedUpgrade(*level));
  }
}

TEST_F(Countdowns, TickEachSecondAndEndOnce) {
  DurationManager& manager = DurationManager::Instance();
  manager.Init();
  // A repeated Init must not make the ticks come twice.
  manager.Init();
  auto brief = Unlocking(1, 0), dying = Unlocking(2, 0), longer = Unlocking(3, 0);
  brief->Duration() = dying->Duration() = Duration(0.5f);
  longer->Duration() = Duration(1.5f, true);
  FrameLoop::Run(0.25f, 0.125f);
  // The longer time has not moved during the quarter of a second before the chest is added.
  EXPECT_EQ(longer->UnlockingTotalSecLeft(), 1.5f);
  const auto opened = Unlocking(4, 0);
  opened->Duration() = Duration(5);
  for (InventoryChest* chest : {opened.get(), brief.get(), dying.get(), longer.get()}) manager.Add(chest);
  opened->Duration().reset();  // a chest without a waiting time must not delay the others

  std::string heard;
  manager.OnTick.Add(this, [&](IItemWithDuration& item) { heard += Format("t{0} ", item.HashForDurationManager()); });
  manager.OnEnd.Add(this, [&](IItemWithDuration& item) {
    heard += Format("E{0} ", item.HashForDurationManager());
    // Destroys a chest whose time ends together with that of `brief`, while the manager is still
    // reporting. So there is a t2 below but no E2.
    dying.reset();
  });
  FrameLoop::Run(5, 0.125f);
  EXPECT_EQ(heard, "t1 t2 t3 E1 t3 E3 ");
}
