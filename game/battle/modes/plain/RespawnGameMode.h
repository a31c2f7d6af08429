#pragma once

#include "game/battle/modes/BaseGameMode.h"

// This folder has the modes with a single round, in which dead players respawn.

// Base class of the modes with a single round, which follows a warm-up or a time to choose equipment. Shows a popup and
// a fade before each spawn.
class RespawnGameMode : public BaseGameMode {
 public:
  using BaseGameMode::BaseGameMode;

  bool CanPlayerSendSpawnRequest(const IBattlePlayer& player) const override;
  void SendSpawnRequest() override;
  void ProcessPlayerSpawn(IBattlePlayer* player, const battle::SpawnDC* spawnData, bool success) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;

 protected:
  // Tells the local player why he died without a killer: the server killed him, because his client was silent for too
  // long.
  virtual void ExplainDeathWithoutKiller();
  void StartWarmup(int whenStateWillFinish) override;
  void StartEquipmentChoosing(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
  void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
};

// Every player for himself.
class DeathmatchGameMode : public RespawnGameMode {
 public:
  explicit DeathmatchGameMode(IBattle& battle) : RespawnGameMode(GameModeType::DEATHMATCH, battle) {}
};

class TeamDeathmatchGameMode : public RespawnGameMode {
 public:
  explicit TeamDeathmatchGameMode(IBattle& battle) : RespawnGameMode(GameModeType::TEAM_DEATHMATCH, battle) {}
};

// Has the rules of TeamDeathmatchGameMode. Only the server's settings make it shorter.
class ShortTeamDeathmatchGameMode : public RespawnGameMode {
 public:
  explicit ShortTeamDeathmatchGameMode(IBattle& battle)
      : RespawnGameMode(GameModeType::SHORT_TEAM_DEATHMATCH, battle) {}
};
