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

// Gives each fighter of a battle and what fights beside them a panel, and says when it is seen: a teammate's always,
// also through walls; an enemy's while he is in sight. It also finds out whom the player is looking at.
class CombatUnitsInfoPanelsManager : public engine::Object {
 public:
  static constexpr float UPDATE_INTERVAL_SEC = 0.25f;
  static constexpr float DOT_TO_LOOKING_AT_COMBAT_UNIT = 0.9975f;  // about four degrees
  static constexpr const char* kFighterPanel = "Battle/World/FighterInfo";

  explicit CombatUnitsInfoPanelsManager(BattleManager& battle);
  ~CombatUnitsInfoPanelsManager() override;
  void Start();

  // With the template of its panel. One that has a panel keeps it.
  void AddCombatUnit(BaseThirdLookCombatUnit& unit, std::string_view panelTemplate);
  void RemoveCombatUnit(const BaseThirdLookCombatUnit& unit);
  ThirdLookCombatUnitInfoPanel* PanelOf(const BaseThirdLookCombatUnit& unit) const;  // or null
  void SetAllUnitsPanelVisible(bool isVisible);                                      // never those of the dead

  // One of them, four times a second while he lives.
  engine::Event<BaseThirdLookCombatUnit&> OnLocalPlayerIsLookingAtCombatUnitEvent;
  engine::Event<> OnLocalPlayerIsNotLookingAtAnyCombatUnitEvent;

 protected:
  struct Entry {
    engine::Ref<BaseThirdLookCombatUnit> unit;
    engine::Ref<ThirdLookCombatUnitInfoPanel> panel;  // the owner of all handlers of the unit's events
  };

  virtual bool IsEnemyForLocalPlayer(const BaseThirdLookCombatUnit& unit) const;
  virtual bool IsCombatUnitVisible(const BaseThirdLookCombatUnit& unit) const;
  virtual void FollowHealth(const Entry& entry);
  virtual void UpdateViews();

 private:
  void FollowBattle();
  void FollowBomb(BombPlay& bomb);
  ThirdLookBattlePlayerInfoPanel* FighterPanelOf(const IBattlePlayer* fighter) const;  // or null
  void FollowFighter(IBattlePlayer& fighter, ThirdLookBattlePlayerInfoPanel& panel);
  void AddBattleUnit(const BattleUnitBase& unit);
  void RemoveBattleUnit(const BattleUnitBase& unit);
  void OnSpawnPlayer(IBattlePlayer& player);
  void OnKillPlayer(IBattlePlayer& victim);
  void UpdateVisibilities();
  void CustomLateUpdate();
  float SizeOfPanels(const engine::Camera& eye) const;

  const engine::Ref<BattleManager> _battle;
  engine::Ref<engine::SceneObject> _root;  // of the panels
  std::vector<Entry> _thirdLookCombatUnits;
  float _secondsToUpdate = UPDATE_INTERVAL_SEC;
};

// A spectator sees all the living, Swat as friends and Terror as enemies, but neither bars nor names.
class CombatUnitsInfoPanelsManagerForSpectator : public CombatUnitsInfoPanelsManager {
 public:
  using CombatUnitsInfoPanelsManager::CombatUnitsInfoPanelsManager;

 private:
  bool IsEnemyForLocalPlayer(const BaseThirdLookCombatUnit& unit) const override;
  bool IsCombatUnitVisible(const BaseThirdLookCombatUnit& unit) const override;
  void FollowHealth(const Entry&) override {}
  void UpdateViews() override {}
};
