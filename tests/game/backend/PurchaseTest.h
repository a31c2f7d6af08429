/*
 * Runs purchases against a local backend and compares what the client holds with what the servers
 * hold. Every comparison uses the text of OwnedItems, so whatever that text leaves out is not
 * compared. Settle comes before each reading, because purchases are answered some frames later.
 * ExpectOnceDespiteTrouble repeats one action from the same saved account, first undisturbed and
 * then under each failure.
 */
#pragma once

#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/items/Chests.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "tests/game/backend/LocalBackendTest.h"

// Starts the game with a player who buys without the shop's windows: the tests call the shop directly. Every purchase
// is confirmed automatically.
struct PurchaseTest : LocalBackendTest {
  PurchaseTest() : account(StartGame()) {
    // Handlers added so far are dropped, so that no shop window answers the question besides the
    // test.
    ShopCostHelper::OnConfirmationWanted.RemoveAll();
    ShopCostHelper::OnConfirmationWanted.Add(this, [this](const ShopCostHelper::PurchaseQuestion&, const auto& answer) {
      ++questions;
      answer(true);
    });
  }

  static void Settle() {
    EXPECT_TRUE(engine::FrameLoop::RunUntil(
        [] { return Ajax::Complete() && ConnectionManager::GMNetworkManager().IsSettled(); }, 120));
  }
  // Checks that client and servers agree, also after the profile is loaded again.
  void ExpectServersAgree() {
    Settle();
    // Taken before the reload, which replaces the client's own reckoning with the servers' data.
    const std::string shown = OwnedItems();
    ConnectionManager::GMNetworkManager().ReloadProfile();
    Settle();
    EXPECT_EQ(shown, OwnedItems());
  }
  // Checks that the player gets the items of `take` exactly once, even if replies or the connection are lost.
  void ExpectOnceDespiteTrouble(std::string_view name, const std::function<void()>& take) {
    // A copy by value. Assigning it back through the reference rolls back the backend's own
    // account, and the restart makes the client load it.
    const backend::Account before = account;
    const auto returnTo = [&] {
      account = before;
      CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
      engine::FrameLoop::Run(0.1f);
      EXPECT_TRUE(engine::FrameLoop::RunUntil(&ConnectionManager::IsOnline));
      Settle();
    };
    returnTo();
    take();
    ExpectServersAgree();
    const std::string expected = OwnedItems();
    const std::pair<std::string_view, std::function<void()>> troubles[] = {
        {"a lost reply", [&] { backend.faults.loseReplies.Set(1); }},
        {"several lost replies", [&] { backend.faults.loseReplies.Set(3); }},
        {"a lost connection", [&] { backend.DropClients(); }}};
    for (const auto& [trouble, strike] : troubles) {
      returnTo();
      // Had the rollback left the items in place, the last comparison would pass without take()
      // doing anything.
      EXPECT_NE(OwnedItems(), expected) << name;
      // The trouble starts only after the restart, so that it hits take() and not the login.
      strike();
      take();
      ExpectServersAgree();
      if (OwnedItems() != expected) take();  // if the first attempt failed, the player tries again
      ExpectServersAgree();
      EXPECT_EQ(OwnedItems(), expected) << name << " after " << trouble;
    }
  }
  static std::string OwnedItems() {
    std::string text;
    for (int i = 0; i < ShopCost::kCurrencies; ++i)
      text += engine::Format("{0} ", LocalUser::Balance(ShopCost::Currency{i}));
    std::vector<std::string> items;
    for (const CCItem* item : Inventory::Instance().Owned<CCItem>()) {
      // An item that is not consumable has no count and is listed as x1.
      const auto* const consumable = dynamic_cast<const IConsumableCCItem*>(item);
      if (item->IsBuyed)
        items.push_back(
            engine::Format("{0}{1}x{2}", item->ItemType(), item->ItemID, consumable ? consumable->Count : 1));
    }
    for (const Blueprint* plan : Inventory::Instance().Blueprint())
      items.push_back(engine::Format("plan {0} x{1}", plan->ID, plan->CurrentCount()));
    for (const auto& chest : Inventory::Instance().Chests())
      items.push_back(
          engine::Format("chest {0} x{1} {2}", chest->Type, chest->Count, chest->WhenChestWillBeUnlocked()));
    for (const UserKit* kit : LocalUser::KitsCtrl().Kits()) {
      if (!kit->IsEmpty)
        items.push_back(engine::Format("kit {0} {1} {2}", kit->Slot, engine::ToJson(kit->WeaponSlot.GetSlotIDs()),
                                       engine::ToJson(kit->KillStreakSlot.GetSlotIDs())));
    }
    // The order in the inventory may change with a reload and must not count as a difference.
    std::ranges::sort(items);
    for (const std::string& item : items) text += item + "\n";
    return text;
  }

  template <class T>
  static T& Find(const ItemList<T>& items, int id) {
    // The id must be in the list, as the result is dereferenced without a check.
    return *FindItem(items, id);
  }
  // Members are initialised in the order of declaration: upgrades needs shop before it, and all
  // three are bound before StartGame() runs for account.
  ShopManager& shop = ShopManager::Instance();
  ShopUpgradesManager& upgrades = shop.UpgradesManager;
  ShopChestsManager& chests = ShopChestsManager::Instance();
  backend::Account& account;
  int questions = 0;
};
