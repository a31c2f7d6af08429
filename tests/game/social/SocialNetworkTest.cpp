#include <gmock/gmock.h>

#include "game/maps/settings/MapList.h"
#include "game/records/SettingRecords.h"
#include "game/social/FriendsManager.h"
#include "game/social/SquadController.h"
#include "game/social/SquadInvitationManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/Support.h"
#include "tests/game/social/FakeServer.h"

using namespace engine;
using namespace social;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class SocialNetwork : public testing::Test {
 protected:
  SocialNetwork() {
    manager.Restart();
    ConnectionManager::SquadInvitationManager().Restart();
    EXPECT_TRUE(manager.Connect());
    FrameLoop::Run(0.1f);
  }

  // Records the events that the windows receive.
  void Hear(auto& event, const std::string& name) {
    event.Add(&receiver, [this, name](auto&&...) { raised.push_back(name); });
  }
  std::vector<std::string> TakeRaised() { return std::exchange(raised, {}); }

  static Dictionary Entry(int id, const char* name) {
    return WriteRecord(FriendEntry{.UserId = id, .Name = name, .UserLevel = 5, .Trophy = 100});
  }
  void GiveFriends() {
    server.Answer(OperationCode::FriendList,
                  WriteRecord(FriendlyListResponse{.Friends = {{Entry(11, "Bea"), {{12, 99}}, Entry(12, "Cleo")}},
                                                   .InboxRequests = {{Entry(21, "Dan"), Entry(22, "Eve")}},
                                                   .OutboxRequests = {{Entry(31, "Flo"), Entry(32, "Gus")}}}));
  }

  FakeServer server{ServerNetworkType::Social, "Social", 3};
  SocialNetworkManager& manager = ConnectionManager::SocialNetworkManager();
  FriendsManager& friends = FriendsManager::Instance();
  Object receiver;
  std::vector<std::string> raised;
};

}  // namespace

TEST_F(SocialNetwork, ReconnectsAndLearnsTheFriendsAnew) {
  EXPECT_EQ(manager.CurrentServerInfo->ID, FakeServer::kUser % 3);
  EXPECT_THAT(server.Take(), ElementsAre("255 {}"));
  int lost = 0;
  manager.OnDisconnectedEvent.Add(&receiver, [&] { ++lost; });

  const auto breakOff = [&] {
    server.server.Clients("Social")[0]->Disconnect();
    FrameLoop::Run(2.9f);
    EXPECT_FALSE(manager.Connected());
  };
  breakOff();
  FrameLoop::Run(0.3f);
  EXPECT_TRUE(manager.Connected());
  EXPECT_THAT(server.Take(), ElementsAre("255 {}"));
  EXPECT_EQ(lost, 1);

  // After Dispose, the connection does not reconnect.
  breakOff();
  manager.Dispose();
  FrameLoop::Run(5);
  EXPECT_FALSE(manager.Connected());
  EXPECT_FALSE(manager.SendMemberChangedState(0, 0));
  manager.Restart();
  manager.Connect();
  FrameLoop::Run(0.1f);
  EXPECT_THAT(server.Take(), ElementsAre("255 {}"));
  EXPECT_EQ(lost, 2);
}

TEST_F(SocialNetwork, FriendsChangeAsTheServerTells) {
  Hear(manager.OnFriendsListInitedOpDone, "list");
  Hear(manager.OnFriendInboxRequestAcceptanceOpDone, "accepted");
  Hear(manager.OnFriendInboxRequestRejectionOpDone, "rejected");
  Hear(manager.OnFriendRemovalOpDone, "removed");
  Hear(manager.OnFriendOutboxRequestSendOpDone, "asked");
  Hear(manager.OnOutboxFriendRequestCanceledEvent, "withdrawn");
  Hear(manager.OnOutboxFriendRequestAcceptedEvent, "was accepted");
  Hear(manager.OnOutboxFriendRequestRejectedEvent, "was rejected");
  Hear(manager.OnInboxFriendRequestReceivedEvent, "was asked");
  Hear(manager.OnInboxFriendRequestCanceledEvent, "was withdrawn");
  Hear(manager.OnRemovedFromFriendsEvent, "was removed");
  Hear(manager.OnFriendOnlineStatusChangedEvent, "state");

  GiveFriends();
  EXPECT_EQ(friends.Friends().size(), 2u);  // the invalid entry is skipped
  EXPECT_THAT(TakeRaised(), ElementsAre("list"));

  // If the other user has already sent a friend request, the client accepts that one instead of sending its own.
  server.Take();
  EXPECT_TRUE(friends.CanSendFriendRequest(21) && manager.SendOpAddFriendRequest(21));
  FrameLoop::Run(0.1f);
  EXPECT_THAT(server.Take(),
              ElementsAre(testing::StartsWith(Format("{0} ", static_cast<int>(OperationCode::AcceptFriendRequest)))));

  const auto answer = [&](OperationCode code, int user, ReturnCode rc = ReturnCode::Ok) {
    server.Answer(code, {{ParameterCode::UserId, user}}, static_cast<int16_t>(rc));
  };
  answer(OperationCode::AcceptFriendRequest, 21);
  EXPECT_TRUE(friends.IsFriend(21) && !friends.HaveInboxRequest(21));
  answer(OperationCode::DeclineFriendRequest, 22);
  answer(OperationCode::RemoveFriend, 11);
  answer(OperationCode::RemoveFriend, 11);  // ignored, because this user is no longer a friend
  EXPECT_THAT(TakeRaised(), ElementsAre("accepted", "rejected", "removed"));

  EXPECT_FALSE(friends.CanSendFriendRequest(FakeServer::kUser));
  EXPECT_FALSE(manager.SendOpAddFriendRequest(FakeServer::kUser));
  EXPECT_FALSE(manager.SendOpAddFriendRequest(31));
  EXPECT_TRUE(manager.SendOpAddFriendRequest(41));
  server.Answer(OperationCode::AddFriendRequest, WriteRecord(AddFriendRequestResponse{{41}, Entry(41, "Hal")}));
  EXPECT_TRUE(friends.HaveOutboxRequest(41));

  // A refusal is shown and changes nothing.
  answer(OperationCode::RemoveOutboxRequest, 41, ReturnCode::SystemError);
  EXPECT_TRUE(friends.HaveOutboxRequest(41));
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  answer(OperationCode::RemoveOutboxRequest, 41);
  EXPECT_THAT(TakeRaised(), ElementsAre("asked", "withdrawn"));

  server.Tell(AcceptFriendEvent{{31, 1}});
  server.Tell(DeclineFriendEvent{{32, 1}});
  server.Tell(AddFriendEvent{{51, 1}, Entry(51, "Ida")});
  server.Tell(AddFriendEvent{{51, 1}, Entry(51, "Ida")});
  server.Tell(ChangePlayerStateEvent{{51, 1}, UserOnlineStatus::Online});
  EXPECT_EQ(friends.InboxRequests()[0]->OnlineStatus(), UserOnlineStatus::Online);
  server.Tell(RemoveInboxEvent{{51, 1}});
  server.Tell(ChangePlayerStateEvent{{31, 1}, UserOnlineStatus::InBattle});
  EXPECT_EQ(friends.FindFriend(31)->OnlineStatus(), UserOnlineStatus::InBattle);
  server.Tell(RemoveFriendEvent{{31, 1}});
  EXPECT_THAT(TakeRaised(),
              ElementsAre("was accepted", "was rejected", "was asked", "was withdrawn", "state", "was removed"));
}

TEST_F(SocialNetwork, ABreakCostsNoWordsAndADoubleClickAsksOnce) {
  GiveFriends();
  server.Tell(PrivateChatMsgEvent{{11, 1}, "Hi"});
  server.Tell(PrivateChatMsgEvent{{12, 1}, "Hello"});
  server.Answer(OperationCode::FriendList, WriteRecord(FriendlyListResponse{.Friends = {{Entry(11, "Bea")}}}));
  EXPECT_EQ(friends.FindFriend(11)->Conversation().size(), 1u);
  EXPECT_EQ(friends.NotificationsManager.GetNewMessagesCount(), 1) << "of a friend who is gone nothing is left to read";
  server.Tell(RemoveFriendEvent{{11, 1}});
  EXPECT_EQ(friends.NotificationsManager.GetNewMessagesCount(), 0);

  server.Take();
  EXPECT_TRUE(manager.SendOpAddFriendRequest(41));
  EXPECT_TRUE(manager.SendOpAddFriendRequest(41));
  FrameLoop::Run(0.1f);
  EXPECT_EQ(server.Take().size(), 1u);
  server.Answer(OperationCode::AddFriendRequest, {{ParameterCode::UserId, 41}}, -5);
  EXPECT_TRUE(manager.SendOpAddFriendRequest(41));
  FrameLoop::Run(0.1f);
  EXPECT_EQ(server.Take().size(), 1u) << "after a refusal he may ask again";
}

TEST_F(SocialNetwork, ADamagedMessageIsDroppedAlone) {
  GiveFriends();
  Hear(manager.OnFriendOnlineStatusChangedEvent, "state");
  LoggedLines log;
  const EventData wrong[] = {
      {.code = 90, .parameters = {{12, 11}, {239, int64_t{1}}, {7, 1}}},  // the state must be a byte, not an int
      {.code = 90, .parameters = {{12, 11}, {239, 1}, {7, uint8_t{1}}}},  // the time must be a long, not an int
      {.code = 90, .parameters = {{239, int64_t{1}}, {7, uint8_t{1}}}},   // the user is missing
      {.code = 104, .parameters = {{12, 11}, {239, int64_t{1}}}}};        // no event has this code
  for (const EventData& event : wrong) server.Send(event);
  server.Answer(OperationCode::ChangeState);  // the client has no handler for this reply
  EXPECT_EQ(log.Take(LogLevel::Exception).size(), 3u);
  EXPECT_THAT(log.Take(LogLevel::Error),
              ElementsAre(testing::StartsWith("[SocialListener.OnEvent(...)] Unprocessed event=104, fullData=")));
  server.Tell(ChangePlayerStateEvent{{11, 1}, UserOnlineStatus::Online});
  EXPECT_THAT(raised, ElementsAre("state"));
}

TEST_F(SocialNetwork, PrivateMessagesReachFriendsButNeverTheLog) {
  GiveFriends();
  server.Take();
  LoggedLines log;
  const std::string secret(99, 's');
  const struct {
    int user;
    std::string text, sent;  // `sent` is empty if the text is refused
  } cases[] = {{11, "[b]" + secret.substr(3) + "!", "[b]" + secret.substr(3) + "!"},  // 100 characters are the limit
               {11, "[b]" + secret, secret},
               {11, secret + "ЖЖЖ", secret + "Ж"},
               {11, "   ", ""},
               {11, "", ""},
               {21, secret, ""}};
  for (const auto& [user, text, sent] : cases) {
    SCOPED_TRACE(text);
    const size_t before = friends.FindFriend(11)->Conversation().size();
    EXPECT_EQ(manager.SendOpSendPrivateChatMessageRequest(user, text), !sent.empty());
    FrameLoop::Run(0.1f);
    if (sent.empty()) {
      EXPECT_THAT(server.Take(), IsEmpty());
      EXPECT_EQ(friends.FindFriend(11)->Conversation().size(), before);
    } else {
      EXPECT_THAT(server.Take(), ElementsAre("245 {12=11, 100=" + sent + "}"));
      EXPECT_EQ(friends.FindFriend(11)->Conversation().back().Text, sent);
    }
  }

  const FriendChatMessage* confirmed = nullptr;
  manager.OnFriendPrivateMsgSendOpDone.Add(&receiver,
                                           [&](Friend&, const FriendChatMessage* message) { confirmed = message; });
  server.Answer(OperationCode::PrivateChatMessage, {{ParameterCode::UserId, 11}});
  ASSERT_TRUE(confirmed);
  EXPECT_EQ(confirmed->Text, secret + "Ж");
  // If the server refuses a message, a popup opens, and the event is raised as well.
  confirmed = nullptr;
  server.Answer(OperationCode::PrivateChatMessage, {{ParameterCode::UserId, 11}}, -5);
  EXPECT_TRUE(confirmed);
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
  server.Tell(PrivateChatMsgEvent{{11, 1}, secret});
  server.Tell(PrivateChatMsgEvent{{99, 1}, secret});  // not from a friend
  EXPECT_EQ(friends.FindFriend(11)->Conversation().back().SenderID, 11);
  EXPECT_EQ(friends.NotificationsManager.GetNewMessagesCount(11), 1) << "his own words are no news";

  for (const LogLevel level : {LogLevel::Log, LogLevel::Error, LogLevel::Exception}) {
    for (const std::string& line : log.Take(level)) EXPECT_EQ(line.find("sss"), std::string::npos) << line;
  }
}

TEST_F(SocialNetwork, WhoeverHasAllFriendsThatHeMayHaveIsToldSo) {
  Entries all;
  for (int i = 0; i < FriendsManager::MAX_FRIENDS_COUNT; ++i) all.push_back(Entry(100 + i, "Bea"));
  server.Answer(OperationCode::FriendList, WriteRecord(FriendlyListResponse{.Friends = all}));
  for (const OperationCode request : {OperationCode::AcceptFriendRequest, OperationCode::AddFriendRequest}) {
    server.Answer(request, {}, static_cast<int16_t>(ReturnCode::InvalidOperation));
    auto* const error =
        dynamic_cast<GameErrorPopupV2*>(PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Critical));
    ASSERT_TRUE(error);
    EXPECT_THAT(error->Message(), testing::HasSubstr("50"));
    error->OnOkBtnClicked();
    FrameLoop::Run(1);
  }
}

TEST_F(SocialNetwork, ASquadIsWhatTheServerTells) {
  SquadController& squads = SquadController::Instance();
  SquadInvitationManager& invitations = ConnectionManager::SquadInvitationManager();
  server.Take();
  const SquadProfile profile{.Name = "Ann", .CardId = 3, .UserLevel = 20};
  const auto create = [&] {
    manager.SendOpCreateSquad(profile, Squad::LobbyType::Private, GameModeType::SHORT_TEAM_DEATHMATCH, "Default");
    FrameLoop::Run(0.1f);
    return server.Take();
  };
  // No map offers the short mode yet, so the client requests the normal one.
  EXPECT_THAT(create(), ElementsAre("200 {98=Ann, 105=3, 106=0, 104=20, 107=0, 17=1, 18=2, 19=Default}"));
  JSON_MAPS maps;
  maps.d = {{.n = "Paris", .m = 32768, .ena = true}};
  MapList::Instance().InitBaseList(maps);
  EXPECT_THAT(create(), ElementsAre("200 {98=Ann, 105=3, 106=0, 104=20, 107=0, 17=1, 18=32768, 19=Default}"));

  server.Answer(OperationCode::CreateSquad, {}, static_cast<int16_t>(ReturnCode::SystemError));
  EXPECT_FALSE(squads.CurrentSquad());
  server.Answer(OperationCode::CreateSquad,
                WriteRecord(OperationSquadResponse{.SquadID = 5, .SquadType = Squad::LobbyType::Private}));
  ASSERT_TRUE(squads.CurrentSquad());
  EXPECT_EQ(squads.CurrentSquad()->OwnerID, FakeServer::kUser);

  manager.SendOpInviteToSquad(11);
  FrameLoop::Run(0.1f);
  EXPECT_THAT(server.Take(), ElementsAre("197 {12=11, 98=Ann, 97=, 104=null}"));
  for (const int user : {11, 12, 13}) server.Answer(OperationCode::Invite2Squad, {{ParameterCode::UserId, user}});
  EXPECT_TRUE(invitations.HaveSentInvitation(5, 12));
  server.Tell(JoinSquadEvent{{12, 1}, 5});
  server.Tell(KickSquadEvent{{12, 2}, 5, FakeServer::kUser});
  EXPECT_FALSE(invitations.HaveSentInvitation(5, 12));
  FrameLoop::Run(15);
  EXPECT_THAT(invitations.SentInvitation(), IsEmpty());

  server.server.Clients("Social")[0]->Disconnect();
  FrameLoop::Run(0.1f);
  EXPECT_FALSE(squads.CurrentSquad());
}

TEST_F(SocialNetwork, AnInvitationDuringTheResultsOfABattleIsShownOnceAfterThem) {
  SquadInvitationManager& invitations = ConnectionManager::SquadInvitationManager();
  const auto invite = [&](int squad) { server.Tell(Invite2SquadEvent{{11, 1}, squad, 11, "Bea", ""}); };
  invite(5);
  FrameLoop::Run(40);
  const Squad::ReceivedInvitation* const unseen = invitations.TakeUnseen();
  ASSERT_TRUE(unseen);
  EXPECT_EQ(unseen->SquadID, 5);
  EXPECT_FALSE(invitations.TakeUnseen());
  invite(6);
  FrameLoop::Run(120);
  EXPECT_FALSE(invitations.TakeUnseen()) << "the server no longer accepts it";
}

TEST_F(SocialNetwork, ASquadsOwnerGivesOutTheTeamsAndTheSquadEndsWithHim) {
  SquadController& squads = SquadController::Instance();
  const int self = FakeServer::kUser;
  const auto sent = [&] {
    FrameLoop::Run(0.1f);
    return server.Take();
  };
  sent();
  std::vector<bool> done;
  squads.CreateSquad(Squad::LobbyType::Private, GameModeType::TEAM_DEATHMATCH, "Default",
                     {&receiver, [&](bool isDone) { done.push_back(isDone); }});
  sent();
  server.Answer(OperationCode::CreateSquad,
                WriteRecord(OperationSquadResponse{
                    .SquadID = 5, .SquadType = Squad::LobbyType::Private, .GameMode = GameModeType::TEAM_DEATHMATCH}));
  EXPECT_THAT(done, ElementsAre(true));
  EXPECT_FALSE(squads.InviteMember(11));  // the player is not a member yet
  const auto join = [&](int user) {
    server.Tell(JoinSquadEvent{{user, 1}, 5});
    return sent();
  };
  EXPECT_THAT(join(self), ElementsAre(Format("193 {12={0}, 16=1}", self)));
  server.Tell(ChangeTeamSquadEvent{{self, 2}, 1});
  EXPECT_THAT(join(11), ElementsAre("193 {12=11, 16=2}"));
  server.Tell(ChangeTeamSquadEvent{{11, 2}, 2});
  EXPECT_THAT(join(11), IsEmpty());

  // Repeated lines are ignored, and late ones are sorted by time.
  for (const int64_t time : {9, 9, 8}) server.Tell(ChatSquadEvent{{11, time}, 5, ToText(time)});
  ASSERT_EQ(squads.CurrentSquad()->ChatMessages().size(), 2u);
  EXPECT_EQ(squads.CurrentSquad()->ChatMessages().back().Text, "9");
  EXPECT_FALSE(squads.SendChatMessage("   "));

  // In another player's squad, the player cannot change anything, and leaves when the owner does.
  server.Answer(OperationCode::JoinSquad,
                WriteRecord(JoinSquadResponse{.SquadId = 6,
                                              .Players = {{WriteRecord(SquadPlayerEntry{.UserId = self, .Name = "Ann"}),
                                                           WriteRecord(SquadPlayerEntry{.UserId = 12, .Name = "Bo"})}},
                                              .Mode = GameModeType::DEATHMATCH,
                                              .SquadOwnerID = 12}));
  EXPECT_FALSE(squads.KickMember(12));
  EXPECT_FALSE(squads.SetSquadType(Squad::LobbyType::Private));
  EXPECT_THAT(sent(), IsEmpty());
  server.Tell(LeaveSquadEvent{{12, 3}, 6});
  EXPECT_THAT(sent(), testing::SizeIs(1));
  server.Answer(OperationCode::LeaveSquad, {});
  EXPECT_FALSE(squads.CurrentSquad());
  EXPECT_EQ(squads.TakeExitReason().who, "Bo");  // kept until the player is back from a battle
  EXPECT_EQ(squads.TakeExitReason().reason, SquadController::ExitReason::None);

  // A player who is removed from a squad while changing to another one still joins the new squad.
  server.Answer(OperationCode::CreateSquad,
                WriteRecord(OperationSquadResponse{.SquadID = 7, .SquadType = Squad::LobbyType::Open}));
  join(self);
  squads.JoinSquad(8, {});
  sent();
  server.Tell(KickSquadEvent{{self, 4}, 7, 11});
  server.Answer(OperationCode::LeaveSquad, {}, static_cast<int16_t>(ReturnCode::SquadNotExist));
  EXPECT_THAT(sent(), ElementsAre(testing::StartsWith("199 ")));

  // If the connection restarts while the player changes squads, the change is cancelled, and he can use his next squad.
  const auto found = [&](int squad) {
    server.Answer(OperationCode::CreateSquad,
                  WriteRecord(OperationSquadResponse{.SquadID = squad, .SquadType = Squad::LobbyType::Open}));
    join(self);
  };
  found(9);
  squads.JoinSquad(10, {&receiver, [](bool) {}});
  manager.Dispose();
  manager.Restart();
  EXPECT_TRUE(manager.Connect());
  sent();
  found(11);
  EXPECT_TRUE(squads.InviteMember(12));
  squads.LeaveCurrentSquad({});
  EXPECT_THAT(sent(), testing::SizeIs(2));
}

TEST_F(SocialNetwork, AFullSquadGetsBalancedTeamsForACustomGame) {
  SquadController& squads = SquadController::Instance();
  const int self = FakeServer::kUser;
  squads.CreateSquad(Squad::LobbyType::Open, GameModeType::DEATHMATCH, "Default", {});
  FrameLoop::Run(0.1f);
  server.Answer(OperationCode::CreateSquad,
                WriteRecord(OperationSquadResponse{
                    .SquadID = 5, .SquadType = Squad::LobbyType::Open, .GameMode = GameModeType::DEATHMATCH}));
  for (const auto& [user, team] : {std::pair{self, 1}, {11, 2}, {12, 2}, {13, 1}}) {
    server.Tell(JoinSquadEvent{{user, 1}, 5});
    server.Tell(ChangeTeamSquadEvent{{user, 2}, team});
  }
  FrameLoop::Run(0.1f);
  server.Take();
  ASSERT_EQ(squads.CurrentSquad()->CountTeam(2), squads.CurrentSquad()->MaxSquadTeamCapacity());
  squads.SetSquadType(Squad::LobbyType::Private);
  FrameLoop::Run(0.1f);
  EXPECT_THAT(server.Take(), ElementsAre("193 {12=12, 16=1}", "193 {12=13, 16=2}", testing::StartsWith("192 ")));
}

TEST_F(SocialNetwork, FriendsLearnOfTheBattleAgainAfterAReconnect) {
  manager.SendMemberChangedState(40, 50);
  FrameLoop::Run(0.1f);
  const std::string inBattle = server.Take().back();
  server.server.Clients("Social")[0]->Disconnect();
  FrameLoop::Run(4);
  EXPECT_THAT(server.Take(), ElementsAre("255 {}", inBattle));

  manager.Dispose();
  manager.Restart();
  EXPECT_TRUE(manager.Connect());
  FrameLoop::Run(5);
  EXPECT_THAT(server.Take(), ElementsAre("255 {}"));
}

TEST_F(SocialNetwork, AServerWithoutPortsIsPassedOver) {
  manager.CurrentServerInfo->TcpPorts = {0};
  server.server.Clients("Social")[0]->Disconnect();
  FrameLoop::Run(7);
  EXPECT_TRUE(manager.Connected());
  EXPECT_EQ(manager.CurrentServerInfo->ID, (FakeServer::kUser + 1) % 3);
}

TEST(SocialRecords, ShowTheirEntriesButNoChatInTexts) {
  const Dictionary entry{{12, 5}, {98, 77}};
  EXPECT_EQ(ToText(FriendlyListResponse{.Friends = {{entry}}}),
            "[FriendlyListResponse] Friends=({12=5, 98=77}), InboxRequests=, OutboxRequests=");
  EXPECT_EQ(ToText(ReadRecord<OperationSquadResponse>({{19, 77}})),
            "[OperationSquadResponse] SquadID=0, SquadType=NotInited, GameMode=NONE, MapName=77");
  EXPECT_EQ(ToText(PrivateChatMsgEvent{{5, 1}, "psst"}), "[PrivateChatMsgEvent] UserID=5, Time=1, Message=***");
}
