#pragma once

#include <deque>
#include <limits>
#include <map>

#include "game/core/singletons/SceneSingleton.h"
#include "game/shop/store/CommonPurchase.h"

class PopupInfoV2;

// The result of a purchase for the player who waits for it. Delayed: the goods arrive later, after the payment or the
// server's check.
ENGINE_ENUM(StorePurchaseEnd, int32_t, Bought, Cancelled, Delayed, Failed);

// Sells the bank's products for real money. The web server checks each paid purchase. Then the goods are granted, and
// the purchase is confirmed to the store. The store reports unconfirmed purchases again at each start, so no paid
// purchase gets lost.
//
//   InAppPurchasesManager::Instance().Purchase(pack.SystemName, {this, &GoldTabV2::OnPurchaseEnded});
class InAppPurchasesManager : public SceneSingleton<InAppPurchasesManager> {
 public:
  // Without a store, the bank offers nothing for real money.
  static bool HasStore() { return engine::Store::IsAvailable(); }

  // Requests the details of the bank's products from the store, and then the unconfirmed purchases.
  void Initialize();
  bool IsInitialized() const { return _isProductDetailsInited && engine::Store::Get().IsConnected(); }
  // Returns the store's details of a product, such as its price. Logs an error and returns null before IsInitialized(),
  // and for a product that the store does not sell.
  const CommonProductDetails* GetProduct(const std::string& productID) const;
  bool HaveAnySubscriptionProductInBank() const;

  // Opens the store's dialog. The events below report the result. Returns false if the dialog does not open.
  bool Purchase(const std::string& productID);
  // Also opens the store's dialog, for screens that wait for the result. Shows a waiting popup until the purchase ends,
  // and calls `done` once with its result. Returns false without calling `done` if another such purchase is in
  // progress.
  bool Purchase(const std::string& productID, engine::Callback<StorePurchaseEnd> done);

  // Whether all purchases have been checked, and no query of the store is due soon.
  bool IsSettled() const;

  engine::Event<> OnInitializationCompletedEvent;  // the prices are available
  // The player has received the goods. Also raised for purchases from an earlier run.
  engine::Event<const std::string& /* productID */> OnPurchaseCompletedEvent;
  // The reason is for the log, not for the player.
  engine::Event<const std::string& /* productID */, const std::string& /* reason */> OnPurchaseFailedEvent;

  // Returns how long to wait before asking the store whether a subscription was renewed. Returns nullopt if it ends in
  // more than twelve hours.
  static std::optional<float> SecondsToQueryAfter(int64_t endTime);

  void OnCreate() override;
  void OnQuit() override;

 private:
  // Replies and events of the store.
  void OnConnected(const engine::Outcome& outcome);
  void OnProductsDetailsReceived(const engine::Outcome& outcome, const std::vector<engine::StoreProduct>& products);
  void OnPurchasesReceived(const engine::Outcome& outcome, const std::vector<engine::StorePurchase>& purchases);
  void OnPurchaseUpdated(const engine::StorePurchase& purchase);
  void OnPurchaseFailed(const std::string& productID, const engine::Outcome& outcome);

  void QueryFirstPurchases();
  void QueryPurchases();
  void QueryPurchasesIn(float seconds);
  engine::Routine QueryPurchasesAfter(float seconds);
  std::optional<CommonPurchase> Read(const engine::StorePurchase& purchase) const;
  static bool ValidatePurchase(const CommonPurchase& p);
  static void ConfirmPurchase(const CommonPurchase& p);
  void SyncSubscriptions();

  // Queues the purchase, because the web server checks them one by one.
  void EnqueuePurchaseValidationRequestForServer(const CommonPurchase& p);
  void SendPurchaseValidationRequestToServer();
  void ProcessPurchaseValidationOnServerResponse(const std::string& reply);
  void Grant(const CommonPurchase& p, const std::string& reply);
  void ProcessTransactionErrorFromServer(int code, const CommonPurchase& p);

  void Complete(const CommonPurchase& p);
  void Fail(const std::string& productID, const std::string& reason, StorePurchaseEnd end = StorePurchaseEnd::Failed);
  void EndHeldOrder();
  void EndOrder(const std::string& productID, StorePurchaseEnd end);

  std::map<std::string, CommonProductDetails> _productDetails;  // by id
  bool _isProductDetailsInited = false, _isFirstQueryDue = false;
  std::deque<CommonPurchase> _validations;  // purchases to check; the request for the first one is in transit
  engine::RoutineHandle _nextQuery;
  static constexpr double kNever = std::numeric_limits<double>::infinity();
  double _nextQueryTime = kNever;  // in real seconds since the start of the game

  // The purchase that a screen waits for.
  struct Order {
    std::string productID;
    engine::Callback<StorePurchaseEnd> done;
    engine::Ref<PopupInfoV2> waitingPopup;
    bool isHeldByStore = false;  // the store already has an unconfirmed purchase of this product
  };
  std::optional<Order> _order;
};
