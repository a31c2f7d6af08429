#pragma once

#include "engine/scene/SceneObject.h"

class CCItem;
class ItemCardView;

// An item of the catalogue on a card, with the marks that draw the player's attention.
class BaseCCItemViewItemV2 : public engine::Component {
 public:
  virtual void Fill(CCItem& itemData);
  CCItem* ItemModel() const;

  virtual void SetNewItemState(bool isActive);
  virtual void SetUpgradeItemState(bool isActive);
  // The player has seen it: it is new no more.
  void OnItemInspected();
  virtual void OnItemClicked() { OnItemInspected(); }

  static void Describe(engine::ClassBuilder<BaseCCItemViewItemV2>& is);

 protected:
  engine::Ref<ItemCardView> _card;

 private:
  engine::Ref<engine::SceneObject> _newItemMarkerPanel, _upgradeItemMarkerPanel;  // both may be missing
  engine::Ref<CCItem> _itemData;
};
