#pragma once

#include <memory>

#include "game/ui/battle/popups/ComposedPopupsControllerV2.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has the HUD of a battle: the view with its widgets, the builders that create it and the panels beside it,
// and the managers that update them on the events of the battle.

class BaseHUDScoresV2;
class HUDAirplaneEnemyPointerControllerV2;
class HUDBloodOverlayV2;
class HUDBoosterBtnV2;
class HUDCrossHairsV2;
class HUDCrouchBtnV2;
class HUDGrenadeBtnV2;
class HUDGrenadePointerControllerV2;
class HUDHitsPointersV2;
class HUDKillRewardV2;
class HUDKillStreakActivationPanelV2;
class HUDLayoutV2;
class HUDLookJoystick;
class HUDMGPlaneOverlay;
class HUDMoveJoystick;
class HUDPickUpPanelV2;
class HUDPlaceKillStreakBtnV2;
class HUDPlantingDifusingButtonV2;
class HUDPlantingDifusingProgressMarkerV2;
class HUDPointedUserNickname;
class HUDToastMessagePanelV2;
class HUDWeaponPanelV2;
class IBattle;
class PopupInfoV2;
class TouchDoubleTapController;
namespace engine {
class Image;
}  // namespace engine

// The ring around the crosshair: the progress until a weapon fires automatically.
class HUDCentralRadialProgressBarPanelV2 : public BaseHUDObjectV2 {
 public:
  void SetProgress(float progress);
  static void Describe(engine::ClassBuilder<HUDCentralRadialProgressBarPanelV2>& is);

 private:
  engine::Ref<engine::Image> _spriteSource;
};

// The root of the template "Battle/HUD/View". It gives access to all widgets, refreshes them when it is shown, and
// clears them when the player dies.
class HUDViewV2 : public BaseHUDObjectV2 {
 public:
  HUDViewV2();
  ~HUDViewV2() override;

  // --- Life cycle
  void Init(IBattle& battle, BaseHUDScoresV2* scores);
  void OnShown();
  void ResetView();
  // Applies the player's layout. If the view is inactive, it does so when it becomes active.
  void UpdateLayout();

  // --- Widgets
  HUDCrossHairsV2& Crosshairs() const { return *_crossHairs; }
  HUDHitsPointersV2& HitPointers() const { return *_hitsPointers; }
  HUDPointedUserNickname& PointedNickname() const { return *_pointedNickname; }
  HUDGrenadePointerControllerV2& GrenadePointerCtrl() const { return *_grenadePointerCtrl; }
  HUDAirplaneEnemyPointerControllerV2& AirplaneEnemyPointerCtrl() const { return *_airplaneEnemyPointerCtrl; }
  HUDWeaponPanelV2& WeaponPanel() const { return *_weaponPanel; }
  HUDGrenadeBtnV2& ExplosiveGrenadeBtn() const { return *_explosiveGrenadeView; }
  HUDGrenadeBtnV2& TacticalGrenadeBtn() const { return *_tacticalGrenadeView; }
  HUDBoosterBtnV2& BoosterBtn() const { return *_healView; }
  HUDKillStreakActivationPanelV2& KillStreakActivationPanel() const { return *_killStreakActivationPanel; }
  HUDPlaceKillStreakBtnV2& PlaceKillStreakBtn() const { return *_placeKillStreakBtn; }
  HUDPickUpPanelV2& WeaponPickPanel() const { return *_pickWpnPanel; }
  HUDKillRewardV2& KillReward() const { return *_killReward; }
  HUDToastMessagePanelV2& ToastMessagePanel() const { return *_toastMsgPanelView; }
  HUDBloodOverlayV2& BloodOverlay() const { return *_bloodOverlay; }
  HUDMGPlaneOverlay& MGPlaneOverlay() const { return *_mgPlaneOverlay; }
  void SetJuggernautOverlayVisibility(bool visible) { _juggernautOverlay->SetActive(visible); }
  void SetEnergyOverlayVisibility(bool visible) { _energyOverlay->SetActive(visible); }

  // --- Widgets for touch screens only
  HUDMoveJoystick& MovementJoystick() const { return *_movementJoystick; }
  HUDCrouchBtnV2& CrouchBtnView() const { return *_crouchBtnView; }
  ::TouchDoubleTapController& TouchDoubleTapController() const { return *_touchDoubleTapController; }
  engine::SceneObject& FireButton() const { return *_fireBtnObj; }
  void SetPlaneFireBtnState(bool isInPlane);  // shows the fire button of the plane's gun
  void UpdateFireBtnState();                  // hides the fire buttons if the weapon fires automatically
  void UpdateJumpButtonState();
  void SetSniperZoom(bool state);

  // --- The bomb. Progress runs from 0 to 1.
  void ShowPlantingDifusingBtn(bool planting);
  void HidePlantingDifusingBtn();
  void ShowPlantingDifusingProgressBar(bool planting, float progress);
  void SetPlantingDifusingProgress(float progress);
  void HidePlantingDifusingProgressBar();
  void SetDropBombBtnVisibility(bool visible) { _dropBombBtn->SetActive(visible); }

  // --- Clicks
  void OnScoreButtonClick();
  void OnChatBtnClicked();

  void OnEnable() override;
  void OnPhysicsStep() override;
  static void Describe(engine::ClassBuilder<HUDViewV2>& is);

 private:
  void HideTemporaryParts();

  engine::Ref<HUDCrossHairsV2> _crossHairs;
  engine::Ref<HUDHitsPointersV2> _hitsPointers;
  engine::Ref<HUDPointedUserNickname> _pointedNickname;
  engine::Ref<HUDGrenadePointerControllerV2> _grenadePointerCtrl;
  engine::Ref<HUDAirplaneEnemyPointerControllerV2> _airplaneEnemyPointerCtrl;
  engine::Ref<HUDCentralRadialProgressBarPanelV2> _centerRadialProgressBar;
  engine::Ref<HUDWeaponPanelV2> _weaponPanel;
  engine::Ref<HUDGrenadeBtnV2> _explosiveGrenadeView, _tacticalGrenadeView;
  engine::Ref<HUDBoosterBtnV2> _healView;
  engine::Ref<HUDKillStreakActivationPanelV2> _killStreakActivationPanel;
  engine::Ref<HUDPlaceKillStreakBtnV2> _placeKillStreakBtn;
  engine::Ref<HUDPickUpPanelV2> _pickWpnPanel;
  engine::Ref<HUDPlantingDifusingButtonV2> _plantingDifusingBtn;
  engine::Ref<HUDPlantingDifusingProgressMarkerV2> _plantingDifusingProgressBar;
  engine::Ref<HUDKillRewardV2> _killReward;
  engine::Ref<HUDToastMessagePanelV2> _toastMsgPanelView;
  engine::Ref<HUDBloodOverlayV2> _bloodOverlay;
  engine::Ref<HUDMGPlaneOverlay> _mgPlaneOverlay;
  engine::Ref<engine::SceneObject> _juggernautOverlay, _energyOverlay, _dropBombBtn;

  engine::Ref<HUDMoveJoystick> _movementJoystick;
  engine::Ref<HUDLookJoystick> _lookJoystick;
  engine::Ref<::TouchDoubleTapController> _touchDoubleTapController;
  engine::Ref<HUDCrouchBtnV2> _crouchBtnView;
  engine::Ref<engine::SceneObject> _fireBtnObj, _fireBtnObj_2, _autoZoomIndicatorObj, _jumpBtnGO,
      _killstreakCustomShootingBtn;

  engine::Ref<IBattle> _battleMngr;
  ComposedPopupsControllerV2 _composedPopupCtrl;  // closes the player's popups when he dies
  std::unique_ptr<HUDLayoutV2> _hudLayout;
  bool _updateLayoutWhenEnabled = false;
};
