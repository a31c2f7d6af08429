#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

namespace engine {
class SpriteRenderer;
}  // namespace engine

// The haze behind an item that the player looks at. It takes on the colour of the item's rarity.
class ItemRarityFogTextureV2 : public engine::Component {
 public:
  void SetVisibility(bool visible);       // hiding leaves the colour where it is
  void SetRarity(ItemRarityType rarity);  // None for no item
  void StopColorChanging() { _changing.Stop(); }

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ItemRarityFogTextureV2>& is);

 private:
  engine::Routine ChangeColor(engine::Color target);

  engine::Ref<engine::SceneObject> _mainGO;
  engine::Ref<engine::SpriteRenderer> _tex;
  float _colorChangingSpeed = 1;  // changes a second
  engine::RoutineHandle _changing;
};
