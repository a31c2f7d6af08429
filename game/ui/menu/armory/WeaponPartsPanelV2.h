#pragma once

#include "game/core/types/WeaponType.h"
#include "game/uikit/controls/WeaponPartViews.h"

class SmallNotificationViewV2;

// The button that opens the parts of one type, with a picture of the fitted part (template "Menu/PartButton").
class OpenWeaponPartWinBtnV2 : public CurrentWeaponPart {
 public:
  void SetActiveState(bool active) { Owner().SetActive(active); }
  void SetNewItemNotificationCount(int count);
  static void Describe(engine::ClassBuilder<OpenWeaponPartWinBtnV2>& is);

 private:
  engine::Ref<SmallNotificationViewV2> _newItemNotificationView;
};

// The part buttons on a weapon's information panel. Types without a part for this weapon are hidden.
class OpenWeaponPartsPanelV2 : public engine::Component {
 public:
  void Fill(Weapon& weapon);
  void OnWeaponPartBtnClicked(WeaponPartType type);
  static void Describe(engine::ClassBuilder<OpenWeaponPartsPanelV2>& is);

 private:
  engine::Ref<Weapon> _weapon;
};

namespace WeaponPartRules {

// Whether any enabled part of this type fits the weapon.
bool HasParts(const Weapon& weapon, WeaponPartType type);
// The number of newly added parts that fit the weapon.
int CountNew(const Weapon& weapon, WeaponPartType type);
int CountNew(const Weapon& weapon);  // parts of all types
int CountNew(WeaponType type);       // parts for any owned weapon of this type

}  // namespace WeaponPartRules
