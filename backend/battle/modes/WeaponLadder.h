#pragma once

#include "backend/battle/modes/RespawnFlow.h"

namespace backend {

struct WeaponLadderTuning {
  std::vector<int16_t> WeaponsIDs;           // weapon id of each step
  std::vector<uint8_t> KillsToChangeWeapon;  // number of kills needed on each step
  static void Describe(engine::ClassBuilder<WeaponLadderTuning>& is);
};

// The weapon ladder of the gun game. Kills with the weapon of his step take a fighter to the next one; being killed
// with a blade takes him back by one. The last kill on the last step wins.
class WeaponLadder : public ModePart {
 public:
  explicit WeaponLadder(RespawnFlow& flow);

  void OnReset() override;
  void Equip(const Fighter& fighter, Gear& gear) const override;
  void OnSpawn(Fighter& fighter) override;
  void OnKill(Fighter& killer, Fighter& victim, const Cause& cause) override;
  void OnLeaving(Fighter& fighter) override { _steps.erase(fighter.actor); }
  std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC& now) const override;

 private:
  struct Step {
    size_t index = 0;
    int kills = 0;  // kills with the step's weapon
  };
  Step StepOf(const Fighter& fighter) const;
  // Moves the fighter to this step and gives him its weapon. Clients derive the step from the new weapon.
  void MoveTo(Fighter& fighter, size_t index);
  void Count(Fighter& fighter, const Step& step);

  RespawnFlow& _flow;
  const WeaponLadderTuning _tuning;
  std::vector<WeaponStats> _weapons;
  std::map<uint8_t, Step> _steps;  // by actor number; fighters who are not listed are on the first step
};

}  // namespace backend
