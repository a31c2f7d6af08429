#pragma once

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder has the widgets in the centre of the screen: the crosshairs, and the marks for hits given and received.

class CrosshairViewBaseV2;
class IShotController;
class IWeaponController;
class TweenAlphaV3;
enum class PlayerHitZone : uint8_t;
enum class WeaponType : uint8_t;
namespace engine {
class Image;
class Text;
class UiRect;
}  // namespace engine

// The crosshair of the current weapon. Its size shows the spread, and grows briefly with each shot. Also has the marks
// of hits and kills, and the overlays of scopes.
class HUDCrossHairsV2 : public BaseHUDObjectV2 {
 public:
  struct CrosshairRectData {
    engine::Ref<engine::UiRect> Rect;
    float ReturnLerpSpeed = 6, TargetSizeMulFactor = 2;
    static void Describe(engine::ClassBuilder<CrosshairRectData>& is);
  };
  struct CrosshairShotKickRectData {
    engine::Ref<engine::UiRect> Rect;
    float ReturnLerpSpeed = 6;
    int KickStepLength = 10;
    static void Describe(engine::ClassBuilder<CrosshairShotKickRectData>& is);
  };

  // The crosshair reads both controllers in each frame. They are null for a spectator.
  void Init(IShotController* shotCtrl, IWeaponController* wpnCtrl);
  void ForceResetAllCrosshairs();

  // --- The crosshair. CurrentView is null before the first SetType.
  void SetType(WeaponType weaponType);
  CrosshairViewBaseV2* CurrentView() const { return _curView.Get(); }
  void SetRectSize(float size);  // canvas units from the centre
  void AddShotKickStep();
  void SetHasShootTarget(bool hasTarget);  // makes the crosshair red, if the server's settings enable this
  void SetContainerState(bool active);     // shows or hides the lines; hit marks stay visible
  void SetTotalState(bool active);

  // --- Zoom
  void SetZoomOverlayState(bool state, WeaponType weaponType);
  void ShowCancelZoomButton(bool state);

  // --- Marks of hits and kills
  void ShowHitIndicators(PlayerHitZone hitZone);
  void ShowKillIndicators(const std::string& victimName);

  void OnLateFrame() override;  // runs after the update of the player's aim
  static void Describe(engine::ClassBuilder<HUDCrossHairsV2>& is);

 private:
  CrosshairViewBaseV2& GetViewByWeaponType(WeaponType weaponType) const;
  void PrepareScope() const;
  void FollowAim();
  void ApplySizes();

  engine::Ref<CrosshairViewBaseV2> _machineGunView, _pointView, _rocketLauncherView, _grenadeLauncerCrosshair;
  engine::Ref<engine::SceneObject> _zoomObj, _mgZoomObj, _cancelZoomBtn;
  engine::Ref<engine::Image> _scopeRim;
  CrosshairRectData _rectData;
  CrosshairShotKickRectData _shotKickRectData;
  engine::Ref<engine::Text> _nameOfKilled;
  engine::Ref<TweenAlphaV3> _nameTweener;

  engine::Ref<IShotController> _shotCtrl;
  engine::Ref<IWeaponController> _wpnCtrl;
  engine::Ref<CrosshairViewBaseV2> _curView;
  bool _isContainerShown = true;
  int _crossHairTargetSize = 100;
  // The current sizes of the crosshair's two rectangles: one shows the spread, the other the kick of each shot. Both
  // approach their target sizes in ever smaller steps. They must not be rounded, because the last steps would be lost.
  float _spreadSize = 0, _kickSize = 0;
};
