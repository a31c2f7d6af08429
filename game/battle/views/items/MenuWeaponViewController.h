#pragma once

#include "game/battle/views/items/BaseWeaponViewController.h"

class WeaponPartSlot;

// A weapon that is only displayed. It also shows extended magazines, and its parts are not pooled.
class MenuWeaponViewController : public BaseWeaponViewController {
 public:
  // Adds the view to the plain model of a weapon.
  static MenuWeaponViewController& AddTo(engine::ModelInstance& model);

  // Attaches exactly these parts, and removes all others. Parts that are already attached are kept.
  void Fit(const WeaponPartSlot& parts);
  // The system name of the attached part. Empty if there is none.
  std::string Attached(WeaponPartType type) const;

  int GetWeaponLayer() const override;
  static void Describe(engine::ClassBuilder<MenuWeaponViewController>& is);

 private:
  WeaponPartViewController::Look PartsLook() const override { return WeaponPartViewController::Look::kMenu; }
  bool ShowsPart(WeaponPartType type) const override { return type != WeaponPartType::AMMO; }
};
