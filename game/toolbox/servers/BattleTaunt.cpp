/*
 * Reads a taunt from a keyed table and runs its cooldown by comparing times that the caller passes
 * in. Both checks rest on _lastTauntTime, which only a successful start moves forward.
 */
#include "game/toolbox/servers/BattleTaunt.h"

ENGINE_DESCRIBE(BattleTaunt) {
  is.Table();
  is.Key<&BattleTaunt::ID>(PaktoTauntKeys::TauntID);
  is.Key<&BattleTaunt::Type>(PaktoTauntKeys::TauntType);
  is.Key<&BattleTaunt::Value>(PaktoTauntKeys::TauntValue);
  is.Key<&BattleTaunt::Duration>(PaktoTauntKeys::TauntDuration);
  is.OptionalKey<&BattleTaunt::ActiveDuration>(PaktoTauntKeys::TauntActiveDuration);
}

BattleTaunt BattleTaunt::FromHashtable(const engine::Dictionary& tauntData, int64_t now) {
  BattleTaunt taunt = engine::ReadRecord<BattleTaunt>(tauntData);
  // With now = 50000 and a Duration of 10000 this stores 40000, so a start at 50000 already
  // passes.
  taunt._lastTauntTime = now - taunt.Duration;
  return taunt;
}

bool BattleTaunt::StartTaunt(int64_t time) {
  if (time < _lastTauntTime + Duration) return false;
  _lastTauntTime = time;
  return true;
}

float BattleTaunt::GetTauntProgress(int64_t time) const {
  // After this check, 2500 ms into a cooldown of 10000 gives 0.25.
  if (time >= _lastTauntTime + Duration) return 1;
  return static_cast<float>(time - _lastTauntTime) / static_cast<float>(Duration);
}
