// The bank: packs, premium, currencies, and products of the platform's store.

#include "backend/Backend.h"
#include "backend/progression/Progression.h"
#include "backend/rules/Catalogue.h"
#include "backend/rules/SetPacks.h"
#include "backend/web/Endpoint.h"
#include "engine/base/Time.h"

using namespace engine;
using gamelogic::OperationCode;
using Code = ErrorInfo::CODE;

namespace backend::web {

namespace {

using OwnSubscription = JSON_LocalUserTotalInfo::JSON_UserSubscription;

int BankNow() {
  return static_cast<int>(Time::UtcMilliseconds() / 1000);
}

// --- purchases with game money

std::string BuyPackOfBank(const Request& request) {
  const int id = request.Number("id");
  JSON_BankSetPack reply;
  if (Approve(request, OperationCode::BuyBankPackage, {.subject = id}, reply))
    reply.d = MoneyIn(*FindItem<JSON_BankItemPackageBase>(CRCType::BANK_PACKAGE, id));
  return ToJson(reply);
}

std::string BuyPremium(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    constexpr int kSecondsPerMinute = 60;
    const auto premium = FindItem<JSON_BankPremium>(CRCType::BANK_PREMIUM, request.Number("id"));
    if (!premium || !premium->e || !premium->sc) return Refusal<JSON_Response>(Code::INVENTORY_ITEM_NOT_FOUND);
    if (!draft.Pay(premium->sc->ToShopCost())) return Refusal<JSON_Response>(Code::MISSING_MONEY);
    draft.Give({.kind = Reward::Kind::Premium, .count = premium->dur * kSecondsPerMinute});
    return JSON_Response{.result = true};
  });
}

std::string ExchangeMoney(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    constexpr int kMaxCount = 1000;
    const auto pack = FindItem<JSON_BankCurExchangePackageBase>(CRCType::BANK_MONEY, request.Number("id"));
    const int count = request.Has("cnt") ? request.Number("cnt") : 1;
    if (!pack || pack->en == 0 || !pack->sc || !pack->rsc)
      return Refusal<JSON_Response>(Code::INVENTORY_ITEM_NOT_FOUND);
    if (count < 1 || count > kMaxCount) return Refusal<JSON_Response>(Code::SYSTEM_ERROR);
    UpdateSeasons(draft);  // must come first, because the end of a season deletes its points
    if (!draft.Pay(pack->sc->ToShopCost(), count)) return Refusal<JSON_Response>(Code::MISSING_MONEY);
    draft.Earn(pack->rsc->ToShopCost(), count);
    return JSON_Response{.result = true};
  });
}

// --- purchases with real money

std::unique_ptr<BaseIAPItem> FindProduct(const std::string& name) {
  for (const Json& record : ItemRecords(CRCType::BANK_IAP)) {
    if (record["sn"].Text() != name) continue;
    JSON_BankIAP json;
    ReadJson(record, TypeOf<JSON_BankIAP>(), &json);
    return BaseIAPItem::Read(json);
  }
  return nullptr;
}

OwnSubscription Subscribe(Account& account, const SubscriptionIAP& product) {
  constexpr int kSecondsPerHour = 3600;
  const int now = BankNow();
  auto own = std::ranges::find(account.subscriptions, product.SubID, &OwnSubscription::sid);
  if (own == account.subscriptions.end()) own = account.subscriptions.insert(own, {.sid = product.SubID, .nT = now});
  own->eD = std::max(own->eD, now) + product.DurationHour * kSecondsPerHour;
  return *own;
}

void PayOutMoneyBox(Account& account, const PigIAP& box) {
  account.Earn(box.PayoutAt(account.info.tcur));
  if (box.ValueClean) account.info.tcur = 0;
  account.moneyBox = {.lpig = box.SystemName, .lpigD = BankNow()};
}

std::string RefuseOrder(PurchaseFrontError error) {
  return ToJson(JSON_Response{.result = false, .code = static_cast<int>(error)});
}

// Returns the order id from a text of the development store. Returns an empty string if the text is no order for this
// product. Does not check its signature, because the store runs on the player's device and could sign anything.
std::string ReadTestOrder(const Request& request, const std::string& product) {
  constexpr size_t kMaxLength = 64;
  try {
    const Json order = Json::Parse(request["data[json]"]);
    const std::string& id = order["orderId"].Text();
    if (id.starts_with("LOCAL.") && id.size() <= kMaxLength && order["productId"].Text() == product) return id;
  } catch (const JsonError&) {
  }
  return "";
}

// Stores the goods and the order id together, so each order is granted exactly once, even after an interruption.
std::string GrantOrder(const Request& request) {
  const std::unique_ptr<BaseIAPItem> product = FindProduct(request["data[productID]"]);
  if (!product || !product->Enabled) return RefuseOrder(PurchaseFrontError::PACKAGE_NOT_FOUND);
  const std::string order = ReadTestOrder(request, product->SystemName);
  if (!request.backend.hasTestStore || order.empty()) return RefuseOrder(PurchaseFrontError::ORDER_CANNOT_BUY);
  Account draft = request.Player();
  if (std::ranges::find(draft.orders, order) != draft.orders.end()) return RefuseOrder(PurchaseFrontError::ORDER_EXIST);
  UpdateSeasons(draft);

  std::string reply;
  JSON_IAP goods;
  goods.result = true;
  if (const auto* const subscription = dynamic_cast<const SubscriptionIAP*>(product.get())) {
    JSON_PurchasedSubscriptionResponse subscribed;
    subscribed.result = true;
    subscribed.d = Subscribe(draft, *subscription);
    reply = ToJson(subscribed);
  } else if (const auto* const box = dynamic_cast<const PigIAP*>(product.get())) {
    PayOutMoneyBox(draft, *box);
  } else if (const auto* const package = dynamic_cast<const BankPackageIAP*>(product.get())) {
    const auto pack = FindItem<JSON_BankItemPackageBase>(CRCType::BANK_PACKAGE, package->PackageID);
    if (!pack) return RefuseOrder(PurchaseFrontError::PACKAGE_NOT_FOUND);
    GiveSetPack(draft, *pack);
    goods.d = MoneyIn(*pack);
  } else if (product->Reward->kind == Reward::Kind::SeasonPass) {
    // Refused if the season of this pass is over. The store then refunds the order, because it was not confirmed.
    if (GiveSeasonPass(draft, product->Reward->id) != Code::NONE)
      return RefuseOrder(PurchaseFrontError::ORDER_CANNOT_BUY);
  } else {
    draft.Give(*product->Reward);
  }
  draft.orders.push_back(order);
  request.Player() = std::move(draft);
  request.backend.accounts.Store(request.Player());
  return reply.empty() ? ToJson(goods) : reply;
}

std::string TakeSubscriptionRewards(const Request& request) {
  return ChangeOnce(request, [&](Account& draft) {
    constexpr int kSecondsPerDay = 86'400;
    const int now = BankNow();
    const auto own = std::ranges::find(draft.subscriptions, request.Number("sid"), &OwnSubscription::sid);
    const auto rewards = FindItem<JSON_SubscriptionData>(CRCType::SUBSCRIBE, request.Number("sid"));
    const bool isDue = own != draft.subscriptions.end() && own->eD > now && own->nT <= now;
    if (!isDue || !rewards || own->st != request.Number("st"))
      return Refusal<JSON_SubscriptionTakeRewardUpdate>(Code::SYSTEM_ERROR);
    for (const JSON_SubscriptionItem& item : rewards->il) {
      if (const auto reward = Reward::Read(RewardSource::Subscription, item.vT, item.v, item.vC)) draft.Give(*reward);
    }
    // The next reward is available at the same time of day as this one, even if the player has claimed this one late.
    own->nT += ((now - own->nT) / kSecondsPerDay + 1) * kSecondsPerDay;
    ++own->st;
    JSON_SubscriptionTakeRewardUpdate reply;
    reply.result = true;
    reply.nT = own->nT;
    reply.st = own->st;
    return reply;
  });
}

// Empties the player's money box. The client requests this when the box has expired without being bought.
std::string EmptyMoneyBox(const Request& request) {
  request.Player().info.tcur = 0;
  request.backend.accounts.Store(request.Player());
  return ToJson(JSON_Response{.result = true});
}

const Endpoints kBankEndpoints{
    {UrlType::BUY_BANK_PACKAGE_URL, &BuyPackOfBank}, {UrlType::BUY_BANK_PREMIUM_URL, &BuyPremium},
    {UrlType::BUY_BANK_MONEY_URL, &ExchangeMoney},   {UrlType::BUY_BANK_IAP_URL, &GrantOrder},
    {UrlType::USER_CLEAR_PIG, &EmptyMoneyBox},       {UrlType::TAKE_SUBSCRIPTION_REWARDS, &TakeSubscriptionRewards},
};

}  // namespace

}  // namespace backend::web
