#pragma once

#include "game/battle/modes/plain/RespawnGameMode.h"

// All against all, with blades. Which grenades may be thrown is up to the server.
class DeathmatchKnivesGameMode : public RespawnGameMode {
 public:
  explicit DeathmatchKnivesGameMode(IBattle& battle) : RespawnGameMode(GameModeType::DEATHMATCH_KNIVES, battle) {}

  bool CanUseKillstreaks() const override { return false; }
  bool CanUseBoosters() const override { return false; }
  bool CanUseGrenades(const BattleGrenade& grenade) const override;
  void SendSpawnRequest() override;
};
