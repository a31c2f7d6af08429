#pragma once

// A fighter's strikes with his blade. Each is asked of the server first. A quick shot is a strike while another weapon
// is in hand.
class IColdWeaponController {
 public:
  virtual ~IColdWeaponController() = default;

  // False when nothing was asked.
  virtual bool TryLaunchColdWeaponForQuickShot() = 0;
  // The server agreed.
  virtual void LaunchColdWeapon() = 0;
  virtual void LaunchColdWeaponQuickShot() = 0;
  // The server refused.
  virtual void DiscardLaunchColdWeapon() = 0;
  virtual void DiscardLaunchColdWeaponQuickShot() = 0;
  // No answer is awaited any more.
  virtual void ResetState() = 0;
};
