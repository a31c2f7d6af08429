#pragma once

#include "game/battle/protocol/state/BotRecords.h"
#include "game/battle/protocol/state/PlayerRecords.h"

// What the fighters of every battle are made of.
namespace backend {

// Without a name and without weapons.
battle::PlayerDataDataContract PlainFighter();
battle::PlayerDataDataContract BotFighter();
// A bot is known by its number in the room.
void NameBot(battle::PlayerDataDataContract& bot, uint8_t actor);

battle::ShotAssistConfigDataContract ShotAssist();
battle::AIDataContract BotsSkill();

}  // namespace backend
