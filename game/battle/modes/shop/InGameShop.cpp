/*
 * Sells weapons, grenades, armour and defuse kits during a battle, for the local player and for
 * bots. The constructor turns each team's configuration into a list of goods, and a purchase names
 * its item by group and index in the buyer's list. A request is checked here first and then sent;
 * money is taken only when the server's response or event arrives, and both end in Pay. The shop
 * also remembers the local player's bought weapons and everyone's armour type, which later checks
 * rely on.
 */
#include "game/battle/modes/shop/InGameShop.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattleRequests.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/IWeaponController.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/modes/bomb/CS_BombGameMode.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/modes/BuyRoundEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeResponses.h"
#include "game/net/battle/modes/Variants.h"
#include "game/net/battle/state/MapWaypoints.h"
#include "game/net/battle/state/PlayerRecords.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"

using namespace engine;
using namespace battle;

// Both lists are built once here. _boughtPistol and _boughtWeapon point into them, so the lists
// must not be changed or rebuilt while the shop is in use.
InGameShop::InGameShop(IBattle& battle, const Config& swat, const Config& terror, BuyingCondition buyingCondition)
    : _battle(&battle),
      _swat(PrepareInGameShopItemsData(swat)),
      _terror(PrepareInGameShopItemsData(terror)),
      _buyingCondition(buyingCondition) {}

// --- Goods

std::vector<InGameShop::Group> InGameShop::PrepareInGameShopItemsData(const Config& config) {
  std::vector<Group> shop;
  const ShopManager& catalogue = ShopManager::Instance();
  for (const auto& [type, goods] : config.Shop) {
    // The group is added before its goods are looked up, so it stays in the shop, empty, even if
    // none of them is found. The reference is valid for this pass only, since the next
    // emplace_back may move the groups.
    Group& group = shop.emplace_back(type, std::vector<InGameShopItemData>());
    for (const Config::ShopItemData& sold : goods) {
      const CCItem* item = nullptr;
      // The group decides whether the weapons are searched, and the type then redirects grenades
      // and armour to their own lists. The ids are looked up per list, so the right list matters
      // as much as the id.
      if (type != ItemType::EQUIPMENT) item = ::FindItem(catalogue.Weapons, sold.ID);
      if (sold.Type == Config::EquipmentType::Grenade) item = ::FindItem(catalogue.Grenades, sold.ID);
      if (sold.Type == Config::EquipmentType::Armor) item = ::FindItem(catalogue.Wears, sold.ID);
      const bool isKit = sold.Type == Config::EquipmentType::DefuseKit;
      // A defuse kit is in none of the catalogue lists, so a null item is an error only for other
      // goods. The kit gets fixed names below.
      if (!item && !isKit) {
        Log::Info("[InGameShop.PrepareInGameShopItemsData] Can't find item with id '{0}' in shop!!", sold.ID);
        continue;
      }
      group.second.push_back({.Group = type,
                              .Index = sold.Index,
                              .ID = sold.ID,
                              .Cost = sold.Cost,
                              .Type = sold.Type,
                              .SystemName = isKit ? "CS_DefuseKit" : item->SystemName,
                              .NameTerm = isKit ? "HUD/txtDefuseKit" : item->Name});
      // For a kit the item is null, and dynamic_cast of a null pointer gives null, so both casts
      // are skipped without a separate check.
      if (const auto* const wear = dynamic_cast<const Wear*>(item)) group.second.back().Armor = wear->Additional_Armor;
      if (const auto* const weapon = dynamic_cast<const Weapon*>(item))
        group.second.back().ModelName = weapon->ModelName;
    }
  }
  return shop;
}

// Any team other than Terror gets the Swat goods, so the result is never empty-handed for an
// unusual team value.
const std::vector<InGameShop::Group>& InGameShop::GetInGameShopByTeam(BattleTeam team) const {
  return team == BattleTeam::Terror ? _terror : _swat;
}

// Compares the configured Index, not the position in the list. If goods 0, 1 and 2 are configured
// and 1 was left out as unknown, index 2 still finds the right item at position 1. The pointer
// refers to the shop's own list.
const InGameShop::InGameShopItemData* InGameShop::FindItem(BattleTeam team, ItemType group, uint8_t index) const {
  for (const auto& [type, items] : GetInGameShopByTeam(team)) {
    const auto item = std::ranges::find(items, index, &InGameShopItemData::Index);
    if (type == group && item != items.end()) return &*item;
  }
  return nullptr;
}

// --- Buying

bool InGameShop::IsOpenFor(const IBattlePlayer& fighter) const {
  if (fighter.IsDead()) return false;
  // With this condition neither the time limit nor the buying area matters.
  if (_buyingCondition == BuyingCondition::WhileShielded) return fighter.IsInvulnerable();
  const CS_PurchasingPoint* const area = _battle->MapWaypointsMngr().GetCSPurchasingPointByTeam(fighter.Team());
  // The last millisecond still counts, but the edge of the area does not: with a radius of 5, a
  // fighter at a distance of exactly 5 is outside. A map without an area for the team keeps the
  // shop closed.
  return BattleTimeMSec() <= TimeWhenPurchasingWillFinish && area &&
         Distance(area->Pos, fighter.WorldPosition()) < area->Radius;
}

// The first check that fails decides the reason that the player sees, so their order matters. A
// fighter who already has the weapon and also lacks the money is told about the weapon.
CS_ModeActionResult InGameShop::MayBuy(const IBattlePlayer& fighter, const InGameShopItemData& item) const {
  using enum CS_ModeActionResult;
  if (!IsOpenFor(fighter)) return PurchasingPeriodHasBeenFinished;
  if (HasWeapon(fighter, item)) return AlreadyHasWeapon;
  if (fighter.GameModeMoney() < item.Cost) return NotEnoughMoney;
  if (item.Type == Config::EquipmentType::Armor && MayBuyArmor(fighter, item) != OK) return MayBuyArmor(fighter, item);
  if (item.Type == Config::EquipmentType::DefuseKit) {
    // Only the bomb mode keeps track of kits. In other modes the cast gives null and this check is
    // passed over.
    auto* const withKits = dynamic_cast<CS_BombGameMode*>(&_battle->GameMode());
    if (withKits && withKits->Kits().Has(fighter)) return AlreadyHasDefuseKit;
  }
  // Null for fighters without this interface. They skip the grenade check and the check for being
  // busy with a shot.
  const auto* const local = dynamic_cast<const IFirstLookBattlePlayer*>(&fighter);
  if (local && item.Type == Config::EquipmentType::Grenade && MayBuyGrenade(*local, item) != OK) {
    return MayBuyGrenade(*local, item);
  }
  const bool isBusy = local && local->ShotController() && local->ShotController()->IsBusyWithAnything();
  IBattleRequests* const requests = _battle->RequestsOf(fighter.ActorID());
  // The price is taken only once the server has answered, so until then the money check would
  // still see the old amount. Refusing a second purchase while one is awaited prevents spending
  // the same money twice.
  const bool isBuying = requests && requests->IsAwaited<CS_BuyGameModeShopItemRequest>();
  return isBusy || isBuying ? WrongPlayerState : OK;
}

// Whether the fighter carries this weapon and will still have it in his next life. If he would spawn with another one,
// he can buy the weapon that he carries.
bool InGameShop::HasWeapon(const IBattlePlayer& fighter, const InGameShopItemData& item) const {
  if (item.Group == ItemType::EQUIPMENT || !fighter.WeaponController()) return false;
  const bool isCarried = std::ranges::any_of(fighter.WeaponController()->Slots(), [&item](const auto& slot) {
    return slot.second && slot.second->WeaponID == item.ID;
  });
  // A weapon that is not carried can never count as owned. Unless OffersAnyWeapon() holds,
  // carrying it is enough.
  if (!isCarried || !OffersAnyWeapon()) return isCarried;
  // Pistols are remembered apart from other weapons and are not affected by the random choice. If
  // a player carries his bought rifle and then turns random weapons on, there is no next weapon,
  // so he may buy the same rifle again. Purchases are remembered only for the local player, so for
  // others the answer here is no.
  const InGameShopItemData* const next = item.Group == ItemType::PISTOLS ? _boughtPistol : WeaponOfNextLife();
  return fighter.IsLocalPlayer() && next && next->ID == item.ID;
}

CS_ModeActionResult InGameShop::MayBuyGrenade(const IFirstLookBattlePlayer& fighter, const InGameShopItemData& item) {
  using enum CS_ModeActionResult;
  if (!fighter.GrenadesCtrl()) return OK;
  const Grenade* const grenade = ::FindItem(ShopManager::Instance().Grenades, item.ID);
  // The slot comes from the catalogue's grenade, because what matters is which grenade already
  // occupies the place that the new one would take.
  const BattleGrenade* const carried = grenade ? fighter.GrenadesCtrl()->GrenadeIn(grenade->Slot) : nullptr;
  if (!carried || carried->LoadedGrenadesCount <= 0) return OK;  // a thrown grenade stays in its slot with a count of 0
  if (carried->GrenadeID != item.ID) return GrenadeSlotIsBusyByAnotherGrenade;
  // With a maximum of 2, a fighter holding 1 of the same grenade may buy another, and one holding
  // 2 may not.
  return carried->LoadedGrenadesCount < carried->MaxLoadedAmmoForSpawn ? OK : GrenadeSlotIsFull;
}

// Whether the fighter has a use for this armour. He can buy the same one again only if his is damaged.
CS_ModeActionResult InGameShop::MayBuyArmor(const IBattlePlayer& fighter, const InGameShopItemData& item) const {
  using enum CS_ModeActionResult;
  const CS_ArmorType worn = ArmorTypeOf(fighter.ActorID());
  // The two kinds are told apart by this name alone, so armour with any other name is handled as
  // heavy.
  const bool isLight = item.SystemName == "LightArmor";
  if (worn == CS_ArmorType::Heavy && isLight) return AlreadyHasHeavyArmor;
  const bool isWornAlready = worn == (isLight ? CS_ArmorType::Light : CS_ArmorType::Heavy);
  // A fighter in heavy armour at 60 of 100 may buy heavy again, but at 100 he gets
  // HeavyArmorIsFull. One in light armour may change to heavy at any value.
  return !isWornAlready || fighter.Armor() < item.Armor ? OK : isLight ? LightArmorIsFull : HeavyArmorIsFull;
}

// Returns true only if a request was really sent. The money is untouched at this point. A refusal
// is logged for every fighter, but the event is raised only for the local player, so that bots'
// failed attempts do not reach his screen.
bool InGameShop::SendBuyGameModeShopItemRequest(IBattlePlayer& fighter, ItemType group, uint8_t index) {
  const InGameShopItemData* const item = FindItem(fighter.Team(), group, index);
  const CS_ModeActionResult result = item ? MayBuy(fighter, *item) : CS_ModeActionResult::UnknownInGameShopItem;
  if (result != CS_ModeActionResult::OK) {
    Log::Info("[InGameShop.SendBuyGameModeShopItemRequest] {0}, group={1}, index={2}, player=({3})", result, group,
              index, fighter.ToIDsAndNameString());
    if (fighter.IsLocalPlayer()) OnRefusedEvent(result);
    return false;
  }
  IBattleRequests* const requests = _battle->RequestsOf(fighter.ActorID());
  return requests && requests->SendOnce(CS_BuyGameModeShopItemRequest{
                         .ShopItemType = group, .ItemIndex = index, .ClientTimestamp = BattleTimeMSec()});
}

// The bought weapon is kept while random weapons are on, so it applies again once they are turned
// off.
const InGameShop::InGameShopItemData* InGameShop::WeaponOfNextLife() const {
  return _randomWeaponState ? nullptr : _boughtWeapon;
}

// Changes nothing locally. The flag follows the server's response, so a refused or lost request
// leaves it as it was.
bool InGameShop::SendToggleRandomWeaponStateRequest(IBattlePlayer& fighter) {
  IBattleRequests* const requests = _battle->RequestsOf(fighter.ActorID());
  return requests && requests->Send(CS_ToggleRandomWeaponStateRequest{});
}

bool InGameShop::ProcessResponse(const GameModeUniqueOperationResponse& r) {
  return Dispatch(
      r,
      [&](const CS_ToggleRandomWeaponStateResponse& toggle) {
        // The flag belongs to the local player, so an answer for a bot must not change it.
        if (toggle.IsSuccessful() && !toggle.BotActorID) _randomWeaponState = toggle.RandomWpnState;
      },
      [&](const CS_BuyGameModeShopItemResponse& purchase) {
        IBattlePlayer* const buyer = _battle->FindRequester(purchase.BotActorID);
        // The buyer may be gone by the time the answer arrives, and then there is nobody to
        // charge.
        if (!buyer) return;
        const bool isWeapon = purchase.ShopItemType != ItemType::EQUIPMENT;
        if (buyer->IsLocalPlayer() && isWeapon)
          _randomWeaponState = false;  // the server does the same, even if it refuses the purchase
        if (purchase.IsSuccessful()) return Pay(*buyer, purchase.ShopItemType, purchase.ItemIndex, true);
        if (buyer->IsLocalPlayer()) OnRefusedEvent(purchase.Result);
      });
}

// Takes the price and records the purchase for both a response and an event. The item is looked up
// in the list of the buyer's current team. isConfirmed is true only for the answer to a request,
// and only then is the bought-item event raised; the money event is raised both ways.
void InGameShop::Pay(IBattlePlayer& buyer, ItemType group, uint8_t index, bool isConfirmed) {
  const InGameShopItemData* const item = FindItem(buyer.Team(), group, index);
  if (!item) return Log::Error("[InGameShop] Can't find ShopItemData with index! group={0}, index={1}", group, index);
  buyer.TakeGameModeWeaponCost(item->Cost);
  OnGameModeMoneyAmountHasBeenChangedEvent(buyer);
  // Equipment is not remembered, because these pointers serve only to tell which weapons the local
  // player will carry in his next life.
  if (buyer.IsLocalPlayer() && group != ItemType::EQUIPMENT)
    (group == ItemType::PISTOLS ? _boughtPistol : _boughtWeapon) = item;
  if (isConfirmed) OnPlayerBoughtGameModeShopItemEvent(buyer, *item);
}

void InGameShop::ResetGameModeMoneyForAllPlayers(std::optional<int> firstRoundMoneyAmount) {
  for (const Ref<IBattlePlayer>& player : _battle->BattlePlayers()) {
    if (!player) continue;
    // An empty amount is passed on as it is, so its meaning is left to the player object.
    player->ResetGameModeMoney(firstRoundMoneyAmount);
    OnGameModeMoneyAmountHasBeenChangedEvent(*player);
  }
}

// --- Events of the battle

bool InGameShop::ProcessUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  // The result tells the game mode whether the event was the shop's. It counts as handled even if
  // the player was not found, so the mode does not pass it on to its base.
  return Dispatch(
      ev,
      [&](const CS_BuyGameModeShopItemEvent& purchase) {
        IBattlePlayer* const buyer = _battle->GetPlayer(purchase.ActorID);
        if (buyer) return Pay(*buyer, purchase.ShopItemType, purchase.ItemIndex, false);
        Log::Error("[InGameShop.ProcessBuyGameModeShopItemEvent] Can't find player! ev={0}", ev);
      },
      [&](const CS_ArmorTypeChangedEvent& armor) {
        IBattlePlayer* const player = _battle->GetPlayer(armor.ActorID);
        // An armour change for an unknown player is dropped without a log entry, unlike a
        // purchase.
        if (player) ChangePlayerArmorType(*player, armor.CurrentArmorType);
      });
}

// Overwrites the type from the previous life, including armour that was kept between rounds, so
// the spawn data has the last word. Data without an armour type counts as 0.
void InGameShop::ProcessPlayerSpawn(IBattlePlayer& player, const SpawnDC& spawnData) {
  ChangePlayerArmorType(player, static_cast<CS_ArmorType>(spawnData.CS_ArmorType.value_or(0)));
}

// Removes the armour of a dead player. Players whom the mode kills between rounds keep theirs.
void InGameShop::ProcessPlayerDeath(IBattlePlayer& victim, KillerType killerType) {
  if (killerType != KillerType::GameMode) ChangePlayerArmorType(victim, CS_ArmorType::None);
}

// Uses find because the function is const and must not add entries. A player without a record
// counts as wearing nothing.
CS_ArmorType InGameShop::ArmorTypeOf(ActorId actorID) const {
  const auto found = _armor.find(actorID);
  return found != _armor.end() ? found->second : CS_ArmorType::None;
}

void InGameShop::ChangePlayerArmorType(IBattlePlayer& player, CS_ArmorType type) {
  // Stored before the event, so a listener that calls ArmorTypeOf already gets the new type. The
  // event is raised even if the type is the same as before.
  _armor[player.ActorID()] = type;
  OnPlayerArmorTypeChangedEvent(player, type);
}
