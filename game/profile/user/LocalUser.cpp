#include "game/profile/user/LocalUser.h"

#include <limits>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "game/net/web/Ajax.h"
#include "game/platform/ADSSetting.h"
#include "game/platform/Analytic.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/social/ClanExtended.h"

using namespace engine;

namespace {

using Currency = ShopCost::Currency;

// The order in which a price is taken and its events are raised.
constexpr Currency kPriceOrder[] = {Currency::VCur, Currency::RCur, Currency::PVPCur, Currency::TCur, Currency::BCur,
                                    Currency::GCur, Currency::ACur, Currency::DCur,   Currency::FCur, Currency::SCur};

void CheckRange(const ShopCost& cost) {
  for (const Currency currency : kPriceOrder) {
    if (cost.Amount(currency) > static_cast<uint32_t>(std::numeric_limits<int>::max()))
      throw std::overflow_error("[LocalUser] No balance can hold this price: " + cost.ToString());
  }
}

// The server escapes the characters of a name once more than JSON does.
std::string ReadName(const std::string& name) {
  try {
    return Ajax::DecodeUtf(name);
  } catch (const std::logic_error&) {
    return name;  // it only looks escaped
  }
}

}  // namespace

void LocalUser::Init(const std::string& jsonDataStr) {
  const auto document = FromJson<JSON_LocalUserTotalInfo>(jsonDataStr);
  if (!document.result || !document.info) {
    throw std::runtime_error(
        Format("[LocalUser.Init(...)] jsonData.result is false! UserID={0}, jsonData.page={1}, jsonData.code={2}",
               _userID, document.page, document.code));
  }
  ParseRefreshResponse(document);
  if (document.cl && document.cl->cid != 0) {
    SetClan(std::make_shared<ClanExtended>(*document.cl), false);
  } else {
    RemoveClan(true);
  }
}

void LocalUser::ParseRefreshResponse(const JSON_LocalUserTotalInfo& document) {
  ParseBaseUserData(*document.info);
  if (document.conf) ParseConfigData(*document.conf);
  if (document.ads) ADSSetting::UpdatePlayerSetting(*document.ads);
}

void LocalUser::ParseBaseUserData(const JSON_LocalUserTotalInfo::JSON_BaseInfo& info) {
  _userID = info.u_id;
  _name = ReadName(info.un);
  SetLevel(info.lvl);
  SetExp(info.exp.cur);
  _minExp = info.exp.min;
  _maxExp = info.exp.max;
  _balances = {info.vcur, info.rcur, info.pcur, info.scur, info.bcur,
               info.gcur, info.tcur, info.acur, info.dcur, info.fcur};
  SetTrophies(info.trop);
  _freeChangeName = info.fcn;
  Analytic::UpdateUserID();
  OnInfoRefreshChangedEvent();
}

void LocalUser::ParseConfigData(const JSON_Config& config) {
  _permission.Update(config.mdr.value_or(JSON_Mdr()));
  if (_permission.Admin || _permission.Tester) Log::Info("{0}", _permission);
}

void LocalUser::Clean() {
  _permission = {};
  KitsCtrl().Dispose();
  RemoveClan(false);
  _exp = _minExp = _maxExp = _level = _trophies = 0;
  _balances = {};
  _name.clear();
  _userID = -1;
}

UserKitsController& LocalUser::KitsCtrl() {
  static UserKitsController controller;
  return controller;
}

void LocalUser::SetName(std::string name) {
  _name = std::move(name);
  if (_freeChangeName > 0) --_freeChangeName;
  OnNameChangedEvent();
}

void LocalUser::SetLevel(int16_t level) {
  _level = level;
  OnLevelChangedEvent();
}

void LocalUser::SetExp(int exp) {
  _exp = exp;
  OnExpChangedEvent();
}

void LocalUser::SetTrophies(int trophies) {
  trophies = std::max(trophies, 0);
  if (trophies == _trophies) return;
  _trophies = trophies;
  OnTrophiesChangedEvent();
}

void LocalUser::SetBalance(Currency currency, int amount) {
  static constexpr const Event<>* kEvents[ShopCost::kCurrencies] = {
      &OnVCurAmountChangedEvent,         &OnRCurAmountChangedEvent, &OnPVPCurAmountChangedEvent,
      &OnSeasonPointsAmountChangedEvent, &OnBCurAmountChangedEvent, &OnGCurAmountChangedEvent,
      &OnTCurAmountChangedEvent,         &OnACurAmountChangedEvent, &OnDCurAmountChangedEvent,
      &OnFCurAmountChangedEvent};
  _balances[static_cast<int>(currency)] = amount;
  kEvents[static_cast<int>(currency)]->Raise();
}

void LocalUser::SubShopCost(const ShopCost& cost) {
  CheckRange(cost);
  SubShopCost(cost, 1);
}

void LocalUser::GaveShopCost(const ShopCost& cost) {
  CheckRange(cost);
  GaveShopCost(cost, 1);
}

void LocalUser::SubShopCost(const ShopCost& cost, int count) {
  GaveShopCost(cost, -count);
}

void LocalUser::GaveShopCost(const ShopCost& cost, int count) {
  // Unsigned: a balance that leaves its range wraps, as it does on the server.
  for (const Currency currency : kPriceOrder) {
    const uint32_t amount =
        static_cast<uint32_t>(Balance(currency)) + cost.Amount(currency) * static_cast<uint32_t>(count);
    SetBalance(currency, static_cast<int>(amount));
  }
}
