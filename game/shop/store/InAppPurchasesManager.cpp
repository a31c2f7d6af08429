/*
 * Takes each paid purchase from the store's report through the web server's check to the grant of
 * the goods and the confirmation. Purchases arrive by two ways, the store's update event and the
 * query of unconfirmed purchases, and both lead into the queue `_validations`, which sends one
 * request at a time. A single timer serves the repeated checks as well as the renewals of
 * subscriptions. Apart from this, `_order` holds the one purchase that a screen waits for, and
 * EndOrder closes it. The first query needs both the product details and the inventory.
 */
#include "game/shop/store/InAppPurchasesManager.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/json/Json.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/platform/Analytic.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/PurchasesUtils.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

namespace {

// The pause before a check is repeated because the web server did not reply.
constexpr float kPauseAfterSilenceSeconds = 60;

std::string FrontErrorText(int code, const CommonPurchase& p) {
  return Format("Front send false. ErrorCode={0}({1}), {2}", static_cast<PurchaseFrontError>(code), code,
                p.ToStringCompact());
}

}  // namespace

// --- the store's products

void InAppPurchasesManager::OnCreate() {
  Store::OnPurchaseUpdated.Add(this, &InAppPurchasesManager::OnPurchaseUpdated);
  Store::OnPurchaseFailed.Add(this, &InAppPurchasesManager::OnPurchaseFailed);
  // The inventory and the product details may arrive in either order. Both call
  // QueryFirstPurchases, and the later one starts the query.
  Inventory::OnLoad.Add(this, &InAppPurchasesManager::QueryFirstPurchases);
}

void InAppPurchasesManager::OnQuit() {
  SceneSingleton::OnQuit();
  Store::Get().Disconnect();
}

void InAppPurchasesManager::Initialize() {
  _productDetails.clear();
  _isProductDetailsInited = false;
  _isFirstQueryDue = true;
  // A restart of the game has cancelled the requests. The store will report these purchases again.
  _validations.clear();
  // The timer and its time are reset together. A time left over from the earlier run would make
  // QueryPurchasesIn turn down each later request.
  _nextQuery.Stop();
  _nextQueryTime = kNever;
  if (_order) EndOrder(_order->productID, StorePurchaseEnd::Delayed);
  if (HasStore()) Store::Get().Connect({this, &InAppPurchasesManager::OnConnected});
}

void InAppPurchasesManager::OnConnected(const Outcome& outcome) {
  // After a failure the products stay unloaded, so IsInitialized stays false and the first query
  // does not start.
  if (!outcome) return Log::Error("[InAppPurchasesManager.OnInitializationFailure] debugMsg={0}", outcome.message);
  std::vector<std::string> inAppIDs, subsIDs;
  for (const auto& item : BankManager::Instance().BankIAPItems()) {
    const bool isSubscription = item->ProductType() == BaseIAPItem::IAPProductType::Subscription;
    (isSubscription ? subsIDs : inAppIDs).push_back(item->SystemName);
  }
  Log::Info(
      "[InAppPurchasesManager.OnInitializationSuccess] Calling QueryProductsDetails with {0} in-apps and {1} subs",
      inAppIDs.size(), subsIDs.size());
  Store::Get().QueryProducts(inAppIDs, subsIDs, {this, &InAppPurchasesManager::OnProductsDetailsReceived});
}

void InAppPurchasesManager::OnProductsDetailsReceived(const Outcome& outcome,
                                                      const std::vector<StoreProduct>& products) {
  if (!outcome) {
    return Log::Error("[InAppPurchasesManager.OnProductsDetailsReceivingFailure] debugMsg={0}", outcome.message);
  }
  for (const StoreProduct& product : products) {
    const std::optional<CommonProductDetails> details = CommonProductDetails::Read(product);
    // `second` is false if the id was already there. The new details are stored by then, so the
    // last product with an id counts.
    if (details && !_productDetails.insert_or_assign(product.productId, *details).second) {
      Log::Error(
          "[InAppPurchasesManager.OnProductsDetailsReceived] Already contains product details for '{0}'! Old will be "
          "replaced with new! New={1}",
          product.productId, *details);
    }
  }
  Log::Info("[InAppPurchasesManager.OnProductsDetailsReceived] Parsed _productDetails.Count={0}",
            _productDetails.size());
  // Set before the event and the query: listeners may call GetProduct at once, and
  // QueryFirstPurchases does nothing without the flag.
  _isProductDetailsInited = true;
  OnInitializationCompletedEvent();
  QueryFirstPurchases();
}

// The pointer leads into the map. It stays valid when other products are added, but not after
// Initialize, which clears the map.
const CommonProductDetails* InAppPurchasesManager::GetProduct(const std::string& productID) const {
  if (!IsInitialized()) {
    Log::Error("[InAppPurchasesManager.GetProduct] InAppPurchasesManager isn't initialized! productID={0}", productID);
    return nullptr;
  }
  const auto details = _productDetails.find(productID);
  if (details != _productDetails.end()) return &details->second;
  Log::Error("[InAppPurchasesManager.GetProduct] Can't find product details for product ID '{0}'!", productID);
  return nullptr;
}

// Asks the bank and not the store, so the answer does not depend on whether the product details
// are loaded.
bool InAppPurchasesManager::HaveAnySubscriptionProductInBank() const {
  return !BankManager::Instance().Subscriptions().empty();
}

// --- a purchase, from the click to the store's reply

bool InAppPurchasesManager::Purchase(const std::string& productID) {
  Log::Info("[InAppPurchasesManager.Purchase] productID={0}", productID);
  const auto details = _productDetails.find(productID);
  if (details == _productDetails.end()) {
    Fail(productID, Format("Can't find product details for product ID '{0}' to purchase it!", productID));
    return false;
  }
  const Outcome outcome = Store::Get().Buy(productID, details->second.OfferToken);
  // Fail runs before this method returns. The failed event, and the callback of a waiting screen,
  // therefore come before the caller sees false.
  if (!outcome) Fail(productID, Format("PurchaseController.Purchase returned false! {0}", outcome.message));
  return static_cast<bool>(outcome);
}

bool InAppPurchasesManager::Purchase(const std::string& productID, Callback<StorePurchaseEnd> done) {
  constexpr float kTimeoutSeconds = 300;
  if (_order) return false;
  // Stored before the store is asked, so that a result which arrives during the call already finds
  // the order.
  _order = {productID, std::move(done)};
  // Returns true although the dialog did not open, because Fail has already passed the result to
  // `done`. False is reserved for the case in which `done` is not called.
  if (!Purchase(productID)) return true;
  const auto popup =
      WaitingPurchasePopup::ShowPopupWhile({this, [this] { return _order.has_value(); }}, kTimeoutSeconds);
  // The order may have ended while the popup was being shown. If there is no popup, the order
  // stays open and ends with the store's events.
  if (!popup || !_order) return true;
  _order->waitingPopup = popup;
  // Covers a popup that closes while the order is still open, for example after the 300 seconds.
  // If EndOrder closes the popup, it has removed the order before, and this call finds nothing to
  // end.
  popup->AddDestroyEventListener(this, [this, productID](const std::string&, const std::any&) {
    EndOrder(productID, StorePurchaseEnd::Delayed);  // the purchase continues, and the events report its result
  });
  return true;
}

void InAppPurchasesManager::OnPurchaseFailed(const std::string& productID, const Outcome& outcome) {
  const auto code = static_cast<StoreCode>(outcome.code);
  // This is not reported as a failure yet. The order stays open, and the query looks for the
  // earlier purchase: if it is paid, its check ends the order, otherwise EndHeldOrder does. The
  // mark is set before the query, because the query's reply relies on it.
  if (code == StoreCode::ItemAlreadyOwned) {
    Log::Error("[InAppPurchasesManager] Product {0} is already owned: its purchase will be completed", productID);
    if (_order && _order->productID == productID) _order->isHeldByStore = true;
    return QueryPurchases();
  }
  Fail(productID, Format("Can't purchase! ResponseCode={0}", outcome.code),
       code == StoreCode::UserCanceled ? StorePurchaseEnd::Cancelled : StorePurchaseEnd::Failed);
}

std::optional<CommonPurchase> InAppPurchasesManager::Read(const StorePurchase& purchase) const {
  // Looking up the first product is enough, because CommonPurchase::Read accepts only purchases
  // with exactly one. The test for an empty list protects the access to element 0.
  const auto details = purchase.products.empty() ? _productDetails.end() : _productDetails.find(purchase.products[0]);
  return CommonPurchase::Read(purchase, details == _productDetails.end() ? nullptr : &details->second);
}

void InAppPurchasesManager::OnPurchaseUpdated(const StorePurchase& purchase) {
  const std::optional<CommonPurchase> p = Read(purchase);
  if (!p) return;
  Log::Info("[InAppPurchasesManager.OnPurchaseUpdated] purchase={0}, state={1}", *p, p->PurchaseState);
  // A purchase without details must not enter the queue, because Grant reads the price from them
  // without a test.
  if (!p->Details) return Fail(p->ProductID, Format("Can't find product details for purchase! p={0}", *p));
  // An unpaid purchase ends the wait but is not queued. Once it is paid, an update or a query
  // brings it here or to OnPurchasesReceived again.
  if (p->PurchaseState == PurchaseState::Pending) return EndOrder(p->ProductID, StorePurchaseEnd::Delayed);
  if (!p->IsPaid()) return;
  if (!ValidatePurchase(*p)) return Fail(p->ProductID, Format("Can't validate purchase {0}!", p->ToStringCompact()));
  EnqueuePurchaseValidationRequestForServer(*p);
}

// --- unconfirmed purchases

// Asks the store for unconfirmed purchases, but not before the inventory is loaded, because their goods are added to
// it. An inventory that is loaded later would already contain the goods, and they would count twice.
void InAppPurchasesManager::QueryFirstPurchases() {
  if (!_isProductDetailsInited || !Inventory::Instance().Initialized()) return;
  // The exchange clears the flag, so a later load of the inventory does not start another first
  // query. Initialize sets it again.
  if (std::exchange(_isFirstQueryDue, false)) QueryPurchases();
}

bool InAppPurchasesManager::IsSettled() const {
  // A repeated check that is due in 60 seconds counts as unsettled: at second 100 it is due at
  // second 160, and 160 > 160 is false. Without a scheduled query the time is infinite, and only
  // the queue decides.
  return _validations.empty() && _nextQueryTime > Time::RealSinceStart() + kPauseAfterSilenceSeconds;
}

void InAppPurchasesManager::QueryPurchases() {
  Store::Get().QueryPurchases({this, &InAppPurchasesManager::OnPurchasesReceived});
}

Routine InAppPurchasesManager::QueryPurchasesAfter(float seconds) {
  co_await WaitRealSeconds(seconds);
  // Cleared before the query, because the reply may schedule the next one. QueryPurchasesIn would
  // take the time that has passed for an earlier query and refuse.
  _nextQueryTime = kNever;
  QueryPurchases();
}

// Schedules a query of the store's purchases, unless an earlier one is scheduled. A query covers all purchases, and
// schedules the next one.
void InAppPurchasesManager::QueryPurchasesIn(float seconds) {
  const double time = Time::RealSinceStart() + seconds;
  // With a query due at second 160, a request for second 400 is dropped, while one for second 130
  // replaces the timer.
  if (_nextQueryTime <= time) return;
  _nextQueryTime = time;
  _nextQuery.Stop();
  _nextQuery = StartRoutine(QueryPurchasesAfter(seconds));
}

void InAppPurchasesManager::OnPurchasesReceived(const Outcome& outcome, const std::vector<StorePurchase>& purchases) {
  if (!outcome) {
    Log::Error("[InAppPurchasesManager.OnPurchasesReceivingFailure] {0}", outcome.message);
    // Without a list there is nothing that could complete a held order, so the screen is released
    // instead of waiting for the timeout.
    return EndHeldOrder();
  }
  Log::Info("[InAppPurchasesManager.OnPurchasesReceived] Received purchases.Count={0}", purchases.size());
  for (const StorePurchase& purchase : purchases) {
    const std::optional<CommonPurchase> p = Read(purchase);
    if (!p || !p->IsPaid()) continue;
    // The purchase stays unconfirmed, so the store can report it again when the product is known.
    if (!p->Details) {
      Log::Error("[InAppPurchasesManager.OnPurchasesReceived] Can't find product details for product ID '{0}'!",
                 p->ProductID);
      continue;
    }
    const UserSubscription* const known = SubscriptionsManager::Instance().TryGetActiveSubscriptionData(p->ProductID);
    // The player already has an active subscription, so at most the confirmation is missing. Once
    // the record is no longer active, a renewed purchase goes to the web server like a new one.
    if (p->IsSubscription() && known && known->IsActive()) {
      ConfirmPurchase(*p);
    } else if (ValidatePurchase(*p)) {
      EnqueuePurchaseValidationRequestForServer(*p);
    } else {
      Log::Error("[InAppPurchasesManager.OnPurchasesReceived] Can't validate purchase {0}!", p->ToStringCompact());
    }
  }
  // Runs after the loop, because it searches the queue for the purchase that the loop may have
  // added.
  EndHeldOrder();
  SyncSubscriptions();
}

// Ends an order that the store refuses because an earlier purchase of the product is unpaid. The goods of that purchase
// arrive after the payment.
void InAppPurchasesManager::EndHeldOrder() {
  if (!_order || !_order->isHeldByStore) return;
  // A copy, because Fail still uses the id while the order that owns the string comes to its end.
  const std::string productID = _order->productID;
  // The purchase is being checked, so the web server's reply will end the order.
  if (std::ranges::find(_validations, productID, &CommonPurchase::ProductID) != _validations.end()) return;
  Fail(productID, "The store holds an order that is not paid yet", StorePurchaseEnd::Delayed);
}

bool InAppPurchasesManager::ValidatePurchase(const CommonPurchase& p) {
  return Store::Get().VerifySignature(p.Signature, p.SignedData);
}

void InAppPurchasesManager::ConfirmPurchase(const CommonPurchase& p) {
  if (Configuration::RejectInAppPurchasesConfirmationForDebug) {
    return Log::Error(
        "[InAppPurchasesManager.ConfirmPurchase] Can't confirm purchase because "
        "RejectInAppPurchasesConfirmationForDebug is true! p={0}",
        p);
  }
  // An acknowledged subscription needs nothing more. The flag does not stop a one-time product,
  // which still has to be consumed.
  if (p.IsSubscription() && p.IsAcknowledged) return;
  Log::Info("[InAppPurchasesManager.ConfirmPurchase] Confirming purchase. {0}", p.ToStringCompact());
  // If the confirmation fails, the next query reports the purchase again.
  const Answer<> done(kNoOwner, [compact = p.ToStringCompact()](const Outcome& outcome) {
    if (!outcome) Log::Error("[InAppPurchasesManager.ConfirmPurchase] {0}: {1}", compact, outcome.message);
  });
  // Consuming a one-time product allows it to be bought again. A subscription is only
  // acknowledged, since it continues to run.
  p.IsSubscription() ? Store::Get().Acknowledge(p.PurchaseToken, done) : Store::Get().Consume(p.PurchaseToken, done);
}

std::optional<float> InAppPurchasesManager::SecondsToQueryAfter(int64_t endTime) {
  constexpr int64_t kMaxSeconds = 43'200, kSlackSeconds = 60;
  const int64_t left = endTime - UnixTime::CurrentPHPTime();
  // An end 3'600 seconds away gives a wait of 3'660, so that the query comes after the end. An end
  // 500 seconds ago would give -440, which is raised to 1. From 43'200 seconds on, no query is
  // planned.
  if (left >= kMaxSeconds) return std::nullopt;
  return static_cast<float>(std::max<int64_t>(left + kSlackSeconds, 1));
}

// Completes the update of the subscriptions, once the web server has checked all of them.
void InAppPurchasesManager::SyncSubscriptions() {
  // Each checked subscription calls this method again after it has left the queue, so the last one
  // gets past this line.
  if (std::ranges::any_of(_validations, &CommonPurchase::IsSubscription)) return;
  SubscriptionsManager::Instance().OnSyncingWithInAppFinished();
  for (const SubscriptionIAP* product : BankManager::Instance().Subscriptions()) {
    const auto* const own = SubscriptionsManager::Instance().TryGetActiveSubscriptionData(product->SystemName);
    const std::optional<float> wait = own && own->IsActive() ? SecondsToQueryAfter(own->EndDuration) : std::nullopt;
    // The products compete for the single timer, and the earliest wins: with waits of 3'660 and
    // 7'260 seconds, the query comes after 3'660.
    if (wait) QueryPurchasesIn(*wait);
  }
}

// --- the web server's check

void InAppPurchasesManager::EnqueuePurchaseValidationRequestForServer(const CommonPurchase& p) {
  if (Configuration::SimulateFrontPurchaseRejecting) {
    return Fail(p.ProductID, Format("Can't enqueue purchase validation request for server because "
                                    "SimulateFrontPurchaseRejecting is true! p={0}",
                                    p));
  }
  // The event and a query may both report the same order. While it is queued, the second report is
  // dropped.
  if (std::ranges::find(_validations, p.OrderID, &CommonPurchase::OrderID) != _validations.end()) return;
  _validations.push_back(p);
  // A size of 1 means that the queue was empty and no request is in transit. Otherwise the reply
  // to the current request sends the next one.
  if (_validations.size() == 1) SendPurchaseValidationRequestToServer();
}

void InAppPurchasesManager::SendPurchaseValidationRequestToServer() {
  if (_validations.empty()) return;
  const auto request =
      Ajax::GetRequest(WebUrls::GetUrl(UrlType::BUY_BANK_IAP_URL), {}, _validations.front().FormForFrontServer());
  // The handler remembers its order and compares it with the front of the queue. A late reply from
  // before a restart must not decide about, or remove, a different purchase.
  const auto onReply = [this, order = _validations.front().OrderID](const std::string& reply, AjaxRequest&) {
    if (!_validations.empty() && _validations.front().OrderID == order)
      ProcessPurchaseValidationOnServerResponse(reply);
  };
  request->OnComplete.Add(this, onReply);
  request->OnFail.Add(this, [onReply](const std::string&, AjaxRequest& self) {
    // A failed request is handled like a reply, so the queue does not stop. A cancelled one is
    // ignored, because the queue may already belong to the next run.
    if (!self.IsCancelled()) onReply("", self);
  });
  Ajax::Ask(request);  // idempotent: the server grants each order only once
}

void InAppPurchasesManager::ProcessPurchaseValidationOnServerResponse(const std::string& reply) {
  // A copy, because the subscription test below still needs the purchase after it has left the
  // queue.
  const CommonPurchase p = _validations.front();
  std::optional<JSON_Response> result;
  try {
    // Reads only the general part of the reply. Grant reads the same text again as the type that
    // fits the product.
    result = FromJson<std::optional<JSON_Response>>(reply);
  } catch (const JsonError& error) {
    Log::Error("[InAppPurchasesManager] The reply to {0} cannot be read: {1}", p.ToStringCompact(), error.what());
  }
  if (!result) {
    // The product is paid for, so the check is repeated until the server replies.
    QueryPurchasesIn(kPauseAfterSilenceSeconds);
    // The purchase leaves the queue even without an answer, so it does not hold up the others. The
    // scheduled query brings it back.
    Fail(p.ProductID, Format("No answer to {0}", p.ToStringCompact()), StorePurchaseEnd::Delayed);
  } else if (result->result) {
    Grant(p, reply);
  } else {
    ProcessTransactionErrorFromServer(result->code, p);
  }
  // Removed only after the result is handled. If a listener queues another purchase meanwhile, the
  // queue is not empty, and no second request starts beside this one.
  _validations.pop_front();
  // Comes after the removal, since SyncSubscriptions returns while a subscription is still queued.
  if (p.IsSubscription()) SyncSubscriptions();
  SendPurchaseValidationRequestToServer();
}

void InAppPurchasesManager::Grant(const CommonPurchase& p, const std::string& reply) {
  GMNetworkManager::Instance().NoteChange();  // a profile that was requested before may lack the goods
  // Stays 0 for the analytics if the reply cannot be read.
  float internalCost = 0;
  try {
    if (p.IsSubscription()) {
      const auto record = FromJson<JSON_PurchasedSubscriptionResponse>(reply);
      internalCost = record.ic;
      if (record.d) SubscriptionsManager::Instance().AddOrUpdateUserSubscription(*record.d);
    } else {
      const auto record = FromJson<JSON_IAP>(reply);
      internalCost = record.ic;
      PurchasesUtils::ApplyIAP(p.ProductID, record);
    }
  } catch (const std::exception& error) {
    // The client could not add the goods, but the server has granted them, so load them with the profile.
    ExceptionAnalytic::Instance().AddException(error, ExceptionAnalytic::EA_TYPE::IAP);
    GMNetworkManager::Instance().ReloadProfile();
  }
  constexpr double kMicros = 1e6;
  // The details are present, because both ways into the queue test for them. 4'990'000 micros are
  // reported as 4.99.
  Analytic::BuyAIP(p.ProductID, p.Details->PriceCurrencyCode,
                   static_cast<double>(p.Details->PriceAmountMicros) / kMicros, internalCost);
  // Also reached after an exception: the server has granted the goods, so the purchase must be
  // confirmed, or the store would report it again.
  Complete(p);
}

void InAppPurchasesManager::ProcessTransactionErrorFromServer(int code, const CommonPurchase& p) {
  if (static_cast<PurchaseFrontError>(code) == PurchaseFrontError::ORDER_EXIST) {
    // The server has granted the goods already. Its reply got lost, or the game ended before it confirmed the purchase.
    Log::Info("[InAppPurchasesManager] ORDER_EXIST! OrderID={0} for productID={1} is already exist on server.",
              p.OrderID, p.ProductID);
    GMNetworkManager::Instance().ReloadProfile();
    // The goods come with the profile and not with this reply, so only the events are raised here.
    Log::Guard("InAppPurchasesManager", [&] { PurchasesUtils::RaiseBoughtEventsOf(p.ProductID); });
    // Counts as a success, which ends the repetition: the confirmation stops the store from
    // reporting the purchase again.
    return Complete(p);
  }
  ExceptionAnalytic::Instance().AddException(
      std::runtime_error(Format("[InAppPurchasesManager.ProcessTransactionErrorFromServer] Front returned {0} error. "
                                "orderID={1}, UserID={2}, ProductID={3}, PurchaseTimeSec={4}",
                                static_cast<PurchaseFrontError>(code), p.OrderID, LocalUser::UserID(), p.ProductID,
                                p.PurchaseTimeSec)),
      ExceptionAnalytic::EA_TYPE::IAP);
  // The purchase is not confirmed after such an error, so a later query can bring it to the check
  // once more.
  Fail(p.ProductID, FrontErrorText(code, p));
}

// --- the result

void InAppPurchasesManager::Complete(const CommonPurchase& p) {
  ConfirmPurchase(p);
  OnPurchaseCompletedEvent(p.ProductID);
  // The listeners hear of the goods before the waiting screen gets its result. For a purchase that
  // no screen waits for, this does nothing.
  EndOrder(p.ProductID, StorePurchaseEnd::Bought);
}

void InAppPurchasesManager::Fail(const std::string& productID, const std::string& reason, StorePurchaseEnd end) {
  // Only a cancellation by the player is logged as normal. The event is raised for each kind of
  // end, Delayed included, so listeners must not conclude that the goods will not come.
  const LogLevel level = end == StorePurchaseEnd::Cancelled ? LogLevel::Log : LogLevel::Error;
  Log::Write(level, Format("[InAppPurchasesManager] {0}: {1}", productID, reason));
  OnPurchaseFailedEvent(productID, reason);
  EndOrder(productID, end);
}

void InAppPurchasesManager::EndOrder(const std::string& productID, StorePurchaseEnd end) {
  if (!_order || _order->productID != productID) return;
  // The order is taken out before anything else runs. Closing the popup calls EndOrder again,
  // which then finds no order, so `done` runs once. And `done` may start a new purchase, which is
  // refused while `_order` is set.
  const Order order = *std::exchange(_order, std::nullopt);
  if (order.waitingPopup) order.waitingPopup->Destroy();  // closed first, because `done` may open other popups
  order.done(end);
}
