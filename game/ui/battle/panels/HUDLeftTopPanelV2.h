/*
 * Declares the fighter's version of the left top panel, which adds chat, impacts and a progress
 * bar to the health bars and radar that the spectator's version also has. Its references are
 * registered in Describe and assigned nowhere in the class's own code.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"

class HUDChatPanelV2;
class HUDChatSamplesPanelV2;
class HUDImpactsPanelV2;

// The panels on the left side of a fighter's HUD.
class HUDLeftTopPanelV2 : public engine::Component, public IHUDLeftTopPanel {
 public:
  void Init(IBattle& battle) override;
  void Fill() override;
  void ResetView() override;

  HUDHealthBarsV2& HealthBars() const override { return *_healthBars; }
  HUDRadarPanelV2& Radar() const override { return *_radarPanel; }
  // Returned as a pointer because the interface allows for panels without this bar; the
  // spectator's returns null.
  HUDPlayerDamageableBattleUnitsHPProgressBar* PlayerDamageableBattleUnitsHPProgressBar() const override {
    return _playerDamageableBattleUnitsHPProgressBar.Get();
  }
  // The chat getters are not part of the interface, so callers need this concrete type.
  HUDChatPanelV2& ChatPanel() const { return *_chatPanel; }
  HUDChatSamplesPanelV2& ChatSamplesPanel() const { return *_chatSamplesPanel; }
  void ShowImpact(ImpactType type) override;
  void HideImpact(ImpactType type) override;
  void OnMenuButtonClick() override;

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<HUDLeftTopPanelV2>& is);

 private:
  void UpdateMessages();

  engine::Ref<HUDHealthBarsV2> _healthBars;
  engine::Ref<HUDImpactsPanelV2> _impactsPanel;
  engine::Ref<HUDRadarPanelV2> _radarPanel;
  engine::Ref<HUDChatPanelV2> _chatPanel;
  engine::Ref<HUDChatSamplesPanelV2> _chatSamplesPanel;
  engine::Ref<HUDPlayerDamageableBattleUnitsHPProgressBar> _playerDamageableBattleUnitsHPProgressBar;
};
