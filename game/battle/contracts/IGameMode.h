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

// The rules of the running battle, as fighters, weapons and screens ask for them.
class IGameMode : public IPlayersRelationshipsController {
 public:
  virtual GameModeType Type() const = 0;
  virtual GameModeState CurrentState() const = 0;
  virtual int CurrentRound() const = 0;  // from 1; 0 before the first
  virtual int SecondsToCurrentStateFinishing() const = 0;
  virtual bool IsPlaying() const = 0;  // from its start to its finish
  bool IsFinished() const { return !IsPlaying(); }

  virtual ::GameScore& GameScore() const = 0;  // from the game state on
  virtual ::PlayerVisibilityManager& PlayerVisibilityManager() const = 0;

  virtual bool CanPlayerSendSpawnRequest(const IBattlePlayer& player) const = 0;
  virtual bool CanChangeWeapon(const IBattlePlayer&, const BattleWeapon&) const { return true; }
  virtual bool CanUseKillstreaks() const { return true; }
  virtual bool CanUseBoosters() const { return true; }
  virtual bool CanUseGrenades(const BattleGrenade&) const { return true; }

  engine::Event<> OnGameModeStartedEvent, OnGameModeFinishedEvent;
  engine::Event<> OnWarmupStartedEvent, OnWarmupFinishedEvent;
  engine::Event<> OnEquipmentChoosingStartedEvent, OnEquipmentChoosingFinishedEvent;
  engine::Event<int> OnRoundStartedEvent;  // with its number; 1 in a mode without rounds
  engine::Event<> OnRoundFinishedEvent;
  // The round that is over, who has won it, and whether the sides change now.
  engine::Event<int, BattleTeam, bool> OnEndRoundStartedEvent;
  engine::Event<> OnEndRoundFinishedEvent;
  engine::Event<> OnTeamSwappingStartedEvent, OnTeamSwappingFinishedEvent;
};
