#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "game/ui/battle/widgets/IHUDManager.h"

class BattleManager;

// Common base of the HUD managers of fighters and spectators. It gives access to the builder's parts, connects them to
// the battle, and destroys them at its end.
class HUDManagerBase : public engine::Object, public IHUDManager {
 public:
  HUDManagerBase();
  ~HUDManagerBase() override;

  void Load(std::unique_ptr<HUDBuilderBaseV2> builder) final;
  void Initialize(IBattle& battle) final;
  bool IsInited() const final { return _isInited; }
  void Clean() override;

  HUDViewV2& HUDViewComp() const final;
  IHUDLeftTopPanel* LeftTopPanel() const final;
  HUDCrossHairsV2& Crosshairs() const final;
  HUDWeaponPanelV2& WeaponPanel() const final;
  HUDGrenadeBtnV2& ExplosiveGrenadeBtn() const final;
  HUDGrenadeBtnV2& TacticalGrenadeBtn() const final;
  HUDKillStreakActivationPanelV2& KillStreakActivationPanel() const final;
  HUDToastMessagePanelV2& ToastMessagePanel() const final;
  HUDGrenadePointerControllerV2& GrenadePointerCtrl() const final;
  engine::SceneObject& FireButton() const final;
  engine::SceneObject& ParentForGameUIObjects() const final;
  HUDPartsVisibilityControllerForGameMode* PartsVisibilityManagerForGameMode() const final {
    return _partsVisibility.Get();
  }
  CombatUnitsInfoPanelsManager* InfoPanelsMngr() const final { return _infoPanels.get(); }
  BaseHUDScoresV2* InstantiateHUDScoresPanelCopy(engine::SceneObject& parent, bool removeColliders) final;

  void ShowHUD() final;
  void HideHUD() final;
  void ShowHUDTopLeftPanel() final;
  void HideHUDTopLeftPanel() final;
  void ActivateMessagesTable() final;
  void HideMessageTable() final;
  void ShowInGameMessagesPanel() final;
  void HideInGameMessagesPanel() final;
  void SetSmallMessagesTablePosition(const engine::Vec3& position) final;
  void SetSmallMessagesTableVisibility(bool isVisible) final;
  void ResetSmallMessagesTablePositionToDefault() final;

 protected:
  // Subscribes to the events that only this kind of HUD needs. The handlers must be added to _subscriptions.
  virtual void Subscribe() = 0;
  virtual std::unique_ptr<CombatUnitsInfoPanelsManager> CreateInfoPanels(BattleManager& battle) const = 0;

  HUDBuilderBaseV2& Builder() const { return *_builder; }
  IBattle& Battle() const { return *_battleMngr; }

  engine::Subscriptions _subscriptions;  // removed by Clean

 private:
  void InitPartsVisibility();
  void ResetHUD();

  std::unique_ptr<HUDBuilderBaseV2> _builder;
  std::unique_ptr<CombatUnitsInfoPanelsManager> _infoPanels;
  engine::Ref<IBattle> _battleMngr;
  engine::Ref<HUDPartsVisibilityControllerForGameMode> _partsVisibility;
  bool _isInited = false;
};
