#pragma once

#include <string>

#include "game/battle/contracts/Ids.h"

namespace battle {
struct PlayerDataDataContract;
}

// A fighter's public data, which the other players receive when the fighter joins the battle.
struct PlayerProfile {
  // `data` must have its ActorInfo.
  static PlayerProfile Of(ActorId actorID, const battle::PlayerDataDataContract& data);

  ActorId ActorID;
  UserId UserID;
  std::string UserName;
  std::string ClanTag;  // empty: not in a clan
  int ClanId = 0, ClanLogoId = 0;
  int Level = 0, League = 0;
  int CardId = 0, FlagId = 0, LogoId = 0, Medal1 = 0, Medal2 = 0;
};

// Returns "[TAG] Name", or the name alone for a player without a clan.
std::string NameWithClan(const std::string& clanTag, const std::string& name);
