#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

class AnimationPlayer;
class MenuWeaponViewController;
class MenuWearController;

// This folder has the fighter who is only looked at: in the menu, and on the podium.

// On the root of "ThirdLookFighter_menu", which FighterManager gives out: what all who show him do with his layers and
// his hands. He idles by himself.
class MenuCharacter : public engine::Component {
 public:
  MenuWearController& wearController() const;
  AnimationPlayer& animationPlayer() const;  // with a clip, he plays that and no longer idles

  // After each change of his skin: its build and its place for a backpack, and its way to idle.
  void UpdateProportions();
  void SetSkinAnimator();

  // In place of what he held, on his own layer and without parts. Null, with an error, where the model or its view is
  // missing.
  MenuWeaponViewController* Hold(const std::string& modelName, WeaponType type);
  engine::SceneObject* Weapon() const { return _weapon.Get(); }  // or null

  // --- his movements
  void PlayDefaultAnimation();
  void PlayInspectMode(CCWearType wearType);        // shows a wear of this type off
  void SetMenuIdleControllerState(bool isEnabled);  // whether he does something else now and then
  // Off, his arms are the clips' alone.
  void SetPosePlayed(bool isPlayed);

  static void Describe(engine::ClassBuilder<MenuCharacter>& is);

 private:
  void Play(const std::string& state);
  void SuitIdlesToWeapon();

  std::vector<int> _idles;  // that suit what he holds
  engine::Ref<engine::SceneObject> _weaponHolder, _weapon;
};
