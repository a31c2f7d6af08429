#pragma once

#include <optional>
#include <vector>

#include "game/ui/battle/widgets/layout/DraggableItems.h"
#include "game/ui/battle/widgets/layout/HUDLayoutV2.h"

class HUDLayoutConstructorPopupV2;

// The editor's copy of the HUD. It looks like the real one, but its controls can only be selected and arranged.
class HUDConstructorV2 : public engine::Object, public IDraggableItemWithBoundsEventsListenerV2 {
 public:
  using Item = BaseDraggableItemWithBoundsV2;

  HUDConstructorV2(HUDLayoutConstructorPopupV2& popup, float maxScaleMultiplayer, const LayoutEditorTools& tools);
  void Init(const engine::SceneObject& hudTemplate, engine::SceneObject& hudContainer, int layoutIndex);

  void Clean();  // deselects the control
  void Restore(int layoutIndex);
  void RestoreDefault();
  void Store(int layoutIndex) const { _hudLayout->Store(layoutIndex); }

  // --- Events of the controls. A control that must not overlap others cannot be dropped on them or enlarged over them.
  void OnPress(Item& item, bool isPressed) override;
  void OnDrag(Item& item) override;
  void OnDragEnd(Item& item) override;
  std::vector<Item*> GetIntersections(const Item& item) const;

 private:
  void ShowScaleSliderFor(const Item& item);
  float GetCurrentScaleValueForItem(const Item& item) const;
  void OnScaleSliderProgressChanged(float progress);

  engine::Ref<HUDLayoutConstructorPopupV2> _constructorPopup;
  const float _maxScaleMultiplayer;
  const LayoutEditorTools _tools;
  std::optional<HUDLayoutV2> _hudLayout;
  std::vector<engine::Ref<Item>> _draggableItems;
  engine::Ref<Item> _selectedItem;
};
