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

// One thing of an equipment set.
class AssemblagePieceView : public engine::Component {
 public:
  void Fill(CCItem& piece, bool isOwned);
  static void Describe(engine::ClassBuilder<AssemblagePieceView>& is);

 private:
  engine::Ref<ItemCardView> _tile;
  engine::Ref<engine::SceneObject> _owned;
};

// An equipment set: what belongs to it, the price of what is missing, and all of it put on at once.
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

// On an item's panel: the way to the set that it belongs to. Hidden for an item without one.
class AssemblageBtn : public engine::Component {
 public:
  void Fill(const CCItem& item);
  void OnClicked();
  static void Describe(engine::ClassBuilder<AssemblageBtn>& is);

 private:
  engine::Ref<engine::LocalisedText> _name;
  engine::Ref<Assemblage> _set;
};
