#pragma once

#include <cstdint>

// This folder has the panels at the edges of a battle's screen.

class HUDHealthBarsV2;
class HUDPlayerDamageableBattleUnitsHPProgressBar;
class HUDRadarPanelV2;
class IBattle;
enum class ImpactType : int32_t;

// What stands at the screen's left: the radar at the top, health at the bottom. Whoever stands behind it is a component
// on the panel's root.
class IHUDLeftTopPanel {
 public:
  virtual ~IHUDLeftTopPanel() = default;

  virtual void Init(IBattle& battle) = 0;
  virtual void Fill() = 0;       // the display appears
  virtual void ResetView() = 0;  // what comes and goes is gone

  virtual HUDHealthBarsV2& HealthBars() const = 0;
  virtual HUDRadarPanelV2& Radar() const = 0;
  // A spectator has none.
  virtual HUDPlayerDamageableBattleUnitsHPProgressBar* PlayerDamageableBattleUnitsHPProgressBar() const = 0;
  virtual void ShowImpact(ImpactType type) = 0;
  virtual void HideImpact(ImpactType type) = 0;
  virtual void OnMenuButtonClick() = 0;
};
