#include "game/ui/battle/panels/HUDPlayerDamageableBattleUnitsHPProgressBar.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/uikit/SpriteAtlasCache.h"

using namespace engine;
using OwnUnitsBar = HUDPlayerDamageableBattleUnitsHPProgressBar;

ENGINE_DESCRIBE(HUDPlayerDamageableBattleUnitsHPProgressBar::BattleUnitNameToIconBindData) {
  is.Fields<&BattleUnitNameToIconBindData::_bt, &BattleUnitNameToIconBindData::_iconName>();
}
ENGINE_DESCRIBE(HUDPlayerDamageableBattleUnitsHPProgressBar) {
  is.Base<BaseHUDObjectV2>();
  is.Fields<&OwnUnitsBar::_minSecToStay, &OwnUnitsBar::_icon, &OwnUnitsBar::_progressBar, &OwnUnitsBar::_hpLabel,
            &OwnUnitsBar::_battleUnitNameToIconBindData>();
}

void OwnUnitsBar::UpdateView(const BattleUnitViewBase& unit) {
  const auto look = std::ranges::find(_battleUnitNameToIconBindData, unit.UnitType, &BattleUnitNameToIconBindData::_bt);
  if (look == _battleUnitNameToIconBindData.end()) {
    return Log::Error(
        "[HUDPlayerDamageableBattleUnitsHPProgressBar.Add] Can't find BattleUnitNameToIconBindData for '{0}'!",
        unit.UnitType);
  }
  if (std::ranges::none_of(_activeBattleUnits, [&](const auto& known) { return known == &unit; }))
    _activeBattleUnits.emplace_back(&unit);

  if (_currentType != unit.UnitType && (!_currentType || Time::Now() > _nextTimeToChangeWillBeAllowed)) {
    _currentType = unit.UnitType;
    _icon->SetSprite(SpriteAtlasCache::Sign(look->_iconName));
    _nextTimeToChangeWillBeAllowed = Time::Now() + _minSecToStay;
  }
  if (_currentType == unit.UnitType) RefillCurrent(unit);
}

void OwnUnitsBar::RefillCurrent(const BattleUnitViewBase& unit) {
  const bool hasHealth = unit.MaxHealth() > 0;
  const float current = hasHealth ? unit.Health() : unit.Armor(), max = hasHealth ? unit.MaxHealth() : unit.MaxArmor();
  if (max <= 0) {
    return Log::Error(
        "[HUDPlayerDamageableBattleUnitsHPProgressBar.RefillCurrent] MaxHealth and MaxArmor of battle unit '{0}' of "
        "local player are zero!",
        unit.UnitType);
  }
  _hpLabel->SetText(ToText(std::max(CeilToInt(current), 0)));
  _progressBar->SetFillAmount(current / max);
  Show();
}

void OwnUnitsBar::Remove(const BattleUnitViewBase& unit) {
  if (std::erase_if(_activeBattleUnits, [&](const auto& known) { return !known || known == &unit; }) == 0) return;
  if (NeedToShow()) return UpdateView(*_activeBattleUnits.front());
  _currentType.reset();
  Hide();
}

// Switches to another unit if none of the displayed type is left. Tries again in each frame, because UpdateView refuses
// to switch until `_minSecToStay` has passed.
void OwnUnitsBar::OnFrame() {
  const auto isShown = [this](const auto& unit) { return unit && unit->UnitType == _currentType; };
  const auto other = std::ranges::find_if(_activeBattleUnits, [](const auto& unit) { return bool(unit); });
  if (other != _activeBattleUnits.end() && std::ranges::none_of(_activeBattleUnits, isShown)) UpdateView(**other);
}
