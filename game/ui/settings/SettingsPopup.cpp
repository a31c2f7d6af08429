/*
 * Keeps the rows of the settings popup and the global options in step. Three tables pair toggles
 * and sliders with options: filling reads the options into the rows quietly, and the listeners
 * write each change back. Which rows are visible is worked out separately, from devices, fire
 * mode, permissions and language. A change of quality runs as a delayed routine that can outlive
 * the popup, so it has its own path for saving. Some options also have effects beyond their row,
 * such as fog in the scene or equipping boosters on closing.
 */
#include "game/ui/settings/SettingsPopup.h"

#include "engine/base/Format.h"
#include "engine/device/BugReports.h"
#include "engine/input/Devices.h"
#include "engine/input/NativeDevices.h"
#include "engine/scene/Template.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/diagnostics/FPSDisplay.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/services/CustomLanguageManager.h"
#include "game/input/actions/InputActionWrappers.h"
#include "game/input/battle/BattleInputController.h"
#include "game/input/cursor/CursorControllerManager.h"
#include "game/profile/kits/LocalKitSlots.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/settings/ResetSettingsPopupVosk.h"
#include "game/ui/settings/SettingsSliderRow.h"
#include "game/ui/settings/UserReportingPopupV2.h"
#include "game/ui/settings/editor/HUDLayoutConstructorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;

// Assigns the options to the rows.
struct SettingsPopup::Rows {
  using S = SettingsPopup;
  using O = OptionsManager;

  // Holds a pointer to a member instead of a toggle, so that one static table serves every
  // instance of the popup.
  struct Switch {
    Toggle S::*toggle;
    Option<bool>* option;
  };
  // The zoom mode and the FPS display are handled separately, because neither is a plain bool
  // option. The rows for automatic fire and fog are in this table and also get a second listener
  // in ListenToRows.
  static constexpr Switch kSwitches[] = {{&S::_aimModeToggle, &O::EnableAutoaim},
                                         {&S::_autoShotingToggle, &O::EnableAutoshot},
                                         {&S::_aimShootingToggle, &O::AimShooting},
                                         {&S::_weaponChangingToggle, &O::AutoSwitchWeapon},
                                         {&S::_killCameraToggle, &O::EnableKillCamera},
                                         {&S::_autoSwicthBoosterToggle, &O::EnableAutoSwitchBooster},
                                         {&S::_censorshipToggle, &O::Censorship},
                                         {&S::_vibrationToggle, &O::EnableVibration},
                                         {&S::_secondShotBtnToggle, &O::EnableExtraShootButton},
                                         {&S::_useFloatingToggle, &O::UseFloatingJoy},
                                         {&S::_doubleTapJumpToggle, &O::EnableDoubleTapJump},
                                         {&S::_rightInvertXToggle, &O::InvertX},
                                         {&S::_rightInvertYToggle, &O::InvertY},
                                         {&S::_fogToggle, &O::EnableFog},
                                         {&S::_loadWpnTextures, &O::LoadWpnTex},
                                         {&S::_loadWpnPTextures, &O::LoadWpnPTex},
                                         {&S::_showGameplayDamageTextToggle, &O::ShowGameplayDamageText}};

  // The toggle is on exactly when the option equals the value, so several entries share one
  // option. If the option has a value without an entry, such as an FpsLimit of 45, no toggle of
  // that group is on.
  struct Choice {
    Toggle S::*toggle;
    Option<int>* option;
    int value;
  };
  // Shared by the table and ApplyFog, so that the row and the test for fog use the same index.
  static constexpr int kUltraQualityLevel = 3;
  static constexpr Choice kChoices[] = {{&S::_layoutIndex0Toggle, &O::ControlLayoutIndex, 0},
                                        {&S::_layoutIndex1Toggle, &O::ControlLayoutIndex, 1},
                                        {&S::_layoutIndex2Toggle, &O::ControlLayoutIndex, 2},
                                        {&S::_lowQualityToggle, &O::QualityLevelIndex, 0},
                                        {&S::_mediumQualityToggle, &O::QualityLevelIndex, 1},
                                        {&S::_heightQualityToggle, &O::QualityLevelIndex, 2},
                                        {&S::_ultraQualityToggle, &O::QualityLevelIndex, kUltraQualityLevel},
                                        {&S::_lowFpsToggle, &O::FpsLimit, 30},
                                        {&S::_mediumFpsToggle, &O::FpsLimit, 60},
                                        {&S::_heightFpsToggle, &O::FpsLimit, 120}};

  struct Range {
    Slider S::*slider;
    Option<float>* option;
    SettingsSliderRow::Scale scale;
  };
  // Shows a fraction as a whole percentage: an option of 0.35 appears as "35%".
  static constexpr SettingsSliderRow::Scale kPercent{0, 1, 0, 100, "{0:0}%"};
  // A scale with only two numbers shows its range as 0 to 100, by the defaults of Scale. The field
  // of view repeats its limits as the displayed ends, so the player sees the option's real value
  // in degrees.
  static constexpr Range kRanges[] = {
      {&S::_sensitivitySlider, &O::TouchscreenSens, {O::TOUCHSCREEN_SENS_MIN, O::TOUCHSCREEN_SENS_MAX}},
      {&S::_mouseSensitivitySlider, &O::MouseSens, {O::MOUSE_SENS_MIN, O::MOUSE_SENS_MAX, 0, 100, "{0:0.#}"}},
      {&S::_gamepadRStickSensitivitySlider,
       &O::GamepadRStickSens,
       {O::GAMEPAD_R_STICK_SENS_MIN, O::GAMEPAD_R_STICK_SENS_MAX}},
      {&S::_leftDeadZoneSlider, &O::GamepadLStickDeadzone, kPercent},
      {&S::_rightDeadZoneSlider, &O::GamepadRStickDeadzone, kPercent},
      {&S::_fovSlider, &O::Fov, {O::FOV_MIN, O::FOV_MAX, O::FOV_MIN, O::FOV_MAX, "{0:0}°"}},
      {&S::_musicVolumeSlider, &O::SoundVolumeMusic, kPercent},
      {&S::_effectsVolumeSlider, &O::SoundVolumeEffect, kPercent},
      {&S::_ambientVolumeSlider, &O::SoundVolumeAmbient, kPercent}};

  // Applies the player's choice for the fog. Only the best quality has fog. Returns whether it is available.
  static bool ApplyFog() {
    const bool isAvailable = O::QualityLevelIndex() == kUltraQualityLevel;
    // Switches off the option itself and not just the effect. A player who goes from level 3 to 2
    // and back therefore gets the fog row again, but with fog off.
    if (!isAvailable) O::EnableFog.Set(false);
    // Reads the option after the possible reset, so the scene gets the corrected value.
    CustomSceneManager::SetFog(O::EnableFog());
    return isAvailable;
  }

  // Changes the quality, which may block the game for a moment. Waits a little before that, so that the notice in
  // `_waitingPanelGO` is visible first. The popup may be closed in the meantime.
  static Routine ChangeQuality(Ref<S> popup, int level) {
    co_await WaitSeconds(0.2f);
    O::QualityLevelIndex.Set(level);
    ApplyFog();
    // While the popup exists, it refreshes its row, and saving can wait until it is destroyed. If
    // it is already gone, its save happened before the new level was set, so the routine must save
    // here.
    popup ? popup->UpdateFogToggleAvailability() : O::Save();
    co_await WaitSeconds(0.8f);
    // Tests the reference again, because the popup can also close during the second wait.
    if (popup) popup->_waitingPanelGO->SetActive(false);
  }
};

ENGINE_DESCRIBE(SettingsPopup) {
  using S = SettingsPopup;
  is.Base<PopupInfoV2>();
  is.Fields<&S::_accountTab, &S::_id, &S::_playerNameLabel, &S::_btnErrorMessage, &S::_waitingPanelGO>();
  is.Fields<&S::_zoomModeToggle, &S::_aimModeToggle, &S::_autoShotingToggle, &S::_aimShootingToggle,
            &S::_weaponChangingToggle, &S::_killCameraToggle, &S::_autoSwicthBoosterToggle, &S::_censorshipToggle,
            &S::_vibrationToggle, &S::_secondShotBtnToggle, &S::_useFloatingToggle, &S::_doubleTapJumpToggle,
            &S::_layoutIndex0Toggle, &S::_layoutIndex1Toggle, &S::_layoutIndex2Toggle>();
  is.Fields<&S::_sensitivitySlider, &S::_mouseSensitivitySlider, &S::_gamepadRStickSensitivitySlider,
            &S::_leftDeadZoneSlider, &S::_rightDeadZoneSlider, &S::_rightInvertXToggle, &S::_rightInvertYToggle>();
  is.Fields<&S::_lowQualityToggle, &S::_mediumQualityToggle, &S::_heightQualityToggle, &S::_ultraQualityToggle,
            &S::_lowFpsToggle, &S::_mediumFpsToggle, &S::_heightFpsToggle, &S::_fpsInfo, &S::_fovSlider, &S::_fogToggle,
            &S::_fpsInfoToggle, &S::_loadWpnTextures, &S::_loadWpnPTextures, &S::_showGameplayDamageTextToggle>();
  is.Fields<&S::_musicVolumeSlider, &S::_effectsVolumeSlider, &S::_ambientVolumeSlider>();
  is.Methods<&S::OnDefaultBtnClicked, &S::OnSendUserReportBtnClicked, &S::OnChangeHUDLayoutBtnClicked>();
}

namespace {

// Replaces the letters in the list of keys by those on the player's keyboard. A text such as "W A S D" has several.
void LabelKeys(const SceneObject& list) {
  // Only texts on objects named "Letter" are changed. Other captions in the list stay as they are.
  for (Text* const text : list.GetComponentsInChildren<Text>(true)) {
    if (text->Owner().Name() != "Letter") continue;
    std::string label = text->GetText();
    for (size_t i = 0; i < label.size(); ++i) {
      // True for a single character between spaces or the ends of the text. In "W A S D" this
      // selects positions 0, 2, 4 and 6, while in "Shift" each letter has a neighbour that is not
      // a space, so the word stays whole.
      const bool isWholeWord = (i == 0 || label[i - 1] == ' ') && (i + 1 == label.size() || label[i + 1] == ' ');
      // Replaces one char by one char, so the length and the remaining positions stay valid during
      // the loop.
      if (isWholeWord) label[i] = NativeDevices::LabelOf(label[i]);
    }
    text->SetText(label);
  }
}

}  // namespace

// --- Life cycle

void SettingsPopup::OnCreate() {
  // The rows get their first values before ListenToRows connects them, so this first fill cannot
  // reach the handlers.
  Fill();
  // Done once per popup, because the labels are replaced in place. A second pass would look up
  // letters that have already been translated.
  if (const SceneObject* const keys = Templates::FindPart(Owner(), "Keys")) LabelKeys(*keys);
  ListenToRows();
  CustomLanguageManager::OnCurrentLanguageCodeHasBeenChangedEvent.Add(this, &SettingsPopup::ShowCensorshipRow);
}

// Visibility is worked out again at each activation, since permissions, word patterns and devices
// can change while the popup is inactive.
void SettingsPopup::OnEnable() {
  PopupInfoV2::OnEnable();
  ShowRowsForAdmin();
  ShowCensorshipRow();
  ShowRowsForDevices();
  _btnErrorMessage->SetActive(BugReports::IsAvailable());
  // Starts a routine instead of updating the rows directly, so that the update can wait for the
  // end of a touch.
  Devices::OnDevicesChanged.Add(this, [this] { StartRoutine(FollowDevices()); });
}

void SettingsPopup::OnDisable() {
  PopupInfoV2::OnDisable();
  // Pairs with the Add in OnEnable. Without it, each new activation would add a listener, and one
  // device change would start several routines.
  Devices::OnDevicesChanged.RemoveReceiver(*this);
}

void SettingsPopup::OnPopupWasDestroyed() {
  // The handlers of the rows only set options, so this is the point where the changes of a normal
  // session are stored.
  OptionsManager::Save();
  SwitchBoosterIfNeeded();
}

void SettingsPopup::SwitchBoosterIfNeeded() const {
  // Continues only if the option was off when the popup was filled and is on now. An option that
  // was on all along, or is off at the end, leaves the equipment alone.
  if (_autoSwitchBoosterAndGrenadeOnEnableState || !OptionsManager::EnableAutoSwitchBooster()) return;
  LocalGrenadeSlot::EquipNotEmptyGrenades();
  LocalBoosterSlot::EquipNotEmptyBooster();
}

void SettingsPopup::TryInitPopupInputActionMap() {
  IBattleInputUIController* const input = BattleInputController::CurrentInputCtrlForUI.Get();
  // Without a battle controller for the UI, the base class sets up the input. _inputActionsWrapper
  // then stays null, which the cleanup relies on.
  if (!input) return PopupInfoV2::TryInitPopupInputActionMap();
  // The cast to a reference throws std::bad_cast on a mismatch, so the action map for kType must
  // be a UI_SettingsPopup_InputActionWrapper.
  _inputActionsWrapper = &dynamic_cast<UI_SettingsPopup_InputActionWrapper&>(
      input->EnableUIActionMapForPopup(Owner().InstanceId(), kType));
  _inputActionsWrapper->OnSettingsPopupCloseInputActionPerformedEvent.Add(this, &SettingsPopup::OnCloseBtnClicked);
}

void SettingsPopup::TryCleanPopupInputActionMap() {
  // The wrapper is null if the base class did the setup. The listener is removed before the base
  // cleanup runs, and clearing the pointer lets a repeated call skip the removal.
  if (_inputActionsWrapper) _inputActionsWrapper->OnSettingsPopupCloseInputActionPerformedEvent.RemoveReceiver(*this);
  _inputActionsWrapper = nullptr;
  PopupInfoV2::TryCleanPopupInputActionMap();
}

// --- From the options to the rows

void SettingsPopup::Fill() {
  _id->SetText(Format("ID: {0}", LocalUser::UserID()));
  _playerNameLabel->SetText(LocalUser::Name());
  // Comes before the loop over the switches, because it may turn the fog option off for the
  // current quality. The loop then reads the corrected value.
  UpdateFogToggleAvailability();
  for (const auto& [toggle, option] : Rows::kSwitches) (this->*toggle)->SetOnQuietly((*option)());
  ShowChoices();
  for (const auto& [slider, option, scale] : Rows::kRanges) (this->*slider)->Fill(*option, scale);
  _zoomModeToggle->SetOnQuietly(OptionsManager::ZoomMode() == ZoomMode::Press);
  // Asks for an instance first, so that Instance() is not called just to draw this row.
  _fpsInfoToggle->SetOnQuietly(FPSDisplay::HasInstance() && FPSDisplay::Instance().Owner().IsActiveSelf());
  ShowFpsInfo();
  ShowRowsForDevices();
  // The starting point for SwitchBoosterIfNeeded, which compares it with the option when the popup
  // closes.
  _autoSwitchBoosterAndGrenadeOnEnableState = OptionsManager::EnableAutoSwitchBooster();
}

void SettingsPopup::ShowChoices() {
  // Sets every toggle of the table, including those that must go off, so it can be repeated
  // whenever an option changed elsewhere, for example in the layout editor.
  for (const auto& [toggle, option, value] : Rows::kChoices) (this->*toggle)->SetOnQuietly((*option)() == value);
}

void SettingsPopup::ShowRowsForDevices() {
  // Accepts any number of rows and switches the object that owns each one, so the whole row
  // disappears and not just its control.
  const auto show = [](bool isShown, const auto&... rows) { (rows->Owner().SetActive(isShown), ...); };
  const bool hasTouchScreen = Devices::HasTouchScreen(), firesByHand = OptionsManager::ManualShootingMode();
  show(CursorControllerManager::Instance().DoesSupportSystemCursor(), _mouseSensitivitySlider);
  show(Devices::HasGamepad(), _gamepadRStickSensitivitySlider, _leftDeadZoneSlider, _rightDeadZoneSlider);
  show(hasTouchScreen, _sensitivitySlider, _secondShotBtnToggle, _useFloatingToggle, _doubleTapJumpToggle);
  show(hasTouchScreen || Devices::HasGamepad(), _vibrationToggle);
  show(firesByHand, _aimShootingToggle);
  // The row that selects whether the player presses or holds the aim button. Hidden on touch screens with manual fire,
  // because the thumb that fires cannot hold another button.
  show(!firesByHand || !hasTouchScreen, _zoomModeToggle);
}

// Waits until the screen is not touched, because the rows must not move under the finger that is about to tap one.
Routine SettingsPopup::FollowDevices() {
  while (!Devices::Touches().empty()) co_await NextFrame();
  // Reads the devices after the wait, so changes during the touch are included. If several changes
  // started several routines, each ends with the same result.
  ShowRowsForDevices();
}

// Only hides the rows. The options behind them keep their values for players who are not admins.
void SettingsPopup::ShowRowsForAdmin() {
  for (const Toggle& row : {_fpsInfoToggle, _loadWpnTextures, _loadWpnPTextures, _showGameplayDamageTextToggle}) {
    row->Owner().SetActive(LocalUser::Permission().Admin);
  }
}

void SettingsPopup::ShowCensorshipRow() {
  _censorshipToggle->Owner().SetActive(BadWordFilter::CheckPatterns());
}

void SettingsPopup::ShowFpsInfo() {
  // The note appears for the limits 60 and 120, and is hidden for 30.
  _fpsInfo->SetActive(OptionsManager::FpsLimit() >= 60);
}

void SettingsPopup::UpdateFogToggleAvailability() {
  // ApplyFog must run before the toggle is set, because it may switch the option off. The toggle
  // is set quietly, since its listener calls this method again.
  _fogToggle->Owner().SetActive(Rows::ApplyFog());
  _fogToggle->SetOnQuietly(OptionsManager::EnableFog());
}

// --- From the rows to the options

void SettingsPopup::ListenToRows() {
  // The handlers keep a reference to the row. This is possible because the table is static and
  // outlives the popup, whereas a copy made by the loop would be gone.
  for (const Rows::Switch& row : Rows::kSwitches) {
    (this->*row.toggle)->OnChanged.Add(this, [this, &row](bool isOn) {
      row.option->Set(isOn);
      (this->*row.toggle)->SetOnQuietly((*row.option)());  // the room may not allow the new value
    });
  }
  for (const Rows::Choice& row : Rows::kChoices) {
    (this->*row.toggle)->OnChanged.Add(this, [this, &row](bool isOn) {
      // A toggle that goes off does not tell which value replaces it, so only the one that goes on
      // writes. Changing from 30 to 60 FPS sets the limit once, to 60.
      if (!isOn) return;
      // Quality takes the detour with the waiting notice. The other choices are set at once.
      row.option == &OptionsManager::QualityLevelIndex ? ChangQuality(row.value) : row.option->Set(row.value);
      ShowFpsInfo();
    });
  }
  // This listener and the next one come on top of those from the table. They are added after them
  // because they need the option that the table's listener has just set.
  _autoShotingToggle->OnChanged.Add(this, [this](bool) { ShowRowsForDevices(); });
  _fogToggle->OnChanged.Add(this, [this](bool) { UpdateFogToggleAvailability(); });
  _zoomModeToggle->OnChanged.Add(
      this, [](bool isOn) { OptionsManager::ZoomMode.Set(isOn ? ZoomMode::Press : ZoomMode::Hold); });
  // The state of this row is the display itself, which Fill reads back from whether its object is
  // active.
  _fpsInfoToggle->OnChanged.Add(
      this, [](bool isOn) { isOn ? FPSDisplay::Instance().Enable() : FPSDisplay::Instance().Disable(); });
}

void SettingsPopup::ChangQuality(int level) {
  _waitingPanelGO->SetActive(true);
  // The routine belongs to the popup manager and not to this popup, so closing the settings during
  // the wait does not lose the chosen quality.
  PopupManagerV2::Instance().StartRoutine(Rows::ChangeQuality(this, level));
}

// --- Buttons

void SettingsPopup::ShowAccountTab() {
  _accountTab->SetOn(true);
}

void SettingsPopup::OnDefaultBtnClicked() {
  auto* const question = PopupManagerV2::Instance().Show<ResetSettingsPopupVosk>(PopupPriority::Critical, true);
  if (!question) return;
  question->AddDestroyEventListener(this, [this](const std::string& result, const std::any&) {
    // Any other result, such as closing the question, leaves the options unchanged.
    if (result != ResetSettingsPopupVosk::OK_BTN_CLICKED) return;
    OptionsManager::ResetGameSettings();
    OptionsManager::ResetMediaSettings();
    // One fill after both resets brings all rows to the new values, and also applies the fog
    // setting to the scene.
    Fill();
  });
  // The link in the other direction: if the settings close first, they take the open question with
  // them, because its answer would have no popup to refresh.
  AddDestroyEventListener(question, [question](const std::string&, const std::any&) { question->Destroy(); });
}

void SettingsPopup::OnSendUserReportBtnClicked() {
  PopupManagerV2::Instance().Show<UserReportingPopupV2>(PopupPriority::Critical);
}

void SettingsPopup::OnChangeHUDLayoutBtnClicked() {
  auto* const editor = PopupManagerV2::Instance().Show<HUDLayoutConstructorPopupV2>(PopupPriority::Normal, true);
  if (!editor) return;
  editor->Init(OptionsManager::ControlLayoutIndex());
  // Whatever the result, the layout toggles are read again, because the current layout may have
  // changed in the editor.
  editor->AddDestroyEventListener(this, [this](const std::string&, const std::any&) { ShowChoices(); });
}
