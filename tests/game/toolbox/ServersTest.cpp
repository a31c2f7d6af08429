/*
 * Checks that the week's items hold one entry for each kind.
 */
#include <gtest/gtest.h>

#include "game/profile/items/Weapon.h"
#include "game/toolbox/servers/WeekItemsManager.h"

using namespace engine;

TEST(WeekItems, OneOfAKind) {
  Weapon weapon;
  WeekItemsManager& week = WeekItemsManager::Instance();
  // The third entry repeats "it" 1 and makes Init throw, but the first stays usable: ItemID 12
  // finds it, while 13 finds nothing for a weapon.
  EXPECT_THROW(week.Init(R"([{"id":1,"it":1,"ii":12},{"id":2,"it":3,"ii":13},{"id":3,"it":1,"ii":13}])"),
               std::invalid_argument);
  weapon.ItemID = 13;
  EXPECT_FALSE(week.GetWeekItem(weapon));
  weapon.ItemID = 12;
  EXPECT_EQ(week.GetWeekItem(weapon)->ID, 1);
}
