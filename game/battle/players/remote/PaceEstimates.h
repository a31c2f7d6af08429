#pragma once

#include "engine/base/Math.h"

class BaseWeapon;

// How fast a fighter seems to go over the ground. A spectator is shown it, to tell a cheat.
class SpeedEstimate {
 public:
  void Calculate(const engine::Vec3& position);  // in every frame
  float InUnitsInSec() const { return _speed; }

 private:
  float _speed = 0, _nextSampleTime = 0;
  engine::Vec3 _lastPosition;
};

// The same for his shots a second.
class FirerateEstimate {
 public:
  void Calculate(const BaseWeapon& shotWpn);               // for every shot
  float ApproximateInSec() const { return _approximate; }  // over some shots of one burst
  float CurrentInSec() const { return _current; }          // what his weapon should do

 private:
  float _approximate = 0, _current = 0;
  float _lastShotTime = 0, _totalShootingTime = 0;
  int _totalShotCount = 0;
};
