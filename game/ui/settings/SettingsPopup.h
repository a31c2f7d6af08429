#pragma once

#include "game/uikit/PopupInfoV2.h"

// This folder is the player's options: the popup with its rows, and the panels for language and account. editor/ lets
// him arrange the battle's display.

class SettingsSliderRow;
struct UI_SettingsPopup_InputActionWrapper;
namespace engine {
class Text;
class Toggle;
}  // namespace engine

// The options on five tabs, in the menu and in a battle. A row writes its option the moment it changes, and all are
// stored when the popup closes. Rows for what the device lacks are hidden.
//
// A new row is a field here, a line in one of the three tables of the .cpp, and a line in the template.
class SettingsPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::SettingsPopup;
  static constexpr const char* CLOSED_BY_USER = "CLOSED_BY_USER";

  void ShowAccountTab();
  void OnCloseBtnClicked() override { Destroy(CLOSED_BY_USER); }
  void OnDefaultBtnClicked();
  void OnSendUserReportBtnClicked();
  void OnChangeHUDLayoutBtnClicked();  // for the layout that is in use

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
  Panel _fpsInfo;  // what a high rate costs
  Slider _fovSlider;
  Toggle _fogToggle, _fpsInfoToggle, _loadWpnTextures, _loadWpnPTextures, _showGameplayDamageTextToggle;

  // --- Sound
  Slider _musicVolumeSlider, _effectsVolumeSlider, _ambientVolumeSlider;

  bool _autoSwitchBoosterAndGrenadeOnEnableState = false;  // as the last fill found it
  engine::Ref<UI_SettingsPopup_InputActionWrapper> _inputActionsWrapper;
};
