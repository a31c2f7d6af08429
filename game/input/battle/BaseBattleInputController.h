#pragma once

#include <deque>
#include <map>
#include <memory>

#include "engine/scene/SceneObject.h"
#include "game/input/actions/InputActionWrappers.h"
#include "game/input/battle/Controlled.h"
#include "game/input/battle/IBattleInputController.h"

struct PlayerInputActions;
namespace engine {
class InputAction;
class PlayerInput;
}  // namespace engine

// Base class of the input controllers of battles and of the tutorial. It owns a copy of the controls, applies the
// player's options to it, and decides which action maps are enabled.
class BaseBattleInputController : public engine::Component,
                                  public IBattleInputUIController,
                                  public virtual IInputActionsHandler {
 public:
  ENGINE_NESTED_ENUM(InputDeviceType, uint8_t, None, HUD, Keyboards, Gamepad);

  BaseBattleInputController();
  ~BaseBattleInputController() override;

  engine::Vec2 MoveInputVector() const override { return _moveInputVector; }
  engine::Vec2 LookInputVector() const override { return _lookInputVector; }
  bool IsCrouchPressed() const override { return _isCrouchPressed; }
  void SetIsCrouchPressed(bool isPressed) override;
  bool IsJumpPressed() const override { return _isJumpPressed; }
  void SetIsJumpPressed(bool isPressed) override { _isJumpPressed = isPressed; }
  bool IsSprintPressed() const override { return _isSprintPressed; }
  bool IsPlantingDiffusingBtnPressed() const override { return _isPlantingDiffusingBtnPressed; }
  InputDeviceType CurrentInputDeviceType() const { return _currentInputDeviceType; }
  bool IsGamepadInUse() const override { return _currentInputDeviceType == InputDeviceType::Gamepad; }

  void CustomUpdate() override;
  void Clean() override;
  UI_BaseInputActionWrapper& EnableUIActionMapForPopup(int popupInstanceID, PopupType pt) override;
  void DisableUIActionMapForPopup(int popupInstanceID, PopupType pt) override;
  // For a battle that starts without a popup: enables the player's action map after two frames.
  void SkipEnterBattlePopup();

  void OnDestroy() override;
  static void Describe(engine::ClassBuilder<BaseBattleInputController>& is);

 protected:
  // Instantiates the template "Battle/<class name>" and initialises it. All action maps are disabled until the first
  // popup has closed.
  template <class T, class Fighter>
  static T& Create(Fighter& localPlayer, IControlledBattle& battle) {
    T& controller = dynamic_cast<T&>(Instantiate(engine::ClassOf<T>().Name()));
    controller.Init(localPlayer, battle);
    return controller;
  }
  void Init(IControlledFighter& localPlayer, IControlledBattle& battle);

  // Creates the wrappers with AddWrapper, and sets `_usualInputActionsWrapper`.
  virtual void CreateInputActionWrappers() = 0;
  template <class Wrapper, class... Args>
  Wrapper* AddWrapper(Args&... args) {
    return static_cast<Wrapper*>(_wrappers.emplace_back(std::make_unique<Wrapper>(args...)).get());
  }
  virtual UI_BaseInputActionWrapper& WrapperForPopup(PopupType pt);
  // Enables this action map together with Player_Movement. If a popup is open, waits until it closes.
  virtual void SetCurrentPlayerActionMap(BaseInputActionWrapper& wrapper);
  bool HasPopupMap() const { return !_popupsActiveActionsWrappers.empty(); }
  // Reads the view and movement input. Called once per frame, except while a popup is open.
  virtual void ReadValues();
  void ReadVectors(const engine::InputAction& looking, const engine::InputAction& moving);
  virtual void OnPlayerKilled();

  void UpdateMovingGamepadProcessorsValues();
  void UpdateLookingGamepadProcessorsValues();
  void UpdateLookingMouseProcessorsValues();

  // Whether the killstreak has an action map of its own. IsPlaced: a unit that the player places on the map; the action
  // map is used until then. IsCarried: a weapon, shield or plane; the action map is used until the killstreak ends.
  static bool IsPlaced(KillStreakType type);
  static bool IsCarried(KillStreakType type);

  void SetIsSprintPressed(bool isPressed);
  // Cycle through the first three slots and skip empty ones.
  void ChangeToNextWeapon() { StepWeapon(1); }
  void ChangeToPrevWeapon() { StepWeapon(-1); }
  void SwingExplosiveGrenade();

  engine::Ref<IControlledFighter> _localPlayer;
  engine::Ref<IControlledBattle> _battle;
  std::unique_ptr<PlayerInputActions> _playerInputActions;
  // The action map for normal play. Some killstreaks and the battle's shop replace it with action maps of their own.
  engine::Ref<BaseInputActionWrapper> _usualInputActionsWrapper;
  engine::Ref<BaseInputActionWrapper> _curInputActionsWrapper;
  engine::Vec2 _moveInputVector;
  bool _isPlantingDiffusingBtnPressed = false;
  bool _isCleaned = false;

 private:
  enum class PopupActionStateChangeResult { None, ShowCursor, HideCursor };
  struct PopupChange {
    int popupInstanceID;
    PopupType type;
    bool opens;
  };

  static BaseBattleInputController& Instantiate(const std::string& className);
  void StepWeapon(int direction);
  void UpdateCurrentInputDeviceType();
  void RunPopupChange();
  PopupActionStateChangeResult OpenPopupMap(const PopupChange& change);
  PopupActionStateChangeResult ReleasePopupMap(const PopupChange& change);

  engine::Ref<engine::PlayerInput> _playerInput;
  std::vector<std::unique_ptr<BaseInputActionWrapper>> _wrappers;
  engine::Ref<UI_BaseInputActionWrapper> _ui_Default, _ui_GameMenuPopup, _ui_SettingsPopup;
  std::map<int, engine::Ref<UI_BaseInputActionWrapper>> _popupsActiveActionsWrappers;  // by the popup's instance id
  std::deque<PopupChange> _popupActionMapsStateChangesQueue;
  engine::Vec2 _lookInputVector;
  InputDeviceType _currentInputDeviceType = InputDeviceType::None;
  bool _isCrouchPressed = false, _isJumpPressed = false, _isSprintPressed = false;
};
