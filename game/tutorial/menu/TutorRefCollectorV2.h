#pragma once

#include "engine/ui/Button.h"

// The buttons of the menu that its tutorial uses.
ENGINE_ENUM(TutorGOType, int32_t, None = 0, OpenEquipmentWindowButton = 1, OpenMainWeaponsWindowButton = 2,
            OpenUpgradeWeaponPopupButton = 3, OpenArmorsWindowButton = 5, OpenUpgradeArmorWindowButton = 6,
            UpgradeArmorButton = 7, FastBattleBtn = 8, KillStreakBtn = 9, EquipKillStreakBtn = 10);

// Marks a button that the menu tutorial uses, in the template of its window.
class MenuTutorialButtonToCloneV2 : public engine::Component {
 public:
  TutorGOType Type() const { return _type; }
  engine::Button& Button() const { return *GetComponent<engine::Button>(); }
  static void Describe(engine::ClassBuilder<MenuTutorialButtonToCloneV2>& is);

 private:
  TutorGOType _type = TutorGOType::None;
};

// Finds the marked buttons, even in windows that are not open.
class TutorRefCollectorV2 : public engine::Component {
 public:
  void SetMenu(engine::SceneObject& menu) { _menu = &menu; }
  // Returns the first one of this type. Logs an error and returns null if there is none.
  MenuTutorialButtonToCloneV2* GetRef(TutorGOType type) const;
  static void Describe(engine::ClassBuilder<TutorRefCollectorV2>& is);

 private:
  engine::Ref<engine::SceneObject> _menu;  // root of the search
};
