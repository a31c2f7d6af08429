// SquadController: the player's operations.

#include "engine/base/Log.h"
#include "engine/text/Localisation.h"
#include "game/core/diagnostics/GameError.h"
#include "game/core/services/StaticAndConstItems.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ChatText.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"
#include "game/social/net/SocialNetworkManager.h"

using namespace engine;

namespace {

SocialNetworkManager& SquadServer() {
  return SocialNetworkManager::Instance();
}

social::SquadProfile OwnSquadProfile() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  return {.Name = LocalUser::Name(),
          .Tag = clan ? clan->Tag : "",
          .CardId = LocalUser::CardID(),
          .LogoId = LocalUser::LogoID(),
          .UserLevel = static_cast<int16_t>(LocalUser::Level()),
          .ClanLogoId = clan ? clan->LogoID : 0};
}

// Keeps the handler until the reply arrives, or calls it at once if the request was not sent.
bool KeepHandlerIfSent(bool isSent, SquadController::OnDone& kept, const SquadController::OnDone& onDone) {
  if (isSent) {
    kept = onDone;
  } else {
    onDone(false);
  }
  return isSent;
}

int AutoTeam(int team1Count, int team2Count) {
  return team2Count < team1Count ? 2 : 1;
}

}  // namespace

bool SquadController::IsSquadInited(const char* operation) const {
  if (!_currentSquad || _isLeaving) return false;
  const bool isInited = _currentSquad->IsInited();
  if (!isInited) Log::Error("[SquadController.{0}] Squad is not inited yet!", operation);
  return isInited;
}

bool SquadController::IsOwnerOfSquad(const char* operation) const {
  if (!IsSquadInited(operation)) return false;
  const bool isOwner = _currentSquad->IsLocalUserSquadOwner();
  if (!isOwner) Log::Error("[SquadController.{0}] LocalUser is not an admin of squad!", operation);
  return isOwner;
}

// --- any member

bool SquadController::CreateSquad(Squad::LobbyType type, GameModeType mode, const std::string& mapName, OnDone onDone) {
  if (_currentSquad) return false;
  InviteFriendOnSquadCreated = 0;
  return KeepHandlerIfSent(SquadServer().SendOpCreateSquad(OwnSquadProfile(), type, mode, mapName),
                           _onSquadCreationDoneHandler, onDone);
}

bool SquadController::JoinSquad(int squadID, OnDone onDone) {
  const auto join = [this, squadID, onDone] {
    return KeepHandlerIfSent(SquadServer().SendOpJoinSquad(squadID, OwnSquadProfile()), _onJoiningDoneHandler, onDone);
  };
  if (!_currentSquad) return join();
  return LeaveCurrentSquad(
      {this, [join, onDone](bool hasLeft) { hasLeft ? static_cast<void>(join()) : onDone(false); }});
}

bool SquadController::LeaveCurrentSquad(OnDone onDone) {
  // A request to leave is already pending. Keep its handler, which may join another squad afterwards.
  if (_onSquadLeavingDoneHandler && !onDone) return true;
  if (!_isLeaving && !IsSquadInited("LeaveCurrentSquad")) return false;
  return _isLeaving = KeepHandlerIfSent(SquadServer().SendOpLeaveSquad(), _onSquadLeavingDoneHandler, onDone);
}

bool SquadController::InviteMember(int userID) {
  if (!IsSquadInited("InviteMember")) return false;
  if (_currentSquad->IsFull()) {
    Log::Error("[SquadController.InviteMember] You can`t invite member because squad is full!");
    return false;
  }
  return SquadServer().SendOpInviteToSquad(userID);
}

bool SquadController::SendChatMessage(std::string text) {
  constexpr ChatLimit kLimit{"MAX_CHARS_LIMIT_FOR_SQUAD_OR_FRIEND_CHAT_MESSAGE",
                             StaticAndConstItems::MAX_CHARS_LIMIT_FOR_SQUAD_OR_FRIEND_CHAT_MESSAGE};
  return IsSquadInited("SendChatMessage") && PrepareChatText(text, kLimit, "SquadController.SendOpSquadChatMessage") &&
         SquadServer().SendOpSquadChatMessage(text);
}

// --- the owner: members

bool SquadController::KickMember(int userID) {
  return IsOwnerOfSquad("KickMember") && SquadServer().SendOpKickFromSquad(userID);
}

void SquadController::KickAllPlayersExceptOwner() {
  if (!IsOwnerOfSquad("KickAllPlayersExceptOwner")) return;
  for (const auto& member : _currentSquad->Members()) {
    if (member->UserID != LocalUser::UserID()) KickMember(member->UserID);
  }
}

void SquadController::KickExcessPlayersFromEndOfList(int excessMembersCount) {
  if (!IsOwnerOfSquad("KickExcessPlayersFromEndOfList")) return;
  const auto& members = _currentSquad->Members();
  const int count = static_cast<int>(members.size());
  for (int i = count - 1; i >= std::max(0, count - excessMembersCount); --i) KickMember(members[i]->UserID);
}

bool SquadController::ChangeMemberTeam(int userID, int team) {
  if (!IsOwnerOfSquad("ChangeMemberTeam") || !_currentSquad->FindMember(userID)) return false;
  if (_currentSquad->CountTeam(team) >= _currentSquad->MaxSquadTeamCapacity()) {
    Log::Error("[SquadController.ChangeMemberTeam] Can`t change team. Team {0} is full!", team);
    return false;
  }
  return SquadServer().SendOpChangeSquadMemberTeam(userID, team);
}

bool SquadController::ToggleMemberTeam(const Squad::Member& member) {
  return IsOwnerOfSquad("ToggleMemberTeam") && ChangeMemberTeam(member.UserID, member.Team() == 1 ? 2 : 1);
}

bool SquadController::SetAutoTeamForMember(const Squad::Member& member) {
  if (!IsOwnerOfSquad("SetAutoTeamForMember")) return false;
  ChangeMemberTeam(member.UserID, AutoTeam(_currentSquad->CountTeam(1), _currentSquad->CountTeam(2)));
  return true;
}

bool SquadController::SetAutoTeamForEachMember() {
  if (!IsOwnerOfSquad("SetAutoTeamForEachMember")) return false;
  std::vector<std::pair<int, int>> teams = {{LocalUser::UserID(), 1}};
  int counts[] = {1, 0};
  for (const auto& member : _currentSquad->Members()) {
    if (member->UserID == LocalUser::UserID()) continue;
    const int team = AutoTeam(counts[0], counts[1]);
    ++counts[team - 1];
    teams.emplace_back(member->UserID, team);
  }
  // The new teams are balanced, so there is no need to check whether a team is full, as ChangeMemberTeam does. In
  // between, one may have too many members.
  for (const auto& [userID, team] : teams) {
    if (_currentSquad->FindMember(userID)->Team() != team) SquadServer().SendOpChangeSquadMemberTeam(userID, team);
  }
  return true;
}

// --- the owner: options

bool SquadController::SetSquadType(Squad::LobbyType type) {
  if (!IsOwnerOfSquad("SetSquadType") || !_currentSquad->CanSetLobbyType(type)) return false;
  if (type == Squad::LobbyType::Open) {
    KickAllPlayersExceptOwner();
    const Squad::Member& owner = *_currentSquad->FindMember(LocalUser::UserID());
    if (owner.Team() == 0) SetAutoTeamForMember(owner);
  } else {
    SetAutoTeamForEachMember();
  }
  return SendSquadOptionsChanging(type, _currentSquad->MyRoomSettings.GameMode(), _currentSquad->MyRoomSettings.Map());
}

bool SquadController::SetGameMode(GameModeType mode) {
  if (!IsOwnerOfSquad("SetGameMode")) return false;
  const int capacity = Squad::GetMaxSquadCapacity(_currentSquad->Type, mode);
  if (std::ssize(_currentSquad->Members()) > capacity) {
    const std::string modeName = Localisation::Translate(GameModeTypeUtils::GameModeLocaliaztionTerm(mode));
    ShowGameError({.title = "Popups/kickExcessSquadPlayers_title",
                   .text = Localisation::Translate("Popups/kickExcessSquadPlayers_desc",
                                                   {{"MAX_CAPACITY", ToText(capacity)}, {"GAME_MODE", modeName}})});
    return false;
  }
  if (!_currentSquad->CanSetGameMode(mode)) return false;
  const MapPtr& map = _currentSquad->MyRoomSettings.Map();
  return SendSquadOptionsChanging(_currentSquad->Type, mode, map->HaveMode(mode) ? map : Map::GetDefaultMap());
}

bool SquadController::SetMap(const MapPtr& map) {
  return IsOwnerOfSquad("SetMap") && map && _currentSquad->CanSetMap(*map) &&
         SendSquadOptionsChanging(_currentSquad->Type, _currentSquad->MyRoomSettings.GameMode(), map);
}

bool SquadController::SendSquadOptionsChanging(Squad::LobbyType type, GameModeType mode, const MapPtr& map) {
  if (!AccessLimiter::IsGameModeAccessible(mode, LocalUser::Level()) ||
      AccessLimiter::IsGameModeUnderDevelopment(mode) ||
      !AccessLimiter::IsMapAccessible(*map, LocalUser::Level(), LocalUser::Permission().CreateMap)) {
    Log::Error("[SquadController.SendSquadOptionsChanging] Mode '{0}' or map '{1}' is not accessible! UserLvl={2}",
               mode, map->SystemName, LocalUser::Level());
    return false;
  }
  return SquadServer().SendOpChangeSquadOptions(type, mode, map->SystemName);
}
