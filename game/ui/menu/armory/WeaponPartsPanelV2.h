#pragma once

#include "game/core/types/WeaponType.h"
#include "game/uikit/controls/WeaponPartViews.h"

class SmallNotificationViewV2;

// The way to the parts of one type, with the one that is fitted: "Menu/PartButton".
class OpenWeaponPartWinBtnV2 : public CurrentWeaponPart {
 public:
  void SetActiveState(bool active) { Owner().SetActive(active); }
  void SetNewItemNotificationCount(int count);
  static void Describe(engine::ClassBuilder<OpenWeaponPartWinBtnV2>& is);

 private:
  engine::Ref<SmallNotificationViewV2> _newItemNotificationView;
};

// All of them, for the weapon that a panel tells about. Those that it cannot take are left out.
class OpenWeaponPartsPanelV2 : public engine::Component {
 public:
  void Fill(Weapon& weapon);
  void OnWeaponPartBtnClicked(WeaponPartType type);
  static void Describe(engine::ClassBuilder<OpenWeaponPartsPanelV2>& is);

 private:
  engine::Ref<Weapon> _weapon;
};

namespace WeaponPartRules {

// Whether a weapon can take any part of this type that the player may see.
bool HasParts(const Weapon& weapon, WeaponPartType type);
int CountNew(const Weapon& weapon, WeaponPartType type);
int CountNew(const Weapon& weapon);  // of all types
int CountNew(WeaponType type);       // that fit any of the player's weapons of this type

}  // namespace WeaponPartRules
