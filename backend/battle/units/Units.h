#pragma once

#include <list>
#include <vector>

#include "game/net/battle/state/BattleUnitDataContract.h"

// This folder has what is in a fight besides its fighters: whatever is thrown, placed, dropped, driven and flown.
namespace backend {

class Fight;

struct Unit {
  battle::BattleUnitDataContract record;  // as whoever comes is told of it
};

// The battle units of one fight. Their owners' clients move them, aim them and name whom they hit; here is decided who
// has them, what that does, and when they end.
class Units {
 public:
  explicit Units(Fight& fight) : _fight(fight) {}

  // --- What a mode places: the bomb, a defuse kit. It stays until the mode removes it, whoever dies. Each gets an id
  // here, which is never 0.
  int16_t Add(battle::BattleUnitDataContract record);
  // The same for one that an event of the mode carries: nobody is told of it here.
  const battle::BattleUnitDataContract& Enlist(battle::BattleUnitDataContract record);
  // Null once it is gone. The mode writes into it who bears it, or where it lies.
  battle::BattleUnitDataContract* Find(int16_t id);
  void Remove(int16_t id);
  // Whatever anybody has placed or thrown, too; a round begins with this.
  void RemoveAll(const std::vector<int16_t>& exceptions = {});

  // --- What anybody may run into
  // Kills whoever of this team stays inside for so long; of None, everybody.
  int16_t AddDeathArea(const engine::Bounds& bounds, BattleTeam victims = BattleTeam::None, float delaySeconds = 0);

  const std::list<Unit>& All() const { return _units; }

 private:
  int16_t NextID();

  Fight& _fight;
  std::list<Unit> _units;
  int16_t _lastID = 0;
};

}  // namespace backend
