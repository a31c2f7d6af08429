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

// One pack in a line: whether this player may buy it now, and what speaks against it in red.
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

// Lets testers see the set packs as the bank sees them, why one is on offer or not, and buy or force it.
class BankSetsInfoPopup_DEV : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::BankSetsInfoPopup_DEV;
  ENGINE_NESTED_ENUM(DisplayedPackType, int32_t, Permanent, Temporary, TriggerPermanent, TriggerTemporary, AllAvailable,
                     All, Unique, Bought);
  ENGINE_NESTED_ENUM(Sort, int32_t, Active, Id, MinLevel, MaxLevel);

  void Show(DisplayedPackType type);
  void SortBy(Sort key);    // a second click turns the order round
  void OnCompareClicked();  // with what the bank would offer if it looked now
  void OnSearch();          // by the id in the field
  void OnBuyPackClicked();
  void OnAddToAvailableClick();  // whatever its rules say
  void OnCloseBtnClicked() override { Destroy(); }

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BankSetsInfoPopup_DEV>& is);

 private:
  using Packs = std::vector<BankSetPack*>;
  static std::vector<BankSetPack::PackType> PackTypes(DisplayedPackType type);  // on offer; else none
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
