// What ShopManager asks of the web server about blueprints, and about the parts that come with a weapon.

#include "engine/json/Json.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/net/web/Ajax.h"
#include "game/net/web/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/records/Response.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/ShopCostHelper.h"
#include "game/shop/ShopManager.h"
#include "game/ui/kit/GameError.h"

using namespace engine;

namespace {

// The reply is the subject's to hear: one that comes after the catalogue was read again finds nobody.
void Ask(const std::shared_ptr<AjaxRequest>& request, const Object& subject, auto onReply) {
  // The handler is added before the request is sent, so no reply can come before there is someone
  // to take it. The subject is the subscriber, and the request itself is of no use to the callers,
  // so only the text goes on.
  request->OnComplete.Add(&subject, [onReply](const std::string& reply, AjaxRequest&) { onReply(reply); });
  Ajax::Request(request);
}

// Buying and selling differ only in the URL type. For blueprint 12 and 5 copies the query ends in
// "&id=12&cnt=5".
std::shared_ptr<AjaxRequest> AboutCopies(UrlType type, const Blueprint& blueprint, int count) {
  return Ajax::GetRequest(WebUrls::GetUrl(type) + Format("&id={0}&cnt={1}", blueprint.ID, count));
}

// What cannot be read is a refusal.
JSON_SendToGMRequest ReadReply(const std::string& reply) {
  // Callers test only `result`, so this relies on a default record having it false.
  try {
    return FromJson<JSON_SendToGMRequest>(reply);
  } catch (const JsonError&) {
    return {};
  }
}

}  // namespace

// Reads the refused reply again, this time as an error record. A reply with code 0 shows nothing,
// and one that is not valid JSON goes to analytics instead of the screen.
void ShopManager::ShowRequestErrorPopup(const std::string& reply) {
  try {
    const auto response = FromJson<JSON_Response>(reply);
    if (response.code != 0) ShowGameError({.text = Format("{0}!\nError code = {1}", reply, response.GetErrorInfo())});
  } catch (const JsonError& error) {
    ExceptionAnalytic::Instance().AddException("[ShopManager.ShowRequestErrorPopup] json={0}, e.m={1}", reply,
                                               error.what());
  }
}

// --- crafting

void ShopManager::CraftBlueprint(::Blueprint& blueprint) {
  // OnCrafted dereferences ContainedItem without a test of its own, so a blueprint without an item
  // must stop here.
  if (!blueprint.CanBeCrafted() || !blueprint.ContainedItem) return;
  Ask(Ajax::GetRequest(WebUrls::GetUrl(UrlType::CRAFT_BLUEPRINT_URL) + Format("&id={0}", blueprint.ID)), blueprint,
      [this, &blueprint](const std::string& reply) { OnCrafted(blueprint, reply); });
}

// Nothing in the profile changes until the web server has accepted the craft. A refusal, or a
// reply that cannot be read, leaves the item, the money and the blueprint as they were.
void ShopManager::OnCrafted(::Blueprint& blueprint, const std::string& reply) {
  const JSON_SendToGMRequest response = ReadReply(reply);
  if (!response.result) return ShowRequestErrorPopup(reply);

  // The web server's reply carries the request for the game server, which is passed on as it came.
  ConnectionManager::GMNetworkManager().BuyCraftBlueprint(response.gmreq);
  CCItem& item = *blueprint.ContainedItem;
  item.IsBuyed = true;
  item.SetEnabled();
  // A killstreak waits for the player to choose its slot.
  if (item.ItemType() != CCItemType::KILLSTREAK) item.EquipToLocalUser(true);
  // Only weapons have included parts. They are put on at once, because the weapon itself has just
  // been equipped.
  if (auto* weapon = dynamic_cast<Weapon*>(&item)) ApplyIncludedWeaponParts(*weapon, true);
  LocalUser::SubShopCost(blueprint.CraftCost);
  // The blueprint is updated before the event, so that listeners see its state after the craft.
  blueprint.Craft();
  OnBlueprintCraftRequestDone(blueprint);
  Analytic::CraftBlueprint(blueprint.ID, blueprint.ContainedItemType, blueprint.ContainedItemID);
}

// --- buying and selling copies

int ShopManager::GetBlueprintsCountByDurationType(DurationType durationType) {
  // A day gives 10, a week 50 and a month 100. Any other duration is logged and gives 10, so the
  // caller gets a usable count in every case.
  static const std::map<DurationType, int> kCounts = {
      {DurationType::DAY, 10}, {DurationType::WEEK, 50}, {DurationType::MONTH, 100}};
  if (kCounts.contains(durationType)) return kCounts.at(durationType);
  Log::Error(
      "[ShopManager.GetBlueprintsCountByDurationType(dt={0})] Unknown duration type. The smallest will be returned.",
      durationType);
  return kCounts.at(DurationType::DAY);
}

// Sends the request only if the cost check passes. Money and copies change later, in
// OnBlueprintsBought.
void ShopManager::BuyBlueprints(::Blueprint& blueprint, int count) {
  using ShopCostHelper::NotEnoughMoneyBehaviourType;
  if (!ShopCostHelper::CanBuyCheck(blueprint.BuyCost, NotEnoughMoneyBehaviourType::ShowAppropriateShopTab)) return;
  Ask(AboutCopies(UrlType::BUY_BLUEPRINTS_URL, blueprint, count), blueprint,
      [this, &blueprint, count](const std::string& reply) { OnBlueprintsBought(blueprint, count, reply); });
}

// The event is raised for success and failure alike, so a listener can end its waiting state
// either way. Unlike crafting, a failure here shows no popup from this method and is only reported
// to analytics.
void ShopManager::OnBlueprintsBought(::Blueprint& blueprint, int count, const std::string& reply) {
  const bool isBought = ReadReply(reply).result;
  if (isBought) {
    LocalUser::SubShopCost(blueprint.BuyCost, count);
    Inventory::Instance().AddBlueprint(blueprint.ID, count);
    Analytic::BuyBlueprint(blueprint.ID, blueprint.BuyCost, count);
  } else {
    ExceptionAnalytic::Instance().AddException("[ShopManager.OnBuyBlueprints(...)] Failed! json={0}", reply);
  }
  OnBlueprintsPurchaseRequestDone(blueprint, isBought);
}

// The caller's handler travels by value inside the reply handler, since the request outlives this
// call.
void ShopManager::SellBlueprints(::Blueprint& blueprint, int count, BlueprintsSoldEvent onSoldHandler) {
  Ask(AboutCopies(UrlType::SELL_BLUEPRINTS_URL, blueprint, count), blueprint,
      [this, &blueprint, count, onSoldHandler](const std::string& reply) {
        OnBlueprintsSold(blueprint, count, onSoldHandler, reply);
      });
}

void ShopManager::OnBlueprintsSold(::Blueprint& blueprint, int count, const BlueprintsSoldEvent& handler,
                                   const std::string& reply) {
  // On a refusal the handler hears false, and neither the count nor the money has been touched.
  if (!ReadReply(reply).result) return handler(blueprint, count, false);
  blueprint.SetCurrentCount(blueprint.CurrentCount() - count);
  LocalUser::GaveShopCost(blueprint.SellCost, count);
  // Selling 3 of 5 copies leaves 2 and keeps the entry, while selling all 5 leaves 0 and removes
  // it. The blueprint is still passed to the handler and the event below, so the object must
  // outlive its inventory entry.
  if (blueprint.CurrentCount() <= 0) Inventory::Instance().RemoveBlueprint(blueprint);
  handler(blueprint, count, true);
  OnSellBlueprintsRequestDone(blueprint, count, true);
}

// --- the parts that a weapon comes with

void ShopManager::CheckDefaultWeaponParts(Weapon* weapon, bool equip) {
  if (!weapon || !weapon->IsBuyed) return;
  // A weapon without included parts passes this test too, as all_of is true for an empty list.
  // Once every part is owned, further calls send nothing.
  if (std::ranges::all_of(weapon->IncludedPartsSlot.Parts(), &WeaponPart::IsBuyed)) return;

  const std::string url = WebUrls::GetUrl(UrlType::CHECK_DEFAULT_WEAPON_PART) + Format("&id={0}", weapon->ItemID);
  // The weapon is the subject of the request, which ties the captured pointer to the weapon's own
  // life. The lambda does not capture `this`, so ApplyIncludedWeaponParts has to stay static.
  Ask(Ajax::GetRequestDelayed(url), *weapon, [weapon, equip](const std::string& reply) {
    const JSON_SendToGMRequest response = ReadReply(reply);
    if (!response.result) return Log::Error("[ShopManager.OnCheckDefaultWeaponPart(...)] ERROR. Response: {0}", reply);
    ConnectionManager::GMNetworkManager().BuyWeaponPart(response.gmreq);
    ApplyIncludedWeaponParts(*weapon, equip);
  });
}

// Can be repeated for the same weapon: parts already owned are enabled again but not added twice.
// Both crafting and the check of default parts end here.
void ShopManager::ApplyIncludedWeaponParts(Weapon& weapon, bool equip) {
  const std::vector<WeaponPart*> parts = weapon.IncludedPartsSlot.Parts();
  for (WeaponPart* part : parts) {
    part->SetEnabled();
    if (!part->IsBuyed) Inventory::Instance().AddItem(part, false);
  }
  // All the parts are handed over as one list, after the loop has made sure that each is in the
  // inventory.
  if (equip) Inventory::Instance().SetWeaponPartsDelayed(&weapon, parts);
}
