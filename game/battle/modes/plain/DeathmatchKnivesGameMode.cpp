/*
 * Limits the equipment of the knives mode and leaves the choice of weapons to the server. Grenades
 * are checked by slot against the mode's configuration; the remaining behaviour comes from
 * RespawnGameMode.
 */
#include "game/battle/modes/plain/DeathmatchKnivesGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/profile/items/Grenade.h"

namespace {

const GameModeFactory::Row<DeathmatchKnivesGameMode> knivesRow(GameModeType::DEATHMATCH_KNIVES);

}  // namespace

bool DeathmatchKnivesGameMode::CanUseGrenades(const BattleGrenade& grenade) const {
  using Config = GameModeConfigs::KnivesDMModeConfig;
  const auto* const received = BattleServerConfigsController::GameModeConfigs().GetConfig<Config>(Type());
  // Without a received configuration, the default values of the type decide.
  const Config config = received ? *received : Config();
  switch (grenade.Slot()) {
    case GrenadeSlotType::Explosive:
      return config.AllowedToUseFirstSlotGrenades;
    case GrenadeSlotType::Tactical:
      return config.AllowedToUseSecondSlotGrenades;
    default:
      // A slot that is neither of the two is logged and refused, so a new slot type stays
      // forbidden until it gets its own case.
      engine::Log::Error("[DeathmatchKnivesGameMode.CanThrowGrenade] Unknown grenade slot type '{0}'! GrenadeID={1}",
                         grenade.Slot(), grenade.GrenadeID);
      return false;
  }
}

// Requests no particular weapon, because the server decides with which ones a player spawns.
void DeathmatchKnivesGameMode::SendSpawnRequest() {
  // Has to precede the base call, which starts the spawn. The index stays reset even if the base
  // class refuses the request.
  _localPlayer->ResetLastMainWpnSlotIndex();
  RespawnGameMode::SendSpawnRequest();
}
