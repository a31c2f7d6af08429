#pragma once

#include <deque>
#include <limits>
#include <map>

#include "game/core/singletons/SceneSingleton.h"
#include "game/shop/store/CommonPurchase.h"

class PopupInfoV2;

// How a purchase has ended for the player who waits for it. Delayed: he pays later, and has the goods then.
ENGINE_ENUM(StorePurchaseEnd, int32_t, Bought, Cancelled, Delayed, Failed);

// Sells the bank's products for real money. What the store has taken money for is checked by the web server, granted,
// and then confirmed to the store, which tells of it again at each start until then: nothing that is paid for gets
// lost.
//
//   InAppPurchasesManager::Instance().Purchase(pack.SystemName, {this, &GoldTabV2::OnPurchaseEnded});
class InAppPurchasesManager : public SceneSingleton<InAppPurchasesManager> {
 public:
  // Where there is none, the bank has nothing for real money.
  static bool HasStore() { return engine::Store::IsAvailable(); }

  // Asks the store for the bank's products, and then for the purchases that it still holds.
  void Initialize();
  bool IsInitialized() const { return _isProductDetailsInited && engine::Store::Get().IsConnected(); }
  // What the store says of a product, its price above all. Null, with an error, before it has answered, and for what it
  // does not sell.
  const CommonProductDetails* GetProduct(const std::string& productID) const;
  bool HaveAnySubscriptionProductInBank() const;

  // Opens the store's dialog; the events tell the end. False when it does not open.
  bool Purchase(const std::string& productID);
  // The same for a screen: it is covered until the purchase has ended, and `done` hears of this one alone, once. False,
  // and nobody hears, while another one runs.
  bool Purchase(const std::string& productID, engine::Callback<StorePurchaseEnd> done);

  // No answer to a purchase is awaited, and none will soon be asked for again.
  bool IsSettled() const;

  engine::Event<> OnInitializationCompletedEvent;  // the prices are known
  // The player has it. Also raised for a purchase of an earlier run.
  engine::Event<const std::string& /* productID */> OnPurchaseCompletedEvent;
  // The reason is for the log.
  engine::Event<const std::string& /* productID */, const std::string& /* reason */> OnPurchaseFailedEvent;

  // When to ask the store whether a subscription goes on; nothing while that is far away.
  static std::optional<float> SecondsToQueryAfter(int64_t endTime);

  void OnCreate() override;
  void OnQuit() override;

 private:
  // What the store answers.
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

  // The web server checks one purchase after the other.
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
  std::deque<CommonPurchase> _validations;  // the first is with the server
  engine::RoutineHandle _nextQuery;
  static constexpr double kNever = std::numeric_limits<double>::infinity();
  double _nextQueryTime = kNever;  // real, since the start

  // The purchase that a screen waits for.
  struct Order {
    std::string productID;
    engine::Callback<StorePurchaseEnd> done;
    engine::Ref<PopupInfoV2> cover;
    bool isHeldByStore = false;  // from an earlier purchase
  };
  std::optional<Order> _order;
};
