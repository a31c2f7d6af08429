/*
 * Sends the requests that open chests, turns the replies into rewards and tells the listeners.
 * Owned, bought and advert chests all go through Open, which lets one request run at a time and
 * grants the contents before it calls the caller's handler. A shared Opening token marks the
 * running request: the reply handler holds it, `_opening` only watches it, and its destruction
 * starts the next waiting advert chest. Advert chests are locked again after each success. The
 * tutorial's chest also has its contents equipped in the player's kits.
 */
#include "game/shop/chests/ShopChestsManager.h"

#include <algorithm>

#include "engine/base/TaskQueue.h"
#include "engine/web/Http.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/platform/Analytic.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/BankRecords.h"
#include "game/records/InventoryRecords.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/RewardPopupV2.h"

using namespace engine;

// What sets one kind of advert chest apart from another. `done` refers to an event of the manager,
// so copies of an Advert kept in handlers still raise the same event.
struct ShopChestsManager::Advert {
  ChestType type;
  UrlType url;
  Opened& done;
  bool showsReward = true;
  bool sendsType = true;
};

// Runs when the last holder lets go of the token, whether the reply came or the request never
// started. The waiting chests are opened from a posted task, not from here, so that the reply
// handler which drops the token can first finish granting its rewards.
ShopChestsManager::Opening::~Opening() {
  TaskQueue::Post({&Instance(), &ShopChestsManager::OpenWaiting});
}

namespace {

// Gives the first chest of this type, or null if the player has none. The inventory keeps the
// ownership.
InventoryChest* OwnedChest(ChestType type) {
  const auto& chests = Inventory::Instance().Chests();
  const auto found = std::ranges::find(chests, type, [](const auto& chest) { return chest->Type; });
  return found == chests.end() ? nullptr : found->get();
}

// A drop that cannot be read is reported and left out, and the others are kept in order. The
// result can therefore be shorter than the reply: three items with one unknown type give two
// rewards.
ChestResult ReadDrops(const JSON_ChestResult& reply) {
  ChestResult result;
  for (const auto& item : reply.items) {
    if (const auto reward = Reward::Read(RewardSource::Chest, item.t, item.i, item.v)) {
      result.push_back(*reward);
    } else {
      ExceptionAnalytic::Instance().AddException(
          "[ShopChestsManager.AddItemsFromResult(ChestResult)] Drop type {0} does not exist. UserID:{1}", item.t,
          LocalUser::UserID());
    }
  }
  return result;
}

// Holds only the chest's type, by value, and has no owner, because no object from before the
// restart can be referred to. A refused purchase raises no event. The result lives only while the
// event is being raised, so listeners must copy what they want to keep.
Callback<const Purchase::Reply&> ReportAfterRestart(ChestType type) {
  return {kNoOwner, [type](const Purchase::Reply& reply) {
            if (!reply.IsAccepted()) return;
            const ChestResult result = ReadDrops(reply.As<JSON_ChestVideoOpeningResult>());
            ShopChestsManager::Instance().OnOpenedBeforeRestartEvent(type, &result);
          }};
}

// Locks the free chest of this type until `time`.
void LockUntil(ChestType type, uint32_t time) {
  if (InventoryChest* const chest = OwnedChest(type)) {
    // The chest is taken out of DurationManager before its time changes and is put back with the
    // new time.
    DurationManager::Instance().Remove(chest);
    chest->Unlock(time);
    DurationManager::Instance().Add(chest);
  } else {
    // A player who has no chest of this type yet gets an entry for it, so that OpenAdvertChest
    // finds the lock next time.
    Inventory::Instance().AddChest({.opTime = time, .cT = static_cast<uint32_t>(type)});
  }
}

// Shows only the most valuable currency of the result.
void ShowRewardPopup(const ChestResult& result) {
  using enum ShopCost::Currency;
  // The order of this list is the order of value. With 50 BCur and 10 GCur in the result, the
  // popup shows the 10 GCur. If the same currency comes twice, the count is that of the first
  // drop, and a result without currency shows no popup.
  for (const ShopCost::Currency currency : {RCur, VCur, PVPCur, GCur, BCur}) {
    const auto isOfCurrency = [currency](const Reward& reward) {
      return reward.kind == Reward::Kind::Currency && reward.Currency() == currency;
    };
    const auto found = std::ranges::find_if(result, isOfCurrency);
    if (found == result.end()) continue;
    auto* const popup = PopupManagerV2::Instance().Show<RewardPopupV2>();
    if (popup) popup->Fill(found->count, currency);
    return;
  }
}

}  // namespace

// The common path of all chests. False means that no request was sent. `onEnd` gets null and 0 if
// the reply is a refusal.
bool ShopChestsManager::Open(Purchase purchase, ChestType type, Callback<const ChestResult*, uint32_t> onEnd) {
  if (IsOpeningInProgress()) return false;
  purchase.waitsForAnswers = true;
  auto opening = std::make_shared<Opening>();
  // The manager keeps only a weak reference, and the token itself moves into the reply handler. If
  // Start does not keep the handler, the token dies with it, and the manager is free again without
  // any cleanup here.
  _opening = opening;
  const auto onReply = [type, onEnd, opening = std::move(opening)](const Purchase::Reply& reply) mutable {
    // The token is dropped before anything else, so that a handler called below can already open
    // another chest.
    opening.reset();
    if (!reply.IsAccepted()) return onEnd(nullptr, 0);
    const auto record = reply.As<JSON_ChestVideoOpeningResult>();
    const ChestResult result = ReadDrops(record);
    // Must come before onEnd, whose listeners expect to find the contents in the profile.
    Rewards::Grant(result, RewardSource::Chest);
    onEnd(&result, record.opTime);
    if (type != ChestType::TUTORIAL) return;
    // The tutorial shows the chest's contents by itself, so they are not marked as new.
    for (const Reward& reward : result) {
      if (reward.kind != Reward::Kind::Item) continue;
      if (CCItem* const item = ShopManager::Instance().GetItemByID(reward.itemType, reward.id))
        NewlyAddedItemsManager::OnNewItemInspected(*item);
    }
    // Needs the granted items, since it looks them up in the inventory. OnTutorialChestOpened is
    // raised once for each kit that is not empty.
    for (UserKit* kit : LocalUser::KitsCtrl().Kits()) Instance().EquipNeededItemsFromChestResult(result, *kit);
  };
  return purchase.Start({this, onReply});
}

// Returns false for a count of 0 or while another chest is being opened, and then calls neither
// the event nor `onOpened`.
bool ShopChestsManager::OpenChest(InventoryChest& chest, Callback<const ChestResult*> onOpened, bool isQuiet) {
  if (chest.Count == 0) return false;
  // Keeps the type instead of the chest, because the chest may have left the inventory by the time
  // of the reply. `onOpened` is called even then, while the event needs a chest to name.
  const auto onEnd = [this, type = chest.Type, onOpened](const ChestResult* result, uint32_t) {
    if (InventoryChest* const opened = OwnedChest(type)) {  // null if another device has opened the last one
      if (result) opened->OnOpened();
      OnChestOpenedEvent(*opened, result);
    }
    onOpened(result);
  };
  return Open({.url = WebUrls::GetUrl(UrlType::CHEST_OPEN_URL, "&cT={0}", static_cast<int>(chest.Type)),
               .operation = &GMNetworkManager::OpenChest,
               .isQuiet = isQuiet},
              chest.Type, {this, onEnd});
}

// The event is raised with null after a refusal, but only a success is reported to analytics, with
// the cost and the number of drops. A reply that comes after a restart goes to ReportAfterRestart
// instead.
bool ShopChestsManager::BuyChest(ShopChest& chest) {
  const auto onEnd = [this, &chest](const ChestResult* result, uint32_t) {
    if (result) Analytic::BuyChest(static_cast<int>(chest.Type), chest.Cost, static_cast<int>(result->size()));
    OnChestBoughtEvent(chest, result);
  };
  return Open({.url = WebUrls::GetUrl(UrlType::CHEST_BUY, "&cT={0}", static_cast<int>(chest.Type)),
               .operation = &GMNetworkManager::OpenChest,
               .price = chest.Cost,
               .onLateReply = ReportAfterRestart(chest.Type)},
              chest.Type, {&chest, onEnd});
}

// --- free chests

bool ShopChestsManager::OpenVideoChest(ChestType type, const std::string& adsZone, const std::string& adsType) {
  // The last value turns `showsReward` off, so this chest shows no popup here and its listeners
  // get the contents through the event alone.
  return OpenAdvertChest({type, UrlType::CHEST_VIDEO_OPEN_URL, OnVideoChestOpenedEvent, false}, adsZone, adsType);
}

bool ShopChestsManager::OpenFreeGoldChest(const std::string& adsZone, const std::string& adsType) {
  return OpenAdvertChest({ChestType::FREE_GOLD, UrlType::CHEST_VIDEO_OPEN_URL, OnFreeGoldChestOpenedEvent}, adsZone,
                         adsType);
}

bool ShopChestsManager::OpenFreePvpCurChest(const std::string& adsZone, const std::string& adsType) {
  return OpenAdvertChest({ChestType::CHEST_TYPE_ADS_T10, UrlType::ADS_FREE_PVPCUR, OnFreePvpCurChestOpenedEvent},
                         adsZone, adsType);
}

bool ShopChestsManager::OpenFreeGCurChest(const std::string& adsZone, const std::string& adsType) {
  return OpenAdvertChest({ChestType::CHEST_TYPE_ADS_T11, UrlType::ADS_FREE_GCUR, OnFreeGCurChestOpenedEvent}, adsZone,
                         adsType);
}

bool ShopChestsManager::OpenFreePCurChest(const std::string& adsZone, const std::string& adsType) {
  // Without the type in the query, the server has only the URL to tell which chest is meant. The
  // type is still used here, for the lock.
  return OpenAdvertChest({.type = ChestType::CHEST_TYPE_ADS_T12,
                          .url = UrlType::ADS_FREE_PCUR,
                          .done = OnFreePCurChestOpenedEvent,
                          .sendsType = false},
                         adsZone, adsType);
}

bool ShopChestsManager::OpenFreeBCurChest(const std::string& adsZone, const std::string& adsType) {
  return OpenAdvertChest({.type = ChestType::CHEST_TYPE_ADS_T13,
                          .url = UrlType::ADS_FREE_BCUR,
                          .done = OnFreeBCurChestOpenedEvent,
                          .sendsType = false},
                         adsZone, adsType);
}

bool ShopChestsManager::OpenIapPromo(const std::string& adsZone, const std::string& adsType) {
  // Shares the type FREE_GOLD with OpenFreeGoldChest, so opening either one locks both.
  return OpenAdvertChest({ChestType::FREE_GOLD, UrlType::IAP_PROMO_OPEN_URL, OnIapPromoOpenedEvent}, adsZone, adsType);
}

// Checks the lock first, then queues the chest or sends the request. True can mean either of the
// last two.
bool ShopChestsManager::OpenAdvertChest(const Advert& advert, const std::string& adsZone, const std::string& adsType) {
  const InventoryChest* const owned = OwnedChest(advert.type);
  if (owned && owned->IsUnlockingInProgress()) return false;
  if (IsOpeningInProgress()) {  // the player has watched the advert, so open this chest later
    // The lambda copies the advert and both strings, as the references end with this call. The
    // lock is checked again when the chest's turn comes, since an earlier chest of the same type
    // may have locked it by then.
    _waiting.emplace_back(&LocalUser::Session(), [=, this] { OpenAdvertChest(advert, adsZone, adsType); });
    return true;
  }
  const std::string type = advert.sendsType ? Format("&cT={0}", static_cast<int>(advert.type)) : "";
  // The advert's names are encoded because they are free text inside a URL. For a type with the
  // number 7, zone "z" and kind "v" this gives "&cT=7&ads=z&adsT=v", or "&ads=z&adsT=v" if the
  // type is not sent.
  const std::string query = Format("{0}&ads={1}&adsT={2}", type, Http::Encode(adsZone), Http::Encode(adsType));
  const auto onEnd = [advert](const ChestResult* result, uint32_t opTime) {
    // The lock is set before the event, so that listeners already see the chest as locked. A
    // failed opening leaves it unlocked for another try.
    if (result) LockUntil(advert.type, opTime);
    if (result && advert.showsReward) ShowRewardPopup(*result);
    advert.done(advert.type, result);
  };
  return Open({.url = WebUrls::GetUrl(advert.url, query), .operation = &GMNetworkManager::OpenChest}, advert.type,
              {this, onEnd});
}

void ShopChestsManager::OpenWaiting() {
  // Goes on until a request is under way, so an entry that sends nothing does not hold up those
  // behind it. Once one has started, the end of its token brings control back here.
  while (!_waiting.empty() && !IsOpeningInProgress()) {
    const Callback<> next = std::move(_waiting.front());
    // The entry leaves the queue before it is called, so that the call is free to change the
    // queue.
    _waiting.pop_front();
    next();
  }
}

bool ShopChestsManager::IsSubscriptionChest(ChestType type) {
  // Depends on the order of the enum: the subscription types must stay together, with
  // SUBSCRIBE_CREDIT first and SUBSCRIBE_LUCKY last.
  return type >= ChestType::SUBSCRIBE_CREDIT && type <= ChestType::SUBSCRIBE_LUCKY;
}

// --- the tutorial's chest

void ShopChestsManager::EquipNeededItemsFromChestResult(const ChestResult& result, UserKit& kit) {
  // An empty kit is left as it is, and no event is raised for it.
  if (kit.IsEmpty) return;
  const Inventory& inventory = Inventory::Instance();
  std::vector<Weapon*> weapons;
  std::vector<Wear*> wears;
  std::vector<KillStreak*> killStreaks;
  std::vector<int> cards, logos;
  Equipped equipped;
  // A reward that is not found in the inventory comes as null and is skipped, so the lists hold
  // only items that can be equipped.
  const auto collect = [](auto& list, auto* owned) {
    if (owned) list.push_back(owned);
  };
  for (const Reward& reward : result) {
    if (reward.kind != Reward::Kind::Item) continue;
    switch (reward.itemType) {
      case CCItemType::WEAPON:
        collect(weapons, FindItem(inventory.Weapons(), reward.id));
        break;
      case CCItemType::WEAR:
        collect(wears, FindItem(inventory.Wears(), reward.id));
        break;
      case CCItemType::KILLSTREAK:
        collect(killStreaks, FindItem(inventory.Killstreaks(), reward.id));
        break;
      case CCItemType::GRENADE:
        equipped.grenades |= FindItem(inventory.Grenades(), reward.id) != nullptr;
        break;
      case CCItemType::BOOSTER:
        if (const Booster* const owned = FindItem(inventory.Boosters(), reward.id)) {
          // The reward only names the slot. What goes into the kit is the booster that the
          // inventory offers for that slot, which need not be the one from the chest.
          if (Booster* const booster = inventory.GetNotEmptyBooster(owned->Slot)) kit.BoosterSlot.Set(booster, true);
          equipped.booster = true;
        }
        break;
      case CCItemType::CARD:
        cards.push_back(reward.id);
        break;
      case CCItemType::LOGO:
        logos.push_back(reward.id);
        break;
      default:
        break;
    }
  }

  // Picks one id at random. The list must not be empty, which both callers check first.
  const auto anyOf = [](const std::vector<int>& ids) { return ids[Random::Range(0, static_cast<int>(ids.size()))]; };
  if (!cards.empty()) LocalUser::SetCardId(anyOf(cards), true);
  if (!logos.empty()) LocalUser::SetLogoId(anyOf(logos), true);
  if (!weapons.empty()) kit.WeaponSlot.Set(weapons, true);
  if (!wears.empty()) kit.View.Dress(wears, true);
  // A single killstreak goes to the second slot if the first is taken, and otherwise to the first.
  // With two or more, the first two fill both slots and the rest stay in the inventory.
  if (killStreaks.size() == 1) {
    const bool isFirstTaken = kit.KillStreakSlot.IsSet(KillStreakSlot::First);
    kit.KillStreakSlot.Set(killStreaks[0], isFirstTaken ? KillStreakSlot::Second : KillStreakSlot::First, true);
  } else if (!killStreaks.empty()) {
    kit.KillStreakSlot.Set(killStreaks[0], KillStreakSlot::First, killStreaks[1], KillStreakSlot::Second, true);
  }
  // One grenade of any kind in the chest is enough to fill both slots from the inventory. A slot
  // for which there is no grenade keeps what it had.
  if (equipped.grenades) {
    for (const GrenadeSlotType slot : {GrenadeSlotType::Explosive, GrenadeSlotType::Tactical}) {
      if (Grenade* const grenade = inventory.GetNotEmptyGrenade(slot)) kit.GrenadeSlot.Set(grenade, true, true);
    }
  }
  equipped.weapons = !weapons.empty();
  equipped.wears = !wears.empty();
  equipped.killStreaks = !killStreaks.empty();
  OnTutorialChestOpened(equipped);
}
