/*
 * Decides which ability ranks a player can draw or learn, and books them on the account. Each
 * learned rank is a separate entry in the account's abilities, and ranks of an ability are only
 * obtained one after the other. DrawAbility merely picks a rank and changes nothing; LearnAbility
 * checks an approved change, adds the rank and pays for it. Both count the drawn ranks already
 * owned to find the number of the next draw.
 */
#include <algorithm>

#include "backend/accounts/Account.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "engine/text/Hex.h"
#include "game/records/AbilityPropertyType.h"

using Code = ErrorInfo::CODE;

namespace backend {

namespace {

// A rank has exactly one way to be obtained. Disabled never matches, even for a rank that is
// itself disabled.
bool IsAvailableBy(const JSON_Ability_Item& rank, AbilityAvailability way) {
  return way != AbilityAvailability::Disabled && static_cast<AbilityAvailability>(rank.en) == way;
}

// The highest entry counts, and 0 means that the player does not have the ability.
int AbilityRankOf(const Account& account, int ability) {
  int rank = 0;
  for (const JSON_BaseDataAbility& own : account.abilities) {
    if (own.i == ability) rank = std::max(rank, own.l);
  }
  return rank;
}

// --- random abilities

int DrawnAbilities(const Account& account) {
  return static_cast<int>(std::ranges::count_if(account.abilities, [](const JSON_BaseDataAbility& own) {
    const JSON_Ability_Item* const rank = FindAbility(own.i, own.l);
    return rank && IsAvailableBy(*rank, AbilityAvailability::InGacha);
  }));
}

// Returns the price of the player's ability draw with this number, or nothing if there are no more draws.
std::optional<ShopCost> PriceOfDraw(int number) {
  const auto step = FindItem<JSON_AbilityGachaStepData>(CRCType::ABILITY_GACHA, number);
  return step && step->c ? std::optional(step->c->ToShopCost()) : std::nullopt;
}

}  // namespace

// The same luck, text and count give the same result, so repeating a request cannot change a draw.
// The first 16 hex digits of the hash fill 64 bits, and the remainder lies between 0 and count -
// 1. `count` must be positive.
int DrawNumber(const Account& account, const std::string& what, int count) {
  const uint64_t drawn = std::stoull(engine::Sha256Hex(account.luck + " " + what).substr(0, 16), nullptr, 16);
  return static_cast<int>(drawn % static_cast<uint64_t>(count));
}

// Only the next draw is accepted: after three drawn ranks, that is number 4.
std::optional<JSON_BaseDataAbility> DrawAbility(const Account& account, int number) {
  if (number != DrawnAbilities(account) + 1) return std::nullopt;
  std::vector<JSON_BaseDataAbility> possible;
  for (const JSON_Ability_Item& rank : AbilityRanks()) {
    // A player with rank 2 can only draw rank 3 of that ability, and one without it only rank 1.
    if (IsAvailableBy(rank, AbilityAvailability::InGacha) && rank.nl <= account.info.lvl &&
        AbilityRankOf(account, rank.i) == rank.l - 1)
      possible.push_back({.i = rank.i, .l = rank.l});
  }
  if (possible.empty()) return std::nullopt;
  return possible[DrawNumber(account, engine::Format("ability {0}", number), static_cast<int>(possible.size()))];
}

Code LearnAbility(const Change& change) {
  Account& account = change.account;
  const int id = change.approval.subject, level = change.approval.items.at(0);
  const auto availability = static_cast<AbilityAvailability>(change.approval.items.at(1));
  const JSON_Ability_Item* const rank = FindAbility(id, level);
  // Requiring the next level also rejects a rank that the player already has.
  if (!rank || !IsAvailableBy(*rank, availability) || AbilityRankOf(account, id) != level - 1)
    return Code::SYSTEM_ERROR;
  if (rank->nl > account.info.lvl) return Code::YOUR_LEVEL_IS_NOT_ENOUGH;
  if (availability == AbilityAvailability::Blueprint && rank->bcn > 0) {
    if (account.CopiesOf(rank->bid) < rank->bcn) return Code::MISSING_MONEY;
    account.AddCopies(rank->bid, -rank->bcn);
  }
  // Must be determined before the ability is added, or DrawnAbilities would count the new rank and
  // give the price of the following draw.
  const std::optional<ShopCost> price = availability == AbilityAvailability::InGacha
                                            ? PriceOfDraw(DrawnAbilities(account) + 1)
                                        : rank->sc ? std::optional(rank->sc->ToShopCost())
                                                   : std::nullopt;
  if (!price) return Code::SYSTEM_ERROR;
  account.abilities.push_back({.i = id, .l = level});
  return account.Pay(*price) ? Code::NONE : Code::MISSING_MONEY;
}

}  // namespace backend
