#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class BaseThirdLookCombatUnit;
class BattleManager;
class BattleUnitBase;
class BombPlay;
class IBattlePlayer;
class ThirdLookBattlePlayerInfoPanel;
class ThirdLookCombatUnitInfoPanel;
namespace engine {
class Camera;
}

// Creates an info panel for each fighter and unit of a battle, and decides when it is visible: a teammate's panel
// always, also through walls; an enemy's panel while he is in sight. Also finds the unit that the player looks at.
class CombatUnitsInfoPanelsManager : public engine::Object {
 public:
  static constexpr float UPDATE_INTERVAL_SEC = 0.25f;
  static constexpr float DOT_TO_LOOKING_AT_COMBAT_UNIT = 0.9975f;  // the cosine of about four degrees
  static constexpr const char* kFighterPanel = "Battle/World/FighterInfo";

  explicit CombatUnitsInfoPanelsManager(BattleManager& battle);
  ~CombatUnitsInfoPanelsManager() override;
  void Start();

  // Creates the unit's panel from `panelTemplate`. If the unit already has a panel, only updates it.
  void AddCombatUnit(BaseThirdLookCombatUnit& unit, std::string_view panelTemplate);
  void RemoveCombatUnit(const BaseThirdLookCombatUnit& unit);
  ThirdLookCombatUnitInfoPanel* PanelOf(const BaseThirdLookCombatUnit& unit) const;  // null if the unit has no panel
  void SetAllUnitsPanelVisible(bool isVisible);                                      // panels of dead units stay hidden

  // While the local player is alive, one of the following events is raised every UPDATE_INTERVAL_SEC.
  engine::Event<BaseThirdLookCombatUnit&> OnLocalPlayerIsLookingAtCombatUnitEvent;
  engine::Event<> OnLocalPlayerIsNotLookingAtAnyCombatUnitEvent;

 protected:
  struct Entry {
    engine::Ref<BaseThirdLookCombatUnit> unit;
    engine::Ref<ThirdLookCombatUnitInfoPanel> panel;  // receives the unit's events until it is destroyed
  };

  virtual bool IsEnemyForLocalPlayer(const BaseThirdLookCombatUnit& unit) const;
  virtual bool IsCombatUnitVisible(const BaseThirdLookCombatUnit& unit) const;
  virtual void FollowHealth(const Entry& entry);
  virtual void UpdateViews();

 private:
  void FollowBattle();
  void FollowBomb(BombPlay& bomb);
  // Null if the fighter is null or has no panel.
  ThirdLookBattlePlayerInfoPanel* FighterPanelOf(const IBattlePlayer* fighter) const;
  void FollowFighter(IBattlePlayer& fighter, ThirdLookBattlePlayerInfoPanel& panel);
  void AddBattleUnit(const BattleUnitBase& unit);
  void RemoveBattleUnit(const BattleUnitBase& unit);
  void OnSpawnPlayer(IBattlePlayer& player);
  void OnKillPlayer(IBattlePlayer& victim);
  void UpdateVisibilities();
  void CustomLateUpdate();
  float PanelScale(const engine::Camera& eye) const;

  const engine::Ref<BattleManager> _battle;
  engine::Ref<engine::SceneObject> _root;  // parent of the panels
  std::vector<Entry> _thirdLookCombatUnits;
  float _secondsToUpdate = UPDATE_INTERVAL_SEC;
};

// A spectator sees the panels of all living units, with Swat as teammates and Terror as enemies, but no bars or names.
class CombatUnitsInfoPanelsManagerForSpectator : public CombatUnitsInfoPanelsManager {
 public:
  using CombatUnitsInfoPanelsManager::CombatUnitsInfoPanelsManager;

 private:
  bool IsEnemyForLocalPlayer(const BaseThirdLookCombatUnit& unit) const override;
  bool IsCombatUnitVisible(const BaseThirdLookCombatUnit& unit) const override;
  void FollowHealth(const Entry&) override {}
  void UpdateViews() override {}
};
