/*
 * Builds the default records from which fighters start, and the constants for shot assistance and
 * bot skill. A bot is a plain fighter with a mark, and gets its identity from NameBot afterwards.
 */
#include "backend/battle/Fighters.h"

using namespace battle;

namespace backend {

PlayerDataDataContract PlainFighter() {
  PlayerInfoDataContract info{.Health = 100, .Energy = 50, .Level = 1};
  // Metres a second.
  info.CurrentKit.Speed = 2.5f;
  info.CurrentKit.CrouchSpeed = 2;
  info.CurrentKit.RunSpeed = 4.5f;
  info.CurrentKit.SprintSpeed = 6.5f;
  return {.ActorInfo = std::move(info)};
}

PlayerDataDataContract BotFighter() {
  PlayerDataDataContract bot = PlainFighter();
  bot.BotData = true;
  return bot;
}

void NameBot(PlayerDataDataContract& bot, uint8_t actor) {
  static constexpr const char* kNames[] = {"Anchor", "Bosun", "Cleat", "Davit", "Fender", "Gaff",
                                           "Hawser", "Keel",  "Mast",  "Pilot", "Rudder", "Tiller"};
  bot.BotActorID = actor;
  // The negation happens in int, so actor 5 becomes -5 and does not wrap to 251.
  bot.AuthID = -actor;  // scores go by this, and no user has such a one
  // Actors whose numbers differ by 12 share a name: 2 and 14 are both "Cleat".
  bot.UserName = kNames[actor % std::size(kNames)];
}

ShotAssistConfigDataContract ShotAssist() {
  return {.MinPower = 1, .MaxPower = 4, .MinAngle = 1, .MaxAngle = 6, .MinDistance = 2, .LowAngle = 2, .ZoomPower = 2};
}

AIDataContract BotsSkill() {
  return {.ShotDelayMSec = {300, 800}, .Reaction = {0.3f, 0.8f}, .MaxAngle = {10, 25}, .MinPower = {2, 5}};
}

}  // namespace backend
