#pragma once

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

// This folder is the middle of the screen: where the player aims, what he has hit, and from where he is hit.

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

// The crosshair of the weapon in hand, which opens with the spread and jumps with each shot; the marks of hits and
// kills; and what a sight lays over the view.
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

  // From now on it follows the two. A spectator has neither.
  void Init(IShotController* shotCtrl, IWeaponController* wpnCtrl);
  void ForceResetAllCrosshairs();

  // --- The crosshair. There is none before the first type is set.
  void SetType(WeaponType weaponType);
  CrosshairViewBaseV2* CurrentView() const { return _curView.Get(); }
  void SetRectSize(float size);  // canvas units from the middle
  void AddShotKickStep();
  void SetHasShootTarget(bool hasTarget);  // red, where the server wants that
  void SetContainerState(bool active);     // the strokes alone
  void SetTotalState(bool active);

  // --- Zoom
  void SetZoomOverlayState(bool state, WeaponType weaponType);
  void ShowCancelZoomButton(bool state);

  // --- Marks
  void ShowHitIndicators(PlayerHitZone hitZone);
  void ShowKillIndicators(const std::string& victimName);

  void OnLateFrame() override;  // after the fighter has aimed
  static void Describe(engine::ClassBuilder<HUDCrossHairsV2>& is);

 private:
  CrosshairViewBaseV2& GetViewByWeaponType(WeaponType weaponType) const;
  void PrepareScope() const;
  void FollowAim();
  void ShowSizes();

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
  // The rectangles show these rounded up. Rounded themselves, they would stop short: the sooner, the faster the screen.
  float _spreadSize = 0, _kickSize = 0;
};
