#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

class AnimationPlayer;
class MenuWeaponViewController;
class MenuWearController;

// This folder has the fighter that is only displayed: in the menu and on the podium.

// A displayed character: its skin, weapon and animations. A component on the root of "ThirdLookFighter_menu", which
// FighterManager provides. The character idles by itself.
class MenuCharacter : public engine::Component {
 public:
  MenuWearController& wearController() const;
  AnimationPlayer& animationPlayer() const;  // a clip that is set there replaces the idle animation

  // Applies the skin's proportions and backpack position. Call this after each change of the skin.
  void UpdateProportions();
  // Applies the skin's idle animation. Call this after each change of the skin.
  void SetSkinAnimator();

  // Replaces the weapon in hand. The new one has the character's layer and no attachments. Returns null and logs an
  // error if the model or its view is missing.
  MenuWeaponViewController* Hold(const std::string& modelName, WeaponType type);
  engine::SceneObject* Weapon() const { return _weapon.Get(); }  // may be null

  // --- Animations
  void PlayDefaultAnimation();
  void PlayInspectMode(CCWearType wearType);        // plays the animation that presents clothing of this type
  void SetMenuIdleControllerState(bool isEnabled);  // whether the character sometimes plays another idle animation
  // Sets whether the weapon's pose moves the arms. If false, only the animations move them.
  void SetPosePlayed(bool isPlayed);

  static void Describe(engine::ClassBuilder<MenuCharacter>& is);

 private:
  void Play(const std::string& state);
  void SelectIdles();

  std::vector<int> _idles;  // the idle animations that suit the weapon
  engine::Ref<engine::SceneObject> _weaponHolder, _weapon;
};
