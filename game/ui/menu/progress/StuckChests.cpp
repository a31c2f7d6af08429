// Opens chests in the inventory automatically, for example those given for a level, a daily bonus or an achievement.

#include <algorithm>
#include <map>
#include <memory>

#include "engine/base/Time.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/ProfileParts.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/ui/menu/MenuSceneManagerV2.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/chests/ChestOpeningWindowV2.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

namespace {

// Earliest time of the next attempt after a failed one, by chest type.
std::map<ChestType, float> nextTries;
[[maybe_unused]] const Subscription forgets = ProfileParts::OnClean.Add([] { nextTries.clear(); });

InventoryChest* NextChest() {
  const auto& chests = Inventory::Instance().Chests();
  const auto next = std::ranges::find_if(chests, [](const auto& chest) {
    return chest->Count > 0 && !chest->IsUnlockingInProgress() && Time::Now() >= nextTries[chest->Type] &&
           !MenuSceneManagerV2::ShouldIgnoreChest(chest->Type);
  });
  return next == chests.end() ? nullptr : &**next;
}

// Whether a window that opens now would cut off a popup or an animation that the player is watching.
bool IsPlayerWatching() {
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  const WindowBaseV2* const active = windows ? windows->ActiveWindow() : nullptr;
  return PopupManagerV2::Instance().HaveAnyOpenedPopup() || (active && active->IsBusy());
}

bool IsPlayerBusy() {
  const WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  const WindowBaseV2* const active = windows ? windows->ActiveWindow() : nullptr;
  return !active || active->Type() == WindowType::ChestOpening || GlobalUIFaderV2::Instance().Value() > 0 ||
         IsPlayerWatching() || ShopChestsManager::Instance().IsOpeningInProgress();
}

// Shows the opening of a chest. Ends when the player has taken the contents, or has left the window.
Routine ShowChest(ChestType type, ChestResult drops) {
  while (IsPlayerWatching()) co_await NextFrame();  // an offer may have opened, or a draw have begun, meanwhile
  const Ref window =
      dynamic_cast<ChestOpeningWindowV2*>(Ref(WindowsManagerV2::Instance())->FindWindow(WindowType::ChestOpening));
  if (!window) co_return;
  ChestOpeningWindowV2::Open(type, drops, true);
  // Another window may replace this one during the fade, for example when a squad ends. After this time, the window
  // with the chest is opened again.
  constexpr float kRetrySeconds = 0.5f;
  for (float clear = 0; !window->Owner().IsActive();) {
    co_await NextFrame();
    clear = GlobalUIFaderV2::Instance().Value() > 0 ? 0 : clear + Time::Delta();
    if (clear > kRetrySeconds) ChestOpeningWindowV2::Open(type, drops, true), clear = 0;
  }
  const auto isTaken = std::make_shared<bool>(false);
  window->OverrideOnGetSupplyChestRewardBtnClicked({window.Get(), [isTaken] { *isTaken = true; }});
  while (!*isTaken && window->Owner().IsActive()) co_await NextFrame();
  window->OverrideOnGetSupplyChestRewardBtnClicked({});
}

// Opens the chests one after the other in the same window.
Routine ProcessStuckChests() {
  if (IsPlayerBusy()) co_return;
  while (const auto opened = ChestOpeningWindowV2::TakeUnseen()) co_await ShowChest(opened->type, opened->drops);
  while (InventoryChest* const chest = NextChest()) {
    struct Answer {
      bool isHere = false;
      std::optional<ChestResult> drops;
    };
    const auto answer = std::make_shared<Answer>();
    const ChestType type = chest->Type;
    const auto onOpened = [type, waiting = std::weak_ptr(answer)](const ChestResult* drops) {
      const auto asked = waiting.lock();
      if (!asked && drops)
        return ChestOpeningWindowV2::Open(type, *drops, true);  // the menu was closed, which ended this routine
      if (!asked) return;
      asked->isHere = true;
      if (drops) asked->drops = *drops;
    };
    if (!ShopChestsManager::Instance().OpenChest(*chest, {&LocalUser::Session(), onOpened}, true)) break;
    while (!answer->isHere) co_await NextFrame();
    if (answer->drops) {
      co_await ShowChest(type, *answer->drops);
    } else {
      constexpr float kPauseSec = 60;
      nextTries[type] = Time::Now() + kPauseSec;
    }
    while (ShopChestsManager::Instance().IsOpeningInProgress()) co_await NextFrame();
  }
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  if (!windows || !windows->ActiveWindow() || windows->ActiveWindow()->Type() != WindowType::ChestOpening) co_return;
  windows->ShowPrevWindow();
  // The next popup must not open over the fading window.
  do co_await NextFrame();
  while (GlobalUIFaderV2::Instance().Value() > 0);
}
[[maybe_unused]] const bool opensChests = PreHomeSteps::Add(PreHomeStep::StuckChests, &ProcessStuckChests);

}  // namespace
