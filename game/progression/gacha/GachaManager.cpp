/*
 * Keeps the list of gachas, joins it with the prizes the player has received, and runs the paid
 * spins. InitUserGachas must have succeeded before SpinGacha accepts a spin; Init and the base
 * data event both withdraw that state. GachasToSpinList builds new GachaToSpin values from _gachas
 * and _recieved on each call, so _recieved is the lasting record, and accepted replies extend it
 * by prize index. A spin first reports the prizes owned from elsewhere, one request at a time, and
 * only then draws.
 */
#include "game/progression/gacha/GachaManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/config/UnixTime.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/ItemFamilies.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/WebQuery.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

namespace {

GachaData ReadGacha(const JSON_GachaData& json) {
  GachaData gacha{.ID = json.i,
                  .IsEnabled = json.ena,
                  .LevelMin = json.lM,
                  .LevelMax = json.lMa,
                  .StartDate = TimeUtils::ReadUnixDate(json.sD),
                  .EndDate = TimeUtils::ReadUnixDate(json.eD)};
  // Server replies name a prize by its index in this list, so a prize of unknown type is logged
  // but still gets an entry, with a default reward. Leaving it out would shift all later prizes,
  // and the spin prices stored by position with them.
  for (const JSON_GachaReward& item : json.itms) {
    const auto reward = Reward::Read(RewardSource::Gacha, item.t, item.v, 1);
    if (!reward) Log::Error("[GachaManager] Prize {0} of {1} has the unknown type {2}", item.i, json.i, item.t);
    gacha.RewardItems.push_back({reward.value_or(Reward()), item.cst ? item.cst->ToShopCost() : ShopCost(), item.w});
  }
  return gacha;
}

// Whether the player owns the item or one of its upgrades.
bool IsOwnedAlready(const Reward& reward) {
  // Only rewards of kind Item can count as owned. An item that the shop does not know counts as
  // not owned, so it stays in the draw.
  if (reward.kind != Reward::Kind::Item) return false;
  const CCItem* const item = ShopManager::Instance().GetItemByID(reward.itemType, reward.id);
  return item && ShopManager::Instance().UpgradesManager.HasItemOrUpgrade(*item);
}

}  // namespace

// --- a gacha

bool GachaData::IsAvailable() const {
  const int64_t now = UnixTime::CurrentPHPTime();
  return IsEnabled && StartDate < now && now < EndDate && LocalUser::Level() >= LevelMin &&
         LocalUser::Level() <= LevelMax;
}

int64_t GachaData::TimeToEnd() const {
  return EndDate - UnixTime::CurrentPHPTime();
}

std::string GachaData::NameTerm() const {
  return Format("Gacha/name_{0}", ID);
}

std::string GachaData::Ico() const {
  return Format("Gacha/{0}", ID);
}

bool GachaToSpin::IsRecieved(int index) const {
  return std::ranges::count(RecievedItems, index) > 0;
}

const ShopCost* GachaToSpin::NextPrice() const {
  // Skipped prizes count as steps too: with two received prizes and one to skip, Step() is 3 and
  // the price comes from the fourth entry. The pointer leads into the manager's list, so it must
  // not be kept across Init().
  return Step() < std::ssize(Data->RewardItems) ? &Data->RewardItems[Step()].Cost : nullptr;
}

float GachaToSpin::DropRate(int index) const {
  // Received prizes leave the total, so the rates of the others rise. With weights 50, 30 and 20
  // and the first prize received, the total is 50 and the others have 60 and 40 percent.
  int all = 0;
  for (int i = 0; i < std::ssize(Data->RewardItems); ++i) {
    if (!IsRecieved(i)) all += Data->RewardItems[i].DropWeight;
  }
  if (IsRecieved(index) || all <= 0) return 0;
  return 100 * static_cast<float>(Data->RewardItems.at(index).DropWeight) / static_cast<float>(all);
}

bool GachaToSpin::NeedShowNotificationToSpin() const {
  const ShopCost* const price = NextPrice();
  return price && !GachaManager::Instance().IsInspected(Data->ID) && ShopCostHelper::IsEnoughMoney(*price);
}

// --- the list of gachas

void GachaManager::Init(const JSON_GACHA& json) {
  _gachas.clear();
  std::ranges::transform(json.d, std::back_inserter(_gachas), &ReadGacha);
  _isInited = false;
  // Delete the previous player's data, because another player may have signed in.
  _recieved.clear();
  _inspected.clear();
  _chosenId = 0;
  // Init() can run again for another player, so the old receiver is removed first. Otherwise each
  // run would add one more.
  LocalUser::OnACurAmountChangedEvent.RemoveReceiver(*this);
  LocalUser::OnACurAmountChangedEvent.Add(this, [this](auto&&...) { _inspected.clear(); });
  BaseData::Instance().OnBaseDataInited.RemoveReceiver(*this);
  BaseData::Instance().OnBaseDataInited.Add(this, [this] { _isInited = false; });
}

const GachaData* GachaManager::GetGachaWithReward(const CCItem& item) const {
  const auto found = std::ranges::find_if(_gachas, [&](const GachaData& gacha) {
    return gacha.IsAvailable() && std::ranges::any_of(gacha.RewardItems, [&](const GachaData::GachaReward& each) {
             return each.reward.IsItem(item.ItemType(), item.ItemID);
           });
  });
  return found == _gachas.end() ? nullptr : &*found;
}

void GachaManager::InitUserGachas(Callback<> done) {
  using History = JSON_LocalUserTotalInfo::JSON_UserGachas;
  const auto take = [this, done](const History* history) {
    // A failed reply keeps the previous records and leaves _isInited as it was. Since `done` gets
    // no result, the caller has to ask IsInited() whether the load worked.
    if (history && history->result) {
      _recieved.clear();
      for (const auto& own : history->d) _recieved[own.gid] = own.itms;
      _isInited = true;
    }
    done();
  };
  AskWebServer<History>(Ajax::GetRequest(WebUrls::GetUrl(UrlType::GACHA_USER_GET_URL)), {&LocalUser::Session(), take});
}

std::vector<GachaToSpin> GachaManager::GachasToSpinList() const {
  std::vector<GachaToSpin> list;
  for (const GachaData& gacha : _gachas) {
    if (!gacha.IsAvailable()) continue;
    // Data points into _gachas, so the list returned here must not outlive the next Init().
    GachaToSpin& own = list.emplace_back(GachaToSpin{.Data = &gacha});
    if (const auto history = _recieved.find(gacha.ID); history != _recieved.end()) own.RecievedItems = history->second;
    for (int i = 0; i < std::ssize(gacha.RewardItems); ++i) {
      // Testing IsRecieved() first keeps the two sources apart: a prize that the server already
      // counts is never put in IndexToSkip, and so never appears twice in RecievedItems.
      if (!own.IsRecieved(i) && IsOwnedAlready(gacha.RewardItems[i].reward)) own.IndexToSkip.push_back(i);
    }
    // Appended only after the loop, so that IsRecieved() above still means received according to
    // the server's records.
    own.RecievedItems.insert(own.RecievedItems.end(), own.IndexToSkip.begin(), own.IndexToSkip.end());
  }
  return list;
}

std::optional<GachaToSpin> GachaManager::Find(int id) const {
  for (GachaToSpin& gacha : GachasToSpinList()) {
    if (gacha.Data->ID == id) return std::move(gacha);
  }
  return std::nullopt;
}

// --- spinning

void GachaManager::SpinGacha(int id, Callback<int> done) {
  using ShopCostHelper::NotEnoughMoneyBehaviourType;
  const auto gacha = Find(id);
  const ShopCost* const price = gacha ? gacha->NextPrice() : nullptr;
  // A player who has every prize, whether won or owned from elsewhere, has no next price and stops
  // here, before any skip request is sent.
  if (!_isInited || !price) {
    Log::Warning("[GachaManager] Cannot spin.");
    return done(-1);
  }
  // Checked before the skips, so a player who cannot pay sends no request. The skips do not change
  // the price: they move an index from IndexToSkip to the recorded prizes, and Step() counts both.
  if (!ShopCostHelper::CanBuyCheck(*price, NotEnoughMoneyBehaviourType::ShowAppropriateShopTab)) return done(-1);
  if (gacha->IndexToSkip.empty()) return Spin(*gacha, done);

  // Tells the web server about one prize to leave out of the draw. Each accepted skip calls
  // SpinGacha() again, which finds one index fewer, until none is left and Spin() runs. A refused
  // skip ends the whole attempt with -1.
  const int index = gacha->IndexToSkip.front();
  const Purchase skip{.url = WebUrls::GetUrl(UrlType::GACHA_SKIP_GET_URL, "&gid={0}&ind={1}", id, index),
                      .waitsForAnswers = true};
  const bool isSent = skip.Start({this, [=, this](const Purchase::Reply& reply) {
                                    if (!reply.IsAccepted()) return done(-1);
                                    // Must precede the next call: Find() rebuilds IndexToSkip from
                                    // _recieved, and without this entry the same index would be
                                    // sent again.
                                    _recieved[id].push_back(index);
                                    SpinGacha(id, done);
                                  }});
  if (!isSent) done(-1);
}

// Requires a gacha with a next price, which is dereferenced unchecked, and with nothing left to
// skip. SpinGacha() ensures both.
void GachaManager::Spin(const GachaToSpin& gacha, Callback<int> done) {
  const int id = gacha.Data->ID;
  // Waits for the game-logic server to store the last prize. Otherwise the web server would draw the same one again.
  const Purchase spin{.url = WebUrls::GetUrl(UrlType::GACHA_SPIN_GET_URL, "&gid={0}", id),
                      .operation = &GMNetworkManager::GachaSpin,
                      .price = *gacha.NextPrice(),
                      .waitsForAnswers = true};
  // The rewards and the price are copied because Init() may rebuild _gachas before the reply
  // arrives, which would leave gacha.Data dangling.
  const auto onReply = [=, this, rewards = gacha.Data->RewardItems, price = spin.price](const Purchase::Reply& reply) {
    const int won = reply.IsAccepted() ? reply.As<JSON_GachaSpinResponse>().ind : -1;
    // A refused reply becomes -1 and fails the same range check as an index outside the prize
    // list.
    if (won < 0 || won >= std::ssize(rewards)) return done(-1);
    // Recorded and granted before `done`, so a list that the caller builds there already shows the
    // prize as received and the price of the next step.
    _recieved[id].push_back(won);
    Rewards::Grant(rewards[won].reward, RewardSource::Gacha);
    Analytic::BuyGacha(id, price, won);
    done(won);
  };
  if (!spin.Start({this, onReply})) done(-1);
}
