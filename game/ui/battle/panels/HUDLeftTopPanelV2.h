#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"

class HUDImpactsPanelV2;

// A fighter's.
class HUDLeftTopPanelV2 : public engine::Component, public IHUDLeftTopPanel {
 public:
  void Init(IBattle& battle) override;
  void Fill() override;
  void ResetView() override;

  HUDHealthBarsV2& HealthBars() const override { return *_healthBars; }
  void ShowImpact(ImpactType type) override;
  void HideImpact(ImpactType type) override;
  void OnMenuButtonClick() override;

  static void Describe(engine::ClassBuilder<HUDLeftTopPanelV2>& is);

 private:
  engine::Ref<HUDHealthBarsV2> _healthBars;
  engine::Ref<HUDImpactsPanelV2> _impactsPanel;
};
