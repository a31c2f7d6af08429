#include "game/rooms/RoomConnectorsFactory.h"

#include "engine/base/Log.h"
#include "engine/text/Localisation.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/session/BattleManager.h"
#include "game/core/diagnostics/GameError.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/maps/settings/MyRoomSettings.h"
#include "game/maps/settings/ResponseRoom.h"
#include "game/platform/Analytic.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/connectors/MatchMakerConnector.h"
#include "game/rooms/connectors/RoomReconnector.h"
#include "game/rooms/connectors/SpectatorConnectors.h"
#include "game/rooms/connectors/SquadConnectors.h"
#include "game/social/ClanExtended.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/Squad.h"
#include "game/social/SquadController.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

namespace RoomConnectorsFactory {

namespace {

// Follows the squad's leader into the battle. A player who is already in a battle stays there, and the squad starts
// without that player. If that battle is over, he follows when its end has been shown. This takes less time than the
// squad waits for its members.
void FollowSquad(const ServerConfigPtr& server, int battleSquadID) {
  BattleManager* const battle = BattleServerConnectionController::Instance().Battle();
  if (!battle) {
    JoinSquadRoom(server, battleSquadID);
  } else if (battle->WorldState() == WorldStateType::Finish) {
    // Called after the handler that leaves the room, because that one was added when the battle began.
    battle->OnOver.Add(Callback<>(kNoOwner, [server, battleSquadID] {
      if (SquadController::Instance().CurrentSquad()) JoinSquadRoom(server, battleSquadID);
    }));
  }
}
[[maybe_unused]] const Subscription followsSquad = SquadController::OnSquadRoomReady.Add(&FollowSquad);

std::unique_ptr<IRoomConnector> currentConnector;

void DisposeCurrent() {
  if (const auto last = std::move(currentConnector)) last->Dispose();
}

template <class Connector, class... Args>
bool Start(const Args&... args) {
  DisposeCurrent();
  auto connector = std::make_unique<Connector>(args...);
  // Shown before Start, because Start may leave the menu's scene, which closes the popup.
  const Ref<PopupInfoV2> waiting = PopupManagerV2::Instance().Show<WaitingPopupV2>();
  if (!connector->Start()) {
    PopupManagerV2::Instance().DestroyPopup(waiting.Get());
    return false;
  }
  currentConnector = std::move(connector);
  return true;
}

bool Refuse(const char* why) {
  DisposeCurrent();
  Log::Error(why);
  return false;
}

// Returns a squad member who is in another battle, or null. Only checks friends and clan members, because the state of
// other players is unknown.
const Player* FindMemberInBattle(const Squad& squad) {
  for (const auto& member : squad.Members()) {
    if (member->UserID == LocalUser::UserID()) continue;
    const Player* player = FriendsManager::Instance().FindFriend(member->UserID);
    if (!player && LocalUserClan::Clan()) player = LocalUserClan::Clan()->GetMember(member->UserID);
    if (player && player->OnlineStatus() == UserOnlineStatus::InBattle) return player;
  }
  return nullptr;
}

// Returns the first other member whose level is below `level`, or null. The battle server would refuse such a member
// after the others have started. Ignores level 0, which means that the server has not sent the level.
const Squad::Member* FindMemberBelowLevel(const Squad& squad, int level) {
  const auto isBelow = [&](const auto& member) {
    return member->UserID != LocalUser::UserID() && member->UserLevel > 0 && member->UserLevel < level;
  };
  const auto found = std::ranges::find_if(squad.Members(), isBelow);
  return found == squad.Members().end() ? nullptr : found->get();
}

}  // namespace

bool FastJoinRoom(GameModeType gameMode, std::string_view map) {
  Analytic::BattleClick();
  return MatchMakerJoinRoom(gameMode, map);
}

bool MatchMakerJoinRoom(GameModeType gameMode, std::string_view map) {
  MyRoomSettings settings = CreateDefaultMyRoomSettings(RoomConnectionMode::Fast, gameMode);
  const MapPtr wanted = map.empty() ? nullptr : MapList::GetMap(map);
  if (wanted && wanted->HaveMode(gameMode)) settings.SetMap(wanted);
  return Start<MatchMakerConnector>(RoomSettingsRequest::Of(settings));
}

bool MatchMakerDevCreateRoom(const RoomSettingsRequest& rs) {
  return Start<MatchMakerConnectorDev>(rs);
}

bool JoinRoom(const ResponseRoom& r) {
  return Start<MatchMakerConnectorDev>(r.RoomID, r.Server);
}

bool JoinRoomAsSpectator(const ServerConfigPtr& server, int roomID) {
  if (!server) return Refuse("RoomConnectorsFactory [JoinRoomAsSpectator] server is null!");
  Log::Info("RoomConnectorsFactory [JoinRoomAsSpectator] Try to join room. roomID={0}", roomID);
  return Start<JoinRoomAsSpectatorConnector>(server, roomID);
}

bool FindUsersRoomAndJoinItAsSpectator(const ServerConfigPtr& server, int userID) {
  if (!server) return Refuse("RoomConnectorsFactory [FindUsersRoomAndJoinItAsSpectator] server is null!");
  Log::Info("RoomConnectorsFactory [FindUsersRoomAndJoinItAsSpectator] Try to find room with userID={0}.", userID);
  return Start<FindUsersRoomAndJoinAsSpectatorConnector>(server, userID);
}

bool FindUsersRoomOnAnyServerAndJoinAsSpectator(int userID) {
  Log::Info(
      "RoomConnectorsFactory [FindUsersRoomOnAnyServerAndJoinAsSpectatorConnector] Try to find room with userID={0}.",
      userID);
  return Start<FindUsersRoomOnAnyServerAndJoinAsSpectatorConnector>(userID);
}

bool FindSquadRoom(Squad* s) {
  if (!s) return Refuse("ERROR! RoomConnectorsFactory [FindSquadRoom] Squad is null!");
  if (s->Members().size() < 2) {
    return Refuse("ERROR! RoomConnectorsFactory [FindSquadRoom] Squad members count must be more than 1!");
  }
  if (const Player* busy = FindMemberInBattle(*s)) {
    DisposeCurrent();
    const std::string name = busy->Name.empty() ? ToText(busy->UserID) : busy->Name;
    ShowGameError({.title = "Errors/defaultTitle",
                   .text = Localisation::Translate("Gui/txtSquadErrorMemberIsAlreadyInBattle", {{"USER_ID", name}})});
    return false;
  }
  const int neededLevel = AccessLimiter::GetNeededLevel(s->MyRoomSettings.GameMode(), *s->MyRoomSettings.Map());
  if (const Squad::Member* novice = FindMemberBelowLevel(*s, neededLevel)) {
    DisposeCurrent();
    ShowGameError({.title = "Errors/defaultTitle",
                   .text = Localisation::Translate("Rooms/txtMemberNeedsLevel",
                                                   {{"NAME", novice->FullName()}, {"LEVEL", ToText(neededLevel)}})});
    return false;
  }
  Log::Info("RoomConnectorsFactory [FindSquadRoom(...)] Try to find and connect to suitable for squad room. squad={0}",
            *s);
  return Start<CreateSquadConnector>(s);
}

bool JoinSquadRoom(const ServerConfigPtr& battleServer, int battleSquadID) {
  if (!battleServer) return Refuse("RoomConnectorsFactory [JoinSquadRoom] server is null!");
  Log::Info("RoomConnectorsFactory [JoinSquadRoom] battleSquadID={0}, battleServer={1}", battleSquadID, *battleServer);
  return Start<JoinSquadConnector>(battleServer, battleSquadID);
}

bool ReconnectToRoom(int battleServerID, int roomID) {
  return Start<RoomReconnector>(battleServerID, roomID);
}

MyRoomSettings CreateDefaultMyRoomSettings(RoomConnectionMode roomConnectingMode, GameModeType gm) {
  MyRoomSettings settings(roomConnectingMode);
  settings.SetGameMode(gm);
  return settings;
}

}  // namespace RoomConnectorsFactory
