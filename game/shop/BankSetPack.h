#pragma once

#include <optional>
#include <vector>

#include "engine/base/Time.h"
#include "game/core/types/ShopCost.h"
#include "game/profile/items/Duration.h"
#include "game/records/BankGoods.h"
#include "game/shop/BannerData.h"

class CCItem;

// Several things for one price, which is in the game's money (ShopCost) or in real money (IAP).
class BankSetPack : public IBannerData, public IItemWithDuration {
 public:
  // On offer: always; between two dates; for a while from a level on; for good once another pack was bought.
  ENGINE_NESTED_ENUM(PackType, int32_t, Permanent, Temporary, TriggerTemporary, TriggerPermanent);
  ENGINE_NESTED_ENUM(ShowType, int32_t, Common, LobbyPopup);  // the lobby offers the second by itself, too
  // The pack's card in the shop. Those with a banner are on the sales tab.
  ENGINE_NESTED_ENUM(LayerType, int32_t, Default, Layer2x3, Layer1x1, Banner);
  // The pack's popup in the lobby.
  ENGINE_NESTED_ENUM(PopupLayerType, int32_t, Default, Small1, Small2, Small3, Small4, Big1Small2, Small2x2);
  ENGINE_NESTED_ENUM(BankPackageItemType, int32_t, NONE = 0, WEAPON = 1, WEAR = 3, BLUEPRINT = 5, GRENADE = 7,
                     WEAPON_PART = 8, BOOSTER = 9, KILLSTREAK = 10, CARD = 11, LOGO = 12, MEDAL = 13, PREMIUM = 14,
                     SEASON = 15, VCUR = 20, RCUR = 21, PCUR = 22, BCUR = 23, SCUR = 24, GCUR = 25, TCUR = 26,
                     ACUR = 27, DCUR = 28, FCUR = 29);

  struct BankSetItem {
    int ID = 0;
    BankPackageItemType BankItemType = BankPackageItemType::NONE;
    CCItemType ItemType = CCItemType::NONE;  // of what is no item: NONE
    engine::Ref<CCItem> Item;                // the catalogue's own; of a blueprint what it makes
    int Count = 0;
    std::optional<::Reward> Reward;  // all of this, for whoever shows or grants it
    std::string ToString() const;
  };

  explicit BankSetPack(const JSON_BankItemPackageBase& json);
  // The store sells it: the product's order, discount and label count.
  void SetIAP(const BankPackageIAP& iap);

  ::BannerType BannerType() const override { return ::BannerType::BankSet; }
  ::BannerPriority BannerPriority() const override;

  PackType Type = PackType::Permanent;
  std::vector<BankSetItem> Items;
  std::optional<::ShopCost> ShopCost, PrevShopCost;
  engine::Ref<const BankPackageIAP> IAP;
  ShowType BankPackShowType = ShowType::Common;
  LayerType Layout = LayerType::Default;
  PopupLayerType PopupLayout = PopupLayerType::Default;
  std::string BankPackDescTerm;

  // --- For whom
  int LevelMin = 0, LevelMax = 0;
  int UserIapGroup = 0;                 // 0: everybody
  bool IsAvailableById = true;          // some packs are tried on a tenth of the players
  std::vector<int> ExcludeIds;          // packs that are not offered beside it
  engine::DateTime StartDate, EndDate;  // of a temporary one, on the device's clock
  // Player levels that offer a TriggerTemporary, for as long after 1970 as its EndDate; packs whose purchase offers a
  // TriggerPermanent.
  std::vector<int> Triggers;
  bool IsTriggered() const;

  bool IsAccessibleForLocalUserByLevel() const;
  bool IsLocked() const { return !IsAccessibleForLocalUserByLevel(); }
  bool IsAnyItemBought() const;      // a weapon, wear or killstreak of it, or an upgrade of one
  bool SkipIfAnyItemBought() const;  // and the game does not offer such packs

  // --- How long
  bool IsTemp() const { return _availabilityDuration.has_value(); }
  bool IsAvailableByDuration() const { return !IsTemp() || AvailabilitySecLeft() > 0; }
  float AvailabilitySecLeft() const { return IsTemp() ? _availabilityDuration->TotalSecLeft() : 0; }
  void UpdateAvailabilityDuration(std::optional<::Duration> duration) { _availabilityDuration = duration; }
  // Of a temporary pack, to its EndDate. False when that is no date.
  bool StartCountdown();
  std::optional<::Duration>& Duration() override { return _availabilityDuration; }
  int HashForDurationManager() const override { return ItemID; }

  // --- Pictures. Where one of the first two is missing, that of the shop serves.
  ::Ico& BannerIco();
  ::Ico& PopupIco();
  ::Ico& ShopIco() { return Ico(); }
  void UnloadAsset() override;
  std::string SystemNameBanner;  // not empty: the lobby shows a banner

  // --- For testers: it is on offer to this player, whatever its rules say.
  void SetForceAvailableDebug();
  bool DebugForceAdded = false;

  std::string ToString() const override;

 private:
  void AddItems(const JSON_BankItemPackageBase& json);
  void ReadTriggers(const std::string& json);
  ::Ico& IcoOr(std::unique_ptr<::Ico>& kept, const std::string& path);

  std::optional<::Duration> _availabilityDuration;
  std::unique_ptr<::Ico> _bannerIco, _popupIco;
};
