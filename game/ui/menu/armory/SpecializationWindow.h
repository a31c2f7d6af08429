#pragma once

#include "engine/base/Enum.h"
#include "game/ui/menu/armory/WearsWindowV2.h"

ENGINE_ENUM(CurrentSpecializationViewState, int32_t, Empty, NotEmpty);

// What the fighter wears of one kind of specialisation, with its rank: "Menu/Specialised".
class SpecializationViewBase : public engine::Component {
 public:
  void Fill(Wear* wear);  // null: nothing
  CurrentSpecializationViewState State() const { return _currentState; }
  static void Describe(engine::ClassBuilder<SpecializationViewBase>& is);

 private:
  engine::Ref<engine::SceneObject> _emptyState, _notEmptyState;
  engine::Ref<engine::Image> _specializationIcon;
  engine::Ref<engine::Text> _specializationLevel;
  CurrentSpecializationViewState _currentState = CurrentSpecializationViewState::Empty;
};

// Gloves, boots and headsets: what makes a fighter hit harder, bear more or gain more. A row for each, from common to
// epic.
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
