#pragma once

#include <optional>

#include "game/core/types/ShopCost.h"
#include "game/records/BankGoods.h"
#include "game/shop/BannerData.h"

// An offer for real money: a currency, copies of a blueprint, an item or a season pass.
class BankPack : public IBannerData {
 public:
  explicit BankPack(const BaseIAPItem& item);

  ::BannerType BannerType() const override;

  int ID = 0;         // id of the item, blueprint or season; for a currency, its ShopCost::Currency
  int Count = 0;      // amount of the currency, or number of copies
  int PrevCount = 0;  // amount without the bonus; 0 if there is no bonus
  engine::Ref<const BaseIAPItem> IAP;
};
using BankRCurPack = BankPack;
using BankVCurPack = BankPack;
using BankPVPCurrencyPack = BankPack;
using BankSCurrencyPack = BankPack;
using BankGCurrencyPack = BankPack;
using BankBCurrencyPack = BankPack;
using BankACurPack = BankPack;
using BankBlueprint = BankPack;
using BankWeapon = BankPack;
using BankWear = BankPack;
using BankKillstreak = BankPack;
using BankSeasonPack = BankPack;

// The offer of a money box.
class BankPigPack : public BankPack {
 public:
  explicit BankPigPack(const PigIAP& item);
  const PigIAP& Pig() const;
};

// Premium time, for the game's money (Cost) or for real money (IAP).
class BankPremium : public IBannerData {
 public:
  explicit BankPremium(const JSON_BankPremium& json);
  explicit BankPremium(const BaseIAPItem& item);

  ::BannerType BannerType() const override { return ::BannerType::BankPremium; }

  std::optional<ShopCost> Cost, PrevCost;
  std::string ShortNameTerm;
  int DurationInMinutes = 0;
  engine::Ref<const BaseIAPItem> IAP;

 private:
  void Name(const std::string& key);
};

ENGINE_ENUM(CurrencyExchangeGroup, int32_t, VCur = 1, PCur = 2, GCur = 3, SCur = 4);
// Enabled: the shop sells the pack for its price. Exchange: the pack is an exchange rate. The player chooses how often
// the pack's amount is exchanged.
ENGINE_ENUM(AvailableCurrencyExchangeGroup, int32_t, Disabled, Enabled, Exchange);

// Sells one of the game's currencies for another.
class BankCurExchangePack : public IBannerData {
 public:
  explicit BankCurExchangePack(const JSON_BankCurExchangePackageBase& json);

  ::BannerType BannerType() const override { return ::BannerType::BankVCur; }
  bool IsLocked() const;  // despite its name, true if the player's level is above NeedLevel

  ::CurrencyExchangeGroup CurrencyExchangeGroup = ::CurrencyExchangeGroup::VCur;  // the bought currency
  AvailableCurrencyExchangeGroup AvailableType = AvailableCurrencyExchangeGroup::Disabled;
  int NeedLevel = 0;
  ::ShopCost ShopCost, RewardCost;              // the price, and the amount that the player receives
  ::ShopCost PrevShopCost, PrevRewardShopCost;  // price without the discount, and amount without the bonus
};
