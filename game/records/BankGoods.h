#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Object.h"
#include "game/records/BankRecords.h"
#include "game/records/Reward.h"

// What the bank's offers give. The client and the back end both read it here, and so grant the same.

// The kinds of products in the platform's store.
ENGINE_ENUM(IAPItemType, uint8_t, Blueprint = 1, Premium = 2, RCur = 3, PVPCur = 4, BankPackage = 5, Subscription = 6,
            SCur = 7, BankSeason = 8, Weapon = 9, BANK_IAP_BCUR = 10, BANK_IAP_GCUR = 11, BANK_IAP_WEAR = 12, VCur = 13,
            Pig = 14, Killstreak = 15, ACur = 16);

// Why the web server does not accept a purchase in the store.
ENGINE_ENUM(PurchaseFrontError, int32_t, NONE = 0, PACKAGE_NOT_FOUND = 500, ORDER_EXIST = 501, ORDER_CANNOT_BUY = 502,
            UNKNOWN_PACKAGE_TYPE = 503);

// A product of the platform's store: something that is sold for real money.
struct BaseIAPItem : engine::Object {
  ENGINE_NESTED_ENUM(IAPProductType, int32_t, Consumable, NonConsumable, Subscription);

  std::string SystemName;  // the id in the store
  IAPItemType Type = IAPItemType::RCur;
  int16_t Order = 0;
  int Discount = 0;      // percent, as the offer shows it
  int RealDiscount = 0;  // percent by which the store's price is really lower
  PopularityType Popularity = PopularityType::Simple;
  bool Enabled = false;

  // Nothing for a set pack, which has a document of its own, for a subscription, which pays by the day, and for a money
  // box, which pays by how full it is.
  std::optional<::Reward> Reward;
  int ValueOld = 0;  // how much it gave before its bonus; 0 without one

  IAPProductType ProductType() const;

  // Null, with an error, for a kind that nobody knows. std::runtime_error when its values cannot be read.
  static std::unique_ptr<BaseIAPItem> Read(const JSON_BankIAP& json);
};

struct BankPackageIAP : BaseIAPItem {
  int PackageID = 0;  // of the set pack
};

struct SubscriptionIAP : BaseIAPItem {
  int SubID = 0;
  int DurationHour = 0;
};

// A money box. It fills with TCur while the player plays.
struct PigIAP : BaseIAPItem {
  int Value = 0;            // TCur at which it is full
  bool ValueClean = false;  // emptied when it pays
  int Duration = 0;         // minutes; 0: it stays until it is bought
  // Which one follows; empty: none.
  std::string NextAfterTimeout, NextAfterBuy;
  ShopCost RewardValues;     // of a full one
  bool OldPigSystem = true;  // without a successor or a time limit, and bought again and again

  // What it pays at this filling.
  ShopCost PayoutAt(int tcur) const;
};

// What is in a set pack, in its order. std::runtime_error when the list cannot be read.
std::vector<JSON_BankItemPackageItems::JSON_Item> ItemsOf(const JSON_BankItemPackageBase& pack);
// The same as what the player gets. Nothing for a kind that nobody knows.
std::optional<Reward> RewardOf(const JSON_BankItemPackageItems::JSON_Item& item);

// The texts "12,15,31" of the bank's documents. std::runtime_error for anything else.
std::vector<int> ReadIdList(std::string_view text);
