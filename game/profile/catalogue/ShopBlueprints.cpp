// What ShopManager asks of the web server about blueprints, and about the parts that come with a weapon.

#include "engine/json/Json.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/SignedChange.h"
#include "game/records/Response.h"

using namespace engine;

namespace {

// The web server trades copies by itself, and as often as it is asked: after an attempt whose reply was lost, only its
// profile tells how often that was. A reply that comes after the catalogue was read again finds nobody.
void TradeCopies(UrlType type, const Blueprint& blueprint, int count, auto onReply) {
  const auto request = Ajax::GetRequest(WebUrls::GetUrl(type, "&id={0}&cnt={1}", blueprint.ID, count));
  const auto doubt = [] { GMNetworkManager::Instance().CatchUpWithProfile(); };
  request->OnError.Add(&blueprint, [doubt](const std::string&, AjaxRequest&) { doubt(); });
  request->OnComplete.Add(&blueprint, [doubt, onReply](const std::string& reply, AjaxRequest&) {
    bool isDone = false;
    try {
      isDone = FromJson<JSON_Response>(reply).result;
    } catch (const JsonError&) {
      doubt();
    }
    onReply(isDone, reply);
  });
  Ajax::Request(request);
}

}  // namespace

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
  if (!blueprint.CanBeCrafted() || !blueprint.ContainedItem) return;
  const auto onReply = [this, &blueprint](const SignedChange::Reply& reply) {
    if (reply.IsAccepted()) return OnCrafted(blueprint);
    if (reply.IsAnswered()) ShowRequestErrorPopup(reply.text);
  };
  const std::string url = WebUrls::GetUrl(UrlType::CRAFT_BLUEPRINT_URL, "&id={0}", blueprint.ID);
  SignedChange{url, &GMNetworkManager::BuyCraftBlueprint}.Send({&blueprint, onReply});
}

void ShopManager::OnCrafted(::Blueprint& blueprint) {
  CCItem& item = *blueprint.ContainedItem;
  item.IsBuyed = true;
  item.SetEnabled();
  // A killstreak waits for the player to choose its slot.
  if (item.ItemType() != CCItemType::KILLSTREAK) item.EquipToLocalUser(true);
  if (auto* weapon = dynamic_cast<Weapon*>(&item)) ApplyIncludedWeaponParts(*weapon, true);
  LocalUser::SubShopCost(blueprint.CraftCost);
  blueprint.Craft();
  OnBlueprintCraftRequestDone(blueprint);
  Analytic::CraftBlueprint(blueprint.ID, blueprint.ContainedItemType, blueprint.ContainedItemID);
}

// --- buying and selling copies

int ShopManager::GetBlueprintsCountByDurationType(DurationType durationType) {
  static const std::map<DurationType, int> kCounts = {
      {DurationType::DAY, 10}, {DurationType::WEEK, 50}, {DurationType::MONTH, 100}};
  if (kCounts.contains(durationType)) return kCounts.at(durationType);
  Log::Error(
      "[ShopManager.GetBlueprintsCountByDurationType(dt={0})] Unknown duration type. The smallest will be returned.",
      durationType);
  return kCounts.at(DurationType::DAY);
}

void ShopManager::BuyBlueprints(::Blueprint& blueprint, int count) {
  using ShopCostHelper::NotEnoughMoneyBehaviourType;
  if (!ShopCostHelper::CanBuyCheck(blueprint.BuyCost, NotEnoughMoneyBehaviourType::ShowAppropriateShopTab)) return;
  TradeCopies(UrlType::BUY_BLUEPRINTS_URL, blueprint, count,
              [this, &blueprint, count](bool isBought, const std::string& reply) {
                if (isBought) {
                  OnBlueprintsBought(blueprint, count);
                } else {
                  ExceptionAnalytic::Instance().AddException("[ShopManager.OnBuyBlueprints(...)] Failed! json={0}",
                                                             reply);
                }
                OnBlueprintsPurchaseRequestDone(blueprint, isBought);
              });
}

void ShopManager::OnBlueprintsBought(::Blueprint& blueprint, int count) {
  LocalUser::SubShopCost(blueprint.BuyCost, count);
  Inventory::Instance().AddBlueprint(blueprint.ID, count);
  Analytic::BuyBlueprint(blueprint.ID, blueprint.BuyCost, count);
}

void ShopManager::SellBlueprints(::Blueprint& blueprint, int count, BlueprintsSoldEvent onSoldHandler) {
  TradeCopies(UrlType::SELL_BLUEPRINTS_URL, blueprint, count,
              [this, &blueprint, count, onSoldHandler](bool isSold, const std::string&) {
                isSold ? OnBlueprintsSold(blueprint, count, onSoldHandler) : onSoldHandler(blueprint, count, false);
              });
}

void ShopManager::OnBlueprintsSold(::Blueprint& blueprint, int count, const BlueprintsSoldEvent& handler) {
  blueprint.SetCurrentCount(blueprint.CurrentCount() - count);
  LocalUser::GaveShopCost(blueprint.SellCost, count);
  if (blueprint.CurrentCount() <= 0) Inventory::Instance().RemoveBlueprint(blueprint);
  handler(blueprint, count, true);
  OnSellBlueprintsRequestDone(blueprint, count, true);
}

// --- the parts that a weapon comes with

void ShopManager::CheckDefaultWeaponParts(Weapon* weapon, bool equip) {
  if (!weapon || !weapon->IsBuyed) return;
  if (std::ranges::all_of(weapon->IncludedPartsSlot.Parts(), &WeaponPart::IsBuyed)) return;

  const auto onReply = [weapon, equip](const SignedChange::Reply& reply) {
    if (reply.IsAccepted()) return ApplyIncludedWeaponParts(*weapon, equip);
    if (reply.IsAnswered()) Log::Error("[ShopManager.OnCheckDefaultWeaponPart(...)] ERROR. Response: {0}", reply.text);
  };
  const std::string url = WebUrls::GetUrl(UrlType::CHECK_DEFAULT_WEAPON_PART, "&id={0}", weapon->ItemID);
  SignedChange{url, &GMNetworkManager::BuyWeaponPart, true}.Send({weapon, onReply});
}

void ShopManager::ApplyIncludedWeaponParts(Weapon& weapon, bool equip) {
  const std::vector<WeaponPart*> parts = weapon.IncludedPartsSlot.Parts();
  for (WeaponPart* part : parts) {
    part->SetEnabled();
    if (!part->IsBuyed) Inventory::Instance().AddItem(part, false);
  }
  if (equip) Inventory::Instance().SetWeaponPartsDelayed(&weapon, parts);
}
