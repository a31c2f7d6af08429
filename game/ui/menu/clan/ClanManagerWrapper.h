#pragma once

#include <functional>

#include "engine/base/Callback.h"
#include "game/social/clans/ClanUtils.h"

class Clan;
class ClanMember;

// Clan actions as the player goes through them: a question where one is due, the wait, and what came of it.
namespace ClanManagerWrapper {

using StateHandler = engine::Callback<ClanRequestState>;

// Joins, or asks to be let in.
void SendEntranceRequest(const Clan& clan, StateHandler onProcessed);
void LeaveClan();  // the player's own
void RemoveFromClan(const ClanMember& member);
void ChangeMemberAccessLvl(const ClanMember& member, MemberAccessLevel newLevel);

void ShowRefusal(ClanRequestState state);
void ShowOwnClan();

// Keeps the player waiting for the answer to what `send` sends. The handler always hears how it went.
void SendAndWait(const std::function<ClanRequestState(StateHandler)>& send, StateHandler handler = {});

}  // namespace ClanManagerWrapper
