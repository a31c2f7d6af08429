/*
 * Knows where items come from and leads the player there. A table maps an item's state to a sign,
 * a hint and either a button or a number for the hint, and SourceOf looks it up. The Show
 * functions open the matching window through ShowWindow or MenuLinks, and some raise an event or
 * choose an entry so that the window shows the right thing. Craft falls back on them when copies
 * of a blueprint are missing. IsObtainable and StoreOfferOf deal with items of the state
 * OnlyInBank, which depend on whether the server has a store.
 */
#include "game/ui/menu/items/ItemSources.h"

#include "engine/base/Log.h"
#include "engine/text/Localisation.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/gacha/GachaManager.h"
#include "game/progression/levels/SEventsManager.h"
#include "game/progression/tracks/SeasonsManager.h"
#include "game/progression/tracks/WayToGloryManager.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/ui/menu/frame/MenuLinks.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"

using namespace engine;

namespace ItemSources {

namespace {

// Shows the window or, if it is still locked, a popup with the level that unlocks it.
void ShowWindow(WindowType type, WindowsManagerV2::OnFaded onFaded = {}) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  int neededLevel = 0;
  // Without a windows manager there is nothing to open, so the request is dropped. If the window
  // is locked, onFaded is dropped too.
  if (!windows) return;
  if (AccessLimiter::IsWindowAccessible(type, LocalUser::Level(), neededLevel)) {
    windows->Show(type, std::move(onFaded));
  } else if (InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>()) {
    popup->FillWithText(WindowBaseV2::TitleOf(type), Localisation::Translate("Gui/hoverTxtLevelNotEnoughForAction",
                                                                             {{"LEVEL", ToText(neededLevel)}}));
  }
}

using Callbacks = ItemCallbacks;
using enum ItemStateType;
using enum ShopCostHelper::NotEnoughMoneyBehaviourType;
// Each entry has either an action with a button caption or a function for the number in its hint.
// The lambdas must not capture anything, because they are stored as plain function pointers. An
// item whose state is not listed here has no source, so it is treated as sold or crafted.
constexpr Source kSources[] = {
    {OnlyInChest, "Chest", "Items/txtOnlyInChest", "Items/btnToChests", &Callbacks::onInChests},
    {OnlyInBank, "Shop", "Items/txtOnlyInBank", "Items/btnToBank", &Callbacks::onInBank},
    {OnlyInSeason, "Calendar", "Items/txtOnlyInSeason", "Items/btnToSeason", &Callbacks::onInSeason},
    {OnlyInEvent, "Quests", "Items/txtOnlyInEvent", "Items/btnToEvent", &Callbacks::onInEvent},
    {OnlyInNewLevel, "Upgrade", "Items/txtOnlyInNewLevel", "", nullptr,
     [](const CCItem& item) { return SEventsManager::Instance().GetLvlWithReward(item); }},
    {OnlyInWayToGlory, "Trophy", "Items/txtOnlyInWayToGlory", "", nullptr,
     [](const CCItem& item) { return WayToGloryManager::Instance().GetNeededPointsToReward(item); }},
    {OnlyInDaily, "Gift", "Items/txtOnlyInDaily", "", nullptr,
     [](const CCItem& item) { return SeasonsManager::Instance().GetDailyStepWithReward(item); }},
    {OnlyInGacha, "IconACur", "Items/txtOnlyInGacha", "Items/btnToGacha", &Callbacks::onInGacha},
};

}  // namespace

void Craft(CCItem& item) {
  Blueprint* const blueprint = item.BlueprintRel.Get();
  if (!blueprint) {
    return ExceptionAnalytic::Instance().AddException("[ItemSources.Craft(...)] Blueprint is null. item={0}", &item);
  }
  if (blueprint->CanBeCrafted()) {
    // Reached with enough copies but too little money: nothing is crafted, and the check is told
    // to show the appropriate shop tab.
    if (!ShopCostHelper::CanBuyCheck(blueprint->CraftCost, ShowAppropriateShopTab)) return;
    return ShopManager::Instance().CraftBlueprint(*blueprint);
  }
  // Comes before the fallback, so missing copies of a seasonal item lead to the season pass and
  // not to the chests.
  if (item.State == OnlyInSeason) return ShowSeason(item);
  OnBlueprintWanted.HasHandlers() ? OnBlueprintWanted(*blueprint) : ShowChests(item);
}

void ShowChests(CCItem&) {
  ShowWindow(WindowType::BlackMarket);
}

void ShowChest(ShopChest& chest) {
  // The event is raised from the callback of the window, not right away, so that the black market
  // is there to handle it. If the window is locked, the event is not raised.
  ShowWindow(WindowType::BlackMarket, {&chest, [&chest](WindowBaseV2&) { OnChestWanted(chest); }});
}

void ShowBank(CCItem&) {
  MenuLinks::ShowShopTab("PacksTabV2");
}

void ShowSeason(CCItem&) {
  ShowWindow(WindowType::SeasonPass);
}

void ShowEvent(CCItem& item) {
  ShowWindow(WindowType::GameEventsWindow, {&item, [&item](WindowBaseV2& window) { OnEventWanted(window, item); }});
}

// The gacha is chosen before the window opens, so that the window can start with it. If no gacha
// has the item, the error is logged and the window opens with the choice unchanged.
void ShowGacha(CCItem& item) {
  const GachaData* const gacha = GachaManager::Instance().GetGachaWithReward(item);
  gacha ? GachaManager::Instance().Choose(gacha->ID)
        : Log::Error("Item {0} {1} not found in gachas", item.ItemType(), item.ItemID);
  ShowWindow(WindowType::GachimuchiWindow);
}

// The pointer refers to the constant table, so it stays valid and callers may keep it.
const Source* SourceOf(const CCItem& item) {
  const auto* const found = std::ranges::find(kSources, item.State, &Source::state);
  return found != std::end(kSources) ? found : nullptr;
}

// Only an item with the state OnlyInBank that is not owned, on a server without a store, needs the
// search. It is then obtainable if some set pack contains it, compared by type and id.
bool IsObtainable(const CCItem& item) {
  if (item.IsBuyed || item.State != OnlyInBank || InAppPurchasesManager::HasStore()) return true;
  return std::ranges::any_of(BankManager::Instance().AllSetPacks, [&](const auto& pack) {
    return std::ranges::any_of(pack->Items, [&](const BankSetPack::BankSetItem& each) {
      return each.Reward && each.Reward->IsItem(item.ItemType(), item.ItemID);
    });
  });
}

std::optional<StoreOffer> StoreOfferOf(const CCItem& item) {
  // Items in other states never get an offer, even if the bank has a pack for them.
  if (item.State != OnlyInBank || !InAppPurchasesManager::HasStore()) return std::nullopt;
  const BankManager& bank = BankManager::Instance();
  const std::pair<CCItemType, const BankManager::List<BankPack>*> kinds[] = {
      {CCItemType::WEAPON, &bank.Weapons},
      {CCItemType::WEAR, &bank.Wears},
      {CCItemType::KILLSTREAK, &bank.Killstreaks}};
  // The bank keeps a separate list of packs for each of these three types. Any other type, such as
  // WEAPON_PART, finds no list and so gets no offer.
  const auto* const kind = std::ranges::find(kinds, item.ItemType(), [](const auto& each) { return each.first; });
  const BankPack* const pack = kind != std::end(kinds) ? BankManager::FindPack(*kind->second, item.ItemID) : nullptr;
  if (!pack) return std::nullopt;
  // An unknown price still yields an offer, with an empty price. Callers must therefore check the
  // price as well as the optional.
  return StoreOffer{pack->SystemName, StoreCheckout::PriceOf(pack->SystemName).value_or("")};
}

}  // namespace ItemSources
