#pragma once

#include <cstdint>

// This folder has the panels at the edges of the HUD.

class HUDHealthBarsV2;
class HUDPlayerDamageableBattleUnitsHPProgressBar;
class HUDRadarPanelV2;
class IBattle;
enum class ImpactType : int32_t;

// The panels on the left side of the screen: the radar at the top, the health at the bottom. Implemented by a component
// on the root of the panel.
class IHUDLeftTopPanel {
 public:
  virtual ~IHUDLeftTopPanel() = default;

  virtual void Init(IBattle& battle) = 0;
  virtual void Fill() = 0;       // called when the HUD is shown
  virtual void ResetView() = 0;  // hides everything temporary

  virtual HUDHealthBarsV2& HealthBars() const = 0;
  virtual HUDRadarPanelV2& Radar() const = 0;
  // Null for a spectator.
  virtual HUDPlayerDamageableBattleUnitsHPProgressBar* PlayerDamageableBattleUnitsHPProgressBar() const = 0;
  virtual void ShowImpact(ImpactType type) = 0;
  virtual void HideImpact(ImpactType type) = 0;
  virtual void OnMenuButtonClick() = 0;
};
