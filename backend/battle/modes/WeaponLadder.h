#pragma once

#include "backend/battle/modes/RespawnFlow.h"

namespace backend {

struct WeaponLadderTuning {
  std::vector<int16_t> WeaponsIDs;           // from its foot
  std::vector<uint8_t> KillsToChangeWeapon;  // for each of them
  static void Describe(engine::ClassBuilder<WeaponLadderTuning>& is);
};

// A ladder of weapons. Kills with the one of his step take a fighter up, a blade in his back takes him down, and the
// last kill at its top wins.
class WeaponLadder : public ModePart {
 public:
  explicit WeaponLadder(RespawnFlow& flow);

  void OnReset() override;
  void Equip(const Fighter& fighter, Gear& gear) const override;
  void OnKill(Fighter& killer, Fighter& victim, const Cause& cause) override;
  void OnLeaving(Fighter& fighter) override { _steps.erase(fighter.actor); }
  std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC& now) const override;

 private:
  struct Step {
    size_t index = 0;
    int kills = 0;  // with its weapon
  };
  Step StepOf(const Fighter& fighter) const;
  // All hear of it by the weapon that he gets.
  void MoveTo(Fighter& fighter, size_t index);
  void Count(Fighter& fighter, const Step& step);

  RespawnFlow& _flow;
  const WeaponLadderTuning _tuning;
  std::vector<WeaponStats> _weapons;
  std::map<uint8_t, Step> _steps;  // by actor; whoever is missing stands at its foot
};

}  // namespace backend
