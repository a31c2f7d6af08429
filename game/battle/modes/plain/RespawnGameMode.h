#pragma once

#include "game/battle/modes/BaseGameMode.h"

// This folder has the modes of one round in which whoever dies comes back.

// What they share: a warm-up or a time to choose, then the round; a popup and a fade before each life.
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
  virtual void ProcessTakenFromField();
  void StartWarmup(int whenStateWillFinish) override;
  void StartEquipmentChoosing(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
  void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
};

// All against all.
class DeathmatchGameMode : public RespawnGameMode {
 public:
  explicit DeathmatchGameMode(IBattle& battle) : RespawnGameMode(GameModeType::DEATHMATCH, battle) {}
};

class TeamDeathmatchGameMode : public RespawnGameMode {
 public:
  explicit TeamDeathmatchGameMode(IBattle& battle) : RespawnGameMode(GameModeType::TEAM_DEATHMATCH, battle) {}
};

// Only the server's times make it shorter.
class ShortTeamDeathmatchGameMode : public RespawnGameMode {
 public:
  explicit ShortTeamDeathmatchGameMode(IBattle& battle)
      : RespawnGameMode(GameModeType::SHORT_TEAM_DEATHMATCH, battle) {}
};
