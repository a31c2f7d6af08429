#pragma once

#include "engine/ui/List.h"
#include "game/shop/BankSetPack.h"
#include "game/uikit/PopupInfoV2.h"

namespace engine {
class Graphic;
class InputField;
class Text;
class Toggle;
}  // namespace engine

// A row with one pack. Conditions that keep it from being offered to this player are red.
class BankSetsInfoScrollItem : public engine::Component {
 public:
  void Fill(BankSetPack& pack);
  void InitCallbacks(engine::Callback<BankSetPack&> onClicked) { _onClicked = std::move(onClicked); }
  void OnItemClicked() { _onClicked(*_pack); }

  static bool IsActivePack(const BankSetPack& pack);
  static std::string Summary(const BankSetPack& pack);
  static void Describe(engine::ClassBuilder<BankSetsInfoScrollItem>& is);

 private:
  engine::Ref<engine::Text> _nameLabel;
  engine::Ref<engine::Graphic> _activeMark;
  engine::Ref<BankSetPack> _pack;
  engine::Callback<BankSetPack&> _onClicked;
};

// For testers: lists the set packs with the conditions for offering them, and can buy a pack or force its offer.
class BankSetsInfoPopup_DEV : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::BankSetsInfoPopup_DEV;
  ENGINE_NESTED_ENUM(DisplayedPackType, int32_t, Permanent, Temporary, TriggerPermanent, TriggerTemporary, AllAvailable,
                     All, Unique, Bought);
  ENGINE_NESTED_ENUM(Sort, int32_t, Active, Id, MinLevel, MaxLevel);

  void Show(DisplayedPackType type);
  void SortBy(Sort key);    // each call reverses the order
  void OnCompareClicked();  // shows the cached offers beside newly calculated ones
  void OnSearch();          // by the id in `_inputField`
  void OnBuyPackClicked();
  void OnAddToAvailableClick();  // offers the pack even if its conditions are not met
  void OnCloseBtnClicked() override { Destroy(); }

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BankSetsInfoPopup_DEV>& is);

 private:
  using Packs = std::vector<BankSetPack*>;
  // Returns the types of the packs to list if `type` selects current offers. Returns an empty list for All, Unique and
  // Bought, which select packs by other criteria.
  static std::vector<BankSetPack::PackType> PackTypes(DisplayedPackType type);
  void FillPacks();
  void ShowPack(BankSetPack& pack);

  engine::ListOf<BankSetsInfoScrollItem> _newContent, _nonCachedContent;
  engine::Ref<engine::SceneObject> _comparePanel, _infoPanel;
  engine::Ref<engine::Text> _currentTypeLable, _text, _buyText, _itemsReward;
  engine::Ref<engine::InputField> _inputField;
  engine::Ref<engine::Toggle> _enableDebugLog;

  DisplayedPackType _currentDisplayedPackType = DisplayedPackType::AllAvailable;
  Packs _currentList, _currentNonCachedList;
  engine::Ref<BankSetPack> _pack;
  bool _sort = false;
};
