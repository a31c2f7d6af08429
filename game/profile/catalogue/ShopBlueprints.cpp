// ShopManager's requests for blueprints, and for the parts that are included with a weapon.

#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/SignedChange.h"

using namespace engine;

namespace {

// Buys or sells copies of a blueprint. The web server changes the account itself, so nothing is sent to the game-logic
// server.
bool TradeCopies(UrlType type, const Blueprint& blueprint, int count, const ShopCost& price, auto onEnd) {
  // Without an operation, Purchase adds a request id to the URL, so a repeated request is charged
  // once. Without a name, it asks for no confirmation. If the purchase does not start, this
  // returns false and `onEnd` is not called.
  return Purchase{.url = WebUrls::GetUrl(type, "&id={0}&cnt={1}", blueprint.ID, count), .price = price}.Start(
      {&blueprint, [onEnd](const Purchase::Reply& reply) { onEnd(reply.IsAccepted()); }});
}

}  // namespace

// --- crafting

void ShopManager::CraftBlueprint(::Blueprint& blueprint) {
  // OnCrafted dereferences the contained item, so a blueprint without one must stop here.
  if (!blueprint.CanBeCrafted() || !blueprint.ContainedItem) return;
  const auto onEnd = [this, &blueprint](const Purchase::Reply& reply) {
    // A refusal needs no code here, because Purchase has already shown the reason if the server
    // gave one.
    if (reply.IsAccepted()) OnCrafted(blueprint);
  };
  Purchase{.url = WebUrls::GetUrl(UrlType::CRAFT_BLUEPRINT_URL, "&id={0}", blueprint.ID),
           .operation = &GMNetworkManager::BuyCraftBlueprint,
           .price = blueprint.CraftCost}
      .Start({&blueprint, onEnd});
}

// Brings the profile up to date after an accepted craft. The item is owned and enabled before it
// is equipped, and the event follows Craft, so its listeners find both the item and the blueprint
// in their new state.
void ShopManager::OnCrafted(::Blueprint& blueprint) {
  CCItem& item = *blueprint.ContainedItem;
  item.IsBuyed = true;
  item.SetEnabled();
  // Killstreaks are not equipped automatically, because the player selects their slot.
  if (item.ItemType() != CCItemType::KILLSTREAK) item.EquipToLocalUser(true);
  // The parts come with the crafted weapon, so they are applied directly, without the request that
  // CheckDefaultWeaponParts sends.
  if (auto* weapon = dynamic_cast<Weapon*>(&item)) ApplyIncludedWeaponParts(*weapon, true);
  blueprint.Craft();
  OnBlueprintCraftRequestDone(blueprint);
  if (blueprint.CurrentCount() <= 0) Inventory::Instance().RemoveBlueprint(blueprint);
  Analytic::CraftBlueprint(blueprint.ID, blueprint.ContainedItemType, blueprint.ContainedItemID);
}

// --- buying and selling copies

int ShopManager::GetBlueprintsCountByDurationType(DurationType durationType) {
  static const std::map<DurationType, int> kCounts = {
      {DurationType::DAY, 10}, {DurationType::WEEK, 50}, {DurationType::MONTH, 100}};
  // Types that are not in the table, such as PERMANENT, log an error and get 10. The test keeps
  // `at` from throwing for them.
  if (kCounts.contains(durationType)) return kCounts.at(durationType);
  Log::Error(
      "[ShopManager.GetBlueprintsCountByDurationType(dt={0})] Unknown duration type. The smallest will be returned.",
      durationType);
  return kCounts.at(DurationType::DAY);
}

void ShopManager::BuyBlueprints(::Blueprint& blueprint, int count) {
  // The total for all copies, since Purchase checks and subtracts the price as it is given: 3
  // copies at 20 cost 60.
  const ShopCost price = *ShopCostHelper::Multiply(blueprint.BuyCost, static_cast<uint32_t>(count));
  TradeCopies(UrlType::BUY_BLUEPRINTS_URL, blueprint, count, price, [this, &blueprint, count](bool isBought) {
    if (isBought) {
      Inventory::Instance().AddBlueprint(blueprint.ID, count);
      // The report receives the price of one copy together with the count, not the total.
      Analytic::BuyBlueprint(blueprint.ID, blueprint.BuyCost, count);
    }
    // Also raised after a refusal, but not if the purchase never started, for example because the
    // player cannot pay.
    OnBlueprintsPurchaseRequestDone(blueprint, isBought);
  });
}

void ShopManager::SellBlueprints(::Blueprint& blueprint, int count, BlueprintsSoldEvent onSoldHandler) {
  // The empty price passes the balance check and subtracts nothing. OnBlueprintsSold adds the
  // proceeds.
  TradeCopies(UrlType::SELL_BLUEPRINTS_URL, blueprint, count, {},
              [this, &blueprint, count, onSoldHandler](bool isSold) {
                // A refusal reaches only the caller's handler. OnSellBlueprintsRequestDone is
                // raised for successful sales alone.
                isSold ? OnBlueprintsSold(blueprint, count, onSoldHandler) : onSoldHandler(blueprint, count, false);
              });
}

void ShopManager::OnBlueprintsSold(::Blueprint& blueprint, int count, const BlueprintsSoldEvent& handler) {
  // The count, the balance and the inventory change first, so that the handler and then the event
  // see the result of the sale.
  blueprint.SetCurrentCount(blueprint.CurrentCount() - count);
  LocalUser::GaveShopCost(blueprint.SellCost, count);
  if (blueprint.CurrentCount() <= 0) Inventory::Instance().RemoveBlueprint(blueprint);
  handler(blueprint, count, true);
  OnSellBlueprintsRequestDone(blueprint, count, true);
}

// --- the parts that are included with a weapon

void ShopManager::CheckDefaultWeaponParts(Weapon* weapon, bool equip) {
  if (!weapon || !weapon->IsBuyed) return;
  // This is also true for an empty list, so a weapon without included parts causes no request.
  if (std::ranges::all_of(weapon->IncludedPartsSlot.Parts(), &WeaponPart::IsBuyed)) return;

  const auto onReply = [weapon, equip](const SignedChange::Reply& reply) {
    if (reply.IsAccepted()) return ApplyIncludedWeaponParts(*weapon, equip);
    // Only a refusal is logged as an error. If no answer arrived, the parts stay missing and a
    // later call can request them again.
    if (reply.IsAnswered()) Log::Error("[ShopManager.OnCheckDefaultWeaponPart(...)] ERROR. Response: {0}", reply.text);
  };
  const std::string url = WebUrls::GetUrl(UrlType::CHECK_DEFAULT_WEAPON_PART, "&id={0}", weapon->ItemID);
  const SignedChange change{url, &GMNetworkManager::BuyWeaponPart, true};
  if (!change.Send({weapon, onReply})) Log::Info("[ShopManager] The parts of {0} are on their way", *weapon);
}

void ShopManager::ApplyIncludedWeaponParts(Weapon& weapon, bool equip) {
  const std::vector<WeaponPart*> parts = weapon.IncludedPartsSlot.Parts();
  for (WeaponPart* part : parts) {
    part->SetEnabled();
    // Parts that the player already owns are not added a second time. The others are added without
    // being marked as new.
    if (!part->IsBuyed) Inventory::Instance().AddItem(part, false);
  }
  // Fits all the included parts, also those that the player owned before.
  if (equip) Inventory::Instance().SetWeaponPartsDelayed(&weapon, parts);
}
