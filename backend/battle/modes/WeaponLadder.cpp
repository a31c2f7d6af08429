#include "backend/battle/modes/WeaponLadder.h"

#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/modes/ModeStates.h"

using namespace engine;
using namespace battle;

namespace backend {

ENGINE_DESCRIBE(WeaponLadderTuning) {
  is.Fields<&WeaponLadderTuning::WeaponsIDs, &WeaponLadderTuning::KillsToChangeWeapon>();
}

WeaponLadder::WeaponLadder(RespawnFlow& flow)
    : _flow(flow), _tuning(ModeTuning::Read<WeaponLadderTuning>(flow.Type())) {
  for (const int16_t id : _tuning.WeaponsIDs) _weapons.push_back(GearBuilder::WeaponOf(id).value());
}

WeaponLadder::Step WeaponLadder::StepOf(const Fighter& fighter) const {
  const auto found = _steps.find(fighter.actor);
  return found != _steps.end() ? found->second : Step();
}

void WeaponLadder::OnReset() {
  for (Fighter& fighter : _flow.GetFight().Fighters()) {
    if (StepOf(fighter).index > 0) MoveTo(fighter, 0);
    Count(fighter, {});
  }
}

// Gives the fighter the weapon of his step. He also keeps his own blade, unless the weapon of this step is a blade.
void WeaponLadder::Equip(const Fighter& fighter, Gear& gear) const {
  const WeaponStats& weapon = _weapons[StepOf(fighter).index];
  gear.KeepWeapons([](const WeaponStats& other) { return other.kind.aim == Aim::Blade; });
  gear.Take(weapon);
}

// From his first spawn on, a fighter's points are those of the ladder. Otherwise an assist would put him ahead of
// fighters with kills.
void WeaponLadder::OnSpawn(Fighter& fighter) {
  if (!fighter.modePoints) Count(fighter, {});
}

void WeaponLadder::OnKill(Fighter& killer, Fighter& victim, const Cause& cause) {
  if (&killer == &victim || cause.type != KillerType::Weapon) return;
  const Step victims = StepOf(victim);
  if (WeaponTypeHelper::IsCloseCombatWeapon(cause.weaponType) && victims.index > 0) {
    MoveTo(victim, victims.index - 1);
    _flow.GetFight().Reward(victim, RewardType::GunGameLvlDown);
  }

  Step step = StepOf(killer);
  if (cause.weapon != _tuning.WeaponsIDs[step.index]) return;
  Count(killer, {step.index, ++step.kills});
  if (step.kills < _tuning.KillsToChangeWeapon[step.index]) return;
  if (step.index + 1 == _weapons.size()) {
    if (!_flow.IsWarmingUp()) _flow.Finish();
    return;
  }
  MoveTo(killer, step.index + 1);
  _flow.GetFight().Reward(killer, RewardType::GunGameLvlUp);
}

void WeaponLadder::MoveTo(Fighter& fighter, size_t index) {
  Fight& fight = _flow.GetFight();
  const uint8_t lastSlot = _weapons[StepOf(fighter).index].sent.WeaponSlot;
  Count(fighter, {index, 0});
  // Give fails if the fighter is dead. He gets the weapon with his next spawn.
  if (!fight.GetDroppedWeapons().Give(fighter, _weapons[index])) {
    return fight.SendToAll(PickWeaponEvent{.ActorID = fighter.actor, .WpnData = _weapons[index].sent.ToDictionary()});
  }
  // Removes the weapon of the previous step if the new one is in another slot. The clients do the same.
  if (lastSlot != _weapons[index].sent.WeaponSlot) fighter.life->arsenal.Remove(lastSlot, fight.Now());
}

void WeaponLadder::Count(Fighter& fighter, const Step& step) {
  constexpr int kPointsAStep = 100;
  _steps[fighter.actor] = step;
  fighter.modePoints = static_cast<int>(step.index) * kPointsAStep + step.kills;
  fighter.hasScoreChanged = true;
}

std::optional<Dictionary> WeaponLadder::StateData(const ModeStateDataDC& now) const {
  GunGameModeStateDataDC state{now};
  for (const auto& [actor, step] : _steps) {
    state.WeaponIndices[actor] = static_cast<uint8_t>(step.index);
    state.KillsCounts[actor] = static_cast<uint8_t>(step.kills);
  }
  return WriteRecord(state);
}

}  // namespace backend
