#include "game/social/net/SocialNetworkManager.h"

#include "engine/base/Log.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ClanExtended.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"

using namespace engine;
using namespace social;

SocialNetworkManager::SocialNetworkManager()
    : SceneSingleton(
          {.type = ServerNetworkType::Social,
           .application = "Social",
           .disconnectionsBeforeSwitch = 2,
           .logName = "SocialNetworkManager",
           .emptyListLog = "[SocialNetworkManager] Connect Social list is empty",
           .switchLog =
               "[SocialNetworkManager.OnDisconnect(PaktoOpCode)] try to connect to other SOCIAL server. reason: {0}",
           .allFailedLog = "[SocialNetworkManager] All social servers not avail totalDisconnectCounter: {0}"}) {}

void SocialNetworkManager::Init() {
  if (_listener) {
    Log::Error("[SocialNetworkManager] Init. Listener is not null!");
    return;
  }
  _listener = std::make_unique<SocialListener>(PeerProtocol::Udp, *this);
}

void SocialNetworkManager::Subscribe() {
  if (!_listener) {
    Log::Error("[SocialNetworkManager] Subcribe. Listener is null!");
    return;
  }
  _subscriptions.End();
  _listener->OnConnectedEvent.Add(_subscriptions, [this] { OnConnected(); });
  _listener->OnDisconnectedEvent.Add(_subscriptions, [this](const std::string& reason) { OnDisconnect(reason); });
  SubscribeToFriends();
}

void SocialNetworkManager::Unsubscribe() {
  if (!_listener) Log::Error("[SocialNetworkManager] Unsubcribe. Listener is null!");
  _subscriptions.End();
}

void SocialNetworkManager::Restart() {
  Subscribe();
  SquadController::Instance().Subscribe();
}

void SocialNetworkManager::Dispose() {
  SquadController::Instance().Clean();
  FriendsManager::Instance().Clean();
  _roomID = _serverIPV4 = 0;
  Unsubscribe();
  SquadController::Instance().Unsubscribe();
  StopReconnecting();
  Disconnect();
}

void SocialNetworkManager::OnConnected() {
  CountConnection();
  if (!SendOpInitFriendlyList()) Log::Error("[SocialNetworkManager] Can`t send op init friends list!");
  if (_roomID != 0) SendMemberChangedState(_roomID, _serverIPV4);
  OnConnectedEvent();
}

void SocialNetworkManager::OnDisconnect(const std::string& reason) {
  Log::Info("[SocialNetworkManager.OnDisconnect(...)] reason={0}", reason);
  CountDisconnection(reason);
  OnDisconnectedEvent();
}

// --- squads

bool SocialNetworkManager::SendOpCreateSquad(const SquadProfile& owner, Squad::LobbyType lobbyType,
                                             GameModeType gameMode, const std::string& mapName) {
  // The catalogue may have no map for the short mode.
  if (gameMode == GameModeType::SHORT_TEAM_DEATHMATCH) gameMode = Squad::GetDefaultMapMode();
  Log::Info(
      "SocialNetworkManager [SendOpCreateSquad] user_name={0} clan_tag={1} card_id={2} logo_id={3} user_level={4} "
      "sType={5}, gMode={6}, mapName={7}, clanLogo_id={8}",
      owner.Name, owner.Tag, owner.CardId, owner.LogoId, owner.UserLevel, lobbyType, gameMode, mapName,
      owner.ClanLogoId);
  return _listener->OperationCreateSquad(owner, lobbyType, gameMode, mapName);
}

bool SocialNetworkManager::SendOpJoinSquad(int squadID, const SquadProfile& member) {
  Log::Info(
      "SocialNetworkManager [SendOpJoinSquad] squadID={0} name={1} card_id:{2} logo_id:{3} clan_tag:{4} user_level:{5} "
      "clanLogoId:{6}",
      squadID, member.Name, member.CardId, member.LogoId, member.Tag, member.UserLevel, member.ClanLogoId);
  return _listener->OperationJoinSquad(squadID, member);
}

bool SocialNetworkManager::SendOpLeaveSquad() {
  Log::Info("SocialNetworkManager [SendOpLeaveSquad]");
  return _listener->OperationLeaveSquad();
}

bool SocialNetworkManager::SendOpKickFromSquad(int userID) {
  Log::Info("SocialNetworkManager [SendOpKickFromSquad] userID={0}", userID);
  return _listener->OperationKickSquad(userID);
}

bool SocialNetworkManager::SendOpChangeSquadMemberTeam(int userID, int team) {
  Log::Info("SocialNetworkManager [SendOpChangeSquadMemberTeam] userID={0}, team={1}", userID, team);
  return _listener->OperationSquadChangeTeam(userID, team);
}

bool SocialNetworkManager::SendOpInviteToSquad(int userID) {
  Log::Info("SocialNetworkManager [SendOpInviteToSquad] userID={0}", userID);
  return _listener->OperationInvite2Squad(userID, LocalUser::Name(),
                                          LocalUserClan::Clan() ? LocalUserClan::Clan()->Tag : "");
}

bool SocialNetworkManager::SendOpSquadChatMessage(const std::string& text) {
  Log::Info("SocialNetworkManager [SendOpSquadChatMessage]");
  return _chatRateLimit.Allows(LocalUser::UserID()) && _listener->OperationChatMessage(text);
}

bool SocialNetworkManager::SendOpSquadReady(const std::string& battleServerInfoJson, int battleSquadID,
                                            const Dictionary& data) {
  Log::Info("SocialNetworkManager [SendOpSquadReady] battleServerInfoJson={0}, battleSquadID={1}, data={2}",
            battleServerInfoJson, battleSquadID, data);
  return _listener->OperationSquadReady(battleServerInfoJson, battleSquadID, data);
}

bool SocialNetworkManager::SendOpChangeSquadOptions(Squad::LobbyType squadType, GameModeType gameMode,
                                                    const std::string& map) {
  Log::Info("SocialNetworkManager [SendOpChangeSquadOptions] squadType={0}, gameMode={1}, map={2}", squadType, gameMode,
            map);
  return _listener->OperationChangeOptionSquad(squadType, gameMode, map);
}
