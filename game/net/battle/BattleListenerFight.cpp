// Raises the listener's events for messages about the fight.
#include "game/net/battle/BattleListener.h"
#include "game/net/battle/FightRecords.h"

using namespace engine;
using namespace battle;

namespace {

template <class Record>
void Raise(const Event<const Record&>& event, const EventData& message) {
  if (!event.HasHandlers()) return;
  const auto record = Decode<Record>(message.parameters);
  // Some records decode to a handle that must be dereferenced, others to the record itself.
  // Handlers get a reference in both cases, valid only during the call.
  if constexpr (requires { *record; }) {
    event(*record);
  } else {
    event(record);
  }
}

template <class Record>
void Raise(const Event<const Record&>& event, const OperationResponse& message) {
  if (event.HasHandlers()) event(DecodeResponse<Record>(message));
}

}  // namespace

// Turns a row of FightMessages.inl into a case. It relies on a local named `message` and on the
// event being a member called Name.
#define RAISE(Name, Record) \
  case Record::Code:        \
    Raise(Name, message);   \
    return true;

bool BattleListener::RaiseFightEvent(const EventData& message) {
  switch (EventCode{message.code}) {
#define BATTLE_EVENT RAISE
#define BATTLE_RESPONSE(Name, Record)
#include "game/net/battle/FightMessages.inl"
    default:
      return false;
  }
}

bool BattleListener::RaiseFightResponse(const OperationResponse& message) {
  switch (OperationCode{message.code}) {
#define BATTLE_EVENT(Name, Record)
#define BATTLE_RESPONSE RAISE
#include "game/net/battle/FightMessages.inl"
    case GameModeUniqueOperationResponse::Code:
      if (OnGameModeUniqueOperationResponse.HasHandlers()) {
        // The pointer comes from a temporary that ends with this statement, so handlers must copy
        // what they want to keep.
        OnGameModeUniqueOperationResponse(GameModeUniqueOperationResponse::Deserialize(message).get());
      }
      // Returned without handlers too, so that the message is not logged as unknown.
      return true;
    default:
      return false;
  }
}
