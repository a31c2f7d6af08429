/*
 * Lets the player draw prizes, each of which he can win once per run of a gacha. DrawPrize
 * computes the next result without changing the account, and SpinGacha computes it again, compares
 * it with the approval, charges the price and pays the prize. The prizes won are stored as indexes
 * into `itms`, and their number decides both the price and the random number of the next spin.
 */
#include <algorithm>

#include "backend/accounts/Account.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/Documents.h"
#include "game/records/ProgressionRecords.h"

using Code = ErrorInfo::CODE;

namespace backend {

namespace {

std::optional<JSON_GachaData> FindOpenGacha(const Account& account, int id) {
  auto gacha = FindItem<JSON_GachaData>(CRCType::GACHA, id);
  const bool isOpen = gacha && gacha->ena && account.info.lvl >= gacha->lM && account.info.lvl <= gacha->lMa &&
                      backend::IsRunning(gacha->sD, gacha->eD);
  return isOpen ? std::move(gacha) : std::nullopt;
}

// Returns the prizes that the player has won in this gacha. If it runs again later, all prizes are available again.
std::vector<int> PrizesOf(const Account& account, const JSON_GachaData& gacha) {
  const auto own = std::ranges::find(account.gachas, gacha.i, &Account::Gacha::id);
  return own != account.gachas.end() && own->start == gacha.sD ? own->prizes : std::vector<int>();
}

void AddPrize(Account& account, const JSON_GachaData& gacha, int prize) {
  // PrizesOf leaves out prizes of a former run, so the new entry begins afresh when the start date
  // has changed. It must be read before the old entry is erased.
  Account::Gacha own{.id = gacha.i, .start = gacha.sD, .prizes = PrizesOf(account, gacha)};
  own.prizes.push_back(prize);
  std::erase_if(account.gachas, [&](const Account::Gacha& each) { return each.id == gacha.i; });
  account.gachas.push_back(std::move(own));
}

}  // namespace

std::vector<JSON_LocalUserTotalInfo::JSON_UserGacha> GachasOf(const Account& account) {
  std::vector<JSON_LocalUserTotalInfo::JSON_UserGacha> gachas;
  for (const Account::Gacha& own : account.gachas) {
    if (const auto gacha = FindOpenGacha(account, own.id)) gachas.push_back({own.id, PrizesOf(account, *gacha)});
  }
  return gachas;
}

std::vector<int> DrawPrize(const Account& account, int id) {
  const auto gacha = FindOpenGacha(account, id);
  if (!gacha) return {};
  const std::vector<int> prizes = PrizesOf(account, *gacha);
  const auto weightOf = [&](int place) {
    // Prizes already won and negative weights count as 0, so they cannot be drawn.
    return std::ranges::count(prizes, place) > 0 ? 0 : std::max(gacha->itms[place].w, 0);
  };
  const int count = static_cast<int>(gacha->itms.size()), step = static_cast<int>(prizes.size());
  int all = 0;
  for (int place = 0; place < count; ++place) all += weightOf(place);
  if (all == 0) return {};
  // The text contains the number of prizes won, so the result stays the same until a prize is
  // added.
  int drawn = DrawNumber(account, engine::Format("gacha {0} {1} {2}", id, gacha->sD, step), all);
  // With weights 5, 0, 3 and `drawn` 6, place 0 leaves 1, place 1 takes nothing, and 1 < 3 stops
  // at place 2. As `drawn` is less than the sum, the loop ends within the list.
  int place = 0;
  while (drawn >= weightOf(place)) drawn -= weightOf(place++);
  return {place, step};
}

Code SpinGacha(const Change& change) {
  Account& account = change.account;
  const auto gacha = FindOpenGacha(account, change.approval.subject);
  // When nothing is left to draw, empty `items` would equal the empty result, so they are refused
  // separately.
  if (!gacha || change.approval.items != DrawPrize(account, gacha->i) || change.approval.items.empty())
    return Code::SYSTEM_ERROR;
  const int place = change.approval.items[0], step = change.approval.items[1];
  const JSON_GachaReward& prize = gacha->itms.at(place);
  // The price depends on the number of the spin, not on the prize. The third spin has step 2 and
  // costs `itms[2].cst`, whatever is drawn.
  if (const auto& price = gacha->itms.at(step).cst; price && !account.Pay(price->ToShopCost()))
    return Code::MISSING_MONEY;
  AddPrize(account, *gacha, place);
  if (const auto reward = Reward::Read(RewardSource::Gacha, prize.t, prize.v, 1)) account.Give(*reward);
  return Code::NONE;
}

Code SkipPrize(Account& account, int id, int place) {
  const auto gacha = FindOpenGacha(account, id);
  if (!gacha || place < 0 || place >= std::ssize(gacha->itms)) return Code::SYSTEM_ERROR;
  const std::vector<int> prizes = PrizesOf(account, *gacha);
  // Skipping a prize twice succeeds without a second entry.
  if (std::ranges::count(prizes, place) > 0) return Code::NONE;
  const auto reward = Reward::Read(RewardSource::Gacha, gacha->itms[place].t, gacha->itms[place].v, 1);
  const bool isOwned =
      reward && reward->kind == Reward::Kind::Item && account.OwnedOfChain(reward->itemType, reward->id) != 0;
  if (!isOwned) return Code::INVENTORY_ITEM_NOT_FOUND;
  // Pays and charges nothing, but the skipped prize counts as a step, so it also moves the price
  // of the next spin.
  AddPrize(account, *gacha, place);
  return Code::NONE;
}

}  // namespace backend
