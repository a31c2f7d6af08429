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

// What a fighter's display tells of killstreaks: his own with their points, what all radars do to his, and the health
// of what his have brought into the battle.
class HUDKillstreaks : public engine::Object {
 public:
  HUDKillstreaks(BattleManager& battle, HUDViewV2& view, IHUDLeftTopPanel& leftTop);

 private:
  struct Search {
    engine::Ref<IBattlePlayer> owner;
    KillStreakType type;  // Radar or AntiRadar
  };

  // --- His own
  IFirstLookBattlePlayer& Player() const;
  int16_t Score() const;
  HUDKillStreakActivationPanelV2::Slots Slots() const;
  void Fill();
  void Update();  // in every frame
  void OnOwnLaunched(KillStreakType type);
  void OnOwnActivated(KillStreakType type);
  void OnOwnInterrupted(KillStreakType type);  // before that
  void OnOwnFinished(KillStreakType type);
  void SetPlacingPrompt(KillStreakType type, bool isShown);

  // --- Radars. The last word counts: an anti-radar ends the other side's radars, and a later one sees again.
  bool IsEnemy(const Search& search) const;
  bool IsOn(KillStreakType type, bool isEnemys) const;
  void OnSearch(IBattlePlayer& owner, KillStreakType type);
  void Announce(IBattlePlayer& owner, KillStreakType type, bool isEnemys) const;
  void UpdateRadar();

  // --- At the gun of his plane he sees where his enemies are
  void EnterPlane(BattleUnitBase& unit);
  void LeavePlane();

  // --- What fights beside the fighters
  void AddUnit(BattleUnitBase& unit);
  void RemoveUnit(const BattleUnitBase& unit);

  const engine::Ref<BattleManager> _battle;
  const engine::Ref<HUDViewV2> _view;
  const engine::Ref<IHUDLeftTopPanel> _leftTop;
  engine::Ref<MGPlaneBattleUnitUncontrollable> _plane;  // in which he sits
  std::vector<Search> _searches;
};
