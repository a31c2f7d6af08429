#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/ui/battle/widgets/controls/HUDKillStreakActivationPanelV2.h"

class BattleKillstreakBase;
class BattleManager;
class BattleUnitBase;
class HUDViewV2;
class IFirstLookBattlePlayer;
class IHUDLeftTopPanel;
class MGPlaneBattleUnitUncontrollable;

// Shows killstreaks on a fighter's HUD: the player's own with their score, the effect of all radar killstreaks on his
// radar, and the health of his battle units.
class HUDKillstreaks : public engine::Object {
 public:
  HUDKillstreaks(BattleManager& battle, HUDViewV2& view, IHUDLeftTopPanel& leftTop);

 private:
  struct Search {
    engine::Ref<IBattlePlayer> owner;
    KillStreakType type;  // Radar or AntiRadar
  };

  // --- The player's own killstreaks
  IFirstLookBattlePlayer& Player() const;
  int16_t Score() const;
  HUDKillStreakActivationPanelV2::Slots Slots() const;
  void Fill();
  void Update();  // called in each frame
  void OnOwnLaunched(KillStreakType type);
  void OnOwnActivated(KillStreakType type);
  void OnOwnInterrupted(KillStreakType type);  // called if a killstreak ends before its activation
  void OnOwnFinished(KillStreakType type);
  void SetPlacingPrompt(KillStreakType type, bool isShown);

  // --- Radars. An anti-radar ends the active radars of the other side, but not those that are launched after it.
  bool IsEnemy(const Search& search) const;
  bool IsRadarActive(KillStreakType type, bool isEnemys) const;
  void OnSearch(IBattlePlayer& owner, KillStreakType type);
  void Announce(IBattlePlayer& owner, KillStreakType type, bool isEnemys) const;
  void UpdateRadar();

  // --- Pointers that show the player his enemies while he is the gunner of his plane
  void EnterPlane(BattleUnitBase& unit);
  void LeavePlane();

  // --- Battle units
  void AddUnit(BattleUnitBase& unit);
  void RemoveUnit(const BattleUnitBase& unit);

  const engine::Ref<BattleManager> _battle;
  const engine::Ref<HUDViewV2> _view;
  const engine::Ref<IHUDLeftTopPanel> _leftTop;
  engine::Ref<MGPlaneBattleUnitUncontrollable> _plane;  // null unless the player is its gunner
  std::vector<Search> _activeRadars;
};
