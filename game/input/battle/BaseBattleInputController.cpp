#include "game/input/battle/BaseBattleInputController.h"

#include "engine/base/Time.h"
#include "engine/input/PlayerInput.h"
#include "engine/scene/Template.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/input/actions/PlayerInputActions.h"
#include "game/input/cursor/CursorControllerManager.h"
#include "game/profile/items/Grenade.h"
#include "game/uikit/PopupType.h"

using namespace engine;
using Controller = BaseBattleInputController;

namespace {

std::string DeadZoneText(float deadZone) {
  return Format("StickDeadzone(min={0},max={1})", deadZone, 1 - deadZone);
}

std::string LookText(Vec2 sensitivity) {
  const auto text = [](bool isOn) { return isOn ? "true" : "false"; };
  return Format("InvertVector2(invertX={0},invertY={1}),ScaleVector2(x={2},y={3})", text(OptionsManager::InvertX()),
                text(OptionsManager::InvertY()), sensitivity.x, sensitivity.y);
}

void FreeCursor() {
  if (CursorControllerManager::HasInstance()) CursorControllerManager::Instance().ShowCursor();
}

}  // namespace

ENGINE_DESCRIBE(BaseBattleInputController) {
  is.Fields<&Controller::_playerInput>();
}

Controller::BaseBattleInputController() = default;
Controller::~BaseBattleInputController() = default;

Controller& Controller::Instantiate(const std::string& className) {
  const SceneObject* const object = Templates::Instantiate("Battle/" + className);
  if (!object) throw std::runtime_error(Format("There is no template of {0}", className));
  return *object->GetComponent<Controller>();
}

void Controller::Init(IControlledFighter& localPlayer, IControlledBattle& battle) {
  _localPlayer = &localPlayer;
  _battle = &battle;
  battle.OnLocalPlayerKilled.Add(this, &Controller::OnPlayerKilled);

  _playerInputActions = std::make_unique<PlayerInputActions>();
  CreateInputActionWrappers();
  _ui_Default = AddWrapper<UI_Default_InputActionWrapper>(_playerInputActions->UI_Default);
  _ui_GameMenuPopup = AddWrapper<UI_GameMenuPopup_InputActionWrapper>(_playerInputActions->UI_GameMenuPopup);
  _ui_SettingsPopup = AddWrapper<UI_SettingsPopup_InputActionWrapper>(_playerInputActions->UI_SettingsPopup);
  for (const auto& wrapper : _wrappers) wrapper->Subscribe();

  _playerInput->SetSchemes(_playerInputActions->asset.Schemes());
  _playerInput->OnControlsChanged.Add(this, &Controller::UpdateCurrentInputDeviceType);
  UpdateCurrentInputDeviceType();
  UpdateMovingGamepadProcessorsValues();
  UpdateLookingGamepadProcessorsValues();
  UpdateLookingMouseProcessorsValues();
}

// Unsubscribes each handler before disabling its action map, because disabling cancels the actions in progress.
void Controller::Clean() {
  if (std::exchange(_isCleaned, true)) return;
  FreeCursor();
  for (const auto& wrapper : _wrappers) {
    wrapper->Unsubscribe();
    wrapper->Disable();
  }
  if (_playerInputActions) _playerInputActions->Player_Movement.Get.Disable();
  _moveInputVector = _lookInputVector = {};
  if (_battle) {
    for (EventBase* event : std::initializer_list<EventBase*>{
             &_battle->OnLocalPlayerKilled, &_battle->OnFoundDroppedWeaponEvent,
             &_battle->OnKillstreakHasBeenLaunchedEvent, &_battle->OnKillstreakLaunchingHasBeenInterruptedEvent,
             &_battle->OnKillstreakHasBeenActivatedEvent, &_battle->OnKillstreakHasBeenFinishedEvent}) {
      event->RemoveReceiver(*this);
    }
  }
  if (_playerInput) _playerInput->OnControlsChanged.RemoveReceiver(*this);
  Log::Info("[{0}.Clean]", TypeName());
}

// Releases the mouse if the battle was destroyed without Clean.
void Controller::OnDestroy() {
  if (!_isCleaned) FreeCursor();
}

void Controller::CustomUpdate() {
  if (_isCleaned) return;
  _moveInputVector = _lookInputVector = {};
  if (!_popupActionMapsStateChangesQueue.empty()) return RunPopupChange();
  if (!HasPopupMap()) ReadValues();
}

void Controller::ReadValues() {
  ReadVectors(_playerInputActions->Player_Movement.Looking, _playerInputActions->Player_Movement.Moving);
}

void Controller::ReadVectors(const InputAction& looking, const InputAction& moving) {
  _lookInputVector = looking.ReadValue() * Vec2{1, -1};
  _moveInputVector = moving.ReadValue();
}

void Controller::SetIsCrouchPressed(bool isPressed) {
  if (_isCleaned) return;
  _isCrouchPressed = isPressed;
  OnCrouchStateChangedEvent(isPressed);
}

void Controller::OnPlayerKilled() {
  SetCurrentPlayerActionMap(*_usualInputActionsWrapper);
  SetIsCrouchPressed(false);
  _isJumpPressed = _isPlantingDiffusingBtnPressed = false;
}

void Controller::SetIsSprintPressed(bool isPressed) {
  if (std::exchange(_isSprintPressed, isPressed) != isPressed) OnSprintStateChangedEvent(isPressed);
}

void Controller::StepWeapon(int direction) {
  constexpr int kSlots = 3;
  const std::optional<ControlledWeapon> weapon = _localPlayer->CurrentWeapon();
  if (!weapon || _localPlayer->IsDead()) return;
  const int inHand = std::min(weapon->SlotIndex, kSlots - 1);
  for (int steps = 1; steps < kSlots; ++steps) {
    if (_localPlayer->ChangeWeapon((inHand + kSlots + direction * steps) % kSlots + 1)) return;
  }
}

// Begins to throw an explosive grenade. If a remote charge has been thrown, the same button detonates it instead.
void Controller::SwingExplosiveGrenade() {
  if (_localPlayer->HasReadyToBlowRemoteExplosiveGrenades()) return;
  _localPlayer->TryDoLaunchGrenadeRequestSwing(GrenadeSlotType::Explosive);
}

// --- action maps

bool Controller::IsPlaced(KillStreakType type) {
  return type == KillStreakType::Turret || type == KillStreakType::Wall;
}

bool Controller::IsCarried(KillStreakType type) {
  using enum KillStreakType;
  return type == RocketLauncher || type == Shield || type == Juggernaut || type == Flamer || type == MGPlane;
}

void Controller::SetCurrentPlayerActionMap(BaseInputActionWrapper& wrapper) {
  const Ref<BaseInputActionWrapper> before = std::exchange(_curInputActionsWrapper, &wrapper);
  if (HasPopupMap()) {
    if (before && before != &wrapper) before->Disable();
    return;
  }
  before ? wrapper.TakeOver(*before) : wrapper.Enable();
  _playerInputActions->Player_Movement.Get.Enable();
}

UI_BaseInputActionWrapper& Controller::WrapperForPopup(PopupType pt) {
  if (pt == PopupType::SettingsPopup) return *_ui_SettingsPopup;
  return pt == PopupType::GameMenuPopup ? *_ui_GameMenuPopup : *_ui_Default;
}

UI_BaseInputActionWrapper& Controller::EnableUIActionMapForPopup(int popupInstanceID, PopupType pt) {
  _popupActionMapsStateChangesQueue.push_back({popupInstanceID, pt, true});
  return WrapperForPopup(pt);
}

void Controller::DisableUIActionMapForPopup(int popupInstanceID, PopupType pt) {
  _popupActionMapsStateChangesQueue.push_back({popupInstanceID, pt, false});
}

void Controller::SkipEnterBattlePopup() {
  constexpr int kNoPopup = -1;
  EnableUIActionMapForPopup(kNoPopup, PopupType::EnterBattlePopup);
  DisableUIActionMapForPopup(kNoPopup, PopupType::EnterBattlePopup);
}

// Applies the oldest queued change: the action map of a popup is enabled or disabled. The cursor is only updated when
// the queue is empty, because it would flicker otherwise.
void Controller::RunPopupChange() {
  const PopupChange change = _popupActionMapsStateChangesQueue.front();
  _popupActionMapsStateChangesQueue.pop_front();
  const PopupActionStateChangeResult result = change.opens ? OpenPopupMap(change) : ReleasePopupMap(change);
  if (!_popupActionMapsStateChangesQueue.empty()) return;
  if (result == PopupActionStateChangeResult::ShowCursor) CursorControllerManager::Instance().ShowCursor();
  if (result == PopupActionStateChangeResult::HideCursor) CursorControllerManager::Instance().HideCursor();
}

Controller::PopupActionStateChangeResult Controller::OpenPopupMap(const PopupChange& change) {
  UI_BaseInputActionWrapper& wrapper = WrapperForPopup(change.type);
  if (!_popupsActiveActionsWrappers.emplace(change.popupInstanceID, &wrapper).second) {
    ExceptionAnalytic::Instance().AddException(
        "[{0}.EnableUIActionMapForPopup Enqueue_callback] popupInstanceID={1}, pt={2}. "
        "_popupsActiveActionsWrappers already contains key={1}",
        TypeName(), change.popupInstanceID, change.type);
    return PopupActionStateChangeResult::None;
  }
  if (_curInputActionsWrapper) _curInputActionsWrapper->Disable();
  _playerInputActions->Player_Movement.Get.Disable();
  _isJumpPressed = false;  // the jump key may have opened the popup, which then receives the key's release
  wrapper.Enable();
  return PopupActionStateChangeResult::ShowCursor;
}

Controller::PopupActionStateChangeResult Controller::ReleasePopupMap(const PopupChange& change) {
  const Ref<BaseInputActionWrapper>& current = _curInputActionsWrapper;
  if (const auto released = _popupsActiveActionsWrappers.extract(change.popupInstanceID)) {
    UI_BaseInputActionWrapper& wrapper = *released.mapped();
    Log::Info("[{0}.DisableUIActionMapForPopup {1}:{2}] actionMap={3}:{4}, FrameNumber={5}, currentPlayerActionMap={6}",
              TypeName(), change.type, change.popupInstanceID, wrapper.Name(), wrapper.Enabled(), Time::FrameCount(),
              current ? Format("{0}:{1}", current->Name(), current->Enabled()) : ":");
    wrapper.Disable();
  }
  if (HasPopupMap()) return PopupActionStateChangeResult::ShowCursor;  // another popup still needs the cursor
  if (current) {
    Controller::SetCurrentPlayerActionMap(*current);
  } else {
    SetCurrentPlayerActionMap(*_usualInputActionsWrapper);
  }
  return PopupActionStateChangeResult::HideCursor;
}

// --- the player's devices and options

void Controller::UpdateCurrentInputDeviceType() {
  const std::string& scheme = _playerInput->CurrentControlScheme();
  _currentInputDeviceType = ParseEnum<InputDeviceType>(scheme).value_or(InputDeviceType::None);
  if (_currentInputDeviceType != InputDeviceType::None) return;
  Log::Error("[{0}.UpdateCurrentInputDeviceType] Unknown control scheme '{1}'!", TypeName(), scheme);
}

void Controller::UpdateMovingGamepadProcessorsValues() {
  const std::string deadZone = DeadZoneText(OptionsManager::GamepadLStickDeadzone());
  for (auto* const moving : {&_playerInputActions->Player_Movement.Moving, &_playerInputActions->Spectator.Moving})
    moving->OverrideProcessors("Gamepad", deadZone);
}

void Controller::UpdateLookingGamepadProcessorsValues() {
  const float sensitivity = OptionsManager::GamepadRStickSens() * OptionsManager::GAMEPAD_BASE_SENS_MULTIPLIER;
  const auto processors = [&](Vec2 speed) {
    return DeadZoneText(OptionsManager::GamepadRStickDeadzone()) + "," + LookText(speed) + ",PerFrame";
  };
  _playerInputActions->Player_Movement.Looking.OverrideProcessors("Gamepad", processors({sensitivity, sensitivity}));
  _playerInputActions->Spectator.Looking.OverrideProcessors("Gamepad", processors({sensitivity, sensitivity / 2}));
}

// Applies the player's mouse sensitivity, so that the mouse turns the view equally fast in both directions. A fighter's
// look controller halves all vertical input, because sticks and touch screens need that. For the mouse, the vertical
// sensitivity is therefore doubled here. Spectators have another look controller, and need no correction.
void Controller::UpdateLookingMouseProcessorsValues() {
  const float sensitivity = OptionsManager::MouseSens();
  _playerInputActions->Player_Movement.Looking.OverrideProcessors("Mouse", LookText({sensitivity, 2 * sensitivity}));
  _playerInputActions->Spectator.Looking.OverrideProcessors("Mouse", LookText({sensitivity, sensitivity}));
}
