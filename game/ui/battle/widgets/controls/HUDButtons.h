#pragma once

#include "engine/input/OnScreenControl.h"
#include "engine/ui/Pointer.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// A press never calls the game: each button's OnScreenButton_Custom plays a control of the HUDInputDevice. The classes
// here only show whether and how it can be pressed.

class OnScreenButton_Custom;
class TweenAlphaV2;
class TweenScaleV2;
namespace engine {
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// A button that throbs to be noticed.
class HUDBtnWithPulseAnimationV2 : public BaseHUDObjectV2 {
 public:
  void SetAnimationState(bool active);
  bool IsPulsing() const;
  void UpdateTweenScaleFromToValues();  // the button throbs from the size that it has now

  void OnCreate() override { UpdateTweenScaleFromToValues(); }
  static void Describe(engine::ClassBuilder<HUDBtnWithPulseAnimationV2>& is);

 private:
  engine::Ref<TweenAlphaV2> _tweenAlpha;
  engine::Ref<TweenScaleV2> _tweenScale;
};

// Reloads; or, with a full magazine, looks at the weapon.
class HUDReloadBtnV2 : public HUDBtnWithPulseAnimationV2 {
 public:
  // A third of the magazine or less, and rounds to fill it with.
  static bool IsLowOnAmmo(int loaded, int max, int reserve);

  void SetButtonState(bool enabled);
  void SetButtonGOState(bool active) { Owner().SetActive(active); }
  void SetAmmoValues(int loaded, int max, int reserve);
  void ResetView();

  static void Describe(engine::ClassBuilder<HUDReloadBtnV2>& is);

 private:
  engine::Ref<OnScreenButton_Custom> _button;
  engine::Ref<engine::Text> _ammoLoadedLabel, _ammoReserveLabel;  // all three may be missing
  engine::Ref<engine::Image> _ammoIndicator;
};

class HUDCrouchBtnV2 : public engine::Component {
 public:
  void SetButtonState(bool state) { _btnObj->SetActive(state); }
  void UpdateBtnStateSprite(bool crouch);
  static void Describe(engine::ClassBuilder<HUDCrouchBtnV2>& is);

 private:
  engine::Ref<engine::SceneObject> _btnObj;
  engine::Ref<engine::Image> _activeSprite, _inactiveSprite;
};

// Held while a finger is on it, also one that has slid there from the stick.
class HUDSprintButton : public engine::OnScreenControl {
 public:
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<HUDSprintButton>& is);

 private:
  bool _isHeld = false;
};

// A prompt that is there only while its action can be done.
class HUDPromptBtn : public BaseHUDObjectV2 {
 public:
  void SetButtonGOState(bool active);
  void SetButtonCompState(bool active);
  void ResetView() { SetButtonGOState(false); }
  static void Describe(engine::ClassBuilder<HUDPromptBtn>& is);

 private:
  engine::Ref<engine::SceneObject> _btnObj;
  engine::Ref<OnScreenButton_Custom> _button;
};

// Strikes at an enemy within reach, without a change of weapon.
class HUDKnifeBtnV2 : public HUDPromptBtn {
 public:
  static void Describe(engine::ClassBuilder<HUDKnifeBtnV2>& is);
};

// Sets down the turret that the player carries.
class HUDPlaceKillStreakBtnV2 : public HUDPromptBtn {
 public:
  void SetSign(std::string_view killstreaksSign);
  static void Describe(engine::ClassBuilder<HUDPlaceKillStreakBtnV2>& is);

 private:
  engine::Ref<engine::Image> _icon;
};

// Offers the weapon that lies at the player's feet. Of one that he carries he only takes the ammunition.
class HUDPickUpPanelV2 : public BaseHUDObjectV2 {
 public:
  void Activate(engine::Sprite* sprite, std::string_view weaponNameLocTerm, bool isAmmo = false);
  void Deactivate() { Owner().SetActive(false); }
  void SetSpriteColor(const engine::Color& color);
  static void Describe(engine::ClassBuilder<HUDPickUpPanelV2>& is);

 private:
  engine::Ref<engine::Image> _buttonIconSprite;
  engine::Ref<engine::LocalisedText> _weaponNameLabel;
};

// Offers to plant the bomb, or to defuse it.
class HUDPlantingDifusingButtonV2 : public BaseHUDObjectV2 {
 public:
  void Show(bool planting);
  void Hide() { _mainGO->SetActive(false); }
  static void Describe(engine::ClassBuilder<HUDPlantingDifusingButtonV2>& is);

 private:
  engine::Ref<engine::SceneObject> _mainGO, _bombIconGO, _difuseKitIconGO;
};

// How far he has come with that.
class HUDPlantingDifusingProgressMarkerV2 : public HUDPlantingDifusingButtonV2 {
 public:
  void Show(bool planting, float progress);
  void UpdateProgress(float progress);
  static void Describe(engine::ClassBuilder<HUDPlantingDifusingProgressMarkerV2>& is);

 private:
  engine::Ref<engine::Image> _progressBar;
};
