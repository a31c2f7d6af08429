#include <gmock/gmock.h>

#include "engine/scene/Scenes.h"
#include "game/battle/protocol/BattleListener.h"
#include "game/net/battle/BattleServerConnectionController.h"
#include "game/net/battle/MatchmakerSignature.h"
#include "game/net/clan/ClanNetworkManager.h"
#include "game/net/discovery/BattleServersManager.h"
#include "game/net/discovery/RoomListManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/net/social/SocialNetworkManager.h"
#include "game/net/web/WebUrls.h"
#include "game/profile/DataManager.h"
#include "game/rooms/MapList.h"
#include "game/rooms/RoomSettings.h"
#include "game/social/ClanExtended.h"
#include "game/social/FriendsManager.h"
#include "game/social/SquadController.h"
#include "game/startup/CustomSceneManager.h"
#include "game/startup/GameStart.h"
#include "game/startup/SceneNames.h"
#include "tests/game/backend/LocalBackend.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The local player meets Bob, who is on another server.
class Company : public LocalBackend {
 protected:
  backend::Account& player = SignIn();
  backend::Account& bob = backend.accounts.Create("Bob");
  std::vector<std::string> heard;

  std::vector<std::string> Take() {
    FrameLoop::Run(0.1f);
    return std::exchange(heard, {});
  }
};

}  // namespace

TEST_F(Company, AClanChatsInOneOrder) {
  backend::Account& cid = backend.accounts.Create("Cid");
  player.clan = bob.clan = cid.clan = backend.accounts.CreateClan("Bears", "BRS", bob).id;

  CustomSceneManager::LoadScene(SceneNames::FirstLoadingMain);
  ASSERT_TRUE(FrameLoop::RunUntil(&GameStart::IsConnected));
  LocalUser::RequestRefreshLite();  // says nothing of clans
  FrameLoop::Run(0.1f);
  ASSERT_TRUE(LocalUser::Clan());
  EXPECT_EQ(LocalUser::Clan()->Tag, "BRS");
  EXPECT_EQ(LocalUser::Clan()->Members.size(), 3u);
  ClanNetworkManager& manager = ConnectionManager::ClanNetworkManager();
  manager.OnMessageReceivedEvent.Add(
      this, [&](const ClanChatMessage& line) { heard.push_back(line.SenderName + ": " + line.MessageText); });

  ClanListener listeners[] = {ClanListener(PeerProtocol::Udp), ClanListener(PeerProtocol::Udp)};
  std::vector<std::string> others[2];
  backend::Account* const accounts[] = {&bob, &cid};
  for (int i = 0; i < 2; ++i) {
    Connect(listeners[i], *accounts[i], *backend.Servers(ServerNetworkType::Clan)[i], "Clan");
    EXPECT_TRUE(listeners[i].OperationChatMessage("too early"));
    listeners[i].OperationRequest(clan::OperationCode::Join, player.clan, backend.clans.ApproveEntry(*accounts[i]));
    listeners[i].OnChatMessage.Add(&listeners[i], [&, i](const clan::EvChatMessage& line) {
      others[i].push_back(Format("{0}: {1}", backend.accounts.Find(line.UserID)->info.un, line.Message));
    });
  }
  FrameLoop::Run(0.1f);
  manager.SendChatMessage("hello");
  listeners[0].OperationChatMessage("hi");
  listeners[1].OperationChatMessage("hey");
  manager.SendChatMessage("bye");
  EXPECT_THAT(Take(), testing::UnorderedElementsAre("Player1: hello", "Bob: hi", "Cid: hey", "Player1: bye"));
  EXPECT_EQ(others[0], others[1]);

  // The clan's clock counts seconds.
  const ClanMember& member = *LocalUser::Clan()->GetMember(bob.Id());
  FrameLoop::Run(1);
  listeners[0].OperationChangeState(5, 1);
  FrameLoop::Run(1);
  EXPECT_EQ(member.RoomID(), 5);
  listeners[0].Disconnect();
  FrameLoop::Run(0.1f);
  EXPECT_EQ(member.OnlineStatus(), UserOnlineStatus::Offline);
}

TEST_F(Company, FriendsFindAndHearEachOther) {
  SocialNetworkManager& manager = ConnectionManager::SocialNetworkManager();
  FriendsManager& friends = FriendsManager::Instance();
  manager.Restart();
  manager.Connect();
  SquadEvents ignored;
  SocialListener other(PeerProtocol::Udp, ignored);
  Connect(other, bob, *backend.Servers(ServerNetworkType::Social)[0], "Social");
  other.OnInboxFriendRequestReceivedEvent.Add(this, [&](const social::AddFriendEvent& event) {
    heard.push_back(Format("asked by {0}", event.UserID));
    other.OperationAcceptFriendRequest(event.UserID);
  });
  other.OnPrivateChatMsgReceivedEvent.Add(
      this, [&](const social::PrivateChatMsgEvent& event) { heard.push_back(event.Message); });

  FrameLoop::Run(0.1f);
  EXPECT_TRUE(manager.SendOpAddFriendRequest(bob.Id()));
  EXPECT_THAT(Take(), ElementsAre(Format("asked by {0}", player.Id())));
  ASSERT_TRUE(friends.IsFriend(bob.Id()));
  manager.SendOpSendPrivateChatMessageRequest(bob.Id(), "one");
  manager.SendOpSendPrivateChatMessageRequest(bob.Id(), "two");
  EXPECT_THAT(Take(), ElementsAre("one", "two"));
  other.OperationChangeState(5, 1);
  FrameLoop::Run(0.1f);
  EXPECT_EQ(friends.FindFriend(bob.Id())->OnlineStatus(), UserOnlineStatus::InBattle);

  // They stay friends when the servers forget everything else.
  backend.DropClients();
  FrameLoop::Run(1);
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return manager.Connected(); }, 5));
  FrameLoop::Run(0.1f);
  ASSERT_EQ(friends.Friends().size(), 1u);
  EXPECT_EQ(friends.Friends()[0]->OnlineStatus(), UserOnlineStatus::Offline);
  manager.SendOpRemoveFriendRequest(bob.Id());
  FrameLoop::Run(0.1f);
  EXPECT_TRUE(player.friends.empty() && bob.friends.empty());
}

TEST_F(Company, ASquadGathersAndFallsApart) {
  SocialNetworkManager& manager = ConnectionManager::SocialNetworkManager();
  manager.Restart();
  manager.Connect();
  SquadEvents events;
  SocialListener other(PeerProtocol::Udp, events);
  Connect(other, bob, *backend.Servers(ServerNetworkType::Social)[0], "Social");
  events.OnInviteToSquadEvent.Add(this, [&](const social::Invite2SquadEvent& invitation) {
    other.OperationJoinSquad(invitation.SquadId, {.Name = "Bob"});
  });
  events.OnJoinedToSquadOpDone.Add(this, [&](const social::JoinSquadResponse& squad, social::ReturnCode code) {
    heard.push_back(Format("{0} {1}", code, squad.Players->size()));
  });
  events.OnNewSquadChatMessageEvent.Add(this,
                                        [&](const social::ChatSquadEvent& line) { heard.push_back(line.Message); });
  events.OnKickFromSquadEvent.Add(
      this, [&](const social::KickSquadEvent& kick) { heard.push_back(Format("{0} is out", kick.UserID)); });

  FrameLoop::Run(0.1f);
  manager.SendOpCreateSquad({.Name = "Ann"}, Squad::LobbyType::Private, GameModeType::DEATHMATCH, "VYR_Paris");
  FrameLoop::Run(0.1f);
  manager.SendOpInviteToSquad(bob.Id());
  FrameLoop::Run(0.1f);
  ASSERT_TRUE(SquadController::Instance().CurrentSquad());
  EXPECT_EQ(SquadController::Instance().CurrentSquad()->Members().size(), 2u);
  manager.SendOpSquadChatMessage("come");
  other.OperationKickSquad(player.Id());  // he is not the owner
  manager.SendOpKickFromSquad(bob.Id());
  EXPECT_THAT(Take(), ElementsAre("Ok 2", "come", Format("{0} is out", bob.Id())));
  EXPECT_EQ(SquadController::Instance().CurrentSquad()->Members().size(), 1u);
}

TEST_F(Company, PlayersMeetInABattleRoom) {
  backend::RealtimeServer& server = *backend.Servers(ServerNetworkType::Battle)[0];
  BattleListener own(PeerProtocol::Udp), other(PeerProtocol::Udp);
  own.OnMatchMakerResponse.Add(this, [&](battle::ReturnCode code) { heard.push_back(EnumText(code)); });
  own.OnJoinRoomEvent.Add(this, [&](const battle::JoinRoomResponse& joined) {
    const RoomSettingsResponse room(joined.CurrentGameProperties, joined.AnalyticRoomId, server.Item().i, false);
    heard.push_back(Format("{0} in {1} {2}", joined.ActorNr, room.MapSystemName, room.GameMode));
  });
  own.OnChangedRoomStateEvent.Add(this, [&](RoomState state) { heard.push_back(EnumText(state)); });
  own.OnChatMessageEvent.Add(this, [&](uint8_t actor, const std::string& line, uint8_t, uint8_t) {
    heard.push_back(Format("{0}: {1}", actor, line));
  });
  own.OnActorLeaveRoomEvent.Add(this, [&](uint8_t actor) { heard.push_back(Format("{0} left", actor)); });
  own.OnReconnectRoomEvent.Add(
      this, [&](const battle::ReconnectRoomResponse& back) { heard.push_back(Format("{0} is back", back.ActorNr)); });
  other.OnJoinRoomEvent.Add(this, [&](const battle::JoinRoomResponse&) { other.SendChatMessage("hi", 0, 0); });

  const Json admission = Ask(WebUrls::GetUrl(UrlType::MATCH_MAKER_BATTLE, "&m={0}&mi={1}", 2, 1));
  const int until = admission["t"].Int();
  Connect(own, player, server, "BATTTLE");
  Connect(other, bob, server, "BATTTLE");
  own.SendMatchMakerSignature(until, "forged", 1);
  own.SendMatchMakerSignature(until, admission["s"].Text(), 1);
  EXPECT_THAT(Take(), ElementsAre("SignatureInvalid", "Ok", "1 in VYR_Paris TEAM_DEATHMATCH", "Play"));

  other.SendMatchMakerSignature(
      until, backend::Battles::Admit(backend.accounts, bob, GameModeType::TEAM_DEATHMATCH, 0, until), 1);
  EXPECT_THAT(Take(), ElementsAre("2: hi"));
  server.DropClients();
  FrameLoop::Run(1);
  Connect(own, player, server, "BATTTLE");
  Connect(other, bob, server, "BATTTLE");
  own.SendReconnectRoom(1);
  other.SendLeaveRoom();
  EXPECT_THAT(Take(), ElementsAre("1 is back", "2 left"));
}

TEST_F(Company, ThePlayerFindsABattleAndLeavesIt) {
  ConnectionManager::GMNetworkManager().Restart();
  ConnectionManager::GMNetworkManager().Connect();
  MapList::Instance().InitBaseList(FromJson<JSON_MAPS>(DataManager::Instance().GetData(CRCType::MAP)));
  BattleServersManager& servers = ConnectionManager::BattleServersManager();
  const auto refresh = [&](BaseBattleServersUpdater& updater) {
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return updater.GetState() == BaseBattleServersUpdater::State::Done; }));
  };
  BattleServersPingUpdater& pings = servers.UpdateServersPing();
  refresh(pings);

  BattleServerConnectionController& battle = ConnectionManager::BattleServerConnectionController();
  MatchmakerSignature& admission = MatchmakerSignature::Instance();
  battle.Restart();
  battle.OnConnectedToServerEvent.Add(this, [&] { battle.RequestServerConfig(); });
  battle.OnServerConfigReceived.Add(this, [&] { admission.GetSignature(GameModeType::TEAM_DEATHMATCH, 0); });
  admission.OnReadySignature.Add(
      this, [&](int until, const std::string& signature) { battle.SendMatchMakerSignature(until, signature); });
  battle.OnRoomStateChangedEvent.Add(this, [&](RoomState) { battle.LoadRoomAppropriateScene(); });
  ASSERT_TRUE(battle.Connect(pings.GetBestServer()));
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Scenes::Active().name == "VYR_Paris"; }));

  refresh(servers.UpdateServerRooms(false));
  EXPECT_EQ(RoomListManager::Instance().GetTotalRoomsCount(), 1);
  battle.LeaveRoomByUser();
  EXPECT_TRUE(FrameLoop::RunUntil([] { return Scenes::Active().name == "LumenMenu"; }));
  FrameLoop::Run(1);
  refresh(servers.UpdateServerRooms(false));
  EXPECT_EQ(RoomListManager::Instance().GetTotalRoomsCount(), 0);
}
