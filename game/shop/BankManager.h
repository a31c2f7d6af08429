#pragma once

#include <map>
#include <memory>
#include <set>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/shop/BankPacks.h"
#include "game/shop/BankSetPack.h"
#include "game/shop/BankSetTriggersManager.h"
#include "game/shop/PigInfo.h"

// The bank's offers: packs, premium time, currencies and everything for real money. Selects the set packs that are on
// offer to this player. It owns the offers; each start-up creates new ones.
class BankManager : public Singleton<BankManager> {
 public:
  BankManager();
  ~BankManager() override;

  // --- Loading. Call these in this order. They throw std::runtime_error if the values of a product cannot be read.
  void InitBegin();
  void InitIAP(const JSON_BANK_IAP& json);
  void InitPremiums(const JSON_BANK_PREMIUM& json);
  void InitCurExchangePacks(const JSON_BANK_MONEY& json);
  void InitSetPacks(const JSON_BANK_PACKAGE& json);
  void InitEnd();

  // --- The offers, sorted by `Order`. Without a store, there are none for real money.
  template <class T>
  using List = std::vector<std::unique_ptr<T>>;
  List<BankPack> RCurPacks, VCurPacks, PVPCurrencyPacks, SCurrencyPacks, GCurrencyPacks, BCurrencyPacks, ACurrencyPacks;
  List<BankPack> Blueprints, Weapons, Wears, Killstreaks, BankSeasonPacks;
  List<BankPigPack> PigPacks;
  List<BankPremium> Premiums;
  List<BankCurExchangePack> CurExchangePacks;   // packs in the shop
  List<BankCurExchangePack> ExchangeRatePacks;  // exchange rates; the player chooses the amount
  List<BankSetPack> AllSetPacks;
  const List<BaseIAPItem>& BankIAPItems() const { return _items; }  // all products of the store
  std::vector<const SubscriptionIAP*> Subscriptions() const;
  // The store's packs of a currency. Empty for a currency that is not sold.
  const List<BankPack>& PacksOf(ShopCost::Currency currency) const;
  // Whether any pack of the currency is on offer.
  bool HasPacksOf(ShopCost::Currency currency) const;
  // Returns the first pack with this item, blueprint or season, or null.
  static BankPack* FindPack(const List<BankPack>& packs, int id);
  // Null if there is no exchange rate for the group.
  BankCurExchangePack* GetCurrecnyExchangeRatePack(CurrencyExchangeGroup group) const;

  ::PigInfo PigInfo;
  BankSetTriggersManager TriggersManager;

  // --- The set packs that are on offer to this player now, in display order
  std::vector<BankSetPack*> GetAvailableBankSetPack();
  std::vector<BankSetPack*> GetAvailableBankSetPack(const std::vector<BankSetPack::PackType>& types);
  std::vector<BankSetPack*> GetAvailableBankSetPack(BankSetPack::PackType type);
  bool IsOnOffer(const BankSetPack& pack);
  void InvalidateCache() { _isCacheValid = false; }  // call this when the conditions of an offer may have changed
  // A pack was bought, or has expired.
  engine::Event<> OnUniqueSetPacksListChangedEvent;
  engine::Event<BankSetPack&> OnBankSetPackHasBeenBoughtEvent;

  // --- Buying for the game's money, see Purchase.h. All but ExcahngeMoney ask the player to confirm. Nothing changes
  // until the web server accepts. Each raises its event with the result, but not if the player cannot pay or declines.
  void BuyPack(BankSetPack& pack);
  bool IsPackBuyied(const BankSetPack& pack) const;
  void BuyPremium(BankPremium& premium);
  void BuyShopMoneyItem(BankCurExchangePack& pack);
  void ExcahngeMoney(BankCurExchangePack& pack, int count);
  engine::Event<BankSetPack&, bool> OnBuyPackRequestDone;  // also raised for packs that were bought for real money
  engine::Event<BankPremium&, bool> OnBuyPremiumRequestDone;
  engine::Event<const ShopCost&, bool> OnBuyMoneyItemRequestDone;  // the amount bought, and whether the server accepted
  engine::Event<BankCurExchangePack&, bool> OnExcahngeMoneyRequestDone;
  // Grants the contents of the pack, except credits, gold and keys. Their amounts are in the reply; pass them to
  // AddPackMoney.
  void ApplyBankSetPack(BankSetPack& pack);
  void RaiseBoughtEvents(BankSetPack& pack);  // reports a purchase whose contents are already in the profile
  static void AddPackMoney(const JSON_Mon& money);

  // To buy an offer for real money, call InAppPurchasesManager::Purchase with its product id.

  // --- Used to select the set packs on offer
  const std::vector<int>& BoughtSetPacksIDs() const;
  // The enabled packs that the player has not bought.
  const std::vector<BankSetPack*>& UniqueSetPacks() const { return _uniqueSetPacks; }
  void AddToExcludedIds(const std::vector<int>& ids);  // does not offer these packs until the next start-up
  bool IsExcluded(const BankSetPack& pack) const { return _excludedBankSetIds.contains(pack.ItemID); }

  // --- For testers
  void ForceAddBankSetDebug(BankSetPack& bank);
  bool DebugMode = false;  // set by ForceAddBankSetDebug: triggered offers are stored apart from the player's own
  // Selects the packs on offer again, without changing the cached lists above.
  std::vector<BankSetPack*> GetAvailableBankSetPackDebug(const std::vector<BankSetPack::PackType>& types);
  engine::Event<> OnDebugUniqueSetPacksListChangedEvent;

 private:
  using PacksByType = std::map<BankSetPack::PackType, std::vector<BankSetPack*>>;
  void UpdateUniquePacksList();
  void RefreshAvailablePacksCache();
  PacksByType CollectAvailablePacks();
  void UnloadResource();
  bool IsOffered(const BankSetPack& pack) const;
  void OnSetPackBuyed(BankSetPack& pack);
  void DurationManager_OnEnd(IItemWithDuration& sender);

  List<BaseIAPItem> _items;
  std::vector<BankSetPack*> _uniqueSetPacks;
  PacksByType _cachedAvailablePacks;
  std::vector<BankSetPack*> _cachedAllAvailablePacks;
  bool _isCacheValid = false;
  std::set<int> _excludedBankSetIds;
};
