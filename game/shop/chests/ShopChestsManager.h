#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/Reward.h"

class InventoryChest;
class ShopChest;
class UserKit;
struct Purchase;

// What a chest gave, in the order in which it is shown.
using ChestResult = std::vector<Reward>;

// Opens the player's chests, and those that are bought or free. What they hold is his before the event comes. One chest
// is opened at a time: the next waits until the servers have settled the last.
class ShopChestsManager : public Singleton<ShopChestsManager> {
 public:
  // True when something was sent. The chest's event tells how it has ended, with null where it did not open.
  bool OpenChest(InventoryChest& chest, engine::Callback<const ChestResult*> onOpened = {}, bool isQuiet = false);
  bool BuyChest(ShopChest& chest);  // and opens it at once

  // --- After an advert, of which the texts say where and what it was. It opens after whatever opens now. False while
  // the last one's wait lasts.
  bool OpenVideoChest(ChestType type, const std::string& adsZone, const std::string& adsType);
  bool OpenFreeGoldChest(const std::string& adsZone, const std::string& adsType);
  bool OpenFreePvpCurChest(const std::string& adsZone, const std::string& adsType);
  bool OpenFreeGCurChest(const std::string& adsZone, const std::string& adsType);
  bool OpenFreePCurChest(const std::string& adsZone, const std::string& adsType);
  bool OpenFreeBCurChest(const std::string& adsZone, const std::string& adsType);
  bool OpenIapPromo(const std::string& adsZone, const std::string& adsType);

  bool IsOpeningInProgress() const { return !_opening.expired(); }
  static bool IsSubscriptionChest(ChestType type);

  engine::Event<InventoryChest&, const ChestResult*> OnChestOpenedEvent;
  engine::Event<ShopChest&, const ChestResult*> OnChestBoughtEvent;
  using Opened = engine::Event<ChestType, const ChestResult*>;
  Opened OnVideoChestOpenedEvent, OnFreeGoldChestOpenedEvent, OnFreePvpCurChestOpenedEvent, OnFreeGCurChestOpenedEvent,
      OnFreePCurChestOpenedEvent, OnFreeBCurChestOpenedEvent, OnIapPromoOpenedEvent;

  // What the first chest of all gave goes into every kit.
  struct Equipped {
    bool weapons = false, wears = false, killStreaks = false, booster = false, grenades = false;
  };
  engine::Event<const Equipped&> OnTutorialChestOpened;
  void EquipNeededItemsFromChestResult(const ChestResult& result, UserKit& kit);

 private:
  struct Advert;
  bool OpenAdvertChest(const Advert& advert, const std::string& adsZone, const std::string& adsType);
  void OpenWaiting();
  // `onEnd` hears what the chest gave, or null, and when the next free one opens.
  bool Open(Purchase purchase, ChestType type, engine::Callback<const ChestResult*, uint32_t> onEnd);

  struct Opening {
    ~Opening();
  };
  std::weak_ptr<Opening> _opening;          // lives as long as its request
  std::deque<engine::Callback<>> _waiting;  // free ones
};
