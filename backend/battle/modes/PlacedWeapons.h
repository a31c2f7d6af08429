#pragma once

#include "backend/battle/modes/RoundsFlow.h"

namespace backend {

struct PlacedWeaponsTuning {
  std::vector<int> WeaponsIDs;
  static void Describe(engine::ClassBuilder<PlacedWeaponsTuning>& is);
};

// Places weapons at both bases before each round. Each fighter spawns beside one.
class PlacedWeapons : public ModePart {
 public:
  explicit PlacedWeapons(RoundsFlow& rounds);

  std::optional<engine::EventData> Announce(const StateStart& start) override;
  std::vector<MapPlace> SpawnsOf(BattleTeam team) const override;
  std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC& now) const override;

 private:
  RoundsFlow& _rounds;
  std::vector<WeaponStats> _weapons;
};

}  // namespace backend
