#pragma once

#include <optional>

#include "backend/battle/fight/Fighter.h"
#include "game/core/types/GameModeState.h"
#include "game/maps/MapPlaces.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/modes/ModeStateEvents.h"

namespace backend {

// A state of the flow as the clients hear of it.
struct StateStart {
  GameModeState state;
  int end;              // on the server's clock
  bool hasBeenAwaited;  // whoever is dead spawns with the round

  // The event with what every state says.
  template <class Event>
  Event As() const;
};

struct RoundWon {
  BattleTeam team = BattleTeam::None;
  RewardType reward = RewardType::WinRoundByKillingAllEnemies;
};

// Who was granted last what only one can have.
struct Grant {
  uint8_t actor = 0;
  int at = 0;
};

// What a mode adds to its flow: a bomb, a shop, points to hold. A part is made with the flow that it needs.
class ModePart {
 public:
  virtual ~ModePart() = default;

  // --- The flow's states
  // The event of a state that says more than its end. Of the parts, one at most has it.
  virtual std::optional<engine::EventData> Announce(const StateStart&) { return {}; }
  virtual void OnState(GameModeState /*state*/) {}  // all have heard of it
  virtual void Tick() {}
  virtual void OnReset() {}  // what has been does not count

  // --- Where there are rounds
  virtual std::optional<RoundWon> Decide() const { return {}; }          // in a way of its own
  virtual bool KeepsRoundOpen() const { return false; }                  // whoever lives, and whatever the time
  virtual std::optional<BattleTeam> WinnerByTime() const { return {}; }  // else the stronger team
  virtual void OnRoundWon(BattleTeam) {}

  // --- Lives
  virtual void Equip(const Fighter&, Gear&) const {}                       // for his next life
  virtual std::vector<MapPlace> SpawnsOf(BattleTeam) const { return {}; }  // in place of the map's
  virtual void OnArrival(Fighter&) {}                                      // his client knows of nothing yet
  virtual void OnSpawn(Fighter&) {}
  virtual void OnDying(Fighter&) {}  // before all hear of it
  virtual void OnKill(Fighter& /*killer*/, Fighter& /*victim*/, const Cause&) {}
  virtual void OnLeaving(Fighter&) {}

  // --- What is said
  // False for an operation that is not its own.
  virtual bool Serve(uint8_t /*client*/, const engine::OperationRequest&) { return false; }
  // For whoever comes: what never changes in a battle, and where the mode stands. Of the parts, one at most has each.
  virtual std::optional<engine::Dictionary> CommonData() const { return {}; }
  virtual std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC&) const { return {}; }
  // And what the game state cannot say, once he plays.
  virtual void Greet(const Fighter& /*newcomer*/) {}
};

template <class Event>
Event StateStart::As() const {
  Event event;
  event.WhenStateWillFinish = end;
  if constexpr (requires { event.AutoSpawnOnRoundStart; }) event.AutoSpawnOnRoundStart = hasBeenAwaited;
  return event;
}

}  // namespace backend
