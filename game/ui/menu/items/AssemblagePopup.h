#pragma once

#include "engine/ui/List.h"
#include "game/uikit/PopupInfoV2.h"

class Assemblage;
class BigPriceViewV2;
class CCItem;
class ItemCardView;
namespace engine {
class LocalisedText;
}

// A part of an equipment set.
class AssemblagePieceView : public engine::Component {
 public:
  void Fill(CCItem& piece, bool isOwned);
  static void Describe(engine::ClassBuilder<AssemblagePieceView>& is);

 private:
  engine::Ref<ItemCardView> _tile;
  engine::Ref<engine::SceneObject> _owned;
};

// Shows the parts of an equipment set and the price of the missing ones. A player who owns all can equip them together.
class AssemblagePopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::AssemblagePopup;

  void Fill(Assemblage& set);
  void OnBuyBtnClicked();
  void OnEquipBtnClicked();
  void OnCloseBtnClicked() override { Destroy(); }
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<AssemblagePopup>& is);

 private:
  void Refill();

  engine::Ref<engine::LocalisedText> _title, _descLoc, _needLvlLocParams;
  engine::ListOf<AssemblagePieceView> _pieces;
  engine::Ref<BigPriceViewV2> _price;
  engine::Ref<engine::SceneObject> _equipBtn, _equipped;
  engine::Ref<Assemblage> _set;
};

// On an item's panel: opens the popup of the set that contains the item. Hidden if there is none.
class AssemblageBtn : public engine::Component {
 public:
  void Fill(const CCItem& item);
  void OnClicked();
  static void Describe(engine::ClassBuilder<AssemblageBtn>& is);

 private:
  engine::Ref<engine::LocalisedText> _name;
  engine::Ref<Assemblage> _set;
};
