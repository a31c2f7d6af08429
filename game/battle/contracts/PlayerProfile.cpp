#include "game/battle/contracts/PlayerProfile.h"

#include "game/net/battle/state/PlayerRecords.h"

PlayerProfile PlayerProfile::Of(ActorId actorID, const battle::PlayerDataDataContract& data) {
  const battle::PlayerInfoDataContract& info = data.ActorInfo.value();
  return {.ActorID = actorID,
          .UserID = data.AuthID,
          .UserName = data.UserName,
          .ClanTag = info.ClanTag,
          .ClanId = info.ClanId,
          .ClanLogoId = info.ClanLogoId,
          .Level = info.Level,
          .League = info.League,
          .CardId = info.CardId,
          .FlagId = info.FlagId,
          .LogoId = info.LogoId,
          .Medal1 = info.Medal1,
          .Medal2 = info.Medal2};
}

std::string NameWithClan(const std::string& clanTag, const std::string& name) {
  return clanTag.empty() ? name : engine::Format("[{0}] {1}", clanTag, name);
}
