/*
 * Finds players by scanning the battle's list from the front, returning the first match.
 */
#include "game/battle/contracts/IBattlePlayersList.h"

#include "game/battle/contracts/IBattlePlayer.h"

IBattlePlayer* IBattlePlayersList::GetPlayer(ActorId actorID) const {
  for (const engine::Ref<IBattlePlayer>& player : BattlePlayers()) {
    // Entries may be null, so the reference is tested before its id is read.
    if (player && player->ActorID() == actorID) return player.Get();
  }
  return nullptr;
}

IBattlePlayer* IBattlePlayersList::GetPlayerByUserID(UserId userID) const {
  for (const engine::Ref<IBattlePlayer>& player : BattlePlayers()) {
    if (player && player->UserID() == userID) return player.Get();
  }
  return nullptr;
}
