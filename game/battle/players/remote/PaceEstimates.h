#pragma once

#include "engine/base/Math.h"

class BaseWeapon;

// Estimates a fighter's speed over the ground. Shown to spectators, who can recognise cheaters by it.
class SpeedEstimate {
 public:
  void Calculate(const engine::Vec3& position);  // call in every frame
  float MetresPerSecond() const { return _speed; }

 private:
  float _speed = 0, _nextSampleTime = 0;
  engine::Vec3 _lastPosition;
};

// Estimates a fighter's number of shots per second. Shown to spectators, who can recognise cheaters by it.
class FirerateEstimate {
 public:
  void Calculate(const BaseWeapon& shotWpn);                       // call for every shot
  float ApproximateFirerateInSec() const { return _approximate; }  // measured over several shots of a burst
  float CurrentFirerateInSec() const { return _current; }          // the weapon's regular value

 private:
  float _approximate = 0, _current = 0;
  float _lastShotTime = 0, _totalShootingTime = 0;
  int _totalShotCount = 0;
};
