#pragma once

#include <memory>
#include <vector>

#include "game/battle/units/core/BattleUnitBase.h"

// The battle units of one battle, by the ids that the server assigns. All units are added and removed through
// SessionUnits, which raises the events.
class BattleUnitsManager : public engine::Object, public IBattleUnitsList {
 public:
  explicit BattleUnitsManager(IBattle& battle);
  ~BattleUnitsManager() override;

  const std::vector<engine::Ref<BattleUnitBase>>& BattleUnits() const override { return _unitRefs; }
  BattleUnitBase* GetBattleUnit(UnitId unitID) const override;
  std::vector<BattleUnitViewBase*> DamageableUnitViews() const override;

  void CustomUpdateUnits();  // call it once a frame
  void HideAll();            // hides the views, but keeps the units
  void Clean();              // call it at the end of the battle

  // Call these when this client starts or stops controlling a bot. The bot's units are controlled by the same client.
  void TakeBotUnitsUnderControl(ActorId bot);
  void LoseControlOfBotUnits(ActorId bot);

 protected:
  // Null if the record is invalid, its owner is not in the battle, or its id is already used.
  BattleUnitBase* Add(const battle::BattleUnitDataContract& buData);
  // Unknown ids are ignored. If the unit does not support the action, logs an error.
  void Activate(UnitId unitID, bool success);
  void Break(UnitId unitID);
  void Destroy(UnitId unitID, battle::DestroyReason reason);
  void Remove(UnitId unitID);
  void RemoveDeparting();  // removes units that the server has ended, but that are still visible

  IBattle& _battle;  // the battle that owns this object

 private:
  std::unique_ptr<BattleUnitBase> Take(UnitId unitID);

  std::vector<std::unique_ptr<BattleUnitBase>> _allBattleUnits;
  std::vector<engine::Ref<BattleUnitBase>> _unitRefs;       // references to the units in _allBattleUnits
  std::vector<std::unique_ptr<BattleUnitBase>> _departing;  // ended by the server, but still visible
};
