#pragma once

#include <optional>
#include <vector>

#include "engine/base/Time.h"
#include "game/core/types/ShopCost.h"
#include "game/profile/items/Duration.h"
#include "game/records/BankGoods.h"
#include "game/shop/BannerData.h"

class CCItem;

// An offer of several things for one price, in the game's money (ShopCost) or in real money (IAP).
class BankSetPack : public IBannerData, public IItemWithDuration {
 public:
  // When the pack is on offer. Permanent: always. Temporary: between two dates. TriggerTemporary: for a limited time
  // after the player reaches a level. TriggerPermanent: permanently after the purchase of another pack.
  ENGINE_NESTED_ENUM(PackType, int32_t, Permanent, Temporary, TriggerTemporary, TriggerPermanent);
  ENGINE_NESTED_ENUM(ShowType, int32_t, Common, LobbyPopup);  // LobbyPopup: the lobby also shows it in a popup
  // The layout of the pack's card in the shop. Packs with the layout Banner are on the sales tab.
  ENGINE_NESTED_ENUM(LayerType, int32_t, Default, Layer2x3, Layer1x1, Banner);
  // The layout of the pack's popup in the lobby.
  ENGINE_NESTED_ENUM(PopupLayerType, int32_t, Default, Small1, Small2, Small3, Small4, Big1Small2, Small2x2);
  ENGINE_NESTED_ENUM(BankPackageItemType, int32_t, NONE = 0, WEAPON = 1, WEAR = 3, BLUEPRINT = 5, GRENADE = 7,
                     WEAPON_PART = 8, BOOSTER = 9, KILLSTREAK = 10, CARD = 11, LOGO = 12, MEDAL = 13, PREMIUM = 14,
                     SEASON = 15, VCUR = 20, RCUR = 21, PCUR = 22, BCUR = 23, SCUR = 24, GCUR = 25, TCUR = 26,
                     ACUR = 27, DCUR = 28, FCUR = 29);

  struct BankSetItem {
    int ID = 0;
    BankPackageItemType BankItemType = BankPackageItemType::NONE;
    CCItemType ItemType = CCItemType::NONE;  // NONE for premium time, season passes and currencies
    engine::Ref<CCItem> Item;                // the object in the catalogue; for a blueprint, the item that it produces
    int Count = 0;
    std::optional<::Reward> Reward;  // the content as a Reward, for display and granting; empty: unknown type
    std::string ToString() const;
  };

  explicit BankSetPack(const JSON_BankItemPackageBase& json);
  // Links the store's product to the pack. The product's order, discount and label replace those of the pack.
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

  // --- Conditions of the offer
  int LevelMin = 0, LevelMax = 0;
  int UserIapGroup = 0;                 // 0: all players
  bool IsAvailableById = true;          // false if a test offers the pack only to players with other ids
  std::vector<int> ExcludeIds;          // ids of the packs that are not offered because of this one
  engine::DateTime StartDate, EndDate;  // for a Temporary pack, in the device's local time
  // For a TriggerTemporary pack: the player levels at which the offer starts. The duration of the offer is the time
  // from 1970 to EndDate. For a TriggerPermanent pack: the ids of the packs whose purchase starts the offer.
  std::vector<int> Triggers;
  bool IsTriggered() const;

  bool IsAccessibleForLocalUserByLevel() const;
  bool IsLocked() const { return !IsAccessibleForLocalUserByLevel(); }
  // Whether the player owns any weapon, wear or killstreak of the pack, or an upgrade of it.
  bool IsAnyItemBought() const;
  bool SkipIfAnyItemBought() const;  // IsAnyItemBought(), but false if the game is configured to offer such packs

  // --- The remaining time
  bool IsTemp() const { return _availabilityDuration.has_value(); }
  bool IsAvailableByDuration() const { return !IsTemp() || AvailabilitySecLeft() > 0; }
  float AvailabilitySecLeft() const { return IsTemp() ? _availabilityDuration->TotalSecLeft() : 0; }
  void UpdateAvailabilityDuration(std::optional<::Duration> duration) { _availabilityDuration = duration; }
  // Starts the countdown of a Temporary pack to its EndDate. Returns false if that is not a valid date.
  bool StartCountdown();
  std::optional<::Duration>& Duration() override { return _availabilityDuration; }
  int HashForDurationManager() const override { return ItemID; }

  // --- Images. BannerIco and PopupIco return the shop's image if the pack has no separate one.
  ::Ico& BannerIco();
  ::Ico& PopupIco();
  ::Ico& ShopIco() { return Ico(); }
  void UnloadAsset() override;
  std::string SystemNameBanner;  // the lobby shows a banner if this is not empty

  // --- For testers: offers the pack to this player, whatever its conditions.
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
