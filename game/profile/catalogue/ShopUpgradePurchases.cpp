// The purchase of upgrades, and the end of their delays.

#include "engine/web/Http.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/BankRecords.h"
#include "game/records/InventoryRecords.h"

using namespace engine;

struct ShopUpgradesManager::Trade {
  UrlType url;
  SignedChange::Operation operation;
  const Event<const BoughtUpgrade&>& done;
  int ksSlot = 0;
};

namespace {

Blueprint* BlueprintOf(const BaseUpgrade& upg) {
  if (upg.Currency != BaseUpgrade::UpgradeCurrency::BlueprintsAndMoney) return nullptr;
  return ShopManager::Instance().GetBlueprintByID(upg.BlueprintID);
}

}  // namespace

void ShopUpgradesManager::Init() {
  DurationManager& durations = DurationManager::Instance();
  durations.OnEnd.RemoveReceiver(*this);
  durations.OnEnd.Add(this, &ShopUpgradesManager::OnDurationEnd);
  GMNetworkManager& gameLogic = GMNetworkManager::Instance();
  gameLogic.OnChangeConnectionState.RemoveReceiver(*this);
  gameLogic.OnChangeConnectionState.Add(this, &ShopUpgradesManager::FinishExpiredDelays);
  Inventory::OnLoad.RemoveReceiver(*this);
  Inventory::OnLoad.Add(this, &ShopUpgradesManager::FinishExpiredDelays);
  _refusedChain = 0;
}

bool ShopUpgradesManager::Decline() {
  OnDeclineUpgrade(false);
  return false;
}

bool ShopUpgradesManager::HasBlueprintsFor(const BaseUpgrade& upg) {
  const Blueprint* const blueprint = BlueprintOf(upg);
  return !blueprint || blueprint->CurrentCount() >= upg.BlueprintCountToUpgrade;
}

bool ShopUpgradesManager::MeetsRequirements(const BaseUpgrade& upg) {
  if (upg.IsLocked() || !upg.IsEnabled || !upg.RewardShopItem) return false;
  if (HasBlueprintsFor(upg)) return true;
  Log::Warning("[ShopUpgradesManager] Upgrade {0} takes {1} copies of blueprint {2}, and the player has fewer",
               upg.UpgradeID, upg.BlueprintCountToUpgrade, upg.BlueprintID);
  OnBlueprintsMissing(upg);
  return false;
}

// --- buying

bool ShopUpgradesManager::BuyWeaponUpgrade(BaseUpgrade& upg) {
  return Buy(upg,
             {UrlType::BUY_WEAPON_UPGRADE_URL, &GMNetworkManager::BuyWeaponUpgrade, OnBuyWeaponUpgradeRequestDone});
}

bool ShopUpgradesManager::BuyWearUpgrade(BaseUpgrade& upg) {
  return Buy(upg, {UrlType::BUY_WEAR_UPGRADE_URL, &GMNetworkManager::BuyWearUpgrade, OnBuyWearUpgradeRequestDone});
}

bool ShopUpgradesManager::BuyKillStreakUpgrade(BaseUpgrade& upg, int ksSlot) {
  if (upg.IsDelayedUpgrade() && HasActiveDelayedUpgrade()) {
    Log::Error("[ShopUpgradesManager.BuyKillStreakUpgrade] Some delayed upgrade is already active!");
    return Decline();
  }
  // The web server starts a delay itself, so only an immediate upgrade is sent to the game-logic server.
  return Buy(upg, {UrlType::BUY_KILLSTREAK_UPGRADE_URL,
                   upg.IsDelayedUpgrade() ? nullptr : &GMNetworkManager::BuyKillstrikeUpgrade,
                   OnBuyKillStreakUpgradeRequestDone, ksSlot});
}

bool ShopUpgradesManager::Buy(BaseUpgrade& upg, const Trade& trade) {
  if (!MeetsRequirements(upg)) return Decline();
  const auto onEnd = [this, &upg, trade](const Purchase::Reply& reply) {
    if (!reply.IsAccepted()) {
      trade.done({.killStreakSlot = trade.ksSlot});
      Decline();
      return;
    }
    if (Blueprint* const blueprint = BlueprintOf(upg)) {
      blueprint->CraftUpgrade(upg);
      if (blueprint->CurrentCount() <= 0) Inventory::Instance().RemoveBlueprint(*blueprint);
    }
    if (upg.IsDelayedUpgrade()) {
      StartDelay(upg, trade.ksSlot);
    } else {
      Finish(upg, trade.done, {.killStreakSlot = trade.ksSlot});
    }
  };
  // The web server refuses to start a delay until the game-logic server has stored the end of the previous one.
  const bool isBegun = Purchase{.url = WebUrls::GetUrl(trade.url, "&id={0}&lvl={1}", upg.UpgradeID, upg.Rank),
                                .operation = trade.operation,
                                .price = upg.Cost.value_or(ShopCost()),
                                .waitsForAnswers = upg.IsDelayedUpgrade()}
                           .Start({&upg, onEnd});
  return isBegun || Decline();
}

void ShopUpgradesManager::StartDelay(BaseUpgrade& upg, int ksSlot) {
  upg.UpdateUpgradeDelayDuration(Duration(static_cast<float>(upg.DelaySecNeededToUpgrade) + 1));
  CacheActiveDelayedUpgrade(upg);
  OnBuyKillStreakUpgradeRequestDone({.success = true, .level = &upg, .killStreakSlot = ksSlot});
}

void ShopUpgradesManager::Finish(BaseUpgrade& upg, const Event<const BoughtUpgrade&>& event, BoughtUpgrade outcome) {
  // The upgrade may be complete already, because its delay can expire while the player pays to end it.
  if (!upg.RewardShopItem->IsBuyed) ReplaceItem(*upg.SourceShopItem, *upg.RewardShopItem);
  outcome.success = true;
  outcome.level = &upg;
  outcome.previous = upg.PrevLevel();
  event(outcome);
}

void ShopUpgradesManager::ReplaceItem(IUpgradableCCItem& previous, IUpgradableCCItem& next) {
  UserKitsController& kits = LocalUser::KitsCtrl();
  Inventory& inventory = Inventory::Instance();
  inventory.AddItem(&next, false);
  if (auto* const weapon = dynamic_cast<Weapon*>(&next)) {
    auto& before = static_cast<Weapon&>(previous);
    weapon->PartSlot().CopyValuesFromPrevUpgradeLevel(&before.PartSlot());
    kits.ProcessWeaponUpgradePurchasing(&before, weapon);
    before.PartSlot().Parse({});  // the upgraded weapon has the parts now
  } else if (auto* const wear = dynamic_cast<Wear*>(&next)) {
    kits.ProcessWearUpgradePurchasing(static_cast<Wear*>(&previous), wear);
  } else if (auto* const killStreak = dynamic_cast<KillStreak*>(&next)) {
    kits.ProcessKillStreakUpgradePurchasing(static_cast<KillStreak*>(&previous), killStreak);
  }
  inventory.RemoveItem(previous);
}

// --- upgrades with a delay

void ShopUpgradesManager::OnDurationEnd(IItemWithDuration& item) {
  auto* const upg = dynamic_cast<BaseUpgrade*>(&item);
  if (!upg) return;
  if (!dynamic_cast<KillStreakUpgrade*>(upg)) {
    return Log::Error("[ShopUpgradesManager.OnDelayedUpgradeIsReady] Is not implemented for type '{0}'",
                      upg->TypeName());
  }
  ApproveKillstreakUpgradingFinishing(*upg);
  RemoveActiveDelayedUpgradeFromCache(*upg);
}

void ShopUpgradesManager::FinishExpiredDelays() {
  if (!GMNetworkManager::Instance().Connected()) return;
  for (const auto& [id, chain] : KillStreakUpgrades) {
    for (const auto& level : chain.Levels()) {
      if (level->IsDelayPassed() && id != _refusedChain) ApproveKillstreakUpgradingFinishing(*level);
    }
  }
}

bool ShopUpgradesManager::ApproveKillstreakUpgradingFinishing(BaseUpgrade& upg, Callback<bool> onDone) {
  if (upg.UpgradeDelaySecLeft() > 0) return false;
  const auto onEnd = [this, &upg, onDone](const Purchase::Reply& reply) {
    onDone(reply.IsAccepted());
    if (!reply.IsAccepted()) {
      if (reply.record) _refusedChain = upg.UpgradeID;
      return OnBuyKillStreakUpgradeRequestDone({.level = &upg});
    }
    upg.UpdateUpgradeDelayDuration({});
    const int slot = LocalUser::KitsCtrl().GetKillStreakUpgradeEquippedSlot(upg.UpgradeID);
    Finish(upg, OnBuyKillStreakUpgradeRequestDone, {.killStreakSlot = slot});
  };
  return Purchase{.url = WebUrls::GetUrl(UrlType::COMPLETE_UPGRADE_KILLSTRIKE, "&id={0}", upg.SourceShopItemID),
                  .operation = &GMNetworkManager::UpgradeItemComplete,
                  .isQuiet = true,
                  .showsWaitingPopup = false}
      .Start({&upg, onEnd});
}

bool ShopUpgradesManager::ForceFinishKillstreakUpgrade(BaseUpgrade& upg, int ksSlot, Callback<bool> onDone) {
  if (!upg.IsDelayedUpgrade()) return false;
  const ShopCost price = upg.ForceFinishUpgradeCost();
  const auto onEnd = [this, &upg, ksSlot, price, onDone](const Purchase::Reply& reply) {
    onDone(reply.IsAccepted());
    if (!reply.IsAccepted()) return OnBuyKillStreakUpgradeRequestDone({.level = &upg, .forceUnlocked = true});
    // The charged price can be lower than the expected one, because it falls with the remaining time.
    const auto charged = static_cast<uint32_t>(reply.As<JSON_ForceFinishUpgrade>().cst);
    if (charged != price.RCost) LocalUser::SetRCur(LocalUser::RCur() + static_cast<int>(price.RCost - charged));
    RemoveActiveDelayedUpgradeFromCache(upg);
    upg.UpdateUpgradeDelayDuration({});
    Finish(upg, OnBuyKillStreakUpgradeRequestDone, {.killStreakSlot = ksSlot, .forceUnlocked = true});
  };
  return Purchase{.url = WebUrls::GetUrl(UrlType::COMPLETE_UPGRADE_KILLSTRIKE, "&frc=1&id={0}", upg.SourceShopItemID),
                  .operation = &GMNetworkManager::UpgradeItemComplete,
                  .price = price}
      .Start({&upg, onEnd});
}

bool ShopUpgradesManager::ReduceUpgradeDelayByADS(BaseUpgrade& upg, const std::string& adsZone,
                                                  const std::string& adsType, Callback<bool> onDone) {
  if (!upg.IsInProgress()) return false;  // the delay ended while the player watched the advert
  const auto onEnd = [this, &upg, onDone](const Purchase::Reply& reply) {
    // If the new end has passed already, the next tick completes the upgrade.
    if (reply.IsAccepted()) {
      upg.UpdateUpgradeDelayDuration(Duration::Until(reply.As<JSON_ReduceUpgradeTime>().u_eD));
    }
    onDone(reply.IsAccepted());
    OnUpgradeTimeReductionDone(upg, reply.IsAccepted());
  };
  const std::string url =
      WebUrls::GetUrl(UrlType::REDUCE_UPGRADE_DELAY_KILLSTRIKE, "&id={0}&it={1}&ads={2}&adsT={3}", upg.SourceShopItemID,
                      static_cast<int>(CCItemType::KILLSTREAK), Http::Encode(adsZone), Http::Encode(adsType));
  return Purchase{.url = url}.Start({&upg, onEnd});
}
