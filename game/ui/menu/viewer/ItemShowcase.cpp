/*
 * Puts an item into the matching viewer of Viewer3DController and gives the haze its rarity. The
 * other Show overloads only choose a rarity and a viewer type and end in the private one, which
 * takes a prepared container, enables it and tells the drag area its type. Hide undoes this.
 */
#include "game/ui/menu/viewer/ItemShowcase.h"

#include "game/profile/items/Weapon.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/ui/menu/viewer/Viewer3DDragController.h"
#include "game/uikit/motion/ItemRarityFogTextureV2.h"

using namespace engine;

ENGINE_DESCRIBE(ItemShowcase) {
  is.Fields<&ItemShowcase::_dragArea>();
}

bool ItemShowcase::Show(CCItem& item) {
  return Show(item, item.RarityType);
}

bool ItemShowcase::Show(CCItem& item, ItemRarityType rarity) {
  return Show(item, rarity, Viewer3DController::ViewerTypeOf(item));
}

bool ItemShowcase::ShowStandardRounds(Weapon& weapon) {
  return Show(weapon, ItemRarityType::COMMON, ContainedItemType::WeaponPartBullets);
}

bool ItemShowcase::Show(CCItem& item, ItemRarityType rarity, ContainedItemType viewerType) {
  Viewer3DController* const viewers = Viewer3DController::Instance();
  // If the item is already shown, keeps the direction in which the player has turned it.
  if (!_viewer || _item != &item || _viewer->ItemType() != viewerType) {
    View3DContainer* const viewer = viewers ? viewers->PrepareViewer(item, viewerType) : nullptr;
    // A container that serves both the old and the new item must not be hidden here: PrepareViewer
    // has just prepared it, and Hide would clean it again.
    if (viewer != _viewer) Hide();
    _viewer = viewer;
    _item = &item;
    if (!viewer) return false;
    viewer->EnableCurrent();
    _dragArea->SetItemType(viewer->ItemType());
  }
  if (ItemRarityFogTextureV2* const haze = viewers->Haze()) {
    haze->SetVisibility(true);
    haze->SetRarity(rarity);
  }
  return true;
}

void ItemShowcase::Hide() {
  // Clears the member first, so a second call, for example from OnDisable, returns at once.
  const Ref<View3DContainer> viewer = std::exchange(_viewer, nullptr);
  if (!viewer) return;
  viewer->Clean();
  viewer->DisableCurrent();
  Viewer3DController* const viewers = Viewer3DController::Instance();
  if (viewers && viewers->Haze()) viewers->Haze()->SetVisibility(false);
}

View3DContainer* ItemShowcase::Viewer() const {
  return _viewer.Get();
}
