#pragma once

#include "engine/base/Enum.h"
#include "game/ui/menu/armory/WearsWindowV2.h"

ENGINE_ENUM(CurrentSpecializationViewState, int32_t, Empty, NotEmpty);

// The wear equipped for one specialisation, with its rank (template "Menu/Specialised").
class SpecializationViewBase : public engine::Component {
 public:
  void Fill(Wear* wear);  // null if none is equipped
  CurrentSpecializationViewState State() const { return _currentState; }
  static void Describe(engine::ClassBuilder<SpecializationViewBase>& is);

 private:
  engine::Ref<engine::SceneObject> _emptyState, _notEmptyState;
  engine::Ref<engine::Image> _specializationIcon;
  engine::Ref<engine::Text> _specializationLevel;
  CurrentSpecializationViewState _currentState = CurrentSpecializationViewState::Empty;
};

// Lists gloves, boots and headsets, which raise damage, protection and earnings. Each kind has a row, sorted by rarity.
class SpecializationWindow : public WearSelectWindowV2 {
 public:
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SpecializationWindow>& is);

 protected:
  void Fill() override;

 private:
  std::optional<KitWatch> _kit;
};
