/*
 * Maps the fields of combat events to the numeric keys of their messages. Most of the events need
 * only that table of keys. Health and booster events also come in a nested form, so their
 * Deserialize first checks for ParameterKey::Data and reads either the parameters themselves or
 * the table inside. A kill has its fields in the nested table, with the killer's number repeated
 * outside it.
 */
#include "game/net/battle/events/CombatEvents.h"

using namespace engine;

namespace battle {

// WpnSlotIndex and Targets have optional keys but are not std::optional, so a missing slot looks
// like slot 0 and missing targets like an empty list.
ENGINE_DESCRIBE(ShotEvent) {
  is.Key<&ShotEvent::ActorNr>(ParameterKey::ActorNr);
  is.Key<&ShotEvent::Position>(11);
  is.Key<&ShotEvent::Rotation>(12);
  is.OptionalKey<&ShotEvent::Start>(14);
  is.OptionalKey<&ShotEvent::WpnSlotIndex>(106);
  is.OptionalKey<&ShotEvent::Launch>(16);
  is.OptionalKey<&ShotEvent::Targets>(86);
  is.OptionalKey<&ShotEvent::Crit>(18);
}

ENGINE_DESCRIBE(SpecialShotEvent) {
  is.Key<&SpecialShotEvent::ActorID>(0);
  is.Key<&SpecialShotEvent::WpnSlotIndex>(2);
}

// Key numbers have a meaning only within one event: 92 and 93 are damage here, but the killer's
// remaining values in KillPlayerEvent.
ENGINE_DESCRIBE(ImpactEvent) {
  is.Key<&ImpactEvent::TargetId>(94);
  is.Key<&ImpactEvent::ImpactType>(52);
  is.OptionalKey<&ImpactEvent::HealthDamage>(92);
  is.OptionalKey<&ImpactEvent::EnergyDamage>(93);
  is.OptionalKey<&ImpactEvent::ImpactValue>(13);
}

ENGINE_DESCRIBE(UpdatePlayerHealthEvent) {
  using Self = UpdatePlayerHealthEvent;
  is.OptionalKey<&Self::ActorNr>(ParameterKey::ActorNr).TravelsAs<int>();
  is.OptionalKey<&Self::Health>(100).TakesAnyNumber();
  is.OptionalKey<&Self::MaxHealth>(142).TakesAnyNumber();
  is.OptionalKey<&Self::Energy>(99).TakesAnyNumber();
  is.OptionalKey<&Self::MaxEnergy>(98).TakesAnyNumber();
}

UpdatePlayerHealthEvent UpdatePlayerHealthEvent::Deserialize(const Dictionary& parameters) {
  if (!parameters.Has(ParameterKey::Data)) return ReadRecord<UpdatePlayerHealthEvent>(parameters);
  // In the nested form the actor number is outside the table, so it is set before the table is
  // read into the same event. It is 0 if the message has none.
  UpdatePlayerHealthEvent event{.ActorNr = static_cast<uint8_t>(parameters.GetOr(ParameterKey::ActorNr, 0))};
  ReadRecord(parameters.Get<Table>(ParameterKey::Data), ClassOf<UpdatePlayerHealthEvent>(), &event);
  // Must come after the read: it drops any maximum the table may have supplied, so that callers
  // see both as unknown.
  event.MaxHealth = event.MaxEnergy = std::nullopt;
  return event;
}

ENGINE_DESCRIBE(KillPlayerEvent) {
  using Self = KillPlayerEvent;
  is.Table();
  is.OptionalKey<&Self::ActorNr>(97).TravelsAs<int>();
  is.OptionalKey<&Self::AssistActorID>(47);
  is.OptionalKey<&Self::KillType>(33);
  is.OptionalKey<&Self::DeadType>(34);
  is.OptionalKey<&Self::AssistType>(35);
  is.OptionalKey<&Self::CharacterThrowingDir>(150);
  is.OptionalKey<&Self::HitZone>(68);
  is.OptionalKey<&Self::KillerHealth>(92).TakesAnyNumber();
  is.OptionalKey<&Self::KillerEnergy>(93).TakesAnyNumber();
  is.OptionalKey<&Self::PlayerLevel>(102);
  is.OptionalKey<&Self::TargetID>(94);
  is.OptionalKey<&Self::KillerType>(103);
  is.OptionalKey<&Self::KillerDamageSourceInnerType>(105);
  is.OptionalKey<&Self::KillerDamageSourceDataBaseID>(104);
  is.OptionalKey<&Self::LauncherID>(109);
}

KillPlayerEvent KillPlayerEvent::CreateForTutorial(uint8_t actorID, float killerHP, float killerAP,
                                                   uint8_t targetActorID, battle::KillerType killerType,
                                                   uint8_t killerDamageSourceInnerType,
                                                   int killerDamageSourceDataBaseID) {
  // Designated initializers must follow the order in which the fields are declared. The fields not
  // named here, such as the assistant, the hit zone and the launcher, stay empty.
  return {.ActorNr = actorID,
          .KillerHealth = killerHP,
          .KillerEnergy = killerAP,
          .TargetID = targetActorID,
          .KillerType = killerType,
          .KillerDamageSourceInnerType = killerDamageSourceInnerType,
          .KillerDamageSourceDataBaseID = killerDamageSourceDataBaseID};
}
KillPlayerEvent KillPlayerEvent::Deserialize(const Dictionary& parameters) {
  // Without a table the result is an event with default values, not an error: actor 0, no target
  // and KillerType::None.
  if (!parameters.Has(ParameterKey::Data)) return {};
  const auto table = parameters.Get<Table>(ParameterKey::Data);
  auto event = ReadRecord<KillPlayerEvent>(table);
  // Replaces the number read under key 97, since the killer may be given in the table or in the
  // outer parameters.
  event.ActorNr = ActorOf(table, parameters);
  return event;
}
// The killer's number is written twice: outside as an int, and under key 97 by the description of
// the record.
Dictionary KillPlayerEvent::Serialize() const {
  return {{ParameterKey::ActorNr, int{ActorNr}}, {ParameterKey::Data, *this}};
}

ENGINE_DESCRIBE(ActivateBoosterEvent) {
  is.Key<&ActivateBoosterEvent::ActorID>(ParameterKey::ActorNr);
}

// In the nested form a bot in the table takes precedence over the sender. With sender 3 and a
// table {11: 7}, ActorID is 7; with an empty table it is 3.
ActivateBoosterEvent ActivateBoosterEvent::Deserialize(const Dictionary& parameters) {
  if (!parameters.Has(ParameterKey::Data)) return ReadRecord<ActivateBoosterEvent>(parameters);
  constexpr uint8_t kBotKey = 11;
  const int sender = parameters.Get<int>(ParameterKey::ActorNr);
  return {static_cast<uint8_t>(parameters.Get<Table>(ParameterKey::Data).GetOr(kBotKey, sender))};
}

// The record has no field for the sender, so BotActorID alone tells who gets the rewards.
ENGINE_DESCRIBE(ApplyRewardsEvent) {
  is.Key<&ApplyRewardsEvent::RewardsTypes>(0);
  is.OptionalKey<&ApplyRewardsEvent::BotActorID>(1);
}

}  // namespace battle
