/*
 * Builds a new player's account from a configured text, answers what the account owns, and adds
 * the results of a battle to it. Results arrive as one set of changes whose parts are optional:
 * totals go to the player's info, used items leave the inventory, and counters are merged for the
 * player and per weapon. All this changes the account in memory only; storing it is left to the
 * caller.
 */
#include "backend/Account.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "engine/storage/Resources.h"

using namespace engine;

namespace backend {

// ReadJson in New fills the account through this list, so a member that is not named here keeps
// its default.
ENGINE_DESCRIBE(Account) {
  is.Fields<&Account::info, &Account::profile, &Account::rights, &Account::inventory, &Account::kits,
            &Account::statistics, &Account::weaponStatistics, &Account::reward, &Account::clan, &Account::friends,
            &Account::requests, &Account::device, &Account::registration, &Account::session>();
}

namespace {

int64_t Now() {
  return Time::UtcMilliseconds() / 1000;
}

void TakeUsed(auto& owned, const std::optional<gamelogic::UserSaveData::UsedItems>& used) {
  if (!used) return;
  for (const auto& [id, count] : *used) {
    for (auto& item : owned) {
      // With 2 left and 3 used the count becomes 0, not -1. The row itself stays, and a used id
      // that is not owned is ignored.
      if (item.id == id) item.cnt = std::max(item.cnt - count, 0);
    }
  }
}

void Count(Account::Counters& total, const gamelogic::UserSaveData::Statistics& battle) {
  for (const auto& [key, value] : battle) {
    const int number = value.Number<int>();
    // The bests of one battle, and the weapon's id, do not add up.
    const bool isSum = !key.starts_with('m') && key != "wid";
    // With a total of 10, a new value of 3 gives 13 for a sum and 10 for a best.
    total[key] = isSum ? total[key] + number : std::max(total[key], number);
  }
}

}  // namespace

Account Account::New(int id, const std::string& name) {
  std::string text;
  if (!Resources::ReadText("Config/NewAccount", text)) throw std::runtime_error("Config/NewAccount is missing");
  Account account;
  ReadJson(Json::ParseAuthored(text), TypeOf<Account>(), &account);
  // Set after reading, so that an id or a name in the configured text cannot win.
  account.info.u_id = id;
  account.info.un = name;
  return account;
}

bool Account::HasPremium() const {
  return info.pE > Now();
}

bool Account::Owns(CCItemType type, int id) const {
  const auto isIn = [id](const auto& items) {
    return std::ranges::any_of(items, [id](const auto& item) { return item.id == id; });
  };
  switch (type) {
    case CCItemType::WEAPON:
      return std::ranges::any_of(inventory.we, [id](const JSON_InventoryWeapon& weapon) {
        // A weapon with a nonzero u_id counts whatever its eD. Otherwise an eD below 1 means no
        // end, and a later one holds up to and including that second.
        return weapon.id == id && (weapon.u_id != 0 || weapon.eD < 1 || weapon.eD >= Now());
      });
    case CCItemType::WEAPON_PART:
      return isIn(inventory.wep);
    case CCItemType::WEAR:
      return isIn(inventory.wr);
    case CCItemType::GRENADE:
      return isIn(inventory.gr);
    case CCItemType::BOOSTER:
      return isIn(inventory.bo);
    case CCItemType::KILLSTREAK:
      return isIn(inventory.ks);
    case CCItemType::CARD:
      return isIn(inventory.cd);
    case CCItemType::LOGO:
      return isIn(inventory.lg);
    case CCItemType::MEDAL:
      return isIn(inventory.md);
    default:
      return false;
  }
}

void Account::Apply(const gamelogic::UserSaveData& changes) {
  if (changes.MainStat) Apply(*changes.MainStat);
  TakeUsed(inventory.gr, changes.UsedGrenades);
  TakeUsed(inventory.bo, changes.UsedBoosters);
  if (changes.PlayerStat) Count(statistics, *changes.PlayerStat);
  // This return skips everything below it, so a step for another part of the changes belongs
  // above.
  if (!changes.WeaponStat) return;
  for (const auto& weapon : *changes.WeaponStat) {
    if (weapon && weapon->contains("wid")) Count(weaponStatistics[weapon->at("wid").Number<int>()], *weapon);
  }
}

void Account::Apply(const gamelogic::MainStat& changes) {
  info.lvl = static_cast<int16_t>(info.lvl + changes.Lvl);
  info.exp.cur += changes.Exp;
  // Only this total stops at 0: 5 with a change of -8 gives 0. The sums below may become negative.
  info.trop = std::max(info.trop + changes.Trop, 0);
  info.vcur += changes.VCur;
  info.rcur += changes.RCur;
  info.pcur += changes.PCur;
  info.scur += changes.SCur;
  info.tcur += changes.TCur;
  info.acur += changes.ACur;
  info.dcur += changes.DCur;
  info.fcur += changes.FCur;
}

}  // namespace backend
