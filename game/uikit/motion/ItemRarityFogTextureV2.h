#pragma once

#include "engine/scene/SceneObject.h"
#include "game/core/types/ItemTypes.h"

namespace engine {
class SpriteRenderer;
}  // namespace engine

// The fog behind the selected item. It fades to the colour of the item's rarity.
class ItemRarityFogTextureV2 : public engine::Component {
 public:
  void SetVisibility(bool visible);       // does not change the colour
  void SetRarity(ItemRarityType rarity);  // None if no item is selected
  void StopColorChanging() { _changing.Stop(); }

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<ItemRarityFogTextureV2>& is);

 private:
  engine::Routine ChangeColor(engine::Color target);

  engine::Ref<engine::SceneObject> _mainGO;
  engine::Ref<engine::SpriteRenderer> _tex;
  float _colorChangingSpeed = 1;  // full colour changes per second
  engine::RoutineHandle _changing;
};
