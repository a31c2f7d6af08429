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

// One of the panel's two items, framed while it is in hand.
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

// The gun: its outline, its loaded rounds over those in reserve, and a bar for the magazine.
class HUDMainWeaponPanelItemViewV2 : public HUDWeaponPanelItemBaseV2 {
 public:
  // The sign of a weapon's model, in white and pointing to the right; the error icon for one that has none.
  static engine::Sprite* SignOf(std::string_view modelName);

  void SetWeaponTexture(const BattleWeapon& wpn);
  void SetWeaponTexture(std::string_view modelName);
  void SetAmmoValuesState(bool active) { _ammo->SetActive(active); }
  void SetAmmoValues(int loaded, int max, int reserve);
  void SetReloadProgress(float progress);  // the bar fills, until the next values are set

  static void Describe(engine::ClassBuilder<HUDMainWeaponPanelItemViewV2>& is);

 private:
  engine::Ref<engine::Image> _wpnSprite, _magazineBar;
  engine::Ref<engine::SceneObject> _ammo;
  engine::Ref<engine::Text> _ammoLoadedLabel, _ammoReserveLabel;
};

// Shows the weapon in hand, and which of the buttons that belong to it can be pressed. It only listens: the buttons
// play controls, and the fighter answers with his events.
class HUDWeaponPanelV2 : public BaseHUDObjectV2 {
 public:
  static constexpr int MAX_RESERVED_AMMO_TO_HIDE_AMMO_LABELS = 31767;  // so many never run out

  void Init(IBattle& battle);
  void Fill();
  void ResetView();
  void UpdateButtonsWithPulseAnimationsValues();
  // The knife's prompt is there while this one is alive and within reach. Null: nobody is.
  void OnHaveAnyCloseTarget(const BaseThirdLookCombatUnit* closeTarget);
  // Looks who is, among all but the one who is just dying or leaving.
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
  // These four may be missing.
  engine::Ref<HUDKnifePanelItemBaseV2> _chooseKnifeBtn;
  engine::Ref<HUDReloadBtnV2> _reloadBtn;
  engine::Ref<engine::SceneObject> _zoomBtnObj, _inspectButton;

  engine::Ref<IBattle> _battleMngr;
  engine::Ref<BattleWeapon> _prevMainWpn;  // stays on the panel while a blade is in hand
};
