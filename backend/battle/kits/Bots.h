#pragma once

#include <span>

#include "backend/battle/kits/Dossier.h"
#include "backend/battle/kits/Tuning.h"
#include "game/net/battle/state/BotRecords.h"

// Names, equipment and skill of bots. Clients simulate them.
namespace backend::Bots {

struct Order {
  uint8_t actor = 0;
  int level = 1;  // level of the room's players; the bot's level is close to it
  bool maySnipe = false;
  std::span<const std::string> takenNames;
};
// Makes a bot that resembles a player: a name, a card, a look, and the two kits that bots use.
Dossier Make(const Order& order);
bool IsSniper(const OwnedGear& ownedGear);

BotSkill SkillFor(int playersLevel);
// Returns the range of each skill value. Clients choose a value within the range, depending on how well the bot's
// target plays.
battle::AIDataContract RangesOf(BotSkill skill);

}  // namespace backend::Bots
