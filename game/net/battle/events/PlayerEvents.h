#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/state/PlayerRecords.h"

// Who takes part, and on which side.
namespace battle {

// A player or a bot that came after the game state.
struct PlayerDataReadyEvent : PlayerDataDataContract {
  static constexpr EventCode Code = EventCode::PlayerDataReady;
  uint8_t ActorID = 0;  // of a bot: the client that runs it
  static PlayerDataReadyEvent Deserialize(const engine::Dictionary& parameters);
  engine::Dictionary Serialize() const;
  static void Describe(engine::ClassBuilder<PlayerDataReadyEvent>& is);
};

struct SpawnEvent {
  static constexpr EventCode Code = EventCode::Spawn;
  uint8_t ActorID = 0;
  std::optional<SpawnDC> Data;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<SpawnEvent>& is);
};

struct FinishPlayerInvulnerabilityEvent {
  static constexpr EventCode Code = EventCode::FinishPlayerInvulnerability;
  uint8_t ActorID = 0;
  static void Describe(engine::ClassBuilder<FinishPlayerInvulnerabilityEvent>& is);
};

struct ChangePlayerTeamEvent {
  static constexpr EventCode Code = EventCode::ChangePlayerTeam;
  uint8_t ActorID = 0;
  BattleTeam NewTeam = BattleTeam::None;
  static void Describe(engine::ClassBuilder<ChangePlayerTeamEvent>& is);
};

// Another client runs this bot from now on.
struct PassBotEvent {
  static constexpr EventCode Code = EventCode::PassBot;
  uint8_t ActorID = 0;  // the new owner
  uint8_t PassedBotActorID = 0;
  std::optional<int> GameModeMoney;  // what the bot has by now, where equipment is bought
  static void Describe(engine::ClassBuilder<PassBotEvent>& is);
};

}  // namespace battle
