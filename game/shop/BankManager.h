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

// Everything that is sold in packs, by the day or for real money, and which set packs are on offer to this player.
//
// It owns its offers; they are made anew at each start-up.
class BankManager : public Singleton<BankManager> {
 public:
  BankManager();
  ~BankManager() override;

  // --- Filling it, in this order. std::runtime_error for a product whose values cannot be read.
  void InitBegin();
  void InitIAP(const JSON_BANK_IAP& json);
  void InitPremiums(const JSON_BANK_PREMIUM& json);
  void InitCurExchangePacks(const JSON_BANK_MONEY& json);
  void InitSetPacks(const JSON_BANK_PACKAGE& json);
  void InitEnd();

  // --- What it holds, by their order. Where there is no store, nothing for real money.
  template <class T>
  using List = std::vector<std::unique_ptr<T>>;
  List<BankPack> RCurPacks, VCurPacks, PVPCurrencyPacks, SCurrencyPacks, GCurrencyPacks, BCurrencyPacks, ACurrencyPacks;
  List<BankPack> Blueprints, Weapons, Wears, Killstreaks, BankSeasonPacks;
  List<BankPigPack> PigPacks;
  List<BankPremium> Premiums;
  List<BankCurExchangePack> CurExchangePacks;   // for sale
  List<BankCurExchangePack> ExchangeRatePacks;  // any amount at this rate
  List<BankSetPack> AllSetPacks;
  const List<BaseIAPItem>& BankIAPItems() const { return _items; }  // every product of the store
  std::vector<const SubscriptionIAP*> Subscriptions() const;
  // The store's packs of a currency. Empty for a currency that is not sold.
  const List<BankPack>& PacksOf(ShopCost::Currency currency) const;
  // Whether any pack of the currency is on offer.
  bool HasPacksOf(ShopCost::Currency currency) const;
  // The first that sells this item, blueprint or season; null without one.
  static BankPack* FindPack(const List<BankPack>& packs, int id);
  // Null without a rate for it.
  BankCurExchangePack* GetCurrecnyExchangeRatePack(CurrencyExchangeGroup group) const;

  ::PigInfo PigInfo;
  BankSetTriggersManager TriggersManager;

  // --- The set packs that this player may buy now, as they are shown
  std::vector<BankSetPack*> GetAvailableBankSetPack();
  std::vector<BankSetPack*> GetAvailableBankSetPack(const std::vector<BankSetPack::PackType>& types);
  std::vector<BankSetPack*> GetAvailableBankSetPack(BankSetPack::PackType type);
  bool IsOnOffer(const BankSetPack& pack);
  void InvalidateCache() { _isCacheValid = false; }  // what they depend on has changed
  // One was bought, or its time is over.
  engine::Event<> OnUniqueSetPacksListChangedEvent;
  engine::Event<BankSetPack&> OnBankSetPackHasBeenBoughtEvent;

  // --- For the game's money. Each checks the balance and, but for ExcahngeMoney, asks the player first. Nothing
  // changes before the web server has agreed. Its event tells how it has ended; a player who cannot pay or does not
  // want to hears none.
  void BuyPack(BankSetPack& pack);
  bool IsPackBuyied(const BankSetPack& pack) const;
  void BuyPremium(BankPremium& premium);
  void BuyShopMoneyItem(BankCurExchangePack& pack);
  void ExcahngeMoney(BankCurExchangePack& pack, int count);
  engine::Event<BankSetPack&, bool> OnBuyPackRequestDone;  // also for real money
  engine::Event<BankPremium&, bool> OnBuyPremiumRequestDone;
  engine::Event<const ShopCost&, bool> OnBuyMoneyItemRequestDone;  // what the player got
  engine::Event<BankCurExchangePack&, bool> OnExcahngeMoneyRequestDone;
  // Gives the player what is in the pack, but for the money that the reply names: that comes with the second.
  void ApplyBankSetPack(BankSetPack& pack);
  void TellBought(BankSetPack& pack);  // the player has the contents already
  static void AddPackMoney(const JSON_Mon& money);

  // For real money: InAppPurchasesManager::Purchase with the offer's product id.

  // --- For the rules of set packs
  const std::vector<int>& BoughtSetPacksIDs() const;
  const std::vector<BankSetPack*>& UniqueSetPacks() const { return _uniqueSetPacks; }  // not bought yet
  void AddToExcludedIds(const std::vector<int>& ids);                                  // until the next start-up
  bool IsExcluded(const BankSetPack& pack) const { return _excludedBankSetIds.contains(pack.ItemID); }

  // --- For testers
  void ForceAddBankSetDebug(BankSetPack& bank);
  bool DebugMode = false;  // once a pack was forced
  // What would be on offer if it were looked at now, while the lists above stay as they are.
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
