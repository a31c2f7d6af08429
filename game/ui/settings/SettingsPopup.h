#pragma once

#include "game/uikit/PopupInfoV2.h"

// This folder contains the settings: the popup with its rows, and the panels for language and account. editor/ contains
// the editor for the layout of the HUD.

class SettingsSliderRow;
struct UI_SettingsPopup_InputActionWrapper;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// The settings on five tabs, in the menu and in a battle. Each row sets its option immediately. All options are stored
// when the popup closes. Rows for missing devices are hidden.
//
// A new row needs a field here, a line in one of the three tables of the .cpp, and a line in the template.
class SettingsPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::SettingsPopup;
  static constexpr const char* CLOSED_BY_USER = "CLOSED_BY_USER";

  void ShowAccountTab();
  void OnCloseBtnClicked() override { Destroy(CLOSED_BY_USER); }
  void OnDefaultBtnClicked();
  void OnSendUserReportBtnClicked();
  void OnChangeHUDLayoutBtnClicked();  // opens the editor for the current layout

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SettingsPopup>& is);

 private:
  struct Rows;
  using Toggle = engine::Ref<engine::Toggle>;
  using Slider = engine::Ref<SettingsSliderRow>;
  using Panel = engine::Ref<engine::SceneObject>;

  void OnPopupWasDestroyed() override;
  void TryInitPopupInputActionMap() override;
  void TryCleanPopupInputActionMap() override;

  void Fill();
  void ListenToRows();
  void ShowChoices();
  void ShowRowsForDevices();
  engine::Routine FollowDevices();
  void ShowRowsForAdmin();
  void ShowCensorshipRow();
  void ShowFpsInfo();
  void ChangQuality(int level);
  void UpdateFogToggleAvailability();
  void SwitchBoosterIfNeeded() const;

  engine::Ref<engine::Text> _id, _playerNameLabel;
  Panel _btnErrorMessage, _waitingPanelGO;

  Toggle _accountTab;

  // --- Shooting and moving
  Toggle _zoomModeToggle, _aimModeToggle, _autoShotingToggle, _aimShootingToggle, _weaponChangingToggle;
  Toggle _killCameraToggle, _autoSwicthBoosterToggle, _censorshipToggle, _vibrationToggle;
  Toggle _secondShotBtnToggle, _useFloatingToggle, _doubleTapJumpToggle;
  Toggle _layoutIndex0Toggle, _layoutIndex1Toggle, _layoutIndex2Toggle;

  // --- Looking
  Slider _sensitivitySlider, _mouseSensitivitySlider, _gamepadRStickSensitivitySlider;
  Slider _leftDeadZoneSlider, _rightDeadZoneSlider;
  Toggle _rightInvertXToggle, _rightInvertYToggle;

  // --- Picture
  Toggle _lowQualityToggle, _mediumQualityToggle, _heightQualityToggle, _ultraQualityToggle;
  Toggle _lowFpsToggle, _mediumFpsToggle, _heightFpsToggle;
  Panel _fpsInfo;  // a note about the power consumption of high frame rates
  Slider _fovSlider;
  Toggle _fogToggle, _fpsInfoToggle, _loadWpnTextures, _loadWpnPTextures, _showGameplayDamageTextToggle;

  // --- Sound
  Slider _musicVolumeSlider, _effectsVolumeSlider, _ambientVolumeSlider;

  bool _autoSwitchBoosterAndGrenadeOnEnableState = false;  // EnableAutoSwitchBooster when the popup was last filled
  engine::Ref<UI_SettingsPopup_InputActionWrapper> _inputActionsWrapper;
};
