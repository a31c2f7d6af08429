// Console commands that buy and upgrade items, and open chests.

#include "engine/base/Log.h"
#include "game/debug/ProfileConsole.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/abilities/AbilityGachaManager.h"
#include "game/progression/tracks/ArmoryManager.h"
#include "game/shop/chests/ShopChestsManager.h"

using namespace engine;

namespace {

Weapon* WeaponInSlot(int slot) {
  UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  return kit ? kit->WeaponSlot.GetSlotItemModel(slot) : nullptr;
}

void LogContents(const ChestResult* result) {
  std::string text = result ? "The chest holds" : "The chest stays closed";
  for (const Reward& reward : result ? *result : ChestResult()) text += Format("\n{0}", reward);
  Log::Info("[ProfileConsole] {0}", text);
}

void OpenAnyChest(ChestType type) {
  ShopChestsManager& chests = ShopChestsManager::Instance();
  for (const auto& chest : Inventory::Instance().Chests()) {
    if (chest->Type != type) continue;
    chest->Count > 0 ? chests.OpenChest(*chest) : chests.OpenVideoChest(type, "", "");
    return;
  }
  Log::Error("[ProfileConsole] There is no chest {0}", type);
}

}  // namespace

void ProfileConsole::AddShop() {
  const auto add = [this]<class T>(const char* name, const ItemList<T>& items, auto buy) {
    Console::AddAction(this, name, [this, &items, buy] {
      if (T* const item = ShopManager::GetItemByID(items, _item.Get())) buy(ShopManager::Instance(), *item);
    });
  };
  const ShopManager& shop = ShopManager::Instance();
  add("Buy weapon", shop.Weapons, [](ShopManager& shop, Weapon& item) { shop.BuyWeapon(item); });
  add("Buy wear", shop.Wears, [](ShopManager& shop, Wear& item) { shop.BuyWear(item); });
  add("Buy killstreak", shop.KillStreaks,
      [this](ShopManager& shop, KillStreak& item) { shop.BuyKillStreak(item, _slot.Get()); });
  add("Buy part", shop.WeaponParts, [this](ShopManager& shop, WeaponPart& item) {
    if (Weapon* const weapon = WeaponInSlot(_slot.Get())) shop.BuyWeaponPart(item, *weapon);
  });
  add("Buy grenades", shop.Grenades,
      [](ShopManager& shop, Grenade& item) { shop.BuyGrenade(item, DurationType::DAY); });
  add("Buy boosters", shop.Boosters,
      [](ShopManager& shop, Booster& item) { shop.BuyBooster(item, DurationType::DAY); });

  const auto upgrade = [](auto buy) {
    return [buy](IUpgradableCCItem& item) {
      if (item.Upgrade) (ShopManager::Instance().UpgradesManager.*buy)(*item.Upgrade);
    };
  };
  AddForOwned<Weapon>("Upgrade weapon", upgrade(&ShopUpgradesManager::BuyWeaponUpgrade));
  AddForOwned<Wear>("Upgrade wear", upgrade(&ShopUpgradesManager::BuyWearUpgrade));
  AddForOwned<KillStreak>("Upgrade killstreak", [](KillStreak& item) {
    if (item.Upgrade)
      ShopManager::Instance().UpgradesManager.BuyKillStreakUpgrade(*item.Upgrade, item.IsUsedByLocalUser());
  });
  Console::AddAction(this, "Finish upgrade", [] {
    ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
    if (BaseUpgrade* const running = upgrades.CurrentActiveDelayedUpgrade())
      upgrades.ForceFinishKillstreakUpgrade(*running, 0);
  });

  Console::AddAction(this, "Draw ability", [] { AbilityGachaManager::Instance().Spin(); });
  Console::AddAction(this, "Craft ability", [this] {  // "Item" is the ability's id
    const AbilityManagerV2& abilities = AbilityManagerV2::Instance();
    const int id = _item.Get();
    if (const auto* const next = abilities.Find(id, AbilityManagerV2::OwnedRank(id) + 1))
      AbilityManagerV2::Instance().CraftAbility(*next);
  });
  Console::AddAction(this, "Claim armory step", [] {
    ArmoryManager::Instance().TakeArmoryStepReward({&ArmoryManager::Instance(), [](bool isDone) {
                                                      Log::Info("[ProfileConsole] The armory's reward: {0}", isDone);
                                                    }});
  });

  ShopChestsManager& chests = ShopChestsManager::Instance();
  chests.OnChestOpenedEvent.Add(this, [](InventoryChest&, const ChestResult* result) { LogContents(result); });
  chests.OnChestBoughtEvent.Add(this, [](ShopChest&, const ChestResult* result) { LogContents(result); });
  chests.OnVideoChestOpenedEvent.Add(this, [](ChestType, const ChestResult* result) { LogContents(result); });
  Console::AddAction(this, "Open chest", [this] { OpenAnyChest(ChestType{_item.Get()}); });
  Console::AddAction(this, "Buy chest", [this] {
    for (const auto& chest : ShopManager::Instance().Chests) {
      if (chest->Type == ChestType{_item.Get()}) return void(ShopChestsManager::Instance().BuyChest(*chest));
    }
  });
}
