#pragma once

#include <memory>

#include "engine/base/Object.h"

class BaseHUDScoresV2;
class BattleChatManager;
class CombatUnitsInfoPanelsManager;
class HUDBuilderBaseV2;
class HUDCrossHairsV2;
class HUDGrenadeBtnV2;
class HUDGrenadePointerControllerV2;
class HUDKillStreakActivationPanelV2;
class HUDPartsVisibilityControllerForGameMode;
class HUDToastMessagePanelV2;
class HUDViewV2;
class HUDWeaponPanelV2;
class IBattle;
class IHUDLeftTopPanel;
class PopupInfoV2;
enum class RewardType : uint8_t;
namespace engine {
class SceneObject;
struct Vec3;
}  // namespace engine

// The HUD of a fighter or a spectator. Implementations must derive from engine::Object.
class IHUDManager {
 public:
  virtual ~IHUDManager() = default;

  // --- Life cycle: Load, Initialize, Clean
  virtual void Load(std::unique_ptr<HUDBuilderBaseV2> builder) = 0;
  virtual void Initialize(IBattle& battle) = 0;  // idempotent
  virtual bool IsInited() const = 0;
  virtual void Clean() = 0;

  // --- Parts. Available after Load.
  virtual HUDViewV2& HUDViewComp() const = 0;
  virtual IHUDLeftTopPanel* LeftTopPanel() const = 0;
  virtual HUDCrossHairsV2& Crosshairs() const = 0;
  virtual HUDWeaponPanelV2& WeaponPanel() const = 0;
  virtual HUDGrenadeBtnV2& ExplosiveGrenadeBtn() const = 0;
  virtual HUDGrenadeBtnV2& TacticalGrenadeBtn() const = 0;
  virtual HUDKillStreakActivationPanelV2& KillStreakActivationPanel() const = 0;
  virtual HUDToastMessagePanelV2& ToastMessagePanel() const = 0;
  virtual HUDGrenadePointerControllerV2& GrenadePointerCtrl() const = 0;
  virtual engine::SceneObject& FireButton() const = 0;
  virtual engine::SceneObject& ParentForGameUIObjects() const = 0;
  // Null before Initialize.
  virtual HUDPartsVisibilityControllerForGameMode* PartsVisibilityManagerForGameMode() const = 0;
  virtual CombatUnitsInfoPanelsManager* InfoPanelsMngr() const = 0;
  virtual BattleChatManager* ChatManager() const = 0;  // null before Initialize, and for a spectator

  // Creates another score panel, which updates itself. Null if the mode has none. With `removeColliders`, it ignores
  // the pointer.
  virtual BaseHUDScoresV2* InstantiateHUDScoresPanelCopy(engine::SceneObject& parent, bool removeColliders) = 0;

  // --- Visibility of the three parts: the view with the scores, the panels on the left, and the messages.
  virtual void ShowHUD() = 0;
  virtual void HideHUD() = 0;
  virtual void ShowHUDTopLeftPanel() = 0;
  virtual void HideHUDTopLeftPanel() = 0;
  virtual void ActivateMessagesTable() = 0;
  virtual void HideMessageTable() = 0;
  // Unlike HideMessageTable, HideInGameMessagesPanel does not clear the messages.
  virtual void ShowInGameMessagesPanel() = 0;
  virtual void HideInGameMessagesPanel() = 0;
  virtual void SetSmallMessagesTablePosition(const engine::Vec3& position) = 0;
  virtual void ResetSmallMessagesTablePositionToDefault() = 0;
  virtual void SetSmallMessagesTableVisibility(bool isVisible) = 0;  // all messages but the kill feed

  // --- These functions do nothing for a spectator.
  virtual void SetKillReward(RewardType type) = 0;
  virtual void SetMovementJoystickActiveState(bool active) = 0;
};

// The interface of BattleUIManager for panels and popups, which may not depend on it.
class IBattleUI {
 public:
  virtual ~IBattleUI() = default;

  // Null outside of a battle.
  static IBattleUI* Current() { return _current.Get(); }

  virtual IHUDManager* HUD() const = 0;  // null until the battle is ready to play
  // These return the initialised popup, or null if the battle has none.
  virtual PopupInfoV2* ShowTabScorePopup() = 0;
  virtual PopupInfoV2* ShowGameMenuPopup() = 0;
  virtual PopupInfoV2* ShowChatPopup() = 0;

 protected:
  static inline engine::Ref<IBattleUI> _current;
};
