#include <algorithm>
#include <random>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/device/LocalServices.h"
#include "engine/json/Json.h"
#include "engine/text/Hex.h"

namespace engine {

namespace {

const Outcome kNotConnected{StoreCode::ServiceDisconnected, "The store is not connected"};

std::string SignedData(const StorePurchase& purchase) {
  Json data = Json::Object();
  data.Set("orderId", purchase.orderId);
  data.Set("packageName", purchase.packageName);
  data.Set("productId", purchase.products.front());
  data.Set("purchaseTime", purchase.time);
  data.Set("purchaseState", static_cast<int>(purchase.state));
  data.Set("purchaseToken", purchase.purchaseToken);
  data.Set("quantity", purchase.quantity);
  return data.Write();
}

// The length of a subscription's period. Only periods in days are supported, such as "P30D".
int64_t PeriodMilliseconds(const StoreProduct& product) {
  const std::string& period = product.subscriptionOffers.at(0).pricingPhases.at(0).billingPeriod;
  constexpr int64_t kMSecPerDay = 86'400'000;
  return kMSecPerDay * ParseNumber<int>(period.substr(1, period.size() - 2)).value_or(0);
}

constexpr std::string_view kKey = "key", kPurchases = "purchases";

}  // namespace

LocalStore::LocalStore() : _key(ToText(std::random_device()()) + ToText(std::random_device()())) {}

// Signs the text. The signature only proves that this store wrote it; real stores use public-key signatures.
std::string LocalStore::Sign(const std::string& text) const {
  return Sha256Hex(_key + text);
}

void LocalStore::SetState(StorePurchase& purchase, StorePurchase::State state) const {
  purchase.state = state;
  purchase.signedData = SignedData(purchase);
  purchase.signature = Sign(purchase.signedData);
}

void LocalStore::SaveIn(const std::string& file) {
  if (!_file.Open(file)) Log::Error("[LocalStore] {0} cannot be opened: purchases end with the game", file);
  if (const auto* const key = _file.Find(kKey)) _key = std::get<std::string>(*key);
  if (const auto* const purchases = _file.Find(kPurchases)) {
    _purchases = FromJson<std::vector<StorePurchase>>(std::get<std::string>(*purchases));
  }
  Save();
}

void LocalStore::Save() {
  _file.Set(kKey, _key);
  _file.Set(kPurchases, ToJson(_purchases));
  _file.Save();
}

void LocalStore::DropEndedSubscriptions() {
  std::erase_if(_purchases, [&](const StorePurchase& purchase) {
    const auto product = std::ranges::find(products, purchase.products.front(), &StoreProduct::productId);
    if (product == products.end() || product->subscriptionOffers.empty()) return false;
    const int64_t period = PeriodMilliseconds(*product);
    return period > 0 && purchase.time + period < Time::UtcMilliseconds();
  });
}

void LocalStore::Connect(Answer<> done) {
  _isConnected = connecting == StoreCode::Ok;
  Reply(done, _isConnected ? kDone : Outcome(connecting, "The store does not answer"));
}

void LocalStore::QueryProducts(const std::vector<std::string>& oneTimeIds,
                               const std::vector<std::string>& subscriptionIds,
                               Answer<std::vector<StoreProduct>> done) {
  if (!_isConnected) return Refuse(done, kNotConnected);
  std::vector<StoreProduct> found;
  std::ranges::copy_if(products, std::back_inserter(found), [&](const StoreProduct& product) {
    const auto& ids = product.productType == "subs" ? subscriptionIds : oneTimeIds;
    return std::ranges::find(ids, product.productId) != ids.end();
  });
  Reply(done, kDone, std::move(found));
}

void LocalStore::QueryPurchases(Answer<std::vector<StorePurchase>> done) {
  if (!_isConnected) return Refuse(done, kNotConnected);
  DropEndedSubscriptions();
  Reply(done, kDone, _purchases);
}

Outcome LocalStore::Buy(const std::string& productId, const std::string& offerToken) {
  if (!_isConnected) return kNotConnected;
  if (_isBuying) return {StoreCode::DeveloperError, "Another purchase is under way"};
  const auto product = std::ranges::find(products, productId, &StoreProduct::productId);
  if (product == products.end()) return {StoreCode::ItemUnavailable, "The store does not sell this"};
  const auto& offers = product->subscriptionOffers;
  if (!offers.empty() && std::ranges::find(offers, offerToken, &SubscriptionOffer::offerIdToken) == offers.end()) {
    return {StoreCode::DeveloperError, "The subscription has no such offer"};
  }
  _isBuying = true;
  const Callback<bool> onAnswer(this, [this, product = *product](bool isWanted) { FinishBuying(product, isWanted); });
  TaskQueue::Post(
      {this, [this, product = *product, onAnswer] { dialog ? dialog(product, onAnswer) : onAnswer(true); }});
  return kDone;
}

void LocalStore::FinishBuying(const StoreProduct& product, bool isWanted) {
  _isBuying = false;
  DropEndedSubscriptions();
  const bool isOwned = std::ranges::any_of(
      _purchases, [&](const StorePurchase& purchase) { return purchase.products.front() == product.productId; });
  const StoreCode code = !isWanted ? StoreCode::UserCanceled : isOwned ? StoreCode::ItemAlreadyOwned : buying;
  if (code != StoreCode::Ok) return OnPurchaseFailed(product.productId, {code, "Nothing was bought"});

  static int count = 0;
  StorePurchase purchase;
  purchase.time = Time::UtcMilliseconds();
  purchase.orderId = Format("LOCAL.{0}-{1}", purchase.time, ++count);
  purchase.packageName = App::Identifier();
  purchase.purchaseToken = "token-" + purchase.orderId;
  purchase.products = {product.productId};
  purchase.isAutoRenewing = product.productType == "subs";
  SetState(purchase, isPaymentDelayed ? StorePurchase::State::Pending : StorePurchase::State::Purchased);
  _purchases.push_back(purchase);
  Save();
  OnPurchaseUpdated(purchase);
}

void LocalStore::ReceivePayments() {
  for (StorePurchase& purchase : _purchases) {
    if (purchase.state != StorePurchase::State::Pending) continue;
    SetState(purchase, StorePurchase::State::Purchased);
    TaskQueue::Post({this, [purchase] { OnPurchaseUpdated(purchase); }});
  }
  Save();
}

void LocalStore::Consume(const std::string& purchaseToken, Answer<> done) {
  const auto consumed = std::erase_if(_purchases, [&](const StorePurchase& purchase) {
    return purchase.purchaseToken == purchaseToken && purchase.state == StorePurchase::State::Purchased;
  });
  Save();
  Reply(done, consumed ? kDone : Outcome(StoreCode::ItemNotOwned, "There is no such purchase"));
}

void LocalStore::Acknowledge(const std::string& purchaseToken, Answer<> done) {
  const auto found = std::ranges::find(_purchases, purchaseToken, &StorePurchase::purchaseToken);
  if (found == _purchases.end()) return Refuse(done, {StoreCode::ItemNotOwned, "There is no such purchase"});
  found->isAcknowledged = true;
  Save();
  Reply(done, kDone);
}

bool LocalStore::VerifySignature(const std::string& signature, const std::string& signedData) const {
  return signature == Sign(signedData);
}

ENGINE_DESCRIBE(LocalStore) {
  is.Fields<&LocalStore::products, &LocalStore::connecting, &LocalStore::buying, &LocalStore::isPaymentDelayed>();
}

}  // namespace engine
