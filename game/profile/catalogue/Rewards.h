#pragma once

#include <vector>

#include "game/profile/user/SignedChange.h"
#include "game/records/Reward.h"

class CCRentableItem;

// Adds rewards to the local profile: balances, items, kits and premium time. The account on the server has them
// already.
//
//   if (const auto reward = Reward::Read(RewardSource::Season, step.t, step.v, step.cnt))
//     Rewards::Grant(*reward, RewardSource::Season);
namespace Rewards {

// Adds the reward and marks it as new. Equips new cards and logos, unless they come from a chest. Ignores items
// that the catalogue does not contain, and items that the player already has in a higher upgrade.
void Grant(const Reward& reward, RewardSource source);
// Grants the rewards in this order. Items from packs and new levels are equipped immediately, and the parts of a pack
// are attached to its weapons. Ignores the credits, gold and keys of a pack: the reply to its purchase contains them.
void Grant(const std::vector<Reward>& rewards, RewardSource source);

// Grants the reward of a step of a season or of the Way to Glory, after the server has accepted the claim. Returns what
// the player has received: the reward, or the credits that the server pays if the player owned it.
Reward GrantStep(const Reward& reward, RewardSource source, const SignedChange::Reply& reply);

// --- Rented items
// Adds the item to the inventory, and extends its rental. `durationSec` 0: the item is owned permanently.
void PrepareItemWithDurationForUsing(CCRentableItem& item, int durationSec);
int GetDurationInSecs(DurationType type);  // 1 to 30 minutes more than the nominal duration; 0: permanent

}  // namespace Rewards
