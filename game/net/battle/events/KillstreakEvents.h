#pragma once

#include "game/net/battle/Messages.h"

// The stages of a killstreak: earned, launched, active, finished.
namespace battle {

struct IncreaseKillstreakScoresEvent {
  static constexpr EventCode Code = EventCode::IncreaseKillstreakScores;
  int16_t ScoresToAdd = 0;
  std::optional<uint8_t> ActorID;  // the bot that gets the scores; absent: the player
  static void Describe(engine::ClassBuilder<IncreaseKillstreakScoresEvent>& is);
};

// A fighter gets a killstreak that is not in the kit. The fighter's client launches it as soon as possible.
struct SetTempKillstreakEvent {
  static constexpr EventCode Code = EventCode::SetTempKillstreakEvent;
  uint8_t ActorID = 0;
  engine::Dictionary TempKillstreakData;  // a KillstreakDC
  static void Describe(engine::ClassBuilder<SetTempKillstreakEvent>& is);
};

struct LaunchKillstreakEvent {
  static constexpr EventCode Code = EventCode::LaunchKillstreak;
  uint8_t ActorID = 0;
  uint8_t KillstreakSlotIndex = 0;
  static void Describe(engine::ClassBuilder<LaunchKillstreakEvent>& is);
};

struct ActivateKillstreakEvent {
  static constexpr EventCode Code = EventCode::ActivateKillstreak;
  uint8_t ActorID = 0;
  uint8_t KillstreakSlotIndex = 0;
  std::optional<int> TimeOfFinishingMSec;  // battle-server time
  static void Describe(engine::ClassBuilder<ActivateKillstreakEvent>& is);
};

struct FinishKillstreakEvent {
  static constexpr EventCode Code = EventCode::FinishKillstreak;
  uint8_t ActorID = 0;
  int KillstreakID = 0;
  static void Describe(engine::ClassBuilder<FinishKillstreakEvent>& is);
};

}  // namespace battle
