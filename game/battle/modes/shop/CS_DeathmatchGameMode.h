/*
 * Declares a respawn mode that owns a shop, and a team variant that differs only in its mode type.
 * The base mode drives it through the overrides, and other code reaches the shop through Shop().
 */
#pragma once

#include "game/battle/modes/plain/RespawnGameMode.h"
#include "game/battle/modes/shop/InGameShop.h"

// Deathmatch with a shop. Kills earn money, and players can buy while they are invulnerable after a spawn. There is no
// respawn popup: players respawn automatically.
class CS_DeathmatchGameMode : public RespawnGameMode, public IInGameShopOwner {
 public:
  explicit CS_DeathmatchGameMode(IBattle& battle) : CS_DeathmatchGameMode(GameModeType::CS_DEATHMATCH, battle) {}

  InGameShop& Shop() final { return _shop; }

  int InvulnerabilityDurMSec() const override;
  // In milliseconds, so a dead local player waits four seconds for the automatic respawn.
  int LocalPlayerAutoSpawnDelayMSec() const override { return 4000; }
  bool CanUseKillstreaks() const override { return false; }
  bool CanUseBoosters() const override { return false; }
  std::unique_ptr<DroppedWeaponController> CreateDroppedWeaponController(IBattle& battle) const override;

  void ProcessGameModeUniqueOperationResponse(const battle::GameModeUniqueOperationResponse& r) override;
  void ProcessGameModeUniqueEvent(const battle::BaseGameModeUniqueEvent& ev) override;
  void SendSpawnRequest() override;
  void ProcessPlayerSpawn(IBattlePlayer* player, const battle::SpawnDC* spawnData, bool success) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;

 protected:
  // Lets a derived mode pass its own type, which also selects the configuration that the shield
  // time and the goods are read from.
  CS_DeathmatchGameMode(GameModeType type, IBattle& battle);
  void StartWarmup(int whenStateWillFinish) override;
  void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
  void ProcessJoinGameModeState(const battle::ModeStateDataDC& joined) override;

 private:
  const int _shieldMSec;
  // Lives as long as the mode, so purchases remembered for the next life survive deaths and state
  // changes.
  InGameShop _shop;
};
// No separate class for bots, because the shop handles them, too.
using CS_DeathmatchGameModeAI = CS_DeathmatchGameMode;

// Inherits all behaviour. The type it passes on gives it a separate entry in the server's
// configuration.
class CS_TeamDeathmatchGameMode : public CS_DeathmatchGameMode {
 public:
  explicit CS_TeamDeathmatchGameMode(IBattle& battle)
      : CS_DeathmatchGameMode(GameModeType::CS_TEAM_DEATHMATCH, battle) {}
};
using CS_TeamDeathmatchGameModeAI = CS_TeamDeathmatchGameMode;
