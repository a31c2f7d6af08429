// This folder is the battle of somebody who only watches. It may have bots, none of which is ever his.
#pragma once

#include "game/battle/bots/BattleManagerAI.h"

class FirstLookBattlePlayerForSpectating;
class IThirdLookBattlePlayer;

// The battle of somebody who only watches. It goes as on any client, but its local player is a pair of eyes that never
// spawns, and its mode only follows the others'.
class BattleManagerSpectator : public BattleManagerAI {
 public:
  using BattleManagerAI::BattleManagerAI;

  void SetGameStateForSpectator(const battle::GameStateForSpectatorRequestDataContract& state,
                                const battle::MapWaypointsDataContract& waypoints);
  void CustomUpdate() override;
  void PlayerShot(ActorId actorID, const Shot& shot) override;

  // Whom he follows; the local player while he flies freely.
  IBattlePlayer& SpectatingPlayer() const;
  engine::Event<IBattlePlayer&> OnSpectatingPlayerChangedEvent;

 private:
  IFirstLookBattlePlayer& GetFirstLookPlayer() override;
  IBattleInputController& CreateInputController() override;
  void StartPlay() override;

  engine::Ref<FirstLookBattlePlayerForSpectating> _spectator;
};
