#pragma once

#include "engine/input/OnScreenControl.h"
#include "engine/ui/Pointer.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// Buttons for touch screens. Their OnScreenButton_Custom simulates a control of the HUDInputDevice, so a press takes
// the same path as a key. The classes here only show the state of the action.

class OnScreenButton_Custom;
class TweenAlphaV2;
class TweenScaleV2;
namespace engine {
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// A button that can pulse to attract attention.
class HUDBtnWithPulseAnimationV2 : public BaseHUDObjectV2 {
 public:
  void SetAnimationState(bool active);
  bool IsPulsing() const;
  void UpdateTweenScaleFromToValues();  // makes pulses start from the current scale

  void OnCreate() override { UpdateTweenScaleFromToValues(); }
  static void Describe(engine::ClassBuilder<HUDBtnWithPulseAnimationV2>& is);

 private:
  engine::Ref<TweenAlphaV2> _tweenAlpha;
  engine::Ref<TweenScaleV2> _tweenScale;
};

// Reloads the weapon, or inspects it if the magazine is full.
class HUDReloadBtnV2 : public HUDBtnWithPulseAnimationV2 {
 public:
  // Whether the magazine is at most a third full, and there are rounds in reserve.
  static bool IsLowOnAmmo(int loaded, int max, int reserve);

  void SetButtonState(bool enabled);
  void SetButtonGOState(bool active) { Owner().SetActive(active); }
  void SetAmmoValues(int loaded, int max, int reserve);
  void ResetView();

  static void Describe(engine::ClassBuilder<HUDReloadBtnV2>& is);

 private:
  engine::Ref<OnScreenButton_Custom> _button;
  engine::Ref<engine::Text> _ammoLoadedLabel, _ammoReserveLabel;  // may be null, like _ammoIndicator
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

// Pressed while any finger is on it, including one that started on the movement stick.
class HUDSprintButton : public engine::OnScreenControl {
 public:
  void OnFrame() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<HUDSprintButton>& is);

 private:
  bool _isHeld = false;
};

// A button that is only visible while its action is possible.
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

// Attacks an enemy in reach with the knife, without a weapon switch.
class HUDKnifeBtnV2 : public HUDPromptBtn {
 public:
  static void Describe(engine::ClassBuilder<HUDKnifeBtnV2>& is);
};

// Places the turret or wall that the player carries.
class HUDPlaceKillStreakBtnV2 : public HUDPromptBtn {
 public:
  void SetSign(std::string_view killstreaksSign);
  static void Describe(engine::ClassBuilder<HUDPlaceKillStreakBtnV2>& is);

 private:
  engine::Ref<engine::Image> _icon;
};

// Offers the dropped weapon in reach. If the player already carries this weapon, he only gets its ammunition.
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

// The button that plants or defuses the bomb.
class HUDPlantingDifusingButtonV2 : public BaseHUDObjectV2 {
 public:
  void Show(bool planting);
  void Hide() { _mainGO->SetActive(false); }
  static void Describe(engine::ClassBuilder<HUDPlantingDifusingButtonV2>& is);

 private:
  engine::Ref<engine::SceneObject> _mainGO, _bombIconGO, _difuseKitIconGO;
};

// The progress of planting or defusing.
class HUDPlantingDifusingProgressMarkerV2 : public HUDPlantingDifusingButtonV2 {
 public:
  void Show(bool planting, float progress);
  void UpdateProgress(float progress);
  static void Describe(engine::ClassBuilder<HUDPlantingDifusingProgressMarkerV2>& is);

 private:
  engine::Ref<engine::Image> _progressBar;
};
