#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/profile/items/AdditionalValues.h"

// The icon of one lasting effect on a fighter, such as fire or poison.
class HUDImpactViewV2 : public engine::Component {
 public:
  ImpactType Type() const { return _it; }
  void SetVisibility(bool visible) { Owner().SetActive(visible); }
  static void Describe(engine::ClassBuilder<HUDImpactViewV2>& is);

 private:
  ImpactType _it = ImpactType::None;
};

// Shows the lasting effects on the local player.
class HUDImpactsPanelV2 : public engine::Component {
 public:
  void ShowImpact(ImpactType it);
  void HideImpact(ImpactType it);
  void ResetView();
  HUDImpactViewV2* GetView(ImpactType it) const;  // logs an error and returns null if there is none

  void OnCreate() override { FindImpactsViews(); }
  static void Describe(engine::ClassBuilder<HUDImpactsPanelV2>& is);

 private:
  void FindImpactsViews();

  std::vector<engine::Ref<HUDImpactViewV2>> _impacts;
};
