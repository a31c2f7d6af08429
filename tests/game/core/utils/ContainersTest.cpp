#include <gtest/gtest.h>

#include "game/core/utils/EnumArray.h"
#include "game/core/utils/PriorityQueue.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/kits/BaseSlot.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

struct TwoGrenades : BaseSlot<Grenade> {
  TwoGrenades() { InitSlotsDict(2); }
  using BaseSlot::Set;
  void Expect(int slot, int itemID) { _slotsData[slot].ItemID = itemID; }
};

}  // namespace

TEST(BaseSlot, BindsItemsToKnownIdsAndReportsOwnedOnesOnly) {
  LoggedLines log;
  Grenade owned, foreign;
  owned.ItemID = 7;
  owned.ChangeCount(2, true);
  foreign.ItemID = 9;

  TwoGrenades slots;
  slots.Expect(2, 7);
  EXPECT_EQ(slots.GetSlotID(2), 0);
  slots.SyncWithInventory({&foreign, &owned});
  EXPECT_EQ(slots[2], &owned);
  EXPECT_EQ(slots.GetSlotID(2), 7);

  bool haveChanges = false;
  EXPECT_TRUE(slots.Set(1, &foreign, haveChanges));
  EXPECT_TRUE(haveChanges);
  EXPECT_TRUE(slots.Set(1, &foreign, haveChanges));
  EXPECT_FALSE(haveChanges);
  EXPECT_EQ(slots.GetSlotID(1), 0);
  EXPECT_TRUE(slots.Set(1, nullptr, haveChanges));
  EXPECT_TRUE(haveChanges);
  EXPECT_FALSE(slots.Set(3, &owned, haveChanges));
  EXPECT_TRUE(haveChanges);

  slots.Clean();
  EXPECT_EQ(slots[1], nullptr);
  EXPECT_EQ(log.Take(LogLevel::Error), (std::vector<std::string>{"[BaseSlot<Grenade>.this_get] Have no slot '1'!"}));
}

TEST(PriorityQueue, GivesItsElementsInOrder) {
  MinQueue<int> queue({5, 3, 8, 3});
  EXPECT_EQ(queue.PeekRoot(), 3);
  queue.Enqueue(1);
  queue.Enqueue(6);
  std::vector<int> taken;
  while (queue.Count() > 0) taken.push_back(queue.DequeueRoot());
  EXPECT_EQ(taken, (std::vector<int>{1, 3, 3, 5, 6, 8}));
  EXPECT_EQ(queue.PeekRoot(), 0);
  EXPECT_EQ(MaxQueue<int>({5, 3, 8, 3}).PeekRoot(), 8);
}

TEST(PriorityQueue, LetsEqualElementsKeepTheirPlaces) {
  struct Target {
    int angle = 0;
    char name = 0;
    bool operator<=(const Target& other) const { return angle <= other.angle; }
  };
  MinQueue<Target> queue;
  for (const char name : {'a', 'b', 'c'}) queue.Enqueue({10, name});
  EXPECT_EQ(queue.PeekRoot().name, 'a');
  EXPECT_EQ(MinQueue<Target>({{20, 'x'}, {10, 'l'}, {10, 'r'}}).PeekRoot().name, 'l');
}

TEST(EnumArray, ListsValuesInAscendingOrder) {
  const EnumArray<ItemRarityType> values;
  EXPECT_EQ(values[0], ItemRarityType::Common);
  EXPECT_EQ(values[values.Lenght() - 1], ItemRarityType::None);  // -1 counts as the largest
  EXPECT_EQ(values.GetIndex(ItemRarityType::COMMON), 5);
  EXPECT_EQ(values.GetIndex(static_cast<ItemRarityType>(99)), -1);
  EXPECT_THROW(values[values.Lenght()], std::out_of_range);
}
