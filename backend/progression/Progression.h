#pragma once

#include <optional>
#include <string>

#include "backend/rules/Rules.h"
#include "game/records/JsonAccount.h"
#include "game/records/JsonLocalUser.h"

// What a player is given for what he has reached, by the rules of the game-logic server's operations. A claim names
// what it is about, never "the next one": so it is carried out once.
namespace backend {

ErrorInfo::CODE ConfirmLevel(const Change& change);  // ConfirmSEvent; its subject is the event's id

ErrorInfo::CODE ClaimAchievement(const Change& change);  // CompleteAchievement; its subject is the achievement
ErrorInfo::CODE ClaimArmoryStep(const Change& change);   // CompleteArmoryItem; the same
ErrorInfo::CODE ClaimGloryStep(const Change& change);    // CompleteGloryItem; its item is the step
// CompleteSeasonItem, for the daily bonus and for passes; its subject is the season, its item the step.
ErrorInfo::CODE ClaimSeasonStep(const Change& change);

// The achievements that an operation has brought on, for the player's client.
std::vector<gamelogic::Achievement> ChangedAchievements(const Account& before, const Account& after);

// A battle adds to the player's day.
void CountDay(Account& account, const gamelogic::UserSaveData& battle);

// AddAbility; its subject is the ability, its items are the rank and how it is had. One rank follows the other.
ErrorInfo::CODE LearnAbility(const Change& change);
// What the player's next draw among the abilities brings; nothing when this is not its number, or no more are left.
std::optional<JSON_BaseDataAbility> DrawAbility(const Account& account, int number);
// From 0 to below `count`: always the same for the same player and the same words.
int DrawNumber(const Account& account, const std::string& what, int count);

// --- draws for tickets

// GachaSpin; its subject is the gacha, its items are what DrawPrize says.
ErrorInfo::CODE SpinGacha(const Change& change);
// The place of what the player wins next, and how much he has won before it; empty when nothing is left.
std::vector<int> DrawPrize(const Account& account, int gacha);
// What he has from elsewhere is not drawn.
ErrorInfo::CODE SkipPrize(Account& account, int gacha, int place);
std::vector<JSON_LocalUserTotalInfo::JSON_UserGacha> GachasOf(const Account& account);

// --- seasons

inline constexpr int kDailyBonus = 1;  // the season whose steps are the days

// Ends the passes of seasons that are over, and season points with them; a newcomer gets his daily bonus. False:
// nothing has changed.
bool UpdateSeasons(Account& account);
bool HasSeasonPass(const Account& account, int season);
bool HasAnySeasonPass(const Account& account);                 // only then are season points paid
ErrorInfo::CODE GiveSeasonPass(Account& account, int season);  // whatever was paid for it
ErrorInfo::CODE BuySeasonPass(Account& account, int season);

}  // namespace backend
