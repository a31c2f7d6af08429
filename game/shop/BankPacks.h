#pragma once

#include <optional>

#include "game/core/types/ShopCost.h"
#include "game/records/BankGoods.h"
#include "game/shop/BannerData.h"

// What the shop shows of a product of the store: a currency, copies of a blueprint, an item or a season pass for real
// money.
class BankPack : public IBannerData {
 public:
  explicit BankPack(const BaseIAPItem& item);

  ::BannerType BannerType() const override;

  // Of the item, the blueprint or the season; of a currency its number.
  int ID = 0;
  int Count = 0;      // how much of it
  int PrevCount = 0;  // before the bonus; 0 without one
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

// A money box, as the shop sells it.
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
// Exchange: the rate at which its currency is changed, in any amount.
ENGINE_ENUM(AvailableCurrencyExchangeGroup, int32_t, Disabled, Enabled, Exchange);

// One of the game's currencies for another.
class BankCurExchangePack : public IBannerData {
 public:
  explicit BankCurExchangePack(const JSON_BankCurExchangePackageBase& json);

  ::BannerType BannerType() const override { return ::BannerType::BankVCur; }
  bool IsLocked() const;  // for players above NeedLevel

  ::CurrencyExchangeGroup CurrencyExchangeGroup = ::CurrencyExchangeGroup::VCur;  // what is bought
  AvailableCurrencyExchangeGroup AvailableType = AvailableCurrencyExchangeGroup::Disabled;
  int NeedLevel = 0;
  ::ShopCost ShopCost, RewardCost;              // what the player pays, and what he gets
  ::ShopCost PrevShopCost, PrevRewardShopCost;  // before the discount, and before the bonus
};
