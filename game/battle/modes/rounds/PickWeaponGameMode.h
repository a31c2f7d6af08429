#pragma once

#include "game/battle/modes/rounds/RoundsGameMode.h"

// Each round begins with weapons that lie on the map, and players have only what they pick up.
class PickWeaponGameMode : public RoundsGameMode {
 public:
  explicit PickWeaponGameMode(IBattle& battle);

  int TotalRoundsCount() const override { return 0; }  // unknown: the server does not send it
  bool CanUseKillstreaks() const override { return false; }
  bool CanUseBoosters() const override { return false; }
  bool CanUseGrenades(const BattleGrenade&) const override { return false; }

 protected:
  std::unique_ptr<DroppedWeaponController> CreateDrops(IBattle& battle) const override;
  int EquipmentChoosingDurationMSec() const override { return _equipmentChoosingDurationMSec; }
  JoinedRound ReadJoinedRound(const engine::Dictionary& state) const override;
  void PrepareRound(const battle::BaseGameModeStateEvent* ev) override;
  std::string_view TimeIsUpTerm() const override { return "Battlescreens/txtMoreAreLeft"; }

 private:
  int _equipmentChoosingDurationMSec = 0;
};
using PickWeaponGameModeAI = PickWeaponGameMode;
