#pragma once

#include "engine/wire/Record.h"

class BoosterViewController;

ENGINE_ENUM(TauntType, uint8_t, None, Healing);
ENGINE_ENUM(PaktoTauntKeys, uint8_t, TauntActiveDuration = 95, TauntDuration, TauntValue, TauntType, TauntID);

// A gesture with an effect, such as healing, and a cooldown. Times are milliseconds of the battle server's clock.
class BattleTaunt {
 public:
  // Creates a taunt that can be used from `now` on. Throws WireError if a key is missing.
  static BattleTaunt FromHashtable(const engine::Dictionary& tauntData, int64_t now);

  int16_t ID = 0;
  int16_t Value = 10;
  TauntType Type = TauntType::Healing;
  int Duration = 10000;  // duration of the cooldown
  int ActiveDuration = 5000;
  engine::Ref<BoosterViewController> view;

  bool StartTaunt(int64_t time);               // returns false during the cooldown
  float GetTauntProgress(int64_t time) const;  // progress of the cooldown, 0 to 1

  static void Describe(engine::ClassBuilder<BattleTaunt>& is);

 private:
  int64_t _lastTauntTime = 0;
};
