#pragma once

#include "game/net/battle/state/BattleConfig.h"

// The battle server's limits for aim assistance. Angles are in degrees; a power is the speed of the correction.
struct ShotAssistSetting {
  float LowAngle = 0, MinAngle = 0, MaxAngle = 0;
  float MinPower = 0, MaxPower = 0;
  float MinDistance = 0;
  float ZoomPower = 0;

  static ShotAssistSetting FromDataContract(const battle::ShotAssistConfigDataContract& dc) {
    return {dc.LowAngle, dc.MinAngle, dc.MaxAngle, dc.MinPower, dc.MaxPower, dc.MinDistance, dc.ZoomPower};
  }
};
