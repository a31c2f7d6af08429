#pragma once

#include <memory>
#include <vector>

#include "game/battle/units/core/BattleUnitBase.h"

// The battle units of one battle, by the numbers that the server gives them. It raises no events: SessionUnits does, by
// which they come and go.
class BattleUnitsManager : public engine::Object, public IBattleUnitsList {
 public:
  explicit BattleUnitsManager(IBattle& battle);
  ~BattleUnitsManager() override;

  const std::vector<engine::Ref<BattleUnitBase>>& BattleUnits() const override { return _listed; }
  BattleUnitBase* GetBattleUnit(UnitId unitID) const override;
  std::vector<BattleUnitViewBase*> DamageableUnitViews() const override;

  void CustomUpdateUnits();  // once a frame
  void HideAll();            // the units stay listed
  void Clean();              // the battle is over

  // This client runs the bot from now on, or no longer, and so the bot's units.
  void TakeBotUnitsUnderControl(ActorId bot);
  void LoseControlUnderBotUnits(ActorId bot);

 protected:
  // Null for a record that makes none, whose owner is not here, or whose number is taken.
  BattleUnitBase* Add(const battle::BattleUnitDataContract& buData);
  // A number that is not known is passed over, and a unit that cannot do it is reported.
  void Activate(UnitId unitID, bool success);
  void Break(UnitId unitID);
  void Destroy(UnitId unitID, battle::DestroyReason reason);
  void Remove(UnitId unitID);
  void RemoveDeparting();  // what is still seen of those that have ended

  IBattle& _battle;  // which owns this

 private:
  std::unique_ptr<BattleUnitBase> Take(UnitId unitID);

  std::vector<std::unique_ptr<BattleUnitBase>> _allBattleUnits;
  std::vector<engine::Ref<BattleUnitBase>> _listed;         // the same, as others see them
  std::vector<std::unique_ptr<BattleUnitBase>> _departing;  // the server has ended them, and they are still seen
};
