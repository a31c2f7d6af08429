#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/state/PlayerRecords.h"

// Events about fighters who join, spawn, or change their team or owner.
namespace battle {

// A player or a bot that joined after the game state was sent.
struct PlayerDataReadyEvent : PlayerDataDataContract {
  static constexpr EventCode Code = EventCode::PlayerDataReady;
  uint8_t ActorID = 0;  // for a bot: the player whose client runs it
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

// From now on, another client runs this bot.
struct PassBotEvent {
  static constexpr EventCode Code = EventCode::PassBot;
  uint8_t ActorID = 0;  // the new owner
  uint8_t PassedBotActorID = 0;
  std::optional<int> GameModeMoney;  // the bot's current money, in modes with a shop
  static void Describe(engine::ClassBuilder<PassBotEvent>& is);
};

}  // namespace battle
