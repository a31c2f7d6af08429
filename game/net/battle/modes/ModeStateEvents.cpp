/*
 * Decodes the events that start the states of a game mode, and maps their fields to keys. For
 * equipment choosing, round start and round end, Deserialize goes through ReadStateEvent, which
 * reads the parse rule and creates the matching derived class, or the plain one if no class
 * matches. The auto-spawn flag, the finish time and the parse rule have the keys 253 to 255, far
 * from the low keys that hold the data of single modes. Round-end messages are special: two of
 * their keys are tested before the parse rule.
 */
#include "game/net/battle/modes/ModeStateEvents.h"

#include "engine/base/Log.h"
#include "game/net/battle/modes/Variants.h"

using namespace engine;

namespace battle {

namespace {

// Keys 2 and 3 have this meaning only in round-end events. In BombStartRoundStateEvent the same
// numbers hold the bomb's bearer and the bomb.
constexpr uint8_t kParseRuleKey = 255, kWinnerKey = 2, kWasLastRoundKey = 3;

// Decodes the event as the class for the message's parse rule, or as `Plain` if there is none.
template <class Plain, class... Variants>
std::unique_ptr<Plain> ReadStateEvent(const Dictionary& parameters) {
  const UniqueEventParseRuleType rule = BaseGameModeStateEvent::GetParseRule(parameters);
  // In C++, &Plain::ParseRule is a pointer to a member of BaseGameModeStateEvent, where the field
  // is declared. The cast makes it a member pointer of Plain, so ReadVariant gets Plain as the
  // common class.
  auto variant =
      ReadVariant<Variants...>(static_cast<UniqueEventParseRuleType Plain::*>(&Plain::ParseRule), rule, parameters);
  // The same rule can match in one event and not in another: BombGameMode gives
  // BombStartRoundStateEvent at round start, but equipment choosing has no class for it and falls
  // through to the plain event.
  if (variant) return variant;
  return std::make_unique<Plain>(ReadRecord<Plain>(parameters));
}

// Only logs. The event is still delivered with empty optionals, so its users have to test them.
// The requires test drops the bearer check for CS_BombFastStartRoundStateEvent, which has no such
// field.
template <class Event>
void LogMissingBombData(const Event& event) {
  const std::string& name = ClassOf<Event>().Name();
  if constexpr (requires { event.BombBearerActorID; }) {
    if (!event.BombBearerActorID) Log::Error("[{0}.ctor] Has no bomb bearer!", name);
  }
  if (!event.BombBattleUnitData) Log::Error("[{0}.ctor] Has no bomb!", name);
}

}  // namespace

ENGINE_DESCRIBE(ModeStateDataDC) {
  is.Key<&ModeStateDataDC::CurrentGameModeState>(0);
  is.Key<&ModeStateDataDC::WhenCurStateWillFinish>(1);
  is.OptionalKey<&ModeStateDataDC::Money>(8);
}

// ParseRule is not bound here, because it must be known before the class can be chosen. The
// constructors of the derived classes set it, and WriteRest puts it into the message.
ENGINE_DESCRIBE(BaseGameModeStateEvent) {
  is.OptionalKey<&BaseGameModeStateEvent::WhenStateWillFinish>(254);
}

// A message without key 255 is valid and counts as None.
UniqueEventParseRuleType BaseGameModeStateEvent::GetParseRule(const Dictionary& parameters) {
  return parameters.GetOr(kParseRuleKey, UniqueEventParseRuleType::None);
}
// The counterpart of GetParseRule: None is written as no key, which reads back as None.
void BaseGameModeStateEvent::WriteRest(Dictionary& table) const {
  if (ParseRule != UniqueEventParseRuleType::None) table.Set(kParseRuleKey, ParseRule);
}

ENGINE_DESCRIBE(StartEquipmentChoosingStateEvent) {
  is.Base<BaseGameModeStateEvent>();
}

std::unique_ptr<StartEquipmentChoosingStateEvent> StartEquipmentChoosingStateEvent::Deserialize(
    const Dictionary& parameters) {
  return ReadStateEvent<StartEquipmentChoosingStateEvent, CS_BombStartEquipmentChoosingStateEvent,
                        PickWeaponStartEquipmentChoosingStateEvent>(parameters);
}

ENGINE_DESCRIBE(CS_BombStartEquipmentChoosingStateEvent) {
  is.Base<StartEquipmentChoosingStateEvent>();
  is.OptionalKey<&CS_BombStartEquipmentChoosingStateEvent::BombBearerActorID>(2);
  is.OptionalKey<&CS_BombStartEquipmentChoosingStateEvent::BombBattleUnitData>(3);
}

// The check looks at the keyed fields, so they must be filled before this call. The dictionary
// itself is not needed.
void CS_BombStartEquipmentChoosingStateEvent::ReadRest(const Dictionary&) {
  LogMissingBombData(*this);
}

ENGINE_DESCRIBE(PickWeaponStartEquipmentChoosingStateEvent) {
  is.Base<StartEquipmentChoosingStateEvent>();
  is.Key<&PickWeaponStartEquipmentChoosingStateEvent::PlacedWeaponsData>(2);
}

ENGINE_DESCRIBE(StartWarmupStateEvent) {
  is.Base<BaseGameModeStateEvent>();
}

// Not a state event: it has no parse rule and carries only the time at which the warm-up will end.
ENGINE_DESCRIBE(UpdateWarmupTimeEvent) {
  is.Key<&UpdateWarmupTimeEvent::WarmupWillFinishTime>(0);
}

ENGINE_DESCRIBE(StartRoundStateEvent) {
  is.Base<BaseGameModeStateEvent>();
  is.OptionalKey<&StartRoundStateEvent::AutoSpawnOnRoundStart>(253);
}

std::unique_ptr<StartRoundStateEvent> StartRoundStateEvent::Deserialize(const Dictionary& parameters) {
  return ReadStateEvent<StartRoundStateEvent, BombStartRoundStateEvent, CS_BombFastStartRoundStateEvent,
                        MoneyBagStartRoundStateEvent>(parameters);
}

ENGINE_DESCRIBE(BombStartRoundStateEvent) {
  is.Base<StartRoundStateEvent>();
  is.OptionalKey<&BombStartRoundStateEvent::BombBearerActorID>(2);
  is.OptionalKey<&BombStartRoundStateEvent::BombBattleUnitData>(3);
}

void BombStartRoundStateEvent::ReadRest(const Dictionary&) {
  LogMissingBombData(*this);
}

// The bomb has key 2 here but key 3 in BombStartRoundStateEvent, where the bearer takes key 2.
ENGINE_DESCRIBE(CS_BombFastStartRoundStateEvent) {
  is.Base<StartRoundStateEvent>();
  is.OptionalKey<&CS_BombFastStartRoundStateEvent::BombBattleUnitData>(2);
}

void CS_BombFastStartRoundStateEvent::ReadRest(const Dictionary&) {
  LogMissingBombData(*this);
}

ENGINE_DESCRIBE(MoneyBagStartRoundStateEvent) {
  is.Base<StartRoundStateEvent>();
  is.Key<&MoneyBagStartRoundStateEvent::CurrentRound>(1);
}

ENGINE_DESCRIBE(StartEndRoundStateEvent) {
  is.Base<BaseGameModeStateEvent>();
  is.OptionalKey<&StartEndRoundStateEvent::RoundWinnerTeam_OLD>(kWinnerKey);
  is.OptionalKey<&StartEndRoundStateEvent::WasLastRoundInPhase_OLD>(kWasLastRoundKey);
}

std::unique_ptr<StartEndRoundStateEvent> StartEndRoundStateEvent::Deserialize(const Dictionary& parameters) {
  // A message with keys 2, 3 and 255 = BombGameMode becomes the plain class, with its data in the
  // _OLD fields. Without key 3 the parse rule decides: the result is BombStartEndRoundStateEvent,
  // with the winner in RoundWinnerTeam.
  if (parameters.Has(kWinnerKey) && parameters.Has(kWasLastRoundKey)) {
    return std::make_unique<StartEndRoundStateEvent>(ReadRecord<StartEndRoundStateEvent>(parameters));
  }
  return ReadStateEvent<StartEndRoundStateEvent, BombStartEndRoundStateEvent, PickWeaponStartEndRoundStateEvent,
                        CS_BombStartEndRoundStateEvent, MoneyBagStartEndRoundStateEvent>(parameters);
}

ENGINE_DESCRIBE(WonRoundStateEvent) {
  is.Base<StartEndRoundStateEvent>();
  is.Key<&WonRoundStateEvent::RoundWinnerTeam>(kWinnerKey);
  is.OptionalKey<&WonRoundStateEvent::WasLastRoundInPhase>(kWasLastRoundKey);
}

ENGINE_DESCRIBE(BombStartEndRoundStateEvent) {
  is.Base<WonRoundStateEvent>();
}

ENGINE_DESCRIBE(CS_BombStartEndRoundStateEvent) {
  is.Base<WonRoundStateEvent>();
}

ENGINE_DESCRIBE(PickWeaponStartEndRoundStateEvent) {
  is.Base<WonRoundStateEvent>();
}

// Derives directly from StartEndRoundStateEvent, because it brings a candidate team under key 1
// and no round winner of its own.
ENGINE_DESCRIBE(MoneyBagStartEndRoundStateEvent) {
  is.Base<StartEndRoundStateEvent>();
  is.Key<&MoneyBagStartEndRoundStateEvent::CandidateTeamForVictory>(1);
}

// Has no derived classes for single modes, so it needs no Deserialize to choose between them.
ENGINE_DESCRIBE(StartTeamSwappingStateEvent) {
  is.Base<BaseGameModeStateEvent>();
}

}  // namespace battle
