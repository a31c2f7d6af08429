#include "game/ui/menu/ClanWarnings.h"

#include "engine/text/Localisation.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/diagnostics/GameError.h"
#include "game/social/Clan.h"

using namespace engine;

void ShowExcludedFromClanWarningPopup(const Clan* clan) {
  if (BattleServerConnectionController::Instance().IsUserNowInBattle()) return;
  ShowGameError({.title = "Clans/txtYouHaveBeenRemovedFromClanPopupTitle",
                 .text = Localisation::Translate("Clans/txtYouHaveBeenRemovedFromClanPopupText",
                                                 {{"CLAN_NAME", clan ? clan->Name : "CLAN_IS_NULL_ERROR"}})});
}
