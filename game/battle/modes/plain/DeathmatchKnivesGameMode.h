#pragma once

#include "game/battle/modes/plain/RespawnGameMode.h"

// Deathmatch with blades only. The server's configuration says which grenades are allowed.
class DeathmatchKnivesGameMode : public RespawnGameMode {
 public:
  explicit DeathmatchKnivesGameMode(IBattle& battle) : RespawnGameMode(GameModeType::DEATHMATCH_KNIVES, battle) {}

  bool CanUseKillstreaks() const override { return false; }
  bool CanUseBoosters() const override { return false; }
  bool CanUseGrenades(const BattleGrenade& grenade) const override;
  void SendSpawnRequest() override;
};
