#pragma once

#include <optional>
#include <string>

#include "backend/rules/Rules.h"
#include "game/records/JsonAccount.h"
#include "game/records/JsonLocalUser.h"

// Rewards for the player's progress: the rules behind the game-logic server's operations. A claim names the exact step
// or achievement instead of "the next one", which makes it idempotent. The comments name the operation of each
// function, and the meaning of `subject` and `items` in its Approval.
namespace backend {

ErrorInfo::CODE ConfirmLevel(const Change& change);  // ConfirmSEvent; subject: the event's id

ErrorInfo::CODE ClaimAchievement(const Change& change);  // CompleteAchievement; subject: the achievement
ErrorInfo::CODE ClaimArmoryStep(const Change& change);   // CompleteArmoryItem; subject: the step
ErrorInfo::CODE ClaimGloryStep(const Change& change);    // CompleteGloryItem; items: the step
// The operation CompleteSeasonItem, for the daily bonus and for season passes. Subject: the season; items: the step.
ErrorInfo::CODE ClaimSeasonStep(const Change& change);

// Returns the achievements that differ between the two states, to be sent to the client.
std::vector<gamelogic::Achievement> ChangedAchievements(const Account& before, const Account& after);

// Adds a battle's results to the player's statistics of the day.
void CountDay(Account& account, const gamelogic::UserSaveData& battle);

// The operation AddAbility. Subject: the ability; items: the rank, and how it is obtained. Ranks must be learnt in
// order.
ErrorInfo::CODE LearnAbility(const Change& change);
// Returns the result of the player's ability draw with this number. Returns nothing if that is not the next draw, or if
// no abilities are left.
std::optional<JSON_BaseDataAbility> DrawAbility(const Account& account, int number);
// Returns a pseudo-random number from 0 to `count` - 1, which depends only on the player and on `what`.
int DrawNumber(const Account& account, const std::string& what, int count);

// --- draws for tickets

// The operation GachaSpin. Subject: the gacha; items: the result of DrawPrize.
ErrorInfo::CODE SpinGacha(const Change& change);
// Returns the index of the next prize and the number of prizes already won. Empty if no prizes are left.
std::vector<int> DrawPrize(const Account& account, int gacha);
// Takes the prize with this index out of the player's draw. Refused unless he already owns the item.
ErrorInfo::CODE SkipPrize(Account& account, int gacha, int place);
std::vector<JSON_LocalUserTotalInfo::JSON_UserGacha> GachasOf(const Account& account);

// --- seasons

inline constexpr int kDailyBonus = 1;  // id of the season that pays the daily bonus; its steps are days

// Ends the passes of finished seasons and clears their season points. Gives new players the daily bonus. Returns false
// if nothing has changed.
bool UpdateSeasons(Account& account);
bool HasSeasonPass(const Account& account, int season);
bool HasAnySeasonPass(const Account& account);                 // season points are paid only with a pass
ErrorInfo::CODE GiveSeasonPass(Account& account, int season);  // does not check or charge the price
ErrorInfo::CODE BuySeasonPass(Account& account, int season);

}  // namespace backend
