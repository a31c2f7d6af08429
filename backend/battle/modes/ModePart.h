#pragma once

#include <optional>

#include "backend/battle/fight/Fighter.h"
#include "game/core/types/GameModeState.h"
#include "game/maps/MapPlaces.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/modes/ModeStateEvents.h"

namespace backend {

// What every state event contains.
struct StateStart {
  GameModeState state;
  int end;                 // when the state ends, on the server's clock
  bool spawnsDeadPlayers;  // whether dead players spawn automatically when the round starts

  // Creates a state event and fills the common fields.
  template <class Event>
  Event As() const;
};

struct RoundWon {
  BattleTeam team = BattleTeam::None;
  RewardType reward = RewardType::WinRoundByKillingAllEnemies;
};

// The fighter who was the last to receive a unique item, such as the bomb, and the time.
struct Grant {
  uint8_t actor = 0;
  int at = 0;
};

// A component of a game mode, such as the bomb or the shop. Its constructor takes the kind of flow that it requires.
class ModePart {
 public:
  virtual ~ModePart() = default;

  // --- The flow's states
  // Returns the event for a state that needs more than the common fields. At most one part of a mode may return one.
  virtual std::optional<engine::EventData> Announce(const StateStart&) { return {}; }
  virtual void OnState(GameModeState /*state*/) {}  // called after the state event was sent to the clients
  virtual void Tick() {}
  virtual void OnReset() {}  // called when the warm-up ends and its results are discarded

  // --- Rounds
  virtual std::optional<RoundWon> Decide() const { return {}; }  // returns the winner if the part has decided the round
  // Whether the round continues even if a team is dead or the time is up.
  virtual bool KeepsRoundOpen() const { return false; }
  // The team that wins when the time is up. Empty: the team with more living fighters or, if equal, with more health.
  virtual std::optional<BattleTeam> WinnerByTime() const { return {}; }
  virtual void OnRoundWon(BattleTeam) {}

  // --- Lives
  virtual void Equip(const Fighter&, Gear&) const {}  // changes the equipment for the fighter's next spawn
  // Returns spawn places that replace those of the map. Empty: use the map's.
  virtual std::vector<MapPlace> SpawnsOf(BattleTeam) const { return {}; }
  virtual void OnArrival(Fighter&) {}  // called when the fighter's client has received the game state
  virtual void OnSpawn(Fighter&) {}
  virtual void OnDying(Fighter&) {}  // called before the clients are notified
  virtual void OnKill(Fighter& /*killer*/, Fighter& /*victim*/, const Cause&) {}
  virtual void OnLeaving(Fighter&) {}

  // --- Messages
  // Returns false if the operation belongs to another part.
  virtual bool Serve(uint8_t /*client*/, const engine::OperationRequest&) { return false; }
  // Data for the game state of players who join. CommonData returns constant settings, and StateData the current state.
  // At most one part of a mode may return each of them.
  virtual std::optional<engine::Dictionary> CommonData() const { return {}; }
  virtual std::optional<engine::Dictionary> StateData(const battle::ModeStateDataDC&) const { return {}; }
  // Called at the first spawn of a newcomer. Sends him what the game state did not contain.
  virtual void Greet(const Fighter& /*newcomer*/) {}
};

template <class Event>
Event StateStart::As() const {
  Event event;
  event.WhenStateWillFinish = end;
  if constexpr (requires { event.AutoSpawnOnRoundStart; }) event.AutoSpawnOnRoundStart = spawnsDeadPlayers;
  return event;
}

}  // namespace backend
