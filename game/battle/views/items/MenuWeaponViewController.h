#pragma once

#include "game/battle/views/items/BaseWeaponViewController.h"

class WeaponPartSlot;

// A weapon that is only looked at. It shows a longer magazine, too, and its parts are not pooled.
class MenuWeaponViewController : public BaseWeaponViewController {
 public:
  // Makes one of a bare model of a weapon.
  static MenuWeaponViewController& AddTo(engine::ModelInstance& model);

  // Fits these parts and no others. What is there already stays.
  void Fit(const WeaponPartSlot& parts);
  // The system name of what is seen there, or nothing.
  std::string Attached(WeaponPartType type) const;

  int GetWeaponLayer() const override;
  static void Describe(engine::ClassBuilder<MenuWeaponViewController>& is);

 private:
  WeaponPartViewController::Look PartsLook() const override { return WeaponPartViewController::Look::kMenu; }
  bool ShowsPart(WeaponPartType type) const override { return type != WeaponPartType::AMMO; }
};
