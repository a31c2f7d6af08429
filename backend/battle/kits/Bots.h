#pragma once

#include <span>

#include "backend/battle/kits/Dossier.h"
#include "backend/battle/kits/Tuning.h"
#include "game/net/battle/state/BotRecords.h"

// Who the bots are and how well they fight. Clients run them.
namespace backend::Bots {

struct Order {
  uint8_t actor = 0;
  int level = 1;  // of the players; his is near it
  bool maySnipe = false;
  std::span<const std::string> takenNames;
};
// Somebody who could be a player: a name, a card, a look, and the two kits that a bot asks for.
Dossier Make(const Order& order);
bool IsSniper(const OwnedGear& ownedGear);

BotSkill SkillFor(int playersLevel);
// The ranges within which a client changes each skill value, by how well the bot's target does.
battle::AIDataContract RangesOf(BotSkill skill);

}  // namespace backend::Bots
