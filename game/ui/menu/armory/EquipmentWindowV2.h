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

// Shows the selected kit around its character. A click on a slot opens the window with the items for that slot.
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

  engine::UiRect& OtherPanel() const { return *_otherPanel; }  // all slots except those of weapons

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
  engine::Ref<UpgradableSlotView> _skinSlotView;  // skin for the displayed team
  // One for each team; only that of the displayed team is active.
  engine::Ref<engine::SceneObject> _changeViewToTPanel, _chageViewToCTPanel;
  engine::Ref<engine::Button> _bootsBtn, _headsBtn;
  engine::Ref<Viewer3DDragController> _dragArea;
  engine::Ref<engine::LocalisedText> _modeLabel;
  std::vector<engine::Ref<SpecializationViewBase>> _specialization;  // gloves, boots, headset
  engine::Ref<engine::UiRect> _otherPanel;
  std::optional<KitWatch> _kit;
};
