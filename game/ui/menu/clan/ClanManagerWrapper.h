#pragma once

#include <functional>

#include "engine/base/Callback.h"
#include "game/social/clans/ClanUtils.h"

class Clan;
class ClanMember;

// Clan actions with their user interface: confirmation, waiting popup, and error message.
namespace ClanManagerWrapper {

using StateHandler = engine::Callback<ClanRequestState>;

// Joins the clan, or sends a request to join.
void SendEntranceRequest(const Clan& clan, StateHandler onProcessed);
void LeaveClan();  // the player's current clan
void RemoveFromClan(const ClanMember& member);
void ChangeMemberAccessLvl(const ClanMember& member, MemberAccessLevel newLevel);

void ShowRefusal(ClanRequestState state);
void ShowOwnClan();

// Shows a waiting popup until the reply to `send`. `handler` is always called with the result.
void SendAndWait(const std::function<ClanRequestState(StateHandler)>& send, StateHandler handler = {});

}  // namespace ClanManagerWrapper
