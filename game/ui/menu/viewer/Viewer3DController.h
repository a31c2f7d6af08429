#pragma once

#include <vector>

#include "game/ui/menu/viewer/View3DContainer.h"

// This folder shows items and fighters as models in the menu, and takes their pictures.

class CharacterView3DContainer;
class ItemRarityFogTextureV2;

// Knows the viewers of the menu's scene, which the template "Menu/Viewers" sets up on the stage.
//
//   View3DContainer and its kinds   what is shown; View3DRotator and View3DScaler move it
//   Viewer3DDragController          a window's area in which the player turns it
//   ItemShowcase                    the same, with the item that a window has selected
//   ItemPictures                    the same models as pictures, for cards
class Viewer3DController : public engine::Component {
 public:
  static Viewer3DController* Instance();  // null outside the menu

  // The first viewer of this type. Null without one, and then the first logs an error.
  View3DContainer* operator[](ContainedItemType type) const;
  View3DContainer* GetContainer(ContainedItemType type) const;
  CharacterView3DContainer* Character() const;
  bool IsAnyItemShown() const;  // other than the fighter
  // The viewer of an item's kind, with its model, which sleeps until EnableCurrent. Null for an item without a model.
  View3DContainer* PutUp(CCItem& item) const;
  ItemRarityFogTextureV2* Haze() const { return _haze.Get(); }  // behind the items; may be missing

  void Dispose();

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<Viewer3DController>& is);

 private:
  void FitCamera(int width, int height);

  std::vector<engine::Ref<View3DContainer>> _containers;
  engine::Ref<engine::Camera> _camera;
  engine::Ref<ItemRarityFogTextureV2> _haze;
  float _fieldOfView = 0;  // the camera's own, which is meant for a screen of 16 by 9
};
