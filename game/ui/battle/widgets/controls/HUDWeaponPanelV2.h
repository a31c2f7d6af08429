#pragma once

#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

class BaseThirdLookCombatUnit;
class BattleWeapon;
class HUDKnifeBtnV2;
class HUDReloadBtnV2;
class IBattle;
class Combatant;
namespace engine {
class Image;
class Sprite;
class Text;
class UiRect;
}  // namespace engine

// Base of the panel's two items. The item in hand has a frame.
class HUDWeaponPanelItemBaseV2 : public engine::Component {
 public:
  engine::UiRect& MainWidget() const;
  void SetSelection(bool selected);
  static void Describe(engine::ClassBuilder<HUDWeaponPanelItemBaseV2>& is);

 private:
  engine::Ref<engine::SceneObject> _selectionFrameGO, _unselectedFrameGo;
};

class HUDKnifePanelItemBaseV2 : public HUDWeaponPanelItemBaseV2 {
 public:
  static void Describe(engine::ClassBuilder<HUDKnifePanelItemBaseV2>& is);
};

// The item for the gun: its outline, the loaded and reserve rounds, and a bar for the magazine.
class HUDMainWeaponPanelItemViewV2 : public HUDWeaponPanelItemBaseV2 {
 public:
  // The outline of the weapon. Logs an error and returns the error icon if there is none.
  static engine::Sprite* SignOf(std::string_view modelName);

  void SetWeaponTexture(const BattleWeapon& wpn);
  void SetWeaponTexture(std::string_view modelName);
  void SetAmmoValuesState(bool active) { _ammo->SetActive(active); }
  void SetAmmoValues(int loaded, int max, int reserve);
  void SetReloadProgress(float progress);  // shown by the bar until the next SetAmmoValues

  static void Describe(engine::ClassBuilder<HUDMainWeaponPanelItemViewV2>& is);

 private:
  engine::Ref<engine::Image> _wpnSprite, _magazineBar;
  engine::Ref<engine::SceneObject> _ammo;
  engine::Ref<engine::Text> _ammoLoadedLabel, _ammoReserveLabel;
};

// Shows the weapon in hand, and enables the buttons that can be used with it. It handles no clicks, because the buttons
// simulate keys (see HUDButtons.h).
class HUDWeaponPanelV2 : public BaseHUDObjectV2 {
 public:
  // If the reserve has at least this many rounds, the ammunition counts as unlimited.
  static constexpr int MAX_RESERVED_AMMO_TO_HIDE_AMMO_LABELS = 31767;

  void Init(IBattle& battle);
  void Fill();
  void ResetView();
  void UpdateButtonsWithPulseAnimationsValues();
  // Shows the knife's button if this enemy is alive and in reach. Null: no enemy is in reach.
  void OnHaveAnyCloseTarget(const BaseThirdLookCombatUnit* closeTarget);
  // Searches for an enemy in reach. Ignores `gone`, who is dying or leaving.
  void UpdateCloseTarget(const Combatant* gone = nullptr);

  HUDMainWeaponPanelItemViewV2& MainWpnView() const { return *_mainWpnView; }
  engine::UiRect& MainWidget() const { return _mainWpnView->MainWidget(); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDWeaponPanelV2>& is);

 private:
  BattleWeapon* CurrentWeapon() const;
  void OnWeaponSwitchingHasBeenStarted(BattleWeapon& weapon, int finishTime);
  void OnAmmoChanged(BattleWeapon& weapon);
  void ShowWeapon(BattleWeapon& inHand);
  void ShowAmmo(const BattleWeapon& weapon);
  void UpdateButtons(const BattleWeapon& inHand);

  engine::Ref<HUDMainWeaponPanelItemViewV2> _mainWpnView;
  engine::Ref<HUDKnifeBtnV2> _knifeAttackBtn;
  // Any of these may be null.
  engine::Ref<HUDKnifePanelItemBaseV2> _chooseKnifeBtn;
  engine::Ref<HUDReloadBtnV2> _reloadBtn;
  engine::Ref<engine::SceneObject> _zoomBtnObj, _inspectButton;

  engine::Ref<IBattle> _battleMngr;
  engine::Ref<BattleWeapon> _prevMainWpn;  // shown while the player holds a knife
};
