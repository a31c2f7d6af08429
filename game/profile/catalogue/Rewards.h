#pragma once

#include <vector>

#include "game/records/Reward.h"

class CCRentableItem;

// How the player's own things take what he is given: balances, items, kits, premium time. The server has added the same
// to his account by then.
//
//   if (const auto reward = Reward::Read(RewardSource::Season, step.t, step.v, step.cnt))
//     Rewards::Grant(*reward, RewardSource::Season);
namespace Rewards {

// Every source draws the player's attention to what is new, and puts new cards and logos on; a chest only brings them.
// An item of which he has an upgrade changes nothing, and neither does one that the catalogue lacks.
void Grant(const Reward& reward, RewardSource source);
// In this order. What comes in a pack or with a new level is put in use at once, a pack's parts on its weapons. Its
// credits, gold and keys are not given here: the reply to its purchase names them.
void Grant(const std::vector<Reward>& rewards, RewardSource source);

// --- What is owned for a time. 0 seconds: for as long as its price is for.
void PrepareItemWithDurationForUsing(CCRentableItem& item, int durationSec);
int GetDurationInSecs(DurationType type);  // minutes more than its name says; 0: for good

}  // namespace Rewards
