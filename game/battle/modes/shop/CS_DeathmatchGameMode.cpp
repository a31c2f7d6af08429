/*
 * Runs a respawn mode in which the shop is tied to the shield after a spawn. The server's
 * configuration supplies the shield time and both teams' goods when the mode is built. Spawns,
 * deaths, responses and unique events then arrive through the overrides here. Spawns and deaths go
 * to the base mode first and then to the shop, while responses and unique events go to the shop
 * first and reach the base only if the shop does not handle them.
 */
#include "game/battle/modes/shop/CS_DeathmatchGameMode.h"

#include "engine/base/Log.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IFirstLookBattlePlayer.h"
#include "game/battle/modes/GameModeFactory.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/net/battle/events/CombatEvents.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/net/battle/state/PlayerRecords.h"

using namespace battle;

namespace {

const GameModeFactory::Row<CS_DeathmatchGameMode> buyDeathmatchRow(GameModeType::CS_DEATHMATCH);
const GameModeFactory::Row<CS_TeamDeathmatchGameMode> buyTeamDeathmatchRow(GameModeType::CS_TEAM_DEATHMATCH);

using BuyDeathmatchConfig = GameModeConfigs::CS_DeathmatchGameModeConfig;

// Returns the server's configuration of the mode. Without one, nobody can buy, but the battle can still be played.
const BuyDeathmatchConfig& ConfigOfBuyDeathmatch(GameModeType type) {
  // Static, because the function returns a reference that must outlive the call.
  static const BuyDeathmatchConfig kNone{};
  const auto* const config = BattleServerConfigsController::GameModeConfigs().GetConfig<BuyDeathmatchConfig>(type);
  if (!config) engine::Log::Error("[CS_DeathmatchGameMode.ctor] Has no game mode config! GameModeType={0}", type);
  return config ? *config : kNone;
}

}  // namespace

CS_DeathmatchGameMode::CS_DeathmatchGameMode(GameModeType type, IBattle& battle)
    : RespawnGameMode(type, battle),
      _shieldMSec(ConfigOfBuyDeathmatch(type).ModeStateDurMSec_EquipmentChoosing),
      _shop(battle, ConfigOfBuyDeathmatch(type).InGameShopSwat, ConfigOfBuyDeathmatch(type).InGameShopTerror,
            InGameShop::BuyingCondition::WhileShielded) {}

// Warmup has no shield, and since the shop opens only for invulnerable fighters, this value also
// decides how long a player can buy.
int CS_DeathmatchGameMode::InvulnerabilityDurMSec() const {
  return CurrentState() == GameModeState::Warmup ? 0 : _shieldMSec;
}

std::unique_ptr<DroppedWeaponController> CS_DeathmatchGameMode::CreateDroppedWeaponController(IBattle& battle) const {
  return std::make_unique<RestrictedDroppedWeaponControllerWithAutoPicking>(battle);
}

// --- States. The local player spawns at the start of each state

void CS_DeathmatchGameMode::StartWarmup(int whenStateWillFinish) {
  RespawnGameMode::StartWarmup(whenStateWillFinish);
  // A player who is still alive when the state starts keeps his current life, so only a dead one
  // asks for a spawn.
  if (_localPlayer->IsDead()) SendSpawnRequest();
}

void CS_DeathmatchGameMode::StartRound(int whenStateWillFinish, const BaseGameModeStateEvent* ev) {
  RespawnGameMode::StartRound(whenStateWillFinish, ev);
  if (_localPlayer->IsDead()) SendSpawnRequest();
}

void CS_DeathmatchGameMode::ProcessJoinGameModeState(const ModeStateDataDC& joined) {
  RespawnGameMode::ProcessJoinGameModeState(joined);
  // Money is optional in the join data. Without it, the player's amount is left as it is.
  if (joined.Money) _localPlayer->ResetGameModeMoney(*joined.Money);
}

// --- Spawns and deaths

// Requests no particular weapon, because the server decides with which ones a player spawns.
void CS_DeathmatchGameMode::SendSpawnRequest() {
  // The reset has to come before the base call, which sends the request.
  _localPlayer->ResetLastMainWpnSlotIndex();
  RespawnGameMode::SendSpawnRequest();
}

void CS_DeathmatchGameMode::ProcessPlayerSpawn(IBattlePlayer* player, const SpawnDC* spawnData, bool success) {
  RespawnGameMode::ProcessPlayerSpawn(player, spawnData, success);
  // The base mode sees failed and incomplete spawns too, but the shop needs both a player and his
  // spawn data, so it is told only of successful ones.
  if (!player || !spawnData || !success) return;
  _shop.ProcessPlayerSpawn(*player, *spawnData);
  // A spawn at 60000 with a shield of 5000 gives 65000; in warmup it gives 60000. The shop's own
  // check in this mode tests the fighter's invulnerability and does not read this time.
  if (player->IsLocalPlayer()) _shop.TimeWhenPurchasingWillFinish = BattleTimeMSec() + InvulnerabilityDurMSec();
}

void CS_DeathmatchGameMode::ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, KillerType killerType,
                                               std::optional<uint8_t> killerDamageSourceInnerType,
                                               std::optional<int> killerDamageSourceDataBaseID) {
  RespawnGameMode::ProcessPlayerDeath(killer, victim, killerType, killerDamageSourceInnerType,
                                      killerDamageSourceDataBaseID);
  // The shop needs only the victim and the kind of killer, because all it does here is drop the
  // victim's armour. Payment for the kill is not handled in this call.
  _shop.ProcessPlayerDeath(victim, killerType);
}

// --- The shop

void CS_DeathmatchGameMode::ProcessGameModeUniqueOperationResponse(const GameModeUniqueOperationResponse& r) {
  // The shop's result tells whether the response was one of its own. Passing on the rest keeps the
  // base mode's operations working.
  if (!_shop.ProcessResponse(r)) RespawnGameMode::ProcessGameModeUniqueOperationResponse(r);
}

void CS_DeathmatchGameMode::ProcessGameModeUniqueEvent(const BaseGameModeUniqueEvent& ev) {
  if (!_shop.ProcessUniqueEvent(ev)) RespawnGameMode::ProcessGameModeUniqueEvent(ev);
}
