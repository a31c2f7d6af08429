#pragma once

#include <optional>

#include "game/ui/menu/armory/KitWatch.h"
#include "game/ui/menu/items/EquipmentSelectWindowV2.h"
#include "game/ui/menu/items/FilterTabs.h"

class AssemblageBtn;
class CharacterView3DContainer;
class SellBlueprintsBtnV2;
class Viewer3DDragController;

class WearsFilterButtonV2 : public BaseFilterButtonV2 {
 public:
  CCWearType WearType() const { return _wearType; }
  static void Describe(engine::ClassBuilder<WearsFilterButtonV2>& is);

 private:
  CCWearType _wearType = CCWearType::None;  // type of the listed wears; Shirts: the skins of both teams
};

// The information panel of a wear, or of the entry for no wear.
class WearInfoViewV2 : public EquipmentBaseInfoViewV2 {
 public:
  void Fill(CCItem& item) override;
  void FillWithoutWear(CCWearType wt);
  static void Describe(engine::ClassBuilder<WearInfoViewV2>& is);

 protected:
  std::vector<ItemCharacteristic> Characteristics(CCItem& item) const override;
  const CCItem* EquippedInPlaceOf(const CCItem& item) const override;
  void ShowState(CCItem& item) override;

 private:
  void ShowTeamOf(CCWearType wt);

  engine::Ref<SellBlueprintsBtnV2> _sellBlueprintBtn;  // may be missing
  engine::Ref<AssemblageBtn> _assemblageBtn;
  engine::Ref<engine::LocalisedText> _skinTypeWarningLocLabel;
};

// The first row of each list: no wear of that type.
class DefaultWearScrollListItemV2 : public engine::Component {
 public:
  void InitCallbacks(engine::Callback<> onClickHandler) { _onClickHandler = std::move(onClickHandler); }
  void Fill(CCWearType wearType, bool isWorn, bool isSelected);
  void OnItemClicked() { _onClickHandler(); }
  static void Describe(engine::ClassBuilder<DefaultWearScrollListItemV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _nameLoc;
  engine::Ref<engine::SceneObject> _selectedState, _equippedState;
  engine::Callback<> _onClickHandler;
};

// Base of the windows that list wears. Handles purchases and upgrades.
class WearSelectWindowV2 : public EquipmentSelectWindowV2 {
 public:
  static void Describe(engine::ClassBuilder<WearSelectWindowV2>& is);

 protected:
  void OnBuyBtnClicked(CCItem& item) override;
  void OnUpgradeBtnClicked(CCItem& item) override;
};

// Lists the wears of one type. The character in the background tries on the selected one.
class WearsWindowV2 : public WearSelectWindowV2 {
 public:
  static void Open(CCWearType type, Wear* wear = nullptr);
  void InitWearTypeToSelect(CCWearType type, Wear* wear = nullptr);
  std::string WindowTitle() const override;

  void SelectItem(Card& itemToSelect, bool firstSelection) override;
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<WearsWindowV2>& is);

 protected:
  void Fill() override;
  bool StartsWithoutItem() const override;

 private:
  void OnKitChanged();
  void SelectDefaultWearItem();
  void ShowPictureOf(CCItem* item);
  void FillDefaultItem();
  void TakeOff();
  void ShowTeamOf(CCWearType skin);
  void UpdateNewItemNotification();
  CCWearType TypeToTakeOff() const;  // the displayed type; for skins, that of the displayed team
  CharacterView3DContainer* CharacterView() const;

  engine::Ref<BaseFilterPanelV2> _tabs;
  engine::Ref<DefaultWearScrollListItemV2> _defaultWear;
  engine::Ref<Viewer3DDragController> _dragArea;
  engine::Ref<engine::Image> _picture;
  CCWearType _wearType = CCWearType::Hats;
  bool _isDefaultSelected = false;
  std::optional<KitWatch> _kit;
};
