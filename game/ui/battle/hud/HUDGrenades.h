#pragma once

#include <array>
#include <vector>

#include "engine/base/Event.h"
#include "game/battle/contracts/Ids.h"

class BaseThrowableBU;
class BattleGrenade;
class BattleManager;
class BattleUnitBase;
class HUDGrenadeBtnV2;
class HUDRadarPanelV2;
class HUDViewV2;

// Shows grenades on a fighter's HUD. The grenade buttons show what the player carries. The radar shows the thrown
// grenades of his team. Pointers warn him of grenades whose blast would reach him.
class HUDGrenades : public engine::Object {
 public:
  HUDGrenades(BattleManager& battle, HUDViewV2& view, HUDRadarPanelV2& radar);

 private:
  struct Warning {
    engine::Ref<const BaseThrowableBU> grenade;
    float from;  // the pointer is hidden before this game time (seconds)
  };

  void FillButtons();
  void Update();  // called in each frame
  void UpdateButton(HUDGrenadeBtnV2& button) const;
  const BattleGrenade* GrenadeOn(const HUDGrenadeBtnV2& button) const;

  void Add(BattleUnitBase& unit);
  void UpdatePointer(const Warning& warning);
  void Remove(const BattleUnitBase& unit);
  void FreePointer(const BattleUnitBase& unit);

  const engine::Ref<BattleManager> _battle;
  const engine::Ref<HUDViewV2> _view;
  const engine::Ref<HUDRadarPanelV2> _radar;
  std::vector<Warning> _warnings;
  bool _hasAddedOlderGrenades = false;
  float _nextDistanceCheck = 0;  // the game time of the next distance check
};
