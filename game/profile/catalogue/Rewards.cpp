/*
 * Applies rewards to the local profile and sets up rented items. Grant takes the list in order and
 * passes each reward on by its kind. An item goes through GrantItem, which settles upgrades first,
 * then the count, the inventory, the equipping and the bought event. Weapons and parts are
 * collected on the way and joined by FitParts only after the whole list has been added, so their
 * order in the list does not matter. The source of a reward decides what is equipped, skipped or
 * reported.
 */
#include "game/profile/catalogue/Rewards.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Medal.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/InventoryRecords.h"
#include "game/records/ProgressionRecords.h"

using namespace engine;

namespace Rewards {

namespace {

// Raises the event that reports a purchase of this item. Rewards use the same event.
void RaiseBoughtEvent(CCItem& item) {
  ShopManager& shop = ShopManager::Instance();
  switch (item.ItemType()) {
    case CCItemType::WEAPON:
      return shop.OnBuyWeaponRequestDone(static_cast<Weapon&>(item), true);
    case CCItemType::WEAR:
      return shop.OnBuyWearRequestDone(static_cast<Wear&>(item), true);
    case CCItemType::WEAPON_PART:
      return shop.OnBuyWeaponPartRequestDone(static_cast<WeaponPart&>(item), true);
    case CCItemType::KILLSTREAK:
      return shop.OnBuyKillStreakRequestDone(static_cast<KillStreak&>(item), true);
    case CCItemType::GRENADE:
      return shop.OnBuyGrenadeRequestDone(static_cast<Grenade&>(item), true);
    case CCItemType::BOOSTER:
      return shop.OnBuyBoosterRequestDone(static_cast<Booster&>(item), true);
    // Other types, such as cards, logos and medals, raise no event here.
    default:
      return;
  }
}

void AddToInventory(CCItem& item, bool isNew) {
  Inventory& inventory = Inventory::Instance();
  switch (item.ItemType()) {
    case CCItemType::CARD:
      return inventory.AddCard(item.ItemID, isNew);
    case CCItemType::LOGO:
      return inventory.AddLogo(item.ItemID, isNew);
    case CCItemType::MEDAL:
      return inventory.AddMedal(item.ItemID, isNew);
    default:
      inventory.AddItem(&item, isNew);
  }
}

// Equips a reward, depending on its type and source. Cards and logos are equipped unless they come from a chest, most
// other items only if they come from a pack or a new level.
void EquipReward(CCItem& item, RewardSource source) {
  const bool isPack = source == RewardSource::BankPack, isLevel = source == RewardSource::NewLevel;
  switch (item.ItemType()) {
    case CCItemType::WEAPON_PART:
      // Parts are not equipped one by one. FitParts attaches those of a pack once all its weapons
      // are known.
      return;
    case CCItemType::KILLSTREAK:
      // The first slot is used if it is free, otherwise the second, even if that one is taken.
      // Without a selected kit nothing is equipped.
      if (UserKit* const kit = LocalUser::KitsCtrl().SelectedKit(); kit && isLevel) {
        const int slot =
            kit->KillStreakSlot.IsSet(KillStreakSlot::First) ? KillStreakSlot::Second : KillStreakSlot::First;
        kit->KillStreakSlot.Set(static_cast<KillStreak*>(&item), slot, true);
      }
      return;
    case CCItemType::MEDAL:
      if (isPack) {
        LocalMedalSlot& medals = LocalUser::MedalSlot();
        // SetMedals takes two medals, so the one in the second slot is read and passed back in
        // beside the new one.
        medals.SetMedals(static_cast<Medal*>(&item), medals[MedalSlotType::Second], true);
      }
      return;
    case CCItemType::CARD:
    case CCItemType::LOGO:
      if (source != RewardSource::Chest) item.EquipToLocalUser(true);
      return;
    case CCItemType::WEAPON:
    case CCItemType::WEAR:
      if (isPack || isLevel) item.EquipToLocalUser(true);
      return;
    default:
      if (isPack) item.EquipToLocalUser(true);
  }
}

// Adds the reward to the inventory, unless the player owns a higher upgrade of it. Returns the item that the player
// owns now, or null if the catalogue does not contain the reward.
CCItem* GrantItem(const Reward& reward, RewardSource source) {
  CCItem* const item = ShopManager::Instance().GetItemByID(reward.itemType, reward.id);
  if (!item) return nullptr;
  if (auto* const upgradable = dynamic_cast<IUpgradableCCItem*>(item)) {
    ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
    // Compares the reward with the item of the same upgrade chain that the player has. If rank 3
    // is owned, a reward of rank 2 changes nothing and the owned item is returned. If rank 1 is
    // owned, the reward replaces it. If the reward itself is owned, neither line applies and the
    // code below runs.
    IUpgradableCCItem* const owned = upgrades.OwnedOfChain(*upgradable);
    if (owned && upgrades.GetUpgradeRank(*owned) > upgrades.GetUpgradeRank(*upgradable)) return owned;
    if (owned && owned != upgradable) upgrades.ReplaceItem(*owned, *upgradable);
  }
  // Read before the item is added, so that it tells whether the player had it until now.
  const bool isNew = !item->IsBuyed;
  if (auto* const consumable = dynamic_cast<IConsumableCCItem*>(item)) consumable->ChangeCount(reward.count, true);
  AddToInventory(*item, isNew);
  // An item from a new level that the player already had leaves the equipment alone. From the
  // other sources it goes through EquipReward like a new one.
  if (isNew || source != RewardSource::NewLevel) EquipReward(*item, source);
  if (source != RewardSource::Chest) RaiseBoughtEvent(*item);
  return item;
}

void GrantCurrency(const Reward& reward, RewardSource source) {
  using enum ShopCost::Currency;
  const ShopCost::Currency currency = reward.Currency();
  const bool isInReply = currency == VCur || currency == RCur || currency == PVPCur;
  // Adding these here as well would count them twice. Other currencies of a pack, and these three
  // from other sources, are added below.
  if (source == RewardSource::BankPack && isInReply) return;
  LocalUser::SetBalance(currency, LocalUser::Balance(currency) + reward.count);
}

void GrantExperience(int experience) {
  // Reaching the limit exactly is enough: with 950 of 1000 points, a reward of 50 triggers the
  // reload.
  LocalUser::SetExp(LocalUser::Exp() + experience);
  // The player has reached a new level. Its rewards come with the reloaded profile.
  if (LocalUser::Exp() >= LocalUser::MaxExp()) GMNetworkManager::Instance().ReloadProfile();
}

// Attaches the parts of a pack to its weapons.
void FitParts(const std::vector<Weapon*>& weapons, std::vector<WeaponPart*> parts) {
  for (Weapon* weapon : weapons) {
    std::vector<WeaponPart*> fitting;
    // The predicate also collects: a part that suits this weapon moves from the list to `fitting`,
    // so a later weapon cannot get it too. If a part suits two weapons, the first one takes it.
    // Parts that suit none stay unattached.
    std::erase_if(parts, [&](WeaponPart* part) {
      if (!weapon->IsWeaponPartSuitable(part)) return false;
      fitting.push_back(part);
      return true;
    });
    // The included parts are equipped only if the pack has none for this weapon. Otherwise they
    // would compete with the parts that are fitted on the next line.
    ShopManager::Instance().CheckDefaultWeaponParts(weapon, fitting.empty());
    if (!fitting.empty()) Inventory::Instance().SetWeaponPartsDelayed(weapon, fitting);
  }
}

}  // namespace

void Grant(const Reward& reward, RewardSource source) {
  Grant(std::vector{reward}, source);
}

void Grant(const std::vector<Reward>& rewards, RewardSource source) {
  std::vector<Weapon*> weapons;
  std::vector<WeaponPart*> parts;
  for (const Reward& reward : rewards) {
    switch (reward.kind) {
      case Reward::Kind::Currency:
        GrantCurrency(reward, source);
        break;
      case Reward::Kind::Experience:
        GrantExperience(reward.count);
        break;
      case Reward::Kind::Item: {
        CCItem* const item = GrantItem(reward, source);
        // GrantItem returns null for an unknown item, and the casts then give null as well, so
        // nothing is collected. If a higher upgrade is owned, that weapon is collected and can
        // receive the parts.
        if (auto* const weapon = dynamic_cast<Weapon*>(item)) weapons.push_back(weapon);
        if (auto* const part = dynamic_cast<WeaponPart*>(item)) parts.push_back(part);
        break;
      }
      case Reward::Kind::Blueprint:
        Inventory::Instance().AddBlueprint(reward.id, reward.count);
        break;
      case Reward::Kind::Chest:
        for (int i = 0; i < reward.count; ++i)
          Inventory::Instance().AddChest({.cT = static_cast<uint32_t>(reward.id), .cnt = 1});
        break;
      case Reward::Kind::Premium:
        LocalUser::ExtendPremium(reward.count);
        break;
      case Reward::Kind::SeasonPass:
        LocalUser::ProcessBoughtUserSeasonPass({.sid = reward.id, .s = 1});
        break;
    }
  }
  // Only a pack hands over its parts. For the other sources the list is empty, but the call is
  // still needed, because it requests the included parts of the new weapons.
  FitParts(weapons, source == RewardSource::BankPack ? std::move(parts) : std::vector<WeaponPart*>());
}

Reward GrantStep(const Reward& reward, RewardSource source, const SignedChange::Reply& reply) {
  // With 0 credits, the claimed reward is added here and returned. With 250, nothing is added here
  // and the result is a currency reward of 250.
  const int credits = reply.As<JSON_StepReward>().vc;
  if (credits == 0) {
    Grant(reward, source);
    return reward;
  }
  // The game-logic server adds them to the balance. The item is not granted again, because that would equip a card.
  return {.kind = Reward::Kind::Currency, .id = static_cast<int>(ShopCost::Currency::VCur), .count = credits};
}

// Adds one minute for each day: a week is 604,800 + 420 = 605,220 seconds. Types without a case of
// their own count as one day.
int GetDurationInSecs(DurationType type) {
  constexpr int kSecondsPerMinute = 60, kSecondsPerDay = 86'400;
  switch (type) {
    case DurationType::PERMANENT:
      return 0;
    case DurationType::WEEK:
      return 7 * kSecondsPerDay + 7 * kSecondsPerMinute;
    case DurationType::MONTH:
      return 30 * kSecondsPerDay + 30 * kSecondsPerMinute;
    default:
      return kSecondsPerDay + kSecondsPerMinute;
  }
}

void PrepareItemWithDurationForUsing(CCRentableItem& item, int durationSec) {
  if (durationSec == 0) durationSec = GetDurationInSecs(ShopCost::SelectedDuration);
  // Only a positive duration extends the rental. This comes first, so that the inventory and the
  // DurationManager receive the item with its new rental.
  if (durationSec > 0) item.ExtendRentDuration(durationSec);
  Inventory::Instance().AddItem(&item, false);
  DurationManager::Instance().Add(&item);
}

}  // namespace Rewards
