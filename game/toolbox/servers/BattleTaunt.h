#pragma once

#include "engine/wire/Record.h"

class BoosterViewController;

ENGINE_ENUM(TauntType, uint8_t, None, Healing);
ENGINE_ENUM(PaktoTauntKeys, uint8_t, TauntActiveDuration = 95, TauntDuration, TauntValue, TauntType, TauntID);

// A gesture with an effect, such as healing, and a cooldown. Times are the battle server's, in milliseconds.
class BattleTaunt {
 public:
  // One that may start at `now`. A WireError for a table that lacks a key.
  static BattleTaunt FromHashtable(const engine::Dictionary& tauntData, int64_t now);

  int16_t ID = 0;
  int16_t Value = 10;
  TauntType Type = TauntType::Healing;
  int Duration = 10000;  // of the cooldown
  int ActiveDuration = 5000;
  engine::Ref<BoosterViewController> view;

  bool StartTaunt(int64_t time);               // false while it cools down
  float GetTauntProgress(int64_t time) const;  // of the cooldown, 0..1

  static void Describe(engine::ClassBuilder<BattleTaunt>& is);

 private:
  int64_t _lastTauntTime = 0;
};
