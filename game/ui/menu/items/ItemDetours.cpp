#include "game/ui/menu/items/ItemDetours.h"

#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/ui/menu/frame/MenuLinks.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"

using namespace engine;

namespace ItemDetours {

namespace {

void ShowWindow(WindowType type) {
  if (WindowsManagerV2* const windows = WindowsManagerV2::Instance()) windows->Show(type);
}

using Callbacks = ItemCallbacks;
using enum ItemStateType;
using enum ShopCostHelper::NotEnoughMoneyBehaviourType;
constexpr Source kSources[] = {
    {OnlyInChest, "Chest", "Items/txtOnlyInChest", "Items/btnToChests", &Callbacks::onInChests},
    {OnlyInBank, "Shop", "Items/txtOnlyInBank", "Items/btnToBank", &Callbacks::onInBank},
    {OnlyInSeason, "Calendar", "Items/txtOnlyInSeason", "Items/btnToSeason", &Callbacks::onInSeason},
    {OnlyInEvent, "Quests", "Items/txtOnlyInEvent", "Items/btnToEvent", &Callbacks::onInEvent},
    {OnlyInNewLevel, "Upgrade", "Items/txtOnlyInNewLevel", "", nullptr},
    {OnlyInWayToGlory, "Trophy", "Items/txtOnlyInWayToGlory", "", nullptr},
    {OnlyInDaily, "Gift", "Items/txtOnlyInDaily", "", nullptr},
    {OnlyInGacha, "IconACur", "Items/txtOnlyInGacha", "Items/btnToGacha", &Callbacks::onInGacha},
};

}  // namespace

void Craft(CCItem& item) {
  Blueprint* const blueprint = item.BlueprintRel.Get();
  if (!blueprint) {
    return ExceptionAnalytic::Instance().AddException("[ItemDetours.Craft(...)] Blueprint is null. item={0}", &item);
  }
  if (blueprint->CanBeCrafted()) {
    if (!ShopCostHelper::CanBuyCheck(blueprint->CraftCost, ShowAppropriateShopTab)) return;
    return ShopManager::Instance().CraftBlueprint(*blueprint);
  }
  if (item.State == OnlyInSeason) return ShowSeason(item);
  OnBlueprintWanted.HasHandlers() ? OnBlueprintWanted(*blueprint) : ShowChests(item);
}

void ShowChests(CCItem&) {
  ShowWindow(WindowType::BlackMarket);
}

void ShowBank(CCItem&) {
  MenuLinks::ShowShopTab("PacksTabV2");
}

void ShowSeason(CCItem&) {
  ShowWindow(WindowType::SeasonPass);
}

void ShowEvent(CCItem&) {
  ShowWindow(WindowType::GameEventsWindow);
}

void ShowGacha(CCItem&) {
  ShowWindow(WindowType::GachimuchiWindow);
}

const Source* SourceOf(const CCItem& item) {
  const auto* const found = std::ranges::find(kSources, item.State, &Source::state);
  return found != std::end(kSources) ? found : nullptr;
}

std::optional<StoreOffer> StoreOfferOf(const CCItem&) {
  return std::nullopt;
}

}  // namespace ItemDetours
