#pragma once

// A fighter's melee attacks. Each needs the server's permission first. A quick shot is a melee attack while another
// weapon is in hand.
class IColdWeaponController {
 public:
  virtual ~IColdWeaponController() = default;

  // Requests a quick attack. Returns false if no request was sent.
  virtual bool TryLaunchColdWeaponForQuickShot() = 0;
  // Starts the attack that the server has allowed.
  virtual void LaunchColdWeapon() = 0;
  virtual void LaunchColdWeaponQuickShot() = 0;
  // Called when the server has refused the attack.
  virtual void DiscardLaunchColdWeapon() = 0;
  virtual void DiscardLaunchColdWeaponQuickShot() = 0;
  // Forgets pending requests.
  virtual void ResetState() = 0;
};
