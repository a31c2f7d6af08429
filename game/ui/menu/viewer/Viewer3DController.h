#pragma once

#include <vector>

#include "game/ui/menu/viewer/View3DContainer.h"

// This folder shows 3D models of items and fighters in the menu, and renders the icons of items.

class CharacterView3DContainer;
class ItemRarityFogTextureV2;

// Gives access to the viewers of the menu's scene. The template "Menu/Viewers" contains them.
//
//   View3DContainer, derived ones   show the models; View3DRotator and View3DScaler move them
//   Viewer3DDragController          the area of a window in which the player turns the model
//   ItemShowcase                    shows the selected item of a window
//   ItemPictures                    renders the models as icons
class Viewer3DController : public engine::Component {
 public:
  static Viewer3DController* Instance();  // null outside the menu

  // The first viewer of this type, or null. If there is none, the operator also logs an error.
  View3DContainer* operator[](ContainedItemType type) const;
  View3DContainer* GetContainer(ContainedItemType type) const;
  CharacterView3DContainer* Character() const;
  bool IsAnyItemShown() const;                                // not counting the fighter
  bool IsAnyBeingExamined() const;                            // whether the player is turning a model or has zoomed it
  static ContainedItemType ViewerTypeOf(const CCItem& item);  // None if items of this kind have no viewer
  // Creates the item's model, which is inactive until EnableCurrent, and returns its viewer. Null if the item has no
  // viewer or no model.
  View3DContainer* PrepareViewer(CCItem& item) const { return PrepareViewer(item, ViewerTypeOf(item)); }
  View3DContainer* PrepareViewer(CCItem& item, ContainedItemType type) const;
  ItemRarityFogTextureV2* Haze() const { return _haze.Get(); }  // behind the items; may be null

  void Dispose();

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<Viewer3DController>& is);

 private:
  void FitCamera(int width, int height);

  std::vector<engine::Ref<View3DContainer>> _containers;
  engine::Ref<engine::Camera> _camera;
  engine::Ref<ItemRarityFogTextureV2> _haze;
  float _fieldOfView = 0;  // degrees; the camera's original value, for a 16:9 screen
};
