// Resets the managers when the game restarts.

#include "game/battle/connection/MatchmakerSignature.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/kits/UserKit.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/ConnectionManager.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UpgradesNotificationsManager.h"

using namespace engine;

namespace {

// Clears the player's data in all managers that survive scene changes. The order matters: popups and countdowns first,
// because their handlers still use the managers; then progress and the menu's markers; then the connections; and the
// profile last, when nothing uses it any more.
void CleanManagers() {
  Log::SetEnabled(true);
  if (PopupManagerV2::HasInstance()) {
    for (const PopupPriority layer : {PopupPriority::Low, PopupPriority::Normal, PopupPriority::Critical}) {
      PopupManagerV2::Instance().DestroyAllPopupsInAllLayer(layer);
    }
  }
  if (DurationManager::HasInstance()) DurationManager::Instance().Clean();
  NewlyAddedItemsManager::Clean();
  UpgradesNotificationsManager::Clean();
  if (ConnectionManager::HasInstance()) {
    ConnectionManager::Instance().Disponse();
    ConnectionManager::Instance().SetRestart();
  }
  LocalUser::Clean();
  MatchmakerSignature::Instance().Clear();
}

void CleanForRestart(CustomSceneManager::RestartType restartType) {
  try {
    CleanManagers();
  } catch (const std::exception& error) {
    ExceptionAnalytic::Instance().AddException(
        "[CustomSceneManager.RestartGame] CurrentScene={0}, restartType={1}, Message={2}, StackTrace={3}",
        CustomSceneManager::CurrentScene().name, restartType, error.what(), ExceptionAnalytic::kStackTrace);
  }
}

void ForgetRegionsWeapons() {
  if (auto* const kit = LocalUser::KitsCtrl().SelectedKit()) kit->WeaponSlot.CleanPrefsData();
}

[[maybe_unused]] const Subscription cleansForRestart = CustomSceneManager::OnCleanManagers.Add(&CleanForRestart);
[[maybe_unused]] const Subscription leavesRegion = CustomSceneManager::OnLeavingRegion.Add(&ForgetRegionsWeapons);

}  // namespace
