#pragma once

#include "engine/ui/List.h"
#include "game/progression/abilities/AbilityManagerV2.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/uikit/PopupInfoV2.h"

class BigPriceViewV2;
class SmallNotificationViewV2;
class SmallPriceViewV2;
class UpgradeRankPanelV2;
namespace engine {
class Graphic;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

using AbilityItem = AbilityData::AbilityItem;

// A property of an ability with its value, and optionally the gain of the next rank (template "Menu/AbilityLine").
class AbilitySubType : public engine::Component {
 public:
  // `line` is an index below CountOf(ability). If `current` is given, shows the gain over that rank.
  void Fill(const AbilityItem& ability, int line, const AbilityItem* current = nullptr);
  static int CountOf(const AbilityItem& ability);
  static void Describe(engine::ClassBuilder<AbilitySubType>& is);

 private:
  engine::Ref<engine::LocalisedText> _abilitySubType;
  engine::Ref<engine::Text> _abilitySubTypeValue, _diffValue;
};

// A tile for an ability in the panel of its type (template "Menu/AbilityTile").
class AbilityItemView : public engine::Component {
 public:
  void Fill(const AbilityItem& item, engine::Callback<const AbilityItem&> onClick);
  void SetSelected(bool isSelected) { _selectedView->SetActive(isSelected); }
  const AbilityItem& Item() const { return _item; }
  void OnItemClicked() { _onClickHandler(_item); }
  static void Describe(engine::ClassBuilder<AbilityItemView>& is);

 private:
  engine::Ref<engine::Image> _icon;
  engine::Ref<engine::LocalisedText> _name, _needLevel;
  engine::Ref<UpgradeRankPanelV2> _levelStars;
  engine::Ref<SmallPriceViewV2> _priceView;
  engine::Ref<SmallNotificationViewV2> _upgradeNotification;
  engine::Ref<engine::SceneObject> _lockedState, _selectedView;
  AbilityItem _item;
  engine::Callback<const AbilityItem&> _onClickHandler;
};

// The abilities of one type (template "Menu/AbilityPanel").
class AbilityPanel : public engine::Component {
 public:
  void Init(const engine::Callback<const AbilityItem&>& onClick);
  void Select(int id);
  AbilityItem::AbilityType Type() const { return _abilityType; }
  static void Describe(engine::ClassBuilder<AbilityPanel>& is);

 private:
  AbilityItem::AbilityType _abilityType = AbilityItem::AbilityType::NONE;
  engine::ListOf<AbilityItemView> _gridContainer;
  engine::Ref<engine::LocalisedText> _title;
  std::vector<engine::Ref<engine::Graphic>> _inKindColor;
};

// Details of the selected ability, with the button that buys or upgrades it (template "Menu/AbilityInfo").
class AbilityInfoPanel : public engine::Component {
 public:
  void Fill(const AbilityItem& item);
  void OnBuyBtnClicked();
  void OnUpgradeBtnClicked();
  static void Describe(engine::ClassBuilder<AbilityInfoPanel>& is);

 private:
  engine::Ref<engine::Image> _imgAbility;
  engine::Ref<engine::LocalisedText> _abilityName, _abilityType, _needLvlLocParams;
  engine::Ref<engine::Text> _abilityDescription;
  engine::Ref<UpgradeRankPanelV2> _levelStars;
  engine::ListOf<AbilitySubType> _abilitySubTypeContainer;
  engine::Ref<BigPriceViewV2> _buyBtnPriceView;
  engine::Ref<engine::SceneObject> _lockedState, _upgradeBtnObj, _maxRankBtnObj;
  AbilityItem _abilityItem;
};

// Compares the next rank with the current one, and sells it.
class AbilityUpgradePopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::AbilityUpgradePopup;

  void Fill(const AbilityItem& next, const AbilityItem& current);
  void OnBuyUpgradeProcessBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<AbilityUpgradePopup>& is);

 private:
  engine::Ref<engine::Image> _imgAbility;
  engine::Ref<engine::LocalisedText> _abilityName;
  engine::Ref<engine::Text> _abilityDescription;
  engine::Ref<UpgradeRankPanelV2> _currentStars, _nextStars;
  engine::ListOf<AbilitySubType> _abilitySubTypeContainer;
  engine::Ref<BigPriceViewV2> _buyBtnPriceView;
  AbilityItem _ability;
};

// All abilities by type, with details of the selected one.
class AbilityWindow : public WindowBaseV2 {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<AbilityWindow>& is);

 private:
  void Fill();
  void Select(const AbilityItem& item);
  void OnBuyAbilityRequestDone(const AbilityItem& ability, bool isDone);

  std::vector<engine::Ref<AbilityPanel>> _panels;
  engine::Ref<AbilityInfoPanel> _abilityInfoPanel;
  int _selected = 0;  // id of the selected ability; 0: none yet
};
