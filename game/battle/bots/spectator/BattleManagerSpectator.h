// This folder has the battle of a spectator. It may have bots, but this client never runs any.
#pragma once

#include "game/battle/bots/BattleManagerAI.h"

class FirstLookBattlePlayerForSpectating;
class IThirdLookBattlePlayer;

// The battle of a spectator. The local player is only a camera that never spawns. Everything else is the same as for a
// player who joins a running battle.
class BattleManagerSpectator : public BattleManagerAI {
 public:
  using BattleManagerAI::BattleManagerAI;

  void SetGameStateForSpectator(const battle::GameStateForSpectatorRequestDataContract& state,
                                const battle::MapWaypointsDataContract& waypoints);
  void CustomUpdate() override;
  void PlayerShot(ActorId actorID, const Shot& shot) override;

  // The followed fighter, or the local player in free flight.
  IBattlePlayer& SpectatingPlayer() const;
  engine::Event<IBattlePlayer&> OnSpectatingPlayerChangedEvent;

 private:
  IFirstLookBattlePlayer& GetFirstLookPlayer() override;
  IBattleInputController& CreateInputController() override;
  void StartPlay() override;

  engine::Ref<FirstLookBattlePlayerForSpectating> _spectator;
};
