#include <algorithm>
#include <random>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/device/Local.h"
#include "engine/json/Json.h"

namespace engine {

namespace {

const Outcome kNotConnected{StoreCode::ServiceDisconnected, "The store is not connected"};

// Not a real store's signature: it says only that this run's store wrote the text.
std::string Sign(const std::string& text) {
  static const std::string key = std::to_string(std::random_device()());
  return Format("{0:X}", std::hash<std::string>()(key + text));
}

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

void SetState(StorePurchase& purchase, StorePurchase::State state) {
  purchase.state = state;
  purchase.signedData = SignedData(purchase);
  purchase.signature = Sign(purchase.signedData);
}

}  // namespace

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
  TaskQueue::Post({this, [this, product = *product] { FinishBuying(product); }});
  return kDone;
}

void LocalStore::FinishBuying(const StoreProduct& product) {
  _isBuying = false;
  const bool isOwned = std::ranges::any_of(
      _purchases, [&](const StorePurchase& purchase) { return purchase.products.front() == product.productId; });
  const StoreCode code = isOwned ? StoreCode::ItemAlreadyOwned : buying;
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
  OnPurchaseUpdated(purchase);
}

void LocalStore::ReceivePayments() {
  for (StorePurchase& purchase : _purchases) {
    if (purchase.state != StorePurchase::State::Pending) continue;
    SetState(purchase, StorePurchase::State::Purchased);
    TaskQueue::Post({this, [purchase] { OnPurchaseUpdated(purchase); }});
  }
}

void LocalStore::Consume(const std::string& purchaseToken, Answer<> done) {
  const auto consumed = std::erase_if(_purchases, [&](const StorePurchase& purchase) {
    return purchase.purchaseToken == purchaseToken && purchase.state == StorePurchase::State::Purchased;
  });
  Reply(done, consumed ? kDone : Outcome(StoreCode::ItemNotOwned, "There is no such purchase"));
}

void LocalStore::Acknowledge(const std::string& purchaseToken, Answer<> done) {
  const auto found = std::ranges::find(_purchases, purchaseToken, &StorePurchase::purchaseToken);
  if (found == _purchases.end()) return Refuse(done, {StoreCode::ItemNotOwned, "There is no such purchase"});
  found->isAcknowledged = true;
  Reply(done, kDone);
}

bool LocalStore::VerifySignature(const std::string& signature, const std::string& signedData) const {
  return signature == Sign(signedData);
}

ENGINE_DESCRIBE(LocalStore) {
  is.Fields<&LocalStore::products, &LocalStore::connecting, &LocalStore::buying, &LocalStore::isPaymentDelayed>();
}

}  // namespace engine
