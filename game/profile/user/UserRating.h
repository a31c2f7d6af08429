#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/profile/user/Player.h"
#include "game/records/JsonRatings.h"

class Weapon;
namespace engine {
class Value;
}

namespace Ratings {

// What the game-logic server has counted in one battle, under the keys of JSON_UserRatingAdvanced::Stats.
using BattleCounters = std::map<std::string, engine::Value>;

// What a player has done with one weapon.
struct UserRatingWeapon {
  int WeaponID = 0;
  int64_t Kill = 0;
  int Headshot = 0, NutsShot = 0;
  int64_t Shot = 0, Hit = 0;
  float Accuracy = 0;  // percent, as it was when the entry was made

  ::Weapon* Weapon() const;  // null when the catalogue lacks it
};

// A player's card: who he is, and what he shows of himself.
class UserRatingShort : public Player {
 public:
  UserRatingShort() = default;
  explicit UserRatingShort(const JSON_UserRatingShort& json);
  static UserRatingShort OfLocalUser();

  int Exp = 0, MinExp = 0, MaxExp = 0;
  bool HavePremium = false;
  int CardID = 0, MedalID_1 = 0, MedalID_2 = 0, LogoID = 0;
  int ClanID = 0, ClanFounderID = 0, ClanLogoID = 0;
  std::string ClanName, ClanTag, ClanTagColor;

 protected:
  using Document = JSON_LocalUserTotalInfo;
  void SetCommonInfo(const Document::JSON_BaseCommonInfo& info, const Document::JSON_Profile& profile);
  void SetClanInfo(const Document::JSON_ClanInfo& clan);
  void SetLocalUserInfo();
};

// The card, and what he has done in all his battles.
class UserRatingAdvanced : public UserRatingShort {
 public:
  // Of the local user, the card is taken from the profile. JsonError, and no change, for statistics that cannot be
  // read.
  void Update(const JSON_UserRatingAdvanced& json, bool isLocal);
  // A battle is over. What is derived waits for the next Update.
  void AddPlayerStat(const BattleCounters& counters);
  void AddWeaponStat(const std::vector<std::optional<BattleCounters>>& weapons);

  int64_t Kill = 0, Death = 0, KillAssist = 0, HeadShot = 0, NutsShot = 0, DeathHeadShot = 0, DeathNutsShot = 0;
  int64_t Domination = 0, Revenge = 0, Shot = 0, Hit = 0;
  int Suicide = 0;
  uint32_t Win = 0, Lose = 0;
  int MaxDomination = 0, MaxRevenge = 0, BestScore = 0, MaxKillsInOneBattle = 0;
  int PlayedTime = 0;                        // minutes
  std::vector<UserRatingWeapon> WeaponStat;  // most kills first

  // --- Derived
  std::string PlayedTimeString() const;
  float Accuracy = 0;  // percent
  float KD = 0;
  std::optional<UserRatingWeapon> FavoriteWeapon;

 private:
  void SetPlayerStat(const JSON_UserRatingAdvanced::Stats::UserData& data);
  void SortWeapons();
};

}  // namespace Ratings
