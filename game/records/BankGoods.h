#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "game/records/BankRecords.h"
#include "game/records/Reward.h"

// The contents of the bank's offers. The client and the backend share this code, so both grant the same.

// The types of products in the platform's store.
ENGINE_ENUM(IAPItemType, uint8_t, Blueprint = 1, Premium = 2, RCur = 3, PVPCur = 4, BankPackage = 5, Subscription = 6,
            SCur = 7, BankSeason = 8, Weapon = 9, BANK_IAP_BCUR = 10, BANK_IAP_GCUR = 11, BANK_IAP_WEAR = 12, VCur = 13,
            Pig = 14, Killstreak = 15, ACur = 16);

// Why the web server rejects a store purchase.
ENGINE_ENUM(PurchaseFrontError, int32_t, NONE = 0, PACKAGE_NOT_FOUND = 500, ORDER_EXIST = 501, ORDER_CANNOT_BUY = 502,
            UNKNOWN_PACKAGE_TYPE = 503);

// A product of the platform's store, which is sold for real money.
struct BaseIAPItem : engine::Object {
  ENGINE_NESTED_ENUM(IAPProductType, int32_t, Consumable, NonConsumable, Subscription);

  std::string SystemName;  // the id in the store
  IAPItemType Type = IAPItemType::RCur;
  int16_t Order = 0;
  int Discount = 0;      // percent; shown on the offer
  int RealDiscount = 0;  // discount in percent of the normal store price
  PopularityType Popularity = PopularityType::Simple;
  bool Enabled = false;

  // What the player receives. Empty for three types of products: a set pack has its own document, a subscription gives
  // its rewards daily, and the payout of a money box depends on its contents.
  std::optional<::Reward> Reward;
  int ValueOld = 0;  // the amount without the bonus; 0: no bonus

  IAPProductType ProductType() const;

  // Returns null and logs an error if the type is unknown. Throws std::runtime_error if the values cannot be read.
  static std::unique_ptr<BaseIAPItem> Read(const JSON_BankIAP& json);
};

struct BankPackageIAP : BaseIAPItem {
  int PackageID = 0;  // id of the set pack
};

struct SubscriptionIAP : BaseIAPItem {
  int SubID = 0;
  int DurationHour = 0;
};

// A money box. It fills with TCur while the player plays.
struct PigIAP : BaseIAPItem {
  int Value = 0;            // amount of TCur when full
  bool ValueClean = false;  // whether the payout empties the money box
  int Duration = 0;         // minutes; 0: it stays until it is bought
  // System name of the money box that replaces this one after its time limit or after the purchase. Empty: none.
  std::string NextAfterTimeout, NextAfterBuy;
  ShopCost RewardValues;     // payout of a full money box
  bool OldPigSystem = true;  // no other money box replaces this one; it has no time limit, and can be bought repeatedly

  // The payout if the money box contains `tcur`.
  ShopCost PayoutAt(int tcur) const;
};

// Returns the contents of a set pack, in order. Throws std::runtime_error if the list cannot be read.
std::vector<JSON_BankItemPackageItems::JSON_Item> ItemsOf(const JSON_BankItemPackageBase& pack);
// Converts an item of a set pack to a reward. Returns nullopt if its type is unknown.
std::optional<Reward> RewardOf(const JSON_BankItemPackageItems::JSON_Item& item);

// Parses id lists such as "12,15,31" from the bank's documents. Throws std::runtime_error if the text is malformed.
std::vector<int> ReadIdList(std::string_view text);
