#include "game/debug/ProfileConsole.h"

#include "engine/base/Log.h"
#include "game/core/types/Currencies.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/StatisticManager.h"
#include "game/startup/ConnectionManager.h"

using namespace engine;

namespace {

void LogMissing(std::string_view what, int number) {
  Log::Error("[ProfileConsole] There is no {0} {1}", what, number);
}

// Logs the player's level, balances, items and kits. Items in use and the selected kit are marked with a star.
void ShowProfile() {
  std::string text = Format("{0}, level {1}:", LocalUser::Name(), LocalUser::Level());
  for (const CurrencyInfo& info : CurrencyInfo::All()) {
    text += Format(" {0}={1}", info.currency, LocalUser::Balance(info.currency));
  }
  std::map<CCItemType, std::string> kinds;
  for (const CCItem* item : Inventory::Instance().Owned<CCItem>()) {
    kinds[item->ItemType()] += Format(" {0}{1}{2}", item->ItemID, item->IsUsedByLocalUser() ? "*" : "",
                                      item->SystemName.empty() ? "" : " (" + item->SystemName + ")");
  }
  for (const Blueprint* blueprint : Inventory::Instance().Blueprint()) {
    kinds[CCItemType::BLUEPRINT] +=
        Format(" {0} ({1} of {2})", blueprint->ID, blueprint->CurrentCount(), blueprint->NeededToCraftCount);
  }
  for (const auto& [type, items] : kinds) text += Format("\n{0}:{1}", type, items);
  text += "\nKits:";
  for (const UserKit* kit : LocalUser::KitsCtrl().Kits()) {
    if (!kit->IsEmpty) text += Format(" {0}{1}", kit->Slot, kit == LocalUser::KitsCtrl().SelectedKit() ? "*" : "");
  }
  Log::Info("[ProfileConsole] {0}", text);
}

void ShowStatistics(const StatisticManager::Advanced* player) {
  if (!player) return;
  Log::Info("[ProfileConsole] {0}, level {1}: {2} kills, {3} deaths, {4} wins in {5}, {6} weapons used", player->Name,
            player->Level, player->Kill, player->Death, player->Win, player->PlayedTimeString(),
            player->WeaponStat.size());
}

// Returns the selected kit. Only for the commands of AddForItem, which check that there is one.
UserKit& Kit() {
  return *LocalUser::KitsCtrl().SelectedKit();
}

}  // namespace

void ProfileConsole::AddForItem(const char* name, CCItem* (*find)(int id), std::function<void(CCItem&)> run) {
  Console::AddAction(this, name, [this, find, run] {
    CCItem* const item = find(_item.Get());
    item&& LocalUser::KitsCtrl().SelectedKit() ? run(*item) : LogMissing("owned item", _item.Get());
  });
}

void ProfileConsole::OnStart() {
  Console::AddAction(this, "Show profile", &ShowProfile);
  Console::AddAction(this, "Refresh profile", [] { ConnectionManager::GMNetworkManager().ReloadProfile(); });
  AddEquipping();
  AddKits();
  AddParts();
  AddBlueprints();
  AddStatistics();
  AddShop();
  AddBank();
}

void ProfileConsole::AddEquipping() {
  const auto equip = [](CCItem& item) { item.EquipToLocalUser(false); };
  AddForOwned<Weapon>("Equip weapon", equip);
  AddForOwned<Wear>("Equip wear", equip);
  AddForOwned<Wear>("Take wear off", [](Wear& wear) { Kit().View.Undress(&wear, false); });
  AddForOwned<Grenade>("Equip grenade", equip);
  AddForOwned<Booster>("Equip booster", equip);
  AddForOwned<KillStreak>("Equip killstreak",
                          [this](KillStreak& item) { Kit().KillStreakSlot.Set(&item, _slot.Get(), false); });
  AddForOwned<Card>("Equip card", equip);
  AddForOwned<Logo>("Equip logo", equip);
  AddForOwned<Medal>("Equip medal", [this](Medal& medal) {
    LocalMedalSlot& shown = LocalUser::MedalSlot();
    const bool isFirst = _slot.Get() == static_cast<int>(MedalSlotType::First);
    shown.SetMedals(isFirst ? &medal : shown[MedalSlotType::First], isFirst ? shown[MedalSlotType::Second] : &medal,
                    false);
  });
}

void ProfileConsole::AddKits() {
  Console::AddAction(this, "Select kit", [this] {
    const UserKit* const kit = LocalUser::KitsCtrl()[_slot.Get()];
    kit && !kit->IsEmpty ? LocalUser::KitsCtrl().SelectKit(kit->Slot) : LogMissing("bought kit", _slot.Get());
  });
  Console::AddAction(this, "Buy kit", [this] { LocalUser::KitsCtrl().BuyNewSlot(_slot.Get(), {}); });
}

// Adds the commands for weapon parts. They change the weapon in slot `Slot` of the selected kit.
void ProfileConsole::AddParts() {
  const auto add = [this](const char* name, void (Inventory::*change)(Weapon*, WeaponPart*)) {
    AddForOwned<WeaponPart>(name, [this, change](WeaponPart& part) {
      Weapon* const weapon = Kit().WeaponSlot.GetSlotItemModel(_slot.Get());
      if (!weapon || !weapon->IsWeaponPartSuitable(&part)) return LogMissing("fitting weapon in slot", _slot.Get());
      (Inventory::Instance().*change)(weapon, &part);
      weapon->PartSlot().SendChangesToAjax(false);
    });
  };
  add("Fit part", &Inventory::SetWeaponPart);
  add("Remove part", &Inventory::UnsetWeaponPart);
  AddForOwned<Weapon>("Check default parts",
                      [](Weapon& weapon) { ShopManager::Instance().CheckDefaultWeaponParts(&weapon, true); });
}

void ProfileConsole::AddBlueprints() {
  const auto add = [this](const char* name, std::function<void(ShopManager&, Blueprint&)> run) {
    Console::AddAction(this, name, [this, run] {
      ShopManager& shop = ShopManager::Instance();
      if (Blueprint* const blueprint = shop.GetBlueprintByID(_item.Get())) run(shop, *blueprint);
    });
  };
  add("Buy blueprints", [this](ShopManager& shop, Blueprint& plan) { shop.BuyBlueprints(plan, _count.Get()); });
  add("Sell blueprints", [this](ShopManager& shop, Blueprint& plan) { shop.SellBlueprints(plan, _count.Get()); });
  add("Craft blueprint", &ShopManager::CraftBlueprint);
}

void ProfileConsole::AddStatistics() {
  using Kind = StatisticManager::Kind;
  Console::AddAction(this, "Show statistics", [this] {
    StatisticManager::Instance().View(_item.Get() != 0 ? _item.Get() : LocalUser::UserID(), &ShowStatistics);
  });
  Console::AddAction(this, "Clear statistics", [] { StatisticManager::Instance().ClearStatistic(Kind::Player); });
  Console::AddAction(this, "Clear weapon statistics",
                     [] { StatisticManager::Instance().ClearStatistic(Kind::Weapons); });
}
