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

// The counters of a battle from the game-logic server, with the keys of JSON_UserRatingAdvanced::Stats.
using BattleCounters = std::map<std::string, engine::Value>;

// A player's statistics with one weapon.
struct UserRatingWeapon {
  int WeaponID = 0;
  int64_t Kill = 0;
  int Headshot = 0, NutsShot = 0;
  int64_t Shot = 0, Hit = 0;
  float Accuracy = 0;  // percent; calculated when the entry was created

  ::Weapon* Weapon() const;  // null if the catalogue lacks the weapon
};

// A player's summary: identity, decorations and clan.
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

// The summary, and the statistics of all battles.
class UserRatingAdvanced : public UserRatingShort {
 public:
  // Replaces all values by those of the document. For the local user, the summary is taken from the profile. Throws a
  // JsonError and changes nothing if the statistics cannot be parsed.
  void Update(const JSON_UserRatingAdvanced& json, bool isLocal);
  // Add the counters of a battle. Derived values are updated only by the next Update.
  void AddPlayerStat(const BattleCounters& counters);
  void AddWeaponStat(const std::vector<std::optional<BattleCounters>>& weapons);

  int64_t Kill = 0, Death = 0, KillAssist = 0, HeadShot = 0, NutsShot = 0, DeathHeadShot = 0, DeathNutsShot = 0;
  int64_t Domination = 0, Revenge = 0, Shot = 0, Hit = 0;
  int Suicide = 0;
  uint32_t Win = 0, Lose = 0;
  int MaxDomination = 0, MaxRevenge = 0, BestScore = 0, MaxKillsInOneBattle = 0;
  int PlayedTime = 0;                        // minutes
  std::vector<UserRatingWeapon> WeaponStat;  // sorted by kills, highest first

  // --- Derived values
  std::string PlayedTimeString() const;
  float Accuracy = 0;  // percent
  float KD = 0;
  std::optional<UserRatingWeapon> FavoriteWeapon;

 private:
  void SetPlayerStat(const JSON_UserRatingAdvanced::Stats::UserData& data);
  void SortWeapons();
};

}  // namespace Ratings
