#pragma once

#include <optional>
#include <string>

#include "backend/rules/Rules.h"
#include "game/records/JsonAccount.h"
#include "game/records/JsonLocalUser.h"

// Rewards for the player's progress. Each function is the rule for an operation of the game-logic server. Its comment
// names the operation, and says what `subject` and `items` of its Approval contain. A claim names the step or
// achievement by number, not as "the next one". This makes it idempotent.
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

// The operation AddAbility. Subject: the ability. Items: its rank, and the way in which the player gets it. He must
// learn the ranks in ascending order.
ErrorInfo::CODE LearnAbility(const Change& change);
// Returns the ability that the player gets with his draw number `number`. Returns nothing if this is not his next draw,
// or if no abilities are left.
std::optional<JSON_BaseDataAbility> DrawAbility(const Account& account, int number);
// Returns a random number from 0 to `count` - 1. For the same player and the same text `what`, it is always the same.
int DrawNumber(const Account& account, const std::string& what, int count);

// --- gachas: lotteries with tickets

// The operation GachaSpin. Subject: the gacha; items: the result of DrawPrize.
ErrorInfo::CODE SpinGacha(const Change& change);
// Returns the index of the prize that the player draws next, and the number of prizes that he has already won. Empty if
// no prizes are left.
std::vector<int> DrawPrize(const Account& account, int gacha);
// Marks the prize with this index as won, so that the player does not draw it. Refused unless he already owns the item.
ErrorInfo::CODE SkipPrize(Account& account, int gacha, int place);
std::vector<JSON_LocalUserTotalInfo::JSON_UserGacha> GachasOf(const Account& account);

// --- seasons

inline constexpr int kDailyBonus = 1;  // id of the season that pays the daily bonus; its steps are days

// Ends the passes of finished seasons and clears their season points, which Account::endedSeasons keeps. Gives new
// players the daily bonus. Returns false if nothing has changed.
bool UpdateSeasons(Account& account);
bool HasSeasonPass(const Account& account, int season);
bool HasAnySeasonPass(const Account& account);                 // only players with a pass get season points
ErrorInfo::CODE GiveSeasonPass(Account& account, int season);  // does not check or charge the price
ErrorInfo::CODE BuySeasonPass(Account& account, int season);

}  // namespace backend
