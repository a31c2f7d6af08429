/*
 * Builds the bank's offers from the start-up records, keeps them in lists and looks them up.
 * InitIAP stores the real-money products in _items; the packs made there point to those products,
 * and InitSetPacks searches them, so InitIAP has to run before InitSetPacks. InitEnd sorts the
 * lists, records what bought packs exclude and rebuilds the list of packs still to be bought.
 * Between start-ups, the events hooked in the constructor mark the cached selection of set packs
 * as stale, and the next query rebuilds it.
 */
#include "game/shop/BankManager.h"

#include "engine/base/Log.h"
#include "game/profile/catalogue/BaseData.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/shop/store/SubscriptionsManager.h"

using namespace engine;

namespace {

// The list that contains the offers of a product type.
struct ShelfRow {
  IAPItemType type;
  // A pointer to member, so the table can be constant and is applied to the instance with this->*.
  BankManager::List<BankPack> BankManager::*shelf;
};
// InitBegin, InitEnd and UnloadResource walk this table, so a list with a row here is also
// cleared, sorted and unloaded. Premium and Pig have no row because InitIAP creates their own
// offer classes. A product of any other type without a row stays in _items only.
constexpr ShelfRow kShelves[] = {{IAPItemType::Blueprint, &BankManager::Blueprints},
                                 {IAPItemType::RCur, &BankManager::RCurPacks},
                                 {IAPItemType::PVPCur, &BankManager::PVPCurrencyPacks},
                                 {IAPItemType::SCur, &BankManager::SCurrencyPacks},
                                 {IAPItemType::BankSeason, &BankManager::BankSeasonPacks},
                                 {IAPItemType::Weapon, &BankManager::Weapons},
                                 {IAPItemType::BANK_IAP_BCUR, &BankManager::BCurrencyPacks},
                                 {IAPItemType::BANK_IAP_GCUR, &BankManager::GCurrencyPacks},
                                 {IAPItemType::BANK_IAP_WEAR, &BankManager::Wears},
                                 {IAPItemType::VCur, &BankManager::VCurPacks},
                                 {IAPItemType::Killstreak, &BankManager::Killstreaks},
                                 {IAPItemType::ACur, &BankManager::ACurrencyPacks}};

// The sort is stable: offers with equal Order stay in the order in which they were loaded.
template <class T>
void SortByOrder(BankManager::List<T>& list) {
  std::ranges::stable_sort(list, {}, [](const auto& offer) { return offer->Order; });
}

}  // namespace

// Most handlers only mark the cache as stale, so several events in a row cost one rebuild, at the
// next query. OnBaseDataInited needs the full update, because the ids of the bought packs are kept
// in BaseData.
BankManager::BankManager() {
  Inventory::OnLoad.Add(this, &BankManager::InvalidateCache);
  Inventory::Instance().OnAddedSomeItem.Add(this, [this](CCItem&) { InvalidateCache(); });
  // Raised after an item has been crafted. OnAddedSomeItem is not.
  Inventory::Instance().OnBlueprintItemAdded.Add(this, [this](Blueprint&) { InvalidateCache(); });
  LocalUser::OnLevelChangedEvent.Add(this, &BankManager::InvalidateCache);
  ShopManager::OnUnloadResource.Add(this, &BankManager::UnloadResource);
  BaseData::Instance().OnBaseDataInited.Add(this, &BankManager::UpdateUniquePacksList);
}
BankManager::~BankManager() = default;

// The order matters: the lists of plain pointers are emptied before AllSetPacks destroys the packs
// they point to, and _items goes last because the offers' IAP refers to its products.
void BankManager::InitBegin() {
  TriggersManager.Clear();
  _uniqueSetPacks.clear();
  _cachedAvailablePacks.clear();
  _cachedAllAvailablePacks.clear();
  _excludedBankSetIds.clear();
  for (const ShelfRow& row : kShelves) (this->*row.shelf).clear();
  PigPacks.clear();
  Premiums.clear();
  CurExchangePacks.clear();
  ExchangeRatePacks.clear();
  AllSetPacks.clear();
  _items.clear();
}

void BankManager::InitIAP(const JSON_BANK_IAP& json) {
  if (!InAppPurchasesManager::HasStore()) return;  // without a store, no window offers anything for real money
  for (const JSON_BankIAP& record : json.d) {
    std::unique_ptr<BaseIAPItem> read = BaseIAPItem::Read(record);
    if (!read) continue;
    // The reference is to the product on the heap, not to the vector's element, so it stays valid
    // when _items grows. The offers below keep it as their IAP.
    const BaseIAPItem& item = *_items.emplace_back(std::move(read));
    const auto shelf = std::ranges::find(kShelves, item.Type, &ShelfRow::type);
    if (shelf != std::end(kShelves)) (this->*shelf->shelf).push_back(std::make_unique<BankPack>(item));
    if (item.Type == IAPItemType::Premium) Premiums.push_back(std::make_unique<BankPremium>(item));
    if (item.Type == IAPItemType::Pig) {
      // The cast is unchecked: it relies on BaseIAPItem::Read creating a PigIAP for the type Pig.
      PigPacks.push_back(std::make_unique<BankPigPack>(static_cast<const PigIAP&>(item)));
    }
  }
}

// Appends to the premium offers that InitIAP may have added; InitEnd sorts both kinds together.
void BankManager::InitPremiums(const JSON_BANK_PREMIUM& json) {
  for (const JSON_BankPremium& record : json.d) Premiums.push_back(std::make_unique<BankPremium>(record));
}

void BankManager::InitCurExchangePacks(const JSON_BANK_MONEY& json) {
  for (const JSON_BankCurExchangePackageBase& record : json.d) {
    auto pack = std::make_unique<BankCurExchangePack>(record);
    // A Disabled pack matches neither branch and is destroyed at the end of the iteration.
    if (pack->AvailableType == AvailableCurrencyExchangeGroup::Enabled)
      CurExchangePacks.push_back(std::move(pack));
    else if (pack->AvailableType == AvailableCurrencyExchangeGroup::Exchange)
      ExchangeRatePacks.push_back(std::move(pack));
  }
}

void BankManager::InitSetPacks(const JSON_BANK_PACKAGE& json) {
  for (const JSON_BankItemPackageBase& record : json.d) {
    auto pack = std::make_unique<BankSetPack>(record);
    for (const auto& item : _items) {
      // Only package products can belong to a set pack. They are matched by the pack's ItemID, not
      // by the product's name.
      const auto* const package = dynamic_cast<const BankPackageIAP*>(item.get());
      if (package && package->PackageID == pack->ItemID) pack->SetIAP(*package);
    }
    if (!pack->IAP && !pack->ShopCost) continue;  // without a store, skips packs that are only sold for real money
    // StartCountdown runs for Temporary packs only. If it returns false, the pack is dropped here
    // and never reaches AllSetPacks.
    if (pack->Type == BankSetPack::PackType::Temporary && !pack->StartCountdown()) {
      Log::Error("[BankManager] Set pack {0} has no date on which it ends", pack->ItemID);
      continue;
    }
    AllSetPacks.push_back(std::move(pack));
  }
}

void BankManager::InitEnd() {
  for (const ShelfRow& row : kShelves) SortByOrder(this->*row.shelf);
  SortByOrder(PigPacks);
  SortByOrder(Premiums);
  SortByOrder(AllSetPacks);
  // Packs that the player has bought still exclude other packs.
  for (const auto& pack : AllSetPacks) {
    // This has to happen before UpdateUniquePacksList, whose event lets listeners ask for the
    // packs on offer.
    if (IsPackBuyied(*pack)) AddToExcludedIds(pack->ExcludeIds);
  }
  // InitEnd runs at each start-up while this object stays, so the handler is removed first to keep
  // it from being registered twice.
  DurationManager::Instance().OnEnd.Remove(this, &BankManager::DurationManager_OnEnd);
  DurationManager::Instance().OnEnd.Add(this, &BankManager::DurationManager_OnEnd);
  UpdateUniquePacksList();
  SubscriptionsManager::Instance().Init();
  PigInfo.Init();
  InAppPurchasesManager::Instance().Initialize();
}

// Built anew on each call. The pointers are to products in _items and are valid until the next
// InitBegin.
std::vector<const SubscriptionIAP*> BankManager::Subscriptions() const {
  std::vector<const SubscriptionIAP*> subscriptions;
  for (const auto& item : _items) {
    if (const auto* const subscription = dynamic_cast<const SubscriptionIAP*>(item.get()))
      subscriptions.push_back(subscription);
  }
  std::ranges::stable_sort(subscriptions, {}, &SubscriptionIAP::Order);
  return subscriptions;
}

const BankManager::List<BankPack>& BankManager::PacksOf(ShopCost::Currency currency) const {
  using enum ShopCost::Currency;
  // Gives the default case a list that outlives the call, since the method returns a reference.
  static const List<BankPack> kNone;
  switch (currency) {
    case VCur:
      return VCurPacks;
    case RCur:
      return RCurPacks;
    case PVPCur:
      return PVPCurrencyPacks;
    case SCur:
      return SCurrencyPacks;
    case BCur:
      return BCurrencyPacks;
    case GCur:
      return GCurrencyPacks;
    case ACur:
      return ACurrencyPacks;
    default:
      return kNone;
  }
}

bool BankManager::HasPacksOf(ShopCost::Currency currency) const {
  // The lists also hold disabled packs, so a list that is not empty is not enough.
  return std::ranges::any_of(PacksOf(currency), [](const auto& pack) { return pack->Enabled; });
}

BankPack* BankManager::FindPack(const List<BankPack>& packs, int id) {
  // Compares ID, not ItemID. Several packs of a currency can share an ID; after InitEnd, the first
  // match is the one with the lowest Order.
  const auto found = std::ranges::find(packs, id, [](const auto& pack) { return pack->ID; });
  return found == packs.end() ? nullptr : found->get();
}

BankCurExchangePack* BankManager::GetCurrecnyExchangeRatePack(CurrencyExchangeGroup group) const {
  const auto found =
      std::ranges::find(ExchangeRatePacks, group, [](const auto& pack) { return pack->CurrencyExchangeGroup; });
  return found == ExchangeRatePacks.end() ? nullptr : found->get();
}

void BankManager::UnloadResource() {
  // A generic lambda, because the lists hold different offer classes.
  const auto unload = [](const auto& offers) {
    for (const auto& offer : offers) offer->UnloadAsset();
  };
  unload(AllSetPacks);
  unload(CurExchangePacks);
  unload(Premiums);
  unload(PigPacks);
  for (const ShelfRow& row : kShelves) unload(this->*row.shelf);
}
