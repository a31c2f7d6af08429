/*
 * Checks every two seconds whether a free chest can be offered, and shows or hides the panel to
 * match.
 */
#include "game/ui/menu/frame/FreeCurrencyOffer.h"

#include "game/platform/ADSManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

ENGINE_DESCRIBE(FreeCurrencyOffer) {
  is.Fields<&FreeCurrencyOffer::_chest, &FreeCurrencyOffer::_advert, &FreeCurrencyOffer::_panel>();
}

void FreeCurrencyOffer::OnEnable() {
  // Leaves one polling loop at most, however often the component is enabled.
  StopAllRoutines();
  StartRoutine([this]() -> Routine {
    while (true) {
      _panel->SetActive(IsOffered());
      co_await WaitSeconds(cCheckAds);
    }
  });
}

bool FreeCurrencyOffer::IsOffered() const {
  const auto isUnlocking = [&](const auto& chest) {
    // A chest of this type blocks the offer while 2 or more seconds of unlocking remain.
    return chest->Type == _chest && chest->UnlockingTotalSecLeft() > 1;
  };
  return LocalUser::Level() > cShowFreeGoldAfterLvl && ADSManager::HaveAds(_advert) &&
         std::ranges::none_of(Inventory::Instance().Chests(), isUnlocking);
}
