#pragma once

#include "engine/base/Event.h"
#include "game/uikit/slots/KitSlotsViewPanelV2.h"

class IFirstLookBattlePlayer;
class InGameConsumableItemsManager;

// The kits in a battle. The selected one is used for the player's next life; the button of a kit that lacks a weapon is
// locked. The counts of grenades and boosters exclude those used in this battle, and more can be bought. The gamepad's
// shoulder buttons step through the kits.
class KitSlotsInGameViewPanelV2 : public KitSlotsViewPanelV2 {
 public:
  void Init(InGameConsumableItemsManager& consumableItemsManager, IFirstLookBattlePlayer& localPlayer);
  void Fill(UserKit* kit) override;
  void KitSelect(int index);  // like a click on the kit in this slot
  void OnFrame() override;

  void OnBuyExplosiveGrenadeBtnClicked() { Offer(0); }
  void OnBuyTacticalGrenadeBtnClicked() { Offer(1); }
  void OnBuyBoosterBtnClicked() { Offer(2); }
  static void Describe(engine::ClassBuilder<KitSlotsInGameViewPanelV2>& is);

 private:
  void FillKitsScrollView() override;
  void FillConsumableSlots(const UserKit& kit) override;
  int CountOf(const IConsumableCCItem& item) const override;
  void FillNewItemNotificationsPanels() override {}

  void SetSelectedKitSlot(UserKit& kit);
  bool CanBuy(const IConsumableCCItem* item) const;
  void Offer(size_t consumable);

  engine::Ref<engine::LocalisedText> _selectedKitSlotParams;
  engine::Ref<engine::Button> _buyExplosiveGrenadeBtn, _buyTacticalGrenadeBtn, _buyBoosterBtn;
  engine::Ref<UserKit> _kitModel;
  engine::Ref<InGameConsumableItemsManager> _consumableItemsManager;
  engine::Ref<IFirstLookBattlePlayer> _localPlayer;
};

// The kits in the mode with knives only. Each button shows the kit's blade. Only the grenade slots that the server
// allows are visible.
class KitSlotsInGameViewPanel_DEATHMATCH_KNIVESV2 : public KitSlotsInGameViewPanelV2 {
 public:
  void Fill(UserKit* kit) override;
  static void Describe(engine::ClassBuilder<KitSlotsInGameViewPanel_DEATHMATCH_KNIVESV2>& is);

 private:
  int WeaponSlotOnButtons() const override;

  engine::Ref<engine::SceneObject> _explosiveGrenadeSlot, _tacticalGrenadeSlot;
};

// The gun game's template has no kit buttons and no weapon slots.
using KitSlotsInGameViewPanel_GUN_GAMEV2 = KitSlotsInGameViewPanelV2;
