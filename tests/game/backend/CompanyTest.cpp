#include <gmock/gmock.h>

#include "backend/accounts/Deletion.h"
#include "engine/debug/Console.h"
#include "engine/scene/SceneInternals.h"
#include "engine/scene/Scenes.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/debug/BattleConsole.h"
#include "game/debug/DebugConsole.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/net/battle/BattleListener.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/net/web/Ajax.h"
#include "game/rooms/discovery/BattleServersManager.h"
#include "game/rooms/discovery/RoomListManager.h"
#include "game/social/ClanExtended.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/RecentlyUnlockedFunctionalityManager.h"
#include "game/ui/menu/lobby/LobbyOffers.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/TestFolder.h"
#include "tests/game/backend/LocalBackendTest.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// The local player and Bob, who uses another server.
class Company : public LocalBackendTest {
 protected:
  // By default, the tests' clock begins when a season starts. The first lobby would then be open during the change of
  // season, unlike all later ones. So the clock begins a minute later.
  Company() { Time::UseManualClock(Time::UtcMilliseconds() + 60'000); }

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

  StartGame();
  LocalUser::RequestRefreshLite();  // the reply contains no clan, and the client must keep its own
  FrameLoop::Run(0.1f);
  ASSERT_TRUE(LocalUserClan::Clan());
  EXPECT_EQ(LocalUserClan::Clan()->Tag, "BRS");
  EXPECT_EQ(LocalUserClan::Clan()->Members.size(), 3u);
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
  EXPECT_THAT(Take(), testing::UnorderedElementsAre("Player1000: hello", "Bob: hi", "Cid: hey", "Player1000: bye"));
  EXPECT_EQ(others[0], others[1]);

  // The client ignores a member's new state if its time is not later than that of the previous one. Times are whole
  // seconds, so wait for a second before each change.
  const ClanMember& member = *LocalUserClan::Clan()->GetMember(bob.Id());
  FrameLoop::Run(1);
  listeners[0].OperationChangeState(5, 1);
  FrameLoop::Run(1);
  EXPECT_EQ(member.RoomID(), 5);
  listeners[0].Disconnect();
  FrameLoop::Run(0.1f);
  EXPECT_EQ(member.OnlineStatus(), UserOnlineStatus::Offline);
}

TEST_F(Company, ANewClanDoesNotReadTheChatOfARemovedOne) {
  const int removed = backend.accounts.CreateClan("Bears", "BRS", bob).id;
  backend::RealtimeServer& server = *backend.Servers(ServerNetworkType::Clan)[0];
  const auto enter = [&](ClanListener& listener, backend::Account& account) {
    Connect(listener, account, server, "Clan");
    listener.OnChatMessage.Add(this, [&](const clan::EvChatMessage& line) { heard.push_back(line.Message); });
    listener.OperationRequest(clan::OperationCode::Join, account.clan, backend.clans.ApproveEntry(account));
    FrameLoop::Run(0.1f);
  };
  ClanListener former(PeerProtocol::Udp), founder(PeerProtocol::Udp);
  enter(former, bob);
  former.OperationChatMessage("private");
  EXPECT_THAT(Take(), ElementsAre("private"));
  bob.deletionTime = 1;
  server.DropClients();
  FrameLoop::Run(2);
  ASSERT_FALSE(backend.accounts.FindClan(removed));

  backend::Account& cid = backend.accounts.Create("Cid");
  cid.info.lvl = 10;
  cid.info.vcur = 1'000'000;
  cid.info.rcur = 1'000;
  const std::string key = backend.accounts.OpenSession(cid);
  backend.web.Answer(Format("/clan/create/&ccid={0}&cckey={1}", cid.Id(), key),
                     "&data[name]=Wolves&data[tag]=WLV&data[desc]=Somewhere to meet");
  ASSERT_EQ(cid.clan, removed) << "the id is used again";
  enter(founder, cid);
  EXPECT_THAT(Take(), ElementsAre());
}

TEST_F(Company, AClanHearsThatItsAbsentFounderOrAnApplicantIsDeleted) {
  backend::Account& cid = backend.accounts.Create("Cid");
  backend::Clan& bears = backend.accounts.CreateClan("Bears", "BRS", bob);
  bob.clan = 0;  // he has left, but is still its founder
  player.clan = bears.id;
  bears.applicants = {{.user = cid.Id(), .time = 1}};
  const int applicant = cid.Id();
  ClanListener member(PeerProtocol::Udp);
  Connect(member, player, *backend.Servers(ServerNetworkType::Clan)[0], "Clan");
  member.OnChangeMemberLevel.Add(this, [&](const clan::EvChangeMemberLevel& news) {
    heard.push_back(Format("{0} is {1}", news.MemberId, news.MemberLevel));
  });
  member.OnDeclineInvite.Add(
      this, [&](const clan::EvDeclineInvite& news) { heard.push_back(Format("{0} is gone", news.InvitedId)); });
  member.OperationRequest(clan::OperationCode::Join, player.clan, backend.clans.ApproveEntry(player));
  FrameLoop::Run(0.1f);
  bob.deletionTime = cid.deletionTime = 1;
  RemoveDue(backend);
  EXPECT_THAT(Take(),
              testing::UnorderedElementsAre(Format("{0} is Owner", player.Id()), Format("{0} is gone", applicant)));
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

  // The friendship survives the loss of all connections.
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

TEST_F(Company, TwoWhoAskEachOtherAtTheSameMomentAreFriends) {
  SocialNetworkManager& manager = ConnectionManager::SocialNetworkManager();
  manager.Restart();
  manager.Connect();
  SquadEvents ignored;
  SocialListener other(PeerProtocol::Udp, ignored);
  Connect(other, bob, *backend.Servers(ServerNetworkType::Social)[0], "Social");
  FrameLoop::Run(0.1f);
  other.OperationAddFriendRequest(player.Id());
  EXPECT_TRUE(manager.SendOpAddFriendRequest(bob.Id()));
  FrameLoop::Run(0.1f);
  const FriendsManager& friends = FriendsManager::Instance();
  EXPECT_TRUE(friends.IsFriend(bob.Id()));
  EXPECT_TRUE(friends.InboxRequests().empty() && friends.OutboxRequests().empty());
  EXPECT_THAT(player.friends, ElementsAre(bob.Id()));
  EXPECT_THAT(bob.friends, ElementsAre(player.Id()));
  EXPECT_TRUE(player.requests.empty() && bob.requests.empty());

  // Both players end the friendship at the same moment, which is not an error.
  other.OperationRemoveFriendRequest(player.Id());
  EXPECT_TRUE(manager.SendOpRemoveFriendRequest(bob.Id()));
  FrameLoop::Run(0.1f);
  EXPECT_TRUE(friends.Friends().empty() && player.friends.empty());
  EXPECT_FALSE(PopupManagerV2::Instance().HaveAnyOpenedPopup());
}

TEST_F(Company, FriendRequestsWithoutAnAnswerDoNotPreventNewOnes) {
  backend::Account& cid = backend.accounts.Create("Cid");
  player.requests = {cid.Id()};
  while (player.requests.size() < 50) {
    player.requests.push_back(backend.accounts.Create(Format("Silent{0}", player.requests.size())).Id());
  }
  SocialNetworkManager& manager = ConnectionManager::SocialNetworkManager();
  manager.Restart();
  manager.Connect();
  SquadEvents ignored;
  SocialListener other(PeerProtocol::Udp, ignored);
  Connect(other, cid, *backend.Servers(ServerNetworkType::Social)[0], "Social");
  other.OnInboxFriendRequestCanceledEvent.Add(this, [&](const social::RemoveInboxEvent& event) {
    heard.push_back(Format("no longer asked by {0}", event.UserID));
  });
  const FriendsManager& friends = FriendsManager::Instance();
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return friends.HaveOutboxRequest(cid.Id()); }, 5));
  EXPECT_TRUE(manager.SendOpAddFriendRequest(bob.Id()));
  EXPECT_THAT(Take(), ElementsAre(Format("no longer asked by {0}", player.Id())));
  EXPECT_TRUE(friends.HaveOutboxRequest(bob.Id()));
  EXPECT_FALSE(friends.HaveOutboxRequest(cid.Id()));
  EXPECT_EQ(player.requests.size(), 50u);
}

TEST_F(Company, ASquadGathersChatsAndFallsApart) {
  SocialNetworkManager& manager = ConnectionManager::SocialNetworkManager();
  manager.Restart();
  manager.Connect();
  std::vector<std::string> lines[3];
  const auto listen = [&](SquadEvents& events, int member) {
    events.OnNewSquadChatMessageEvent.Add(this, [&lines = lines[member]](const social::ChatSquadEvent& line) {
      lines.push_back(Format("{0}: {1}", line.UserID, line.Message));
    });
  };
  listen(manager, 0);

  backend::Account& cid = backend.accounts.Create("Cid");
  player.friends = {bob.Id(), cid.Id()};
  SquadEvents events[2];
  SocialListener others[] = {SocialListener(PeerProtocol::Udp, events[0]),
                             SocialListener(PeerProtocol::Udp, events[1])};
  backend::Account* const accounts[] = {&bob, &cid};
  for (int i = 0; i < 2; ++i) {
    Connect(others[i], *accounts[i], *backend.Servers(ServerNetworkType::Social)[i], "Social");
    listen(events[i], i + 1);
    events[i].OnInviteToSquadEvent.Add(this, [&, i](const social::Invite2SquadEvent& invitation) {
      others[i].OperationJoinSquad(invitation.SquadId, {.Name = accounts[i]->info.un});
    });
    events[i].OnJoinedToSquadOpDone.Add(this, [&](const social::JoinSquadResponse& squad, social::ReturnCode code) {
      heard.push_back(Format("{0} {1}", code, squad.Players->size()));
    });
  }
  events[0].OnKickFromSquadEvent.Add(
      this, [&](const social::KickSquadEvent& kick) { heard.push_back(Format("{0} is out", kick.UserID)); });

  manager.SendOpCreateSquad({.Name = "Ann"}, Squad::LobbyType::Private, GameModeType::DEATHMATCH, "Harbor");
  FrameLoop::Run(0.1f);
  manager.SendOpInviteToSquad(bob.Id());
  manager.SendOpInviteToSquad(cid.Id());
  EXPECT_THAT(Take(), testing::UnorderedElementsAre("Ok 2", "Ok 3"));
  ASSERT_TRUE(SquadController::Instance().CurrentSquad());
  EXPECT_EQ(SquadController::Instance().CurrentSquad()->Members().size(), 3u);

  manager.SendOpSquadChatMessage("one");
  others[0].OperationChatMessage("two");
  others[1].OperationChatMessage("three");
  manager.SendOpSquadChatMessage("four");
  FrameLoop::Run(0.1f);
  EXPECT_EQ(lines[0].size(), 4u);
  EXPECT_EQ(lines[0], lines[1]);
  EXPECT_EQ(lines[0], lines[2]);

  backend::Clan& clan = backend.accounts.CreateClan("Bears", "BRS", bob);
  clan.logo = 2;
  backend.accounts.Store({}, &clan);
  FrameLoop::Run(0.1f);
  EXPECT_EQ(SquadController::Instance().CurrentSquad()->FindMember(bob.Id())->ClanLogoID, 2);

  others[0].OperationKickSquad(player.Id());  // refused, because only the squad's owner may remove members
  manager.SendOpKickFromSquad(bob.Id());
  EXPECT_THAT(Take(), ElementsAre(Format("{0} is out", bob.Id())));
  EXPECT_EQ(SquadController::Instance().CurrentSquad()->Members().size(), 2u);
}

TEST_F(Company, AnAccountIsDeletedWhileItsConnectionIsBeingClosed) {
  SquadEvents ignored;
  SocialListener other(PeerProtocol::Udp, ignored);
  backend::RealtimeServer& server = *backend.Servers(ServerNetworkType::Social)[0];
  Connect(other, bob, server, "Social");
  other.OperationCreateSquad({.Name = "Bob"}, Squad::LobbyType::Private, GameModeType::DEATHMATCH, "Harbor");
  FrameLoop::Run(0.1f);
  ASSERT_EQ(backend.social.SquadCount(), 1u);
  const int id = bob.Id();
  bob.deletionTime = 1;
  server.DropClients();
  RemoveDue(backend);
  FrameLoop::Run(2);
  EXPECT_FALSE(backend.accounts.Find(id));
  EXPECT_EQ(backend.social.SquadCount(), 0u);
}

TEST_F(Company, NobodyFillsAServerOrFloodsHisFriends) {
  bob.friends = {player.Id()};
  SquadEvents ignored;
  backend::RealtimeServer& server = *backend.Servers(ServerNetworkType::Social)[0];
  SocialListener friendOfHis(PeerProtocol::Udp, ignored);
  int changes = 0;
  friendOfHis.OnFriendOnlineStateChangedEvent.Add(this, [&](const auto&) { ++changes; });
  Connect(friendOfHis, player, server, "Social");
  std::vector<std::unique_ptr<SocialListener>> connections;
  for (int i = 0; i < 7; ++i) {
    connections.push_back(std::make_unique<SocialListener>(PeerProtocol::Udp, ignored));
    Connect(*connections.back(), bob, server, "Social");
  }
  FrameLoop::Run(2);
  EXPECT_EQ(server.Server().Clients("Social").size(), 1u + 4);
  ASSERT_TRUE(connections.back()->IsPeerConnected());

  changes = 0;
  for (int i = 0; i < 12; ++i) connections.back()->OperationChangeState(i % 2, 1);
  FrameLoop::Run(0.5f);
  EXPECT_THAT(changes, testing::AllOf(testing::Ge(1), testing::Le(6)));
}

TEST_F(Company, ATesterFindsABattleAndLeavesIt) {
  player.rights.cm = 1;
  StartGame();
  SceneObject& console = SceneObject::Create("DebugConsole");
  SceneObject::KeepAcrossScenes(console);
  console.AddComponent<DebugConsole>();
  console.AddComponent<BattleConsole>();
  FrameLoop::Step();
  const auto countRooms = [] {
    const auto& updater = ConnectionManager::BattleServersManager().UpdateServerRooms(false);
    FrameLoop::RunUntil([&] { return updater.GetState() == BaseBattleServersUpdater::State::Done; });
    return RoomListManager::Instance().GetTotalRoomsCount();
  };
  Console::Run("Find a battle");
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Scenes::Active().name == "Harbor"; }));
  EXPECT_TRUE(ConnectionManager::BattleServerConnectionController().Battle());
  EXPECT_EQ(countRooms(), 1);
  Console::Run("Leave the battle");
  EXPECT_TRUE(FrameLoop::RunUntil([] { return Scenes::Active().name == "LumenMenu"; }));
  EXPECT_EQ(countRooms(), 0);

  // The same command cancels a search for a battle.
  Console::Run("Find a battle");
  Console::Run("Leave the battle");
  FrameLoop::Run(3);
  EXPECT_EQ(Scenes::Active().name, "LumenMenu");
}

static size_t CountComponents() {
  SceneInternals& world = SceneInternals::Get();
  return world.Scene().GetComponentsInChildren<Component>().size() +
         world.Kept().GetComponentsInChildren<Component>().size();
}

static void Restart(int times) {
  for (int i = 0; i < times; ++i) {
    CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
    EXPECT_FALSE(ConnectionManager::IsOnline());
    ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
  }
  FrameLoop::Run(1);
}

// After a restart, badges mark the features that the player's level has unlocked. After the first start there are none.
TEST_F(Company, TheBadgesThatARestartBringsDoNotPileUp) {
  using namespace RecentlyUnlockedFunctionalityManager;
  LobbyOffers::OnOffersWanted.RemoveAll();  // only the first lobby shows offers
  player.info.lvl = 5;
  StartGame();
  FrameLoop::Run(1);
  const size_t withoutBadges = CountComponents();
  ASSERT_NO_FATAL_FAILURE(Restart(1));
  EXPECT_TRUE(IsRecentlyUnlocked(Feature::Clans));
  const size_t withBadges = CountComponents();
  ASSERT_NO_FATAL_FAILURE(Restart(3));
  EXPECT_EQ(CountComponents(), withBadges);

  for (Feature feature : {Feature::Ratings, Feature::Clans, Feature::Friends, Feature::BattleModes})
    OnInspected(feature);
  ASSERT_NO_FATAL_FAILURE(Restart(1));
  EXPECT_EQ(CountComponents(), withoutBadges);
}

TEST_F(Company, TenRestartsLeaveNothingBehind) {
  player.info.lvl = 6;  // unlocks nothing, so a restart adds no badge
  player.friends = {bob.Id()};
  bob.friends = {player.Id()};
  player.clan = backend.accounts.CreateClan("Bears", "BRS", bob).id;
  StartGame();
  FrameLoop::Run(1);
  const size_t components = CountComponents();
  ASSERT_NO_FATAL_FAILURE(Restart(10));
  EXPECT_EQ(CountComponents(), components);

  // Disponse() also cancels pending reconnects. All connections stay closed until ConnectionManager is restarted.
  backend.DropClients();
  FrameLoop::Run(1);
  ConnectionManager::Instance().Disponse();
  FrameLoop::Run(10);
  EXPECT_FALSE(ConnectionManager::GMNetworkManager().Connected());
  EXPECT_FALSE(ConnectionManager::ClanNetworkManager().Connected());
  EXPECT_FALSE(ConnectionManager::SocialNetworkManager().Connected());
  ConnectionManager::Instance().SetRestart();
  ConnectionManager::Instance().Restart();
  ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
  FrameLoop::Run(0.1f);

  // Each message must arrive exactly once after all these restarts.
  ConnectionManager::ClanNetworkManager().OnMessageReceivedEvent.Add(
      this, [&](const ClanChatMessage& line) { heard.push_back(line.MessageText); });
  ConnectionManager::SocialNetworkManager().OnPrivateChatMsgReceivedEvent.Add(
      this, [&](Friend&, const FriendChatMessage& line) { heard.push_back(line.Text); });
  const int before = LocalUser::VCur();
  backend.gameLogic.Save(player, {.MainStat = gamelogic::MainStat{.VCur = 50}});
  ConnectionManager::ClanNetworkManager().SendChatMessage("to all");
  SquadEvents ignored;
  SocialListener other(PeerProtocol::Udp, ignored);
  Connect(other, bob, *backend.Servers(ServerNetworkType::Social)[0], "Social");
  other.OperationPrivateChatMsgRequest(player.Id(), "to you");
  EXPECT_THAT(Take(), testing::UnorderedElementsAre("to all", "to you"));
  EXPECT_EQ(LocalUser::VCur(), before + 50);
}

TEST_F(Company, TheClansRoomIsEnteredOnceTheWebServerIsBack) {
  player.clan = backend.accounts.CreateClan("Bears", "BRS", bob).id;
  StartGame();
  FrameLoop::Run(1);
  backend.faults.dropRequests.Set(Ajax::ERROR_ATTEMPT + 1);
  ClanNetworkManager& manager = ConnectionManager::ClanNetworkManager();
  manager.Disconnect();
  FrameLoop::Run(30, 0.05f);
  manager.OnMessageReceivedEvent.Add(this, [&](const ClanChatMessage& line) { heard.push_back(line.MessageText); });
  manager.SendChatMessage("back");
  EXPECT_THAT(Take(), ElementsAre("back"));
}

TEST_F(Company, ChatsKeepTheirLastLines) {
  player.friends = {bob.Id()};
  player.clan = backend.accounts.CreateClan("Bears", "BRS", bob).id;
  StartGame();
  FrameLoop::Run(1);
  for (int i = 0; i < 250; ++i) {
    ConnectionManager::ClanNetworkManager().SendChatMessage(ToText(i));
    ConnectionManager::SocialNetworkManager().SendOpSendPrivateChatMessageRequest(bob.Id(), ToText(i));
    FrameLoop::Run(1, 0.5f);
  }
  const auto& clanLines = LocalUserClan::Clan()->ChatMessages.at(player.Id());
  EXPECT_EQ(clanLines.size(), ClanExtended::kMaxStoredLines);
  EXPECT_EQ(clanLines.back().MessageText, "249");
  EXPECT_EQ(FriendsManager::Instance().FindFriend(bob.Id())->Conversation().size(), Friend::kMaxStoredLines);
}

TEST_F(Company, WhatWasInventedForNewcomersIsGone) {
  const TestFolder folder;
  const std::string file = folder / "accounts.db";
  int player = 0;
  {
    backend::Accounts accounts(file);
    backend::Account& newcomer = accounts.CreateForDevice("device");
    backend::Account& host = accounts.Create("Host");
    newcomer.clan = accounts.CreateClan("Locals", "LOC", host).id;
    newcomer.friends = {host.Id()};
    host.requests = {newcomer.Id()};
    accounts.Store({&newcomer, &host});
    player = newcomer.Id();
  }
  backend::Accounts accounts(file);
  ASSERT_TRUE(accounts.Find(player));
  EXPECT_EQ(accounts.Find(player)->clan, 0);
  EXPECT_TRUE(accounts.Find(player)->friends.empty());
  EXPECT_TRUE(accounts.FriendRequestSenders(*accounts.Find(player)).empty());
  EXPECT_FALSE(accounts.FindByName("Host"));
}

TEST(Signatures, NothingIsRedeemedTwiceThoughLittleIsRemembered) {
  backend::Signatures signatures;
  std::vector<std::string> texts;
  for (size_t i = 0; i < 2 * backend::Signatures::kMaxRedeemed; ++i) texts.push_back(signatures.Sign(1, "gift"));
  std::swap(texts[texts.size() - 50], texts.back());  // the texts are not redeemed in the order of signing
  for (const std::string& text : texts) EXPECT_TRUE(signatures.Redeem(text, 1, "gift"));
  for (const std::string& text : texts) EXPECT_FALSE(signatures.Redeem(text, 1, "gift"));
}
