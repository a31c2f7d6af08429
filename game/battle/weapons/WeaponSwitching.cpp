/*
 * Decides which slot to switch to, without switching itself. GetBestWeaponSlot compares scores and
 * may advise staying, while GetNextSlot takes the first usable weapon in the order of the rules.
 * Both walk the same list from Candidates, and an empty result means that there is nothing to
 * switch to.
 */
#include "game/battle/weapons/WeaponSwitching.h"

#include <algorithm>

#include "game/battle/config/WeaponSwitchingRules.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/weapons/BattleWeapon.h"

namespace WeaponSwitching {

namespace {

// The steps between the statuses are far larger than the type scores, so the type only decides
// between weapons of equal status: a loaded heavy weapon has 2001 and beats a primary one with
// only reserve ammo, 1002.
constexpr int SCORE_STATUS_LOADED = 2000, SCORE_STATUS_RESERVE = 1000, SCORE_STATUS_MELEE = 500, SCORE_STATUS_EMPTY = 0;
constexpr int SCORE_TYPE_PRIMARY = 2, SCORE_TYPE_HEAVY = 1;

// A match by either name or type is enough.
bool IsRetentionWeapon(const WeaponSwitchingRules& rules, const BattleWeapon& weapon) {
  return std::ranges::count(rules.RetentionWeaponNames, weapon.SystemName) > 0 ||
         std::ranges::count(rules.RetentionWeaponTypes, weapon.Type) > 0;
}

// Returns the weapons in the slot order of `rules`. The order starts at the rule whose `FromSlot` is the current slot.
// If there is no such rule, it starts at the last one.
std::vector<const BattleWeapon*> Candidates(const WeaponSwitchingRules& rules, const IWeaponController& weapons,
                                            const BattleWeapon& current) {
  const auto& ring = rules.SlotRules;
  size_t start = 0;
  while (start + 1 < ring.size() && SlotNumber{ring[start].FromSlot} != SlotNumberOf(current.SlotIndex)) ++start;
  std::vector<const BattleWeapon*> candidates;
  for (size_t i = 0; i < ring.size(); ++i) {
    // Wraps around, so each rule is visited once: with 3 rules and start 2, the order is 2, 0, 1.
    // With no rules the loop doesn't run, so there is no modulo by zero.
    const SlotNumber to{ring[(start + i) % ring.size()].ToSlot};
    // Slots without a weapon are left out, so callers can dereference each candidate.
    if (const BattleWeapon* const weapon = weapons.Item(SlotIndexOf(to))) candidates.push_back(weapon);
  }
  return candidates;
}

}  // namespace

int CalculateWeaponScore(const WeaponSwitchingRules& rules, const BattleWeapon& weapon) {
  // Comes before the ammo test, so a melee weapon beats an empty gun but loses to one that has any
  // ammo.
  if (weapon.IsCloseCombatWeapon()) return SCORE_STATUS_MELEE;
  if (weapon.LoadedAmmo < 1 && weapon.AmmoReserve < 1) return SCORE_STATUS_EMPTY;
  return (weapon.LoadedAmmo > 0 ? SCORE_STATUS_LOADED : SCORE_STATUS_RESERVE) +
         (IsRetentionWeapon(rules, weapon) ? SCORE_TYPE_HEAVY : SCORE_TYPE_PRIMARY);
}

std::optional<SlotNumber> GetBestWeaponSlot(const WeaponSwitchingRules& rules, const IWeaponController& weapons) {
  const BattleWeapon* const current = weapons.CurrentWeapon();
  // A retention weapon with reserve ammo is kept even if nothing is loaded and another weapon
  // would score higher.
  if (!current || (IsRetentionWeapon(rules, *current) && current->AmmoReserve > 0)) return std::nullopt;
  const BattleWeapon* best = current;
  for (const BattleWeapon* const candidate : Candidates(rules, weapons, *current)) {
    // The strict comparison keeps the current weapon on a tie, and among equal candidates the one
    // that comes first in the rules.
    if (CalculateWeaponScore(rules, *candidate) > CalculateWeaponScore(rules, *best)) best = candidate;
  }
  return best->SlotIndex != current->SlotIndex ? std::optional(SlotNumberOf(best->SlotIndex)) : std::nullopt;
}

std::optional<SlotNumber> GetNextSlot(const WeaponSwitchingRules& rules, const IWeaponController& weapons) {
  if (!weapons.CurrentWeapon()) return std::nullopt;
  for (const BattleWeapon* const candidate : Candidates(rules, weapons, *weapons.CurrentWeapon())) {
    // Scores play no part here: a weapon with only reserve ammo may precede a loaded one if
    // HasAmmo accepts it.
    if (candidate->HasAmmo() || candidate->IsCloseCombatWeapon()) return SlotNumberOf(candidate->SlotIndex);
  }
  return std::nullopt;
}

}  // namespace WeaponSwitching
