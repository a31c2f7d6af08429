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

// What a fighter's display tells of grenades: his own on their buttons, his side's on the radar, and pointers to those
// in whose blast he stands.
class HUDGrenades : public engine::Object {
 public:
  HUDGrenades(BattleManager& battle, HUDViewV2& view, HUDRadarPanelV2& radar);

 private:
  struct Warning {
    engine::Ref<const BaseThrowableBU> grenade;
    float from;  // game time
  };

  void FillButtons();
  void Update();  // in every frame
  void UpdateButton(HUDGrenadeBtnV2& button) const;
  const BattleGrenade* GrenadeOn(const HUDGrenadeBtnV2& button) const;

  void Add(BattleUnitBase& unit);
  void Warn(const Warning& warning);
  void Remove(const BattleUnitBase& unit);
  void FreePointer(const BattleUnitBase& unit);

  const engine::Ref<BattleManager> _battle;
  const engine::Ref<HUDViewV2> _view;
  const engine::Ref<HUDRadarPanelV2> _radar;
  std::vector<Warning> _warnings;
  bool _hasBegun = false;
  float _nextLook = 0;  // game time
};
