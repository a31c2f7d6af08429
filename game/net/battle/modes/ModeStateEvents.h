#pragma once

#include "game/core/types/GameModeState.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/modes/ModeProtocol.h"
#include "game/net/battle/state/BattleUnitDataContract.h"

// The server sends one of these events at the start of each state of a game mode. Some modes send additional data, and
// have derived classes for it. Deserialize chooses the class by the message's UniqueEventParseRuleType. Times are
// battle-server time (milliseconds).
namespace battle {

struct BaseGameModeStateEvent {
  explicit BaseGameModeStateEvent(UniqueEventParseRuleType parseRule = UniqueEventParseRuleType::None)
      : ParseRule(parseRule) {}
  virtual ~BaseGameModeStateEvent() = default;
  static UniqueEventParseRuleType GetParseRule(const engine::Dictionary& parameters);

  UniqueEventParseRuleType ParseRule;  // identifies the derived class; None: the plain event
  std::optional<int> WhenStateWillFinish;
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<BaseGameModeStateEvent>& is);
};

// The current state of a mode, as part of the game state. The keys from 2 to 7 are left for derived classes.
struct ModeStateDataDC {
  GameModeState CurrentGameModeState = GameModeState::None;
  int WhenCurStateWillFinish = 0;
  std::optional<int> Money;  // money of a player who rejoins; only in modes with a shop
  static void Describe(engine::ClassBuilder<ModeStateDataDC>& is);
};

// --- Before the round

struct StartEquipmentChoosingStateEvent : BaseGameModeStateEvent {
  static constexpr EventCode Code = EventCode::GameMode_EquipmentChoosing;
  using BaseGameModeStateEvent::BaseGameModeStateEvent;
  static std::unique_ptr<StartEquipmentChoosingStateEvent> Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<StartEquipmentChoosingStateEvent>& is);
};

struct CS_BombStartEquipmentChoosingStateEvent : StartEquipmentChoosingStateEvent {
  CS_BombStartEquipmentChoosingStateEvent() : StartEquipmentChoosingStateEvent(UniqueEventParseRuleType::CS_Bomb) {}
  std::optional<uint8_t> BombBearerActorID;
  std::optional<BattleUnitDataContract> BombBattleUnitData;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<CS_BombStartEquipmentChoosingStateEvent>& is);
};

struct PickWeaponStartEquipmentChoosingStateEvent : StartEquipmentChoosingStateEvent {
  PickWeaponStartEquipmentChoosingStateEvent()
      : StartEquipmentChoosingStateEvent(UniqueEventParseRuleType::PickWeaponGameMode) {}
  engine::Dictionary PlacedWeaponsData;  // decoded by the game mode
  static void Describe(engine::ClassBuilder<PickWeaponStartEquipmentChoosingStateEvent>& is);
};

struct StartWarmupStateEvent : BaseGameModeStateEvent {
  static constexpr EventCode Code = EventCode::GameMode_Warmup;
  static void Describe(engine::ClassBuilder<StartWarmupStateEvent>& is);
};

struct UpdateWarmupTimeEvent {
  static constexpr EventCode Code = EventCode::UpdateWarmupTime;
  int WarmupWillFinishTime = 0;
  static void Describe(engine::ClassBuilder<UpdateWarmupTimeEvent>& is);
};

// --- The round

struct StartRoundStateEvent : BaseGameModeStateEvent {
  static constexpr EventCode Code = EventCode::GameMode_Round;
  using BaseGameModeStateEvent::BaseGameModeStateEvent;
  static std::unique_ptr<StartRoundStateEvent> Deserialize(const engine::Dictionary& parameters);
  bool AutoSpawnOnRoundStart = false;
  static void Describe(engine::ClassBuilder<StartRoundStateEvent>& is);
};

struct BombStartRoundStateEvent : StartRoundStateEvent {
  BombStartRoundStateEvent() : StartRoundStateEvent(UniqueEventParseRuleType::BombGameMode) {}
  std::optional<uint8_t> BombBearerActorID;
  std::optional<BattleUnitDataContract> BombBattleUnitData;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<BombStartRoundStateEvent>& is);
};

struct CS_BombFastStartRoundStateEvent : StartRoundStateEvent {
  CS_BombFastStartRoundStateEvent() : StartRoundStateEvent(UniqueEventParseRuleType::CS_BombFast) {}
  std::optional<BattleUnitDataContract> BombBattleUnitData;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<CS_BombFastStartRoundStateEvent>& is);
};

struct MoneyBagStartRoundStateEvent : StartRoundStateEvent {
  MoneyBagStartRoundStateEvent() : StartRoundStateEvent(UniqueEventParseRuleType::MoneyBag) {}
  int16_t CurrentRound = 0;
  static void Describe(engine::ClassBuilder<MoneyBagStartRoundStateEvent>& is);
};

// --- After the round

// The end of a round. A message with both the winner and the last-round flag is read as this class, regardless of its
// parse rule.
struct StartEndRoundStateEvent : BaseGameModeStateEvent {
  static constexpr EventCode Code = EventCode::GameMode_EndRound;
  using BaseGameModeStateEvent::BaseGameModeStateEvent;
  static std::unique_ptr<StartEndRoundStateEvent> Deserialize(const engine::Dictionary& parameters);
  BattleTeam RoundWinnerTeam_OLD{0};  // 0: no team
  std::optional<bool> WasLastRoundInPhase_OLD;
  static void Describe(engine::ClassBuilder<StartEndRoundStateEvent>& is);
};

// Base class for modes in which a team wins each round.
struct WonRoundStateEvent : StartEndRoundStateEvent {
  using StartEndRoundStateEvent::StartEndRoundStateEvent;
  BattleTeam RoundWinnerTeam = BattleTeam::None;
  std::optional<bool> WasLastRoundInPhase;
  static void Describe(engine::ClassBuilder<WonRoundStateEvent>& is);
};

struct BombStartEndRoundStateEvent : WonRoundStateEvent {
  BombStartEndRoundStateEvent() : WonRoundStateEvent(UniqueEventParseRuleType::BombGameMode) {}
  static void Describe(engine::ClassBuilder<BombStartEndRoundStateEvent>& is);
};

struct CS_BombStartEndRoundStateEvent : WonRoundStateEvent {
  CS_BombStartEndRoundStateEvent() : WonRoundStateEvent(UniqueEventParseRuleType::CS_Bomb) {}
  static void Describe(engine::ClassBuilder<CS_BombStartEndRoundStateEvent>& is);
};

struct PickWeaponStartEndRoundStateEvent : WonRoundStateEvent {
  PickWeaponStartEndRoundStateEvent() : WonRoundStateEvent(UniqueEventParseRuleType::PickWeaponGameMode) {}
  static void Describe(engine::ClassBuilder<PickWeaponStartEndRoundStateEvent>& is);
};

struct MoneyBagStartEndRoundStateEvent : StartEndRoundStateEvent {
  MoneyBagStartEndRoundStateEvent() : StartEndRoundStateEvent(UniqueEventParseRuleType::MoneyBag) {}
  BattleTeam CandidateTeamForVictory = BattleTeam::None;
  static void Describe(engine::ClassBuilder<MoneyBagStartEndRoundStateEvent>& is);
};

struct StartTeamSwappingStateEvent : BaseGameModeStateEvent {
  static constexpr EventCode Code = EventCode::GameMode_TeamSwapping;
  static void Describe(engine::ClassBuilder<StartTeamSwappingStateEvent>& is);
};

}  // namespace battle
