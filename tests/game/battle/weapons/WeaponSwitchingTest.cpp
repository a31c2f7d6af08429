/*
 * Asks WeaponSwitching which weapon a player should take and compares the answers with a table.
 * The rows reuse the same three weapons and write into the shared settings, so a row sets the
 * ammunition and retained types it depends on before it asks.
 */
#include "game/battle/weapons/WeaponSwitching.h"

#include "game/battle/config/WeaponSwitchingRules.h"
#include "game/battle/hands/carried/FirstLookWeaponsControllerForSpectating.h"
#include "tests/game/battle/weapons/Range.h"

namespace {

// A player with a rifle, a pistol and a knife. The rifle is selected.
struct ThreeWeapons : FirstLookWeaponsControllerForSpectating {
  std::unique_ptr<BattleWeapon> slots[3];
  BattleWeapon* Item(int slotIndex) const override { return slots[slotIndex].get(); }
  BattleWeapon* CurrentWeapon() const override { return Item(0); }
};

}  // namespace

using WeaponChoice = ShootingRange;

TEST_F(WeaponChoice, GoesToWhatIsBetterOff) {
  ThreeWeapons carried;
  carried.slots[0] = Make(RecordOf(WeaponType::MACHINE_GUN), 0);
  carried.slots[1] = Make(RecordOf(WeaponType::HAND_GUN), 1);
  carried.slots[2] = Make(RecordOf(WeaponType::ONE_HANDED_COLD_ARMS), 2);
  WeaponSwitchingRules& rules = *Settings::Instance().WeaponSwitchSequence;
  // Compare the first two rows: with 90 rifle rounds in reserve, a pistol with 12 loaded is the
  // best weapon, but one with 12 only in reserve is not. GetNextSlot accepts both.
  const struct {
    int rifleReserve, pistolLoaded, pistolReserve;
    WeaponType retained;
    int best, next;  // the expected weapons, numbered from 1; 0: none
  } cases[] = {
      {90, 12, 0, WeaponType::NONE, 2, 2},        {90, 0, 12, WeaponType::NONE, 0, 2},
      {0, 0, 12, WeaponType::NONE, 2, 2},         {0, 0, 0, WeaponType::NONE, 3, 3},
      {90, 12, 0, WeaponType::MACHINE_GUN, 0, 2}, {90, 12, 0, WeaponType::HAND_GUN, 2, 2},
  };
  for (const auto& row : cases) {
    SCOPED_TRACE(&row - cases);
    // The rifle's magazine stays empty, so its reserve alone decides whether it is still of use.
    carried.slots[0]->UpdateAmmo(0, row.rifleReserve);
    carried.slots[1]->UpdateAmmo(row.pistolLoaded, row.pistolReserve);
    rules.RetentionWeaponTypes = {row.retained};
    EXPECT_EQ(WeaponSwitching::GetBestWeaponSlot(rules, carried).value_or(SlotNumber{}), SlotNumber{row.best});
    EXPECT_EQ(WeaponSwitching::GetNextSlot(rules, carried).value_or(SlotNumber{}), SlotNumber{row.next});
  }
  // This comes last because the rows need the slot rules.
  rules.SlotRules.clear();
  EXPECT_FALSE(WeaponSwitching::GetBestWeaponSlot(rules, carried) || WeaponSwitching::GetNextSlot(rules, carried));
}
