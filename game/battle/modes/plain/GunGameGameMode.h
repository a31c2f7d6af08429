#pragma once

#include <map>
#include <span>
#include <vector>

#include "game/battle/modes/plain/RespawnGameMode.h"

// Additional UI of the gun game. Implemented beside IGameModeUI.
class IGunGameModeUI {
 public:
  virtual ~IGunGameModeUI() = default;
  virtual void InitBestPlayer(const GameScore& gs) = 0;    // stores the current leader without announcing him
  virtual void ShowNewLeagerMsg(const GameScore& gs) = 0;  // does nothing if the leader has not changed
  virtual void ShowNewStageMsg(int currentStageIndex) = 0;
};

// Deathmatch in which all players climb the same ladder of weapons. The server moves a player to another step by giving
// him its weapon. Players have only that weapon and a blade.
class GunGameGameMode : public RespawnGameMode {
 public:
  // A player's progress on the weapon ladder.
  struct CurrentWeaponData {
    int GunGameWeaponIndex = 0;
    int CurrentKillsCount = 0;  // kills with the current weapon
  };

  explicit GunGameGameMode(IBattle& battle);

  std::span<const int> WeaponIDs() const { return _weaponIDs; }  // the ladder, beginning with the first step
  CurrentWeaponData WeaponDataOf(ActorId actorID) const;
  int WeaponIDOf(ActorId actorID) const;  // the weapon of the player's step; -1 without a ladder
  // Raised for the local player, with the new step or the new number of kills.
  engine::Event<int> OnPlayerWpnDataChanged, OnPlayerKillsChanged;

  void InitializationData(const battle::BaseGameModeData& gameModeData,
                          const battle::ScoreDataDataContract& scoresData) override;
  void InitGameModeUIController(IGameModeUI& gameModeUICtrl) override;
  void ProcessWeaponPickingEvent(IBattlePlayer& player, BattleWeapon& weapon) override;
  void ProcessPlayerDeath(IBattlePlayer& killer, IBattlePlayer& victim, battle::KillerType killerType,
                          std::optional<uint8_t> killerDamageSourceInnerType,
                          std::optional<int> killerDamageSourceDataBaseID) override;
  void SendSpawnRequest() override;

  bool CanChangeWeapon(const IBattlePlayer& player, const BattleWeapon& weapon) const override;
  bool CanUseKillstreaks() const override { return false; }
  bool CanUseGrenades(const BattleGrenade& grenade) const override;

 private:
  void StartRound(int whenStateWillFinish, const battle::BaseGameModeStateEvent* ev) override;
  IGunGameModeUI* LadderUI() const;  // null if the mode has no UI

  std::vector<int> _weaponIDs;
  std::map<ActorId, CurrentWeaponData> _playersWpnIndices;
};
