#pragma once

#include "engine/base/Event.h"
#include "game/battle/contracts/IPlayersRelationshipsController.h"
#include "game/core/types/BattleTeam.h"
#include "game/core/types/GameModeState.h"
#include "game/core/types/GameModeType.h"

class BattleGrenade;
class BattleWeapon;
class GameScore;
class PlayerVisibilityManager;

// The rules of the running battle, as needed by fighters, weapons and the HUD.
class IGameMode : public IPlayersRelationshipsController {
 public:
  virtual GameModeType Type() const = 0;
  virtual GameModeState CurrentState() const = 0;
  virtual int CurrentRound() const = 0;  // counts from 1; 0 before the first round
  virtual int SecondsToCurrentStateFinishing() const = 0;
  virtual bool IsPlaying() const = 0;  // from the start of the match to its end
  bool IsFinished() const { return !IsPlaying(); }

  virtual ::GameScore& GameScore() const = 0;  // available once the game state has arrived
  virtual ::PlayerVisibilityManager& PlayerVisibilityManager() const = 0;

  virtual bool CanPlayerSendSpawnRequest(const IBattlePlayer& player) const = 0;
  virtual bool CanChangeWeapon(const IBattlePlayer&, const BattleWeapon&) const { return true; }
  virtual bool CanUseKillstreaks() const { return true; }
  virtual bool CanUseBoosters() const { return true; }
  virtual bool CanUseGrenades(const BattleGrenade&) const { return true; }

  engine::Event<> OnGameModeStartedEvent, OnGameModeFinishedEvent;
  engine::Event<> OnWarmupStartedEvent, OnWarmupFinishedEvent;
  engine::Event<> OnEquipmentChoosingStartedEvent, OnEquipmentChoosingFinishedEvent;
  engine::Event<int> OnRoundStartedEvent;  // the round's number; 1 in a mode without rounds
  engine::Event<> OnRoundFinishedEvent;
  // The round that has ended, its winner, and whether the teams now swap sides.
  engine::Event<int, BattleTeam, bool> OnEndRoundStartedEvent;
  engine::Event<> OnEndRoundFinishedEvent;
  engine::Event<> OnTeamSwappingStartedEvent, OnTeamSwappingFinishedEvent;
};
