#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/viewer/View3DContainer.h"

class CCItem;
class Viewer3DDragController;
class Weapon;

// Shows the 3D model of a window's selected item, in front of a haze in the colour of its rarity (template
// "Menu/Showcase"). The player can turn the model. Does nothing if the scene has no viewers.
class ItemShowcase : public engine::Component {
 public:
  bool Show(CCItem& item);  // returns false and shows nothing if the item has no model
  bool Show(CCItem& item, ItemRarityType haze);
  bool ShowStandardRounds(Weapon& weapon);  // the ammunition that comes with the weapon
  void Hide();
  View3DContainer* Viewer() const;  // null while nothing is shown
  template <class T>
  T* ViewerOf() const {
    return dynamic_cast<T*>(Viewer());
  }

  void OnDisable() override { Hide(); }
  static void Describe(engine::ClassBuilder<ItemShowcase>& is);

 private:
  bool Show(CCItem& item, ItemRarityType haze, ContainedItemType viewerType);

  engine::Ref<Viewer3DDragController> _dragArea;
  engine::Ref<View3DContainer> _viewer;
  engine::Ref<CCItem> _item;
};
