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

// The contents of an opened chest, in the order of the server's reply.
using ChestResult = std::vector<Reward>;

// Opens owned, bought and free chests. The contents are in the profile before the event is raised. Only one chest can
// be opened at a time, and only after the servers have processed all earlier changes.
class ShopChestsManager : public Singleton<ShopChestsManager> {
 public:
  // OpenChest and BuyChest return whether a request was sent. The event then has the contents, or null if the chest did
  // not open.
  bool OpenChest(InventoryChest& chest, engine::Callback<const ChestResult*> onOpened = {}, bool isQuiet = false);
  bool BuyChest(ShopChest& chest);  // buys and opens the chest

  // --- Free chests. `adsZone` and `adsType` identify the advert that the player has watched. If another chest is being
  // opened, this one is opened after it. Returns false while the free chest of this type is still locked.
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
  Opened OnOpenedBeforeRestartEvent;  // raised instead of the other events if the game has restarted since the request

  // Which kinds of items from the tutorial's chest have been equipped.
  struct Equipped {
    bool weapons = false, wears = false, killStreaks = false, booster = false, grenades = false;
  };
  engine::Event<const Equipped&> OnTutorialChestOpened;
  // Equips the contents of the tutorial's chest in a kit, and raises OnTutorialChestOpened.
  void EquipNeededItemsFromChestResult(const ChestResult& result, UserKit& kit);

 private:
  struct Advert;
  bool OpenAdvertChest(const Advert& advert, const std::string& adsZone, const std::string& adsType);
  void OpenWaiting();
  // `onEnd` receives the contents, or null, and the time when the next free chest of this type can be opened.
  bool Open(Purchase purchase, ChestType type, engine::Callback<const ChestResult*, uint32_t> onEnd);

  struct Opening {
    ~Opening();
  };
  std::weak_ptr<Opening> _opening;          // expires when the pending request ends
  std::deque<engine::Callback<>> _waiting;  // free chests to open after the current one
};
