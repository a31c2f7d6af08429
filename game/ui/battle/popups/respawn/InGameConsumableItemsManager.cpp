#include "game/ui/battle/popups/respawn/InGameConsumableItemsManager.h"

#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/GameGlobalRoutineHost.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/hands/boosters/BattleBooster.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/session/BattleManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/ui/battle/popups/BattlePopup.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/slots/BuyConsumableCCItemPopupV2.h"

using namespace engine;
using Supplies = InGameConsumableItemsManager;

namespace {

constexpr float kSettlingSeconds = 0.5f;  // a purchase ends this long after the battle server has reloaded the kits
constexpr float kTimeoutSeconds = 15;     // ends a purchase that gets no reply

}  // namespace

Supplies::InGameConsumableItemsManager(IBattle& battle) : _battle(&battle) {
  if (const auto* const manager = dynamic_cast<const BattleManager*>(&battle)) {
    _usedGrenadeCount = manager->GrenadesUsedBefore();
    _boosterUsedCounts = manager->BoostersUsedBefore();
  }
  battle.OnPlayerUsedBooster.Add(
      this, [this](IBattlePlayer& activator, BattleBooster& booster, std::optional<int16_t> usedCount) {
        if (usedCount && activator.IsLocalPlayer()) _boosterUsedCounts[booster.ID] = *usedCount;
      });
  battle.OnThrowGrenadeResponse.Add(
      this, [this](BattleGrenade& grenade, int16_t usedCount) { _usedGrenadeCount[grenade.GrenadeID] = usedCount; });
  if (BattleServerConnectionController::HasInstance()) {
    BattleServerConnectionController::Instance().OnRefreshingUserKitsDoneEvent.Add(
        this, [this] { EndRequestAfter(kSettlingSeconds); });
  }
  const auto onAnswer = [this](const CCItem&, bool isBought) {
    if (!isBought) EndRequestAfter(0);
  };
  ShopManager::Instance().OnBuyGrenadeRequestDone.Add(this, onAnswer);
  ShopManager::Instance().OnBuyBoosterRequestDone.Add(this, onAnswer);
}

int Supplies::GetUsedCount(const IConsumableCCItem& item) const {
  const std::map<int, int>& counts = item.ItemType() == CCItemType::GRENADE ? _usedGrenadeCount : _boosterUsedCounts;
  const auto used = counts.find(item.ItemID);
  return used != counts.end() ? used->second : 0;
}

void Supplies::Offer(IConsumableCCItem& item) {
  if (_isRequestActive || item.IsLocked()) return;
  BuyConsumableCCItemPopupV2& popup = *Ref(PopupManagerV2::Instance().Show<BuyConsumableCCItemPopupV2>());
  popup.Fill(item);
  CloseOnRespawn(popup, *_battle);
  popup.AddDestroyEventListener(this, [this, item = Ref(&item)](const std::string& result, const std::any&) {
    if (result == BuyConsumableCCItemPopupV2::ON_BUY_BTN_CLICKED && item) Buy(*item);
  });
}

void Supplies::Buy(IConsumableCCItem& item) {
  ShopManager& shop = ShopManager::Instance();
  auto* const grenade = dynamic_cast<Grenade*>(&item);
  _isRequestActive = grenade ? shop.BuyGrenade(*grenade, DurationType::DAY)
                             : shop.BuyBooster(dynamic_cast<Booster&>(item), DurationType::DAY);
  if (!_isRequestActive) return;
  EndRequestAfter(kTimeoutSeconds);
  OnRequestStartedEvent();
}

void Supplies::EndRequestAfter(float seconds) {
  _waitRoutine.Stop();
  if (_battle) _waitRoutine = _battle->RoutineHost().StartRoutine(WaitAndEndRequest(seconds));
}

// Ends the pending purchase after `seconds`. The battle runs this routine, and may outlive this manager.
Routine Supplies::WaitAndEndRequest(float seconds) {
  const Ref self(this);
  co_await WaitSeconds(seconds);
  if (!self) co_return;
  _isRequestActive = false;
  OnRequestDoneEvent();
}
