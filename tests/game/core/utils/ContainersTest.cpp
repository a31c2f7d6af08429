/*
 * Follows a set of grenade slots from expected item ids, through binding to the inventory, to
 * manual changes and cleaning. It separates the item a slot holds from the id it reports, which is
 * 0 unless the item is owned.
 */
#include <gtest/gtest.h>

#include "game/profile/items/Grenade.h"
#include "game/profile/kits/BaseSlot.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

// Opens the protected parts for the test and creates slots 1 and 2.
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
  // The foreign grenade has id 9, which no slot expects, so only the owned one is bound.
  slots.SyncWithInventory({&foreign, &owned});
  EXPECT_EQ(slots[2], &owned);
  EXPECT_EQ(slots.GetSlotID(2), 7);

  bool haveChanges = false;
  EXPECT_TRUE(slots.Set(1, &foreign, haveChanges));
  EXPECT_TRUE(haveChanges);
  // Setting the same item again succeeds but reports no change.
  EXPECT_TRUE(slots.Set(1, &foreign, haveChanges));
  EXPECT_FALSE(haveChanges);
  EXPECT_EQ(slots.GetSlotID(1), 0);
  EXPECT_TRUE(slots.Set(1, nullptr, haveChanges));
  EXPECT_TRUE(haveChanges);
  EXPECT_FALSE(slots.Set(3, &owned, haveChanges));
  // A refused slot leaves the flag as it was, here true from the call before.
  EXPECT_TRUE(haveChanges);

  slots.Clean();
  // After cleaning, the slot itself is gone, so reading it gives null and logs the one expected
  // error.
  EXPECT_EQ(slots[1], nullptr);
  EXPECT_EQ(log.Take(LogLevel::Error), (std::vector<std::string>{"[BaseSlot<Grenade>.this_get] Have no slot '1'!"}));
}
