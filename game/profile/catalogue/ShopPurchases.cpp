// Purchases of items.

#include "engine/base/Errors.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Assemblage.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

template <class Item>
struct ItemTrade {
  UrlType url;
  SignedChange::Operation operation;
  Event<Item&, bool>& done;
};

template <class Item>
bool BuyItem(Item& item, const ItemTrade<Item>& trade, const auto& apply) {
  if (!item.ShopCost || *item.ShopCost == ShopCost()) return false;
  if (ShopManager::Instance().UpgradesManager.HasItemOrUpgrade(item)) {
    Log::Error("[ShopManager] {0}={1} already exists in inventory.", ShortTypeName(typeid(Item).name()), item);
    return false;
  }
  return Purchase{.url = WebUrls::GetUrl(trade.url, "&id={0}", item.ItemID),
                  .operation = trade.operation,
                  .price = *item.ShopCost,
                  .name = item.Name,
                  .rarity = item.RarityType}
      .Start({&item, [&item, apply, &done = trade.done](const Purchase::Reply& reply) {
                reply.IsAccepted() ? apply() : done(item, false);
              }});
}

template <class Item>
bool BuyPackOf(Item& item, DurationType dt, const ItemTrade<Item>& trade,
               void (*report)(int id, int count, const ShopCost& cost)) {
  if (!item.ShopCost) return false;
  const ShopCost price = ShopCostHelper::GetConsumablePrice(*item.ShopCost);
  const auto onEnd = [&item, dt, price, &done = trade.done, report](const Purchase::Reply& reply) {
    if (!reply.IsAccepted()) return done(item, false);
    item.ChangeCount(BoostersHelper::GetBoosterOfferCount(dt), true);
    report(item.ItemID, item.Count, price);
    done(item, true);
    if (!item.IsUsedByLocalUser()) item.EquipToLocalUser(true);
  };
  return Purchase{.url = WebUrls::GetUrl(trade.url, "&id={0}&d={1}", item.ItemID, static_cast<int>(dt)),
                  .operation = trade.operation,
                  .price = price}
      .Start({&item, onEnd});
}

// Marks the item as owned, and raises its event. The inventory handles the event, and adds the item.
template <class Item>
void MarkBought(Item& item, const Event<Item&, bool>& done) {
  item.SetEnabled();
  item.IsBuyed = true;
  done(item, true);
}

}  // namespace

bool ShopManager::BuyWeapon(Weapon& weapon) {
  return BuyItem(weapon, {UrlType::BUY_WEAPON_URL, &GMNetworkManager::BuyWeapon, OnBuyWeaponRequestDone},
                 [this, &weapon] { ApplyBuyedWeapon(weapon); });
}

bool ShopManager::BuyWear(Wear& wear) {
  return BuyItem(wear, {UrlType::BUY_WEAR_URL, &GMNetworkManager::BuyWear, OnBuyWearRequestDone},
                 [this, &wear] { ApplyBuyedWear(wear); });
}

bool ShopManager::BuyWeaponPart(WeaponPart& part, Weapon& weapon) {
  const auto apply = [this, &part, fitted = Ref(&weapon)] {
    MarkBought(part, OnBuyWeaponPartRequestDone);
    Inventory::Instance().SetWeaponPart(fitted.Get(), &part);
    if (fitted) fitted->PartSlot().SendChangesToAjax(true);
    Analytic::BuyWeaponPart(part.ItemID, *part.ShopCost);
  };
  return BuyItem(part, {UrlType::BUY_WEAPON_PART, &GMNetworkManager::BuyWeaponPart, OnBuyWeaponPartRequestDone}, apply);
}

bool ShopManager::BuyKillStreak(KillStreak& killStreak, int slot) {
  const auto apply = [this, &killStreak, slot, kit = Ref(LocalUser::KitsCtrl().SelectedKit())] {
    ApplyBuyedKillstreak(killStreak);
    if (kit && slot != KillStreakSlot::None) kit->KillStreakSlot.Set(&killStreak, slot, true);
  };
  return BuyItem(killStreak,
                 {UrlType::BUY_KILLSTREAK_URL, &GMNetworkManager::BuyKillstrike, OnBuyKillStreakRequestDone}, apply);
}

bool ShopManager::BuyGrenade(Grenade& grenade, DurationType dt) {
  return BuyPackOf(grenade, dt, {UrlType::BUY_GRENADE_URL, &GMNetworkManager::BuyGrenade, OnBuyGrenadeRequestDone},
                   &Analytic::BuyGrenades);
}

bool ShopManager::BuyBooster(Booster& booster, DurationType dt) {
  return BuyPackOf(booster, dt, {UrlType::BUY_BOOSTER_URL, &GMNetworkManager::BuyBooster, OnBuyBoosterRequestDone},
                   &Analytic::BuyBoosters);
}

IUpgradableCCItem* ShopManager::FindOwnedPiece(IUpgradableCCItem& piece) const {
  return piece.IsBuyed ? &piece : UpgradesManager.OwnedOfChain(piece);
}

void ShopManager::EquipOwnedPieces(const Assemblage& assemblage) const {
  for (IUpgradableCCItem* const piece : assemblage.Pieces()) {
    if (IUpgradableCCItem* const own = FindOwnedPiece(*piece)) own->EquipToLocalUser(true);
  }
}

std::optional<ShopCost> ShopManager::MissingPiecesCost(const Assemblage& assemblage) const {
  std::optional<::ShopCost> price;
  for (IUpgradableCCItem* piece : assemblage.Pieces()) {
    if (!FindOwnedPiece(*piece)) price = ShopCostHelper::Add(price, piece->ShopCost.value_or(::ShopCost()));
  }
  return price;
}

bool ShopManager::BuyAssemblage(Assemblage& assemblage) {
  const std::optional<ShopCost> price = MissingPiecesCost(assemblage);
  if (!price) {
    Log::Error("Assemblage with id {0} already has been bought", assemblage.ItemID);
    return false;
  }
  const auto onEnd = [this, &assemblage](const Purchase::Reply& reply) {
    if (!reply.IsAccepted()) return OnBuyAssemblageRequestDone(assemblage, false);
    _isHandingOutSet = true;
    EquipOwnedPieces(assemblage);
    for (const Ref<Wear>& wear : assemblage.Wears) {
      if (!FindOwnedPiece(*wear)) ApplyBuyedWear(*wear);
    }
    for (const Ref<Weapon>& weapon : assemblage.Weapons) {
      if (!FindOwnedPiece(*weapon)) ApplyBuyedWeapon(*weapon);
    }
    _isHandingOutSet = false;
    OnBuyAssemblageRequestDone(assemblage, true);
    // The web server has also counted the bought pieces for achievements. Its reply does not contain this progress, so
    // reload the profile.
    GMNetworkManager::Instance().ReloadProfile();
  };
  return Purchase{.url = WebUrls::GetUrl(UrlType::BUY_ASSEMBLAGE_URL, "&id={0}", assemblage.ItemID), .price = *price}
      .Start({&assemblage, onEnd});
}

void ShopManager::ApplyBuyedWeapon(Weapon& weapon) {
  MarkBought(weapon, OnBuyWeaponRequestDone);
  weapon.EquipToLocalUser(true);
  ApplyIncludedWeaponParts(weapon, true);
}

void ShopManager::ApplyBuyedWear(Wear& wear) {
  MarkBought(wear, OnBuyWearRequestDone);
  wear.EquipToLocalUser(true);
}

void ShopManager::ApplyBuyedKillstreak(KillStreak& killStreak) {
  MarkBought(killStreak, OnBuyKillStreakRequestDone);
}
