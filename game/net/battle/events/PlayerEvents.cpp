/*
 * Maps the fields of events about players and bots to message keys. Most layouts are flat, but the
 * joining and spawning events carry a nested record and need extra steps to find the actor number.
 */
#include "game/net/battle/events/PlayerEvents.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(PlayerDataReadyEvent) {
  is.Base<PlayerDataDataContract>();
  // Listed without a key because the number travels outside the nested record; Deserialize and
  // Serialize move it themselves.
  is.Fields<&PlayerDataReadyEvent::ActorID>();
}

PlayerDataReadyEvent PlayerDataReadyEvent::Deserialize(const Dictionary& parameters) {
  if (!parameters.Has(ParameterKey::Data)) return {};
  auto event = DecodeData<PlayerDataReadyEvent>(parameters);
  event.ActorID = static_cast<uint8_t>(parameters.Get<int>(ParameterKey::ActorNr));
  return event;
}
Dictionary PlayerDataReadyEvent::Serialize() const {
  return {{ParameterKey::ActorNr, int{ActorID}}, {ParameterKey::Data, *this}};
}

ENGINE_DESCRIBE(SpawnEvent) {
  is.OptionalKey<&SpawnEvent::ActorID>(ParameterKey::ActorNr).TakesAnyNumber().TravelsAs<int>();
  is.OptionalKey<&SpawnEvent::Data>(ParameterKey::Data);
}

// The number in Data wins over ParameterKey::ActorNr, which wins over key 0. With 4 under key 0
// and 9 in Data, ActorID becomes 9.
void SpawnEvent::ReadRest(const Dictionary& table) {
  // The server may also send the actor number under key 0 or in Data.
  const Value* actor = table.Find(0);
  if (actor && !table.Has(ParameterKey::ActorNr)) ActorID = actor->Number<uint8_t>();
  if (Data && Data->BotActorNr_OLD) ActorID = *Data->BotActorNr_OLD;
}

ENGINE_DESCRIBE(FinishPlayerInvulnerabilityEvent) {
  is.Key<&FinishPlayerInvulnerabilityEvent::ActorID>(0);
}

ENGINE_DESCRIBE(ChangePlayerTeamEvent) {
  is.Key<&ChangePlayerTeamEvent::ActorID>(0);
  is.Key<&ChangePlayerTeamEvent::NewTeam>(1);
}

ENGINE_DESCRIBE(PassBotEvent) {
  is.Key<&PassBotEvent::ActorID>(0);
  is.Key<&PassBotEvent::PassedBotActorID>(1);
  is.OptionalKey<&PassBotEvent::GameModeMoney>(2);
}

}  // namespace battle
