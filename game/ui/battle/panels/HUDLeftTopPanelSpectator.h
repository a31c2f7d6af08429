#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/IPlayersRelationshipsController.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"

class ThirdLookBattlePlayer;
namespace engine {
class Text;
}

// The spectator's panel: a radar with all fighters, the scores, and the data of the player whom he follows. The team
// Swat is shown as friends, and Terror as enemies.
class HUDLeftTopPanelSpectator : public engine::Component,
                                 public IHUDLeftTopPanel,
                                 public IPlayersRelationshipsController {
 public:
  void Init(IBattle& battle) override;
  void Fill() override;
  void ResetView() override {}
  void SetSpectatingPlayer(IBattlePlayer& player);  // `player` is the local player if the spectator follows nobody

  HUDHealthBarsV2& HealthBars() const override { return *_healthBars; }
  HUDRadarPanelV2& Radar() const override { return *_radarPanel; }
  HUDPlayerDamageableBattleUnitsHPProgressBar* PlayerDamageableBattleUnitsHPProgressBar() const override {
    return nullptr;
  }
  void ShowImpact(ImpactType) override {}
  void HideImpact(ImpactType) override {}
  void OnMenuButtonClick() override;
  void OnScoreButtonClick();

  bool ArePlayersEnemies(const IBattlePlayer& player1, const IBattlePlayer& player2) const override;
  bool AreEnemies(const BaseCombatUnit& unit1, const BaseCombatUnit& unit2) const override;
  bool IsPlayerEnemyForCombatUnit(const IBattlePlayer& player, const BaseCombatUnit& unit) const override;
  bool IsEnemyForLocalPlayer(const BaseCombatUnit& unit) const override;
  bool IsPlayerEnemyForLocalPlayer(const IBattlePlayer& player) const override;

  void OnPhysicsStep() override;
  static void Describe(engine::ClassBuilder<HUDLeftTopPanelSpectator>& is);

 private:
  void InstantiateHUDScores();
  void FillInfo();

  engine::Ref<HUDHealthBarsV2> _healthBars;
  engine::Ref<HUDRadarPanelV2> _radarPanel;
  engine::Ref<engine::Text> _playerInfoLabel, _additionalInfoLabel;
  engine::Ref<IBattle> _battle;
  engine::Ref<ThirdLookBattlePlayer> _spectatingPlayer;
  float _nextFillTime = 0;
};
