#pragma once

#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/BattleManagerAI.h"
#include "game/battle/bots/brain/BattlePlayerAIController.h"
#include "tests/game/battle/ClientBattleTest.h"

// A fight in which bots fill the empty places.
class ClientBotBattleTest : public ClientBattleTest {
 protected:
  ClientBotBattleTest() { Settings().bots = BattleAIMode::MultiPlayerAI; }

  static BattleManagerAI& BattleWithBots() { return dynamic_cast<BattleManagerAI&>(Battle()); }
  // The bots that the client runs.
  static const BattleAI::Controllers& Bots() { return BattleWithBots().AI()->Bots(); }
  backend::Fight& ServersFight() const { return Rooms().All().begin()->second->GetFight(); }
};
