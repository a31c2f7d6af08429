#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/core/types/BattleUnitType.h"
#include "game/ui/battle/widgets/BaseHUDObjectV2.h"

class BattleUnitViewBase;
namespace engine {
class Image;
class Text;
}  // namespace engine

// The health of the player's own turret, dog or vehicle, or its armour if it has no health. If he has units of several
// types, the bar shows the type that was hit last, but does not switch within `_minSecToStay`.
class HUDPlayerDamageableBattleUnitsHPProgressBar : public BaseHUDObjectV2 {
 public:
  struct BattleUnitNameToIconBindData {
    BattleUnitType _bt = BattleUnitType::None;
    std::string _iconName;
    static void Describe(engine::ClassBuilder<BattleUnitNameToIconBindData>& is);
  };

  void UpdateView(const BattleUnitViewBase& unit);  // call it for a new unit, and after each hit
  void Remove(const BattleUnitViewBase& unit);
  bool NeedToShow() const { return !_activeBattleUnits.empty(); }
  void Show() { Owner().SetActive(true); }
  void Hide() { Owner().SetActive(false); }

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<HUDPlayerDamageableBattleUnitsHPProgressBar>& is);

 private:
  void RefillCurrent(const BattleUnitViewBase& unit);

  float _minSecToStay = 1;
  engine::Ref<engine::Image> _icon, _progressBar;
  engine::Ref<engine::Text> _hpLabel;
  std::vector<BattleUnitNameToIconBindData> _battleUnitNameToIconBindData;

  std::vector<engine::Ref<const BattleUnitViewBase>> _activeBattleUnits;
  std::optional<BattleUnitType> _currentType;
  float _nextTimeToChangeWillBeAllowed = 0;
};
