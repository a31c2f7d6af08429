#pragma once

#include "engine/scene/SceneObject.h"

class CCItem;
class ItemCardView;

// An item card with markers for new items and available upgrades.
class BaseCCItemViewItemV2 : public engine::Component {
 public:
  virtual void Fill(CCItem& itemData);
  CCItem* ItemModel() const;

  virtual void SetNewItemState(bool isActive);
  virtual void SetUpgradeItemState(bool isActive);
  // Marks the item as seen by the player.
  void OnItemInspected();
  virtual void OnItemClicked() { OnItemInspected(); }

  static void Describe(engine::ClassBuilder<BaseCCItemViewItemV2>& is);

 protected:
  engine::Ref<ItemCardView> _card;

 private:
  engine::Ref<engine::SceneObject> _newItemMarkerPanel, _upgradeItemMarkerPanel;  // both may be null
  engine::Ref<CCItem> _itemData;
};
