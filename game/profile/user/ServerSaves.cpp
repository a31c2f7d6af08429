// Applies the changes that the game-logic server has saved to the local profile.

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/StatisticManager.h"

using namespace engine;

namespace {
// Subtracts the grenades or boosters that the player has used in a battle. Returns false if the server's save has no
// list of them.
template <class T>
bool SubtractUsed(const std::optional<gamelogic::UserSaveData::UsedItems>& used, const std::vector<T*>& owned,
                  const char* kind) {
  if (!used) return false;
  for (const auto& [id, count] : *used) {
    const auto item = std::ranges::find(owned, id, &T::ItemID);
    if (item != owned.end()) {
      (*item)->ChangeCount(-count, true);
    } else {
      Log::Error("{0} with id: {1} not found", kind, id);
    }
  }
  return true;
}

void ApplySave(const gamelogic::UserSaveData& data) {
  if (data.MainStat) {
    const gamelogic::MainStat& stat = *data.MainStat;
    LocalUser::SetLevel(static_cast<int16_t>(LocalUser::Level() + stat.Lvl));
    LocalUser::SetExp(LocalUser::Exp() + stat.Exp);
    LocalUser::SetVCur(LocalUser::VCur() + stat.VCur);
    LocalUser::SetRCur(LocalUser::RCur() + stat.RCur);
    LocalUser::SetPVPCur(LocalUser::PVPCur() + stat.PCur);
    LocalUser::SetSeasonPoints(LocalUser::SeasonPoints() + stat.SCur);
    LocalUser::SetTrophies(LocalUser::Trophies() + stat.Trop);
    LocalUser::SetTCur(LocalUser::TCur() + stat.TCur);
    LocalUser::SetACur(LocalUser::ACur() + stat.ACur);
  }
  if (data.WeaponStat) StatisticManager::Instance().UpdateWeaponLocal(*data.WeaponStat);
  if (data.PlayerStat) StatisticManager::Instance().UpdatePlayerLocal(*data.PlayerStat);
  const bool usedGrenades = SubtractUsed(data.UsedGrenades, Inventory::Instance().Grenades(), "Grenade");
  const bool usedBoosters = SubtractUsed(data.UsedBoosters, Inventory::Instance().Boosters(), "Booster");
  if (OptionsManager::EnableAutoSwitchBooster()) {
    if (usedGrenades) LocalGrenadeSlot::EquipNotEmptyGrenades();
    if (usedBoosters) LocalBoosterSlot::EquipNotEmptyBooster();
  }
  // SystemEvent means that the account has more changes than this save contains, for example after a new level. Reload
  // the whole profile: a single document could be older than the player's next changes, but ReloadProfile waits until
  // no change is in transit.
  if (data.SystemEvent) GMNetworkManager::Instance().ReloadProfile();
}

[[maybe_unused]] const Subscription appliesSaves = GMNetworkManager::OnApplySave.Add(&ApplySave);
[[maybe_unused]] const Subscription reloadsProfile =
    GMNetworkManager::OnProfileWanted.Add([](const Callback<bool>& done) { LocalUser::RequestRefreshAll(done); });
[[maybe_unused]] const Subscription doubtsStatistics =
    GMNetworkManager::OnProfileUpToDate.Add([] { StatisticManager::Instance().MarkLocalOutdated(); });

}  // namespace
