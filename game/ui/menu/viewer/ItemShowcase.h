#pragma once

#include "game/core/types/ItemTypes.h"
#include "game/ui/menu/viewer/View3DContainer.h"

class CCItem;
class Viewer3DDragController;

// The part of a window that shows the selected item as a model, in the haze of its rarity, and lets the player turn it:
// "Menu/Showcase". A scene without viewers shows nothing.
class ItemShowcase : public engine::Component {
 public:
  bool Show(CCItem& item);  // false, and nothing is shown, for one without a model
  bool Show(CCItem& item, ItemRarityType haze);
  void Hide();
  View3DContainer* Viewer() const;  // null while nothing is shown
  template <class T>
  T* ViewerOf() const {
    return dynamic_cast<T*>(Viewer());
  }

  void OnDisable() override { Hide(); }
  static void Describe(engine::ClassBuilder<ItemShowcase>& is);

 private:
  engine::Ref<Viewer3DDragController> _dragArea;
  engine::Ref<View3DContainer> _viewer;
  engine::Ref<CCItem> _item;
};
