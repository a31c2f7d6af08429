#pragma once

#include "game/battle/modes/BaseGameMode.h"

// This folder has the modes of one round in which whoever dies comes back.

// What they share: a warm-up or a time to choose, then the round; a popup and a fade before each life.
class RespawnGameMode : public BaseGameMode {
 public:
  using BaseGameMode::BaseGameMode;

  GameModeState CurrentState() const final { return _curState; }
  int WhenCurrentStateWillFinish() const { return _whenCurrentStateWillFinish; }
  int SecondsToCurrentStateFinishing() const final { return SecondsUntil(_whenCurrentStateWillFinish); }

  void InitializationData(const battle::BaseGameModeData& gameModeData,
                          const battle::ScoreDataDataContract& scoresData) override;
  void CustomUpdate() override;

  void ProcessStartEquipmentChoosingEvent(const battle::StartEquipmentChoosingStateEvent& ev) override;
  void ProcessStartWarmupEvent(const battle::StartWarmupStateEvent& ev) override;
  void ProcessUpdateWarmupTimeEvent(const battle::UpdateWarmupTimeEvent& ev) override;
  void ProcessStartRoundEvent(const battle::StartRoundStateEvent& ev) override;

  bool CanPlayerSendSpawnRequest(const IBattlePlayer& player) const override;
  void SendSpawnRequest() override;
  void ProcessPlayerSpawn(IBattlePlayer* player, const battle::SpawnDC* spawnData, bool success) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;

 protected:
  void OnStart() override;

 private:
  struct JoinState {
    GameModeState state;
    int whenItWillFinish;
  };

  void StartEquipmentChoosing(int whenStateWillFinish);
  void StartWarmup(int whenStateWillFinish);
  void StartRound(int whenStateWillFinish, bool autoSpawnOnRoundStart);
  void ChangeCurrentState(GameModeState newState, int whenStateWillFinish);
  void LogState(const char* step) const;
  void Show(void (IGameModeUI::*what)()) const;
  void ShowWarmupTime() const;

  std::optional<JoinState> _joinGameModeState;
  GameModeState _curState = GameModeState::None;
  int _whenCurrentStateWillFinish = 0;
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
