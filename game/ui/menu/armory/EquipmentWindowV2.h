#pragma once

#include <optional>

#include "game/core/types/BattleTeam.h"
#include "game/ui/menu/armory/KitWatch.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class CharacterView3DContainer;
class KitSlotsViewPanelV2;
class SpecializationViewBase;
class UIKitViewItemV2;
class UpgradableSlotView;
class Viewer3DDragController;
namespace engine {
class Button;
class LocalisedText;
class UiRect;
}  // namespace engine

// The selected kit around its fighter, and the ways to what each of its places may hold.
class EquipmentWindowV2 : public WindowBaseV2 {
 public:
  void OnWeaponSlotClicked(int slot);
  void OnWearSlotClicked(CCWearType type);
  void OnGrenadeSlotClicked(GrenadeSlotType slot);
  void OnChangeBoosterBtnClicked();
  void OnKillStreakSlotClicked(int slot);
  void OnSpecializationBtnClicked();
  void OnTeamBtnClicked(BattleTeam team);
  void OnOpenBattleModesWindow();
  void OnBattleBtnClicked();

  engine::UiRect& OtherPanel() const { return *_otherPanel; }  // what the kit holds besides weapons

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<EquipmentWindowV2>& is);

 private:
  void Fill();
  void OnKitItemClicked(UIKitViewItemV2& view);
  void SetChangeViewButtonsState();
  CharacterView3DContainer* CharacterView() const;

  engine::Ref<KitSlotsViewPanelV2> _kitSlotPanel;
  engine::Ref<UpgradableSlotView> _skinSlotView;                              // of the team that is shown
  engine::Ref<engine::SceneObject> _changeViewToTPanel, _chageViewToCTPanel;  // the marks of the team that is shown
  engine::Ref<engine::Button> _bootsBtn, _headsBtn;
  engine::Ref<Viewer3DDragController> _dragArea;
  engine::Ref<engine::LocalisedText> _modeLabel;
  std::vector<engine::Ref<SpecializationViewBase>> _specialization;  // of gloves, boots and heads
  engine::Ref<engine::UiRect> _otherPanel;
  std::optional<KitWatch> _kit;
};
