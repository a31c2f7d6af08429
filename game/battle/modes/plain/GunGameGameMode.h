#pragma once

#include <map>
#include <span>
#include <vector>

#include "game/battle/modes/plain/RespawnGameMode.h"

// What it shows beside an IGameModeUI.
class IGunGameModeUI {
 public:
  virtual ~IGunGameModeUI() = default;
  virtual void InitBestPlayer(const GameScore& gs) = 0;    // who leads as a round begins is no news
  virtual void ShowNewLeagerMsg(const GameScore& gs) = 0;  // if there is a new one
  virtual void ShowNewStageMsg(int currentStageIndex) = 0;
};

// All against all, each on his way along the same ladder of weapons. The server moves a fighter along it by handing him
// a weapon. He fights with that and a blade.
class GunGameGameMode : public RespawnGameMode {
 public:
  // Where somebody is on it.
  struct CurrentWeaponData {
    int GunGameWeaponIndex = 0;
    int CurrentKillsCount = 0;  // with that weapon
  };

  explicit GunGameGameMode(IBattle& battle);

  std::span<const int> WeaponIDs() const { return _weaponIDs; }  // the ladder, from its foot
  CurrentWeaponData WeaponDataOf(ActorId actorID) const;
  int WeaponIDOf(ActorId actorID) const;  // of his step; -1 without a ladder
  // Of the local player.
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
  IGunGameModeUI* LadderUI() const;  // or null

  std::vector<int> _weaponIDs;
  std::map<ActorId, CurrentWeaponData> _playersWpnIndices;
};
