/*
 * Tells the player that he has been removed from a clan. A subscription made during static
 * initialisation connects the handler to the network event; during a battle the notice is dropped,
 * not postponed.
 */
#include "engine/text/Localisation.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/diagnostics/GameError.h"
#include "game/social/Clan.h"
#include "game/social/net/clan/ClanNetworkManager.h"

using namespace engine;

namespace {

void ShowExclusion(const Clan* clan) {
  if (BattleServerConnectionController::Instance().IsUserNowInBattle()) return;
  ShowGameError(
      {.title = "Clans/txtYouHaveBeenRemovedFromClanPopupTitle",
       .text = Localisation::Translate("Clans/txtYouHaveBeenRemovedFromClanPopupText", {{"CLAN_NAME", clan->Name}})});
}
[[maybe_unused]] const Subscription tells = ClanNetworkManager::OnLocalUserExcludedEvent.Add(&ShowExclusion);

}  // namespace
