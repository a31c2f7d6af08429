/*
 * Picks the requesting player; a bot id of 0 still counts as an id.
 */
#include "game/battle/contracts/IBattle.h"

#include "game/battle/contracts/IFirstLookBattlePlayer.h"

IBattlePlayer* IBattle::FindRequester(std::optional<uint8_t> botActorID) const {
  return botActorID ? GetPlayer(*botActorID) : LocalPlayer();
}
