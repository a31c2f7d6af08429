#include <gmock/gmock.h>

#include "engine/json/Json.h"
#include "engine/web/Http.h"
#include "game/core/config/UnixTime.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/web/Ajax.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "tests/game/Support.h"
#include "tests/game/social/FakeServer.h"

using namespace engine;
using namespace clan;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int kUser = FakeServer::kUser;

// A web server with the clan 3, whose members are the player (Ann) and Bea.
class ClanNetwork : public testing::Test {
 protected:
  ClanNetwork() {
    Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string&) {
      if (const size_t at = url.find("/clan/"); at != url.npos) asked.push_back(url.substr(at));
      return HttpReply{.body = url.find("reqjoin") != std::string::npos ? joinReply : clanReply,
                       .delaySeconds = webDelay};
    });
    UnixTime::SetTimeDifferenceWithPHP(start + 10);
    server.onOperation = [](ServerClient& client, const OperationRequest& request) {
      if (request.code == 255) {
        client.Send(OperationResponse{.code = 255, .parameters = {{239, UnixTime::GetLocalUnixSeconds() + 10}}});
      }
    };
  }
  ~ClanNetwork() override { Http::SetLocalHandler(nullptr); }

  void EnterClan() {
    LocalUserClan::SetClan(std::make_shared<ClanExtended>(FromJson<JSON_ClanExtended>(clanReply)), false);
  }
  void Connect() {
    manager.Restart();
    ASSERT_TRUE(manager.Connect());
    FrameLoop::Run(0.5f);
  }
  // Returns the time `seconds` after the clan was loaded from the web server, on the clan server's clock.
  int64_t In(int seconds) const { return start + 1000 + seconds; }

  void Hear(auto& event, const std::string& name) {
    event.Add(&receiver, [this, name](auto&&...) { raised.push_back(name); });
  }
  std::vector<std::string> TakeRaised() { return std::exchange(raised, {}); }

  FakeServer server{ServerNetworkType::Clan, "Clan"};
  ClanNetworkManager& manager = ConnectionManager::ClanNetworkManager();
  std::string joinReply = R"({"result":true,"req":"signed join"})";
  std::string clanReply =
      R"({"i":{"cid":3,"n":"Owls","t":"OWL","mcnt":2,"tr":30},"br":[{"i":1,"uid":8,"bid":4,"mc":5}],)"
      R"("m":[{"uid":7,"n":"Ann","mlvl":3,"utr":10},{"uid":8,"n":"Bea","mlvl":2,"utr":20}]})";
  const int64_t start = UnixTime::GetLocalUnixSeconds();
  float webDelay = 0;
  std::vector<std::string> asked;
  Object receiver;
  std::vector<std::string> raised;
};

}  // namespace

TEST_F(ClanNetwork, EntersTheClansRoomAfterEveryConnection) {
  EnterClan();
  manager.SendMemberChangedState(40, 50);  // the player joins a battle before the clan server is connected
  Connect();
  // The client also loads the changes that it has missed.
  EXPECT_THAT(asked, ElementsAre("/clan/reqjoin/&cid=3", "/clan/i/&cid=3"));
  asked.clear();
  EXPECT_THAT(server.Take(), ElementsAre("255 {1=3, 2=signed join}", "201 {10=40, 9=50}", "202 {}"));
  EXPECT_EQ(UnixTime::TimeDifferenceWithClanServer, 10);

  Hear(manager.OnMembersStatesUpdatedEvent, "states");
  server.Answer(OperationCode::GetStates, WriteRecord(GetStatesResponse{{{8, 1, 2}, {99, 1, 2}}}));
  EXPECT_THAT(raised, ElementsAre("states"));
  EXPECT_EQ(LocalUserClan::Clan()->GetMember(8)->OnlineStatus(), UserOnlineStatus::InBattle);

  Hear(GameError::OnShow, "error");
  server.server.Clients("Clan")[0]->Disconnect();
  joinReply = R"({"result":false,"code":360})";
  FrameLoop::Run(4);
  EXPECT_THAT(server.Take(), IsEmpty());
  EXPECT_TRUE(manager.Connected());
  EXPECT_THAT(asked, testing::Contains("/clan/i/&cid=3"));  // checks whether the player is still a member
  EXPECT_THAT(raised, testing::Not(testing::Contains("error")));

  server.Tell(EvChatMessage{{8, In(1)}, "hello"});
  EXPECT_GT(manager.NotificationManager.NewClanChatEventsCount(), 0);
  clanReply = R"({"i":{"cid":3},"m":[{"uid":8,"n":"Bea"}]})";
  server.server.Clients("Clan")[0]->Disconnect();
  FrameLoop::Run(4);
  EXPECT_FALSE(LocalUserClan::Clan());
  EXPECT_EQ(manager.NotificationManager.NewClanChatEventsCount(), 0);  // no window could show the line any more

  LocalUser::SetLevel(1);
  manager.Disconnect();
  FrameLoop::Run(0.1f);
  EXPECT_FALSE(manager.Connect());
}

// After a missed donation, the client cannot compute the number of copies, so it reloads the profile.
TEST_F(ClanNetwork, AGiftThatWasMissedBringsTheProfileAnew) {
  int wanted = 0;
  GMNetworkManager::OnProfileWanted.RemoveAll();
  GMNetworkManager::OnProfileWanted.Add(&receiver, [&](const Callback<bool>& done) {
    ++wanted;
    done(true);
  });
  const auto isWantedAfter = [&](const std::string& wishes) {
    clanReply = R"({"i":{"cid":3},"m":[{"uid":7},{"uid":8}],"br":[)" + wishes + "]}";
    EnterClan();
    FrameLoop::Run(0.1f);
    return std::exchange(wanted, 0) > 0;
  };
  EXPECT_FALSE(isWantedAfter(R"({"i":1,"uid":8,"bid":4,"mc":5},{"i":2,"uid":7,"bid":5,"mc":5})"));
  EXPECT_FALSE(isWantedAfter(R"({"i":1,"uid":8,"bid":4,"mc":5,"c":2},{"i":2,"uid":7,"bid":5,"mc":5})"));
  EXPECT_TRUE(isWantedAfter(R"({"i":1,"uid":8,"bid":4,"mc":5,"c":3,"uc":1},{"i":2,"uid":7,"bid":5,"mc":5})"));
  EXPECT_TRUE(isWantedAfter(R"({"i":1,"uid":8,"bid":4,"mc":5,"c":3,"uc":1},{"i":2,"uid":7,"bid":5,"mc":5,"c":3})"));
  EXPECT_TRUE(isWantedAfter(R"({"i":1,"uid":8,"bid":4,"mc":5,"c":3,"uc":1})"));  // the player's own request is complete
}

TEST_F(ClanNetwork, TheClanChangesAsTheServerTells) {
  EnterClan();
  Connect();
  Hear(manager.OnMessageReceivedEvent, "chat");
  Hear(manager.OnBlueprintRequestedEvent, "wants blueprints");
  Hear(manager.OnBlueprintDonatedEvent, "donation");
  Hear(manager.OnInviteAddedEvent, "asks");
  Hear(manager.OnInviteAcceptedEvent, "accepted");
  Hear(manager.OnAddedInviteAcceptedEvent, "log: accepted");
  Hear(manager.OnInviteRejectedEvent, "rejected");
  Hear(manager.OnNameAndTagChangedEvent, "name");
  Hear(manager.OnDescChangedEvent, "description");
  Hear(manager.OnLogoChangedEvent, "logo");
  Hear(manager.OnClanUpgradedEvent, "level");
  Hear(manager.OnClanAccessRulesChangedEvent, "access");
  Hear(manager.OnMemberAccessLevelChangedEvent, "rank");
  Hear(manager.OnClanMemberLeftEvent, "left");
  Hear(manager.OnAddedClanMemberLeftEvent, "log: left");
  Hear(manager.OnMemberStateChangedEvent, "state");
  Hear(manager.OnNewMemberJoinedEvent, "joined");
  Hear(manager.OnAddedNewMemberJoinedEvent, "log: joined");
  const ClanExtended& clan = *LocalUserClan::Clan();

  const EvChatMessage message{{8, In(1)}, "hello"};
  server.Tell(message);
  server.Tell(message);
  EXPECT_EQ(clan.ChatMessages.at(8)[0].SenderName, "Bea");
  EXPECT_THAT(TakeRaised(), ElementsAre("chat"));
  server.Tell(EvChatMessage{{99, In(1)}, "hello", "Zoe"});  // Zoe is a former member
  EXPECT_EQ(clan.ChatMessages.at(99)[0].SenderName, "Zoe");
  TakeRaised();
  const int unread = manager.NotificationManager.NewClanChatEventsCount();
  server.Tell(EvChatMessage{{kUser, In(1)}, "my own words"});
  EXPECT_EQ(manager.NotificationManager.NewClanChatEventsCount(), unread);
  TakeRaised();

  server.Tell(EvAddInvite{{9, In(1)}, 9, 5, "Cleo", 12});
  server.Tell(EvAddInvite{{10, In(-2000)}, 10, 5, "Old", 12});
  server.Send({.code = 254,  // ignored, because the level (104) is an int instead of a short
               .parameters = {{241, 12}, {239, In(1)}, {89, 12}, {90, 5}, {98, "Wide"}, {104, 12}}});
  server.Tell(EvAddInvite{{11, In(1)}, 11, 5, "Dan", 12});
  server.Tell(EvDeclineInvite{{kUser, In(2)}, 11, 11});
  EXPECT_EQ(clan.Requests.size(), 1u);
  EvAcceptInvite accepted;
  accepted.UserID = kUser;
  accepted.Time = In(2);
  accepted.MemberID = 9;
  accepted.Name = "Cleo";
  accepted.Trophies = 5;
  server.Tell(accepted);
  EXPECT_EQ(clan.MembersCount, 3);
  EXPECT_EQ(clan.ClanTropiesCount, 35);
  EXPECT_THAT(TakeRaised(), ElementsAre("asks", "asks", "rejected", "accepted", "log: accepted"));

  server.Tell(EvChangeNameTag{{8, In(3)}, "Hawks", "HWK"});
  server.Tell(EvChangeNameTag{{8, In(2)}, "Late", "LT"});
  server.Tell(EvChangeDescription{{8, In(3)}, "We fly"});
  server.Tell(EvChangeLogo{{8, In(3)}, 6});
  server.Tell(EvUpgradeClan{{8, In(3)}, 2, 40});
  server.Tell(EvChangeAccess{{8, In(3)}, ClanAccessType::Open, 10, 100});
  server.Tell(EvChangeMemberLevel{{kUser, In(3)}, 8, MemberAccessLevel::Moder});
  EXPECT_EQ(clan.Name + clan.Tag, "HawksHWK");
  EXPECT_THAT(TakeRaised(), ElementsAre("name", "description", "logo", "level", "access", "rank"));

  server.Tell(EvChangeState{{8, In(4)}, 5, 6});
  // Ignored, because this event has the same time as the previous one.
  server.Tell(EvChangeState{{8, In(4)}, 0, 0});
  server.Tell(EvUnjoin{{8, In(5)}});
  EXPECT_EQ(clan.GetMember(8)->OnlineStatus(), UserOnlineStatus::Offline);
  EXPECT_THAT(TakeRaised(), ElementsAre("state", "state"));

  Blueprint& blueprint = ShopManager::Instance().Blueprint[4];
  blueprint.SetCurrentCount(10);
  server.Tell(EvDonateBlueprint{{kUser, In(1)}, 1, 5});
  EXPECT_EQ(blueprint.CurrentCount(), 5);
  EXPECT_THAT(clan.BlueprintsRequests, IsEmpty());
  server.Tell(EvBlueprintRequest{{kUser, In(1)}, 2, 4, 5});
  EXPECT_FALSE(clan.CanMakeBlueprintsRequest());
  server.Tell(EvDonateBlueprint{{8, In(2)}, 2, 1});
  EXPECT_EQ(blueprint.CurrentCount(), 6);
  EXPECT_THAT(TakeRaised(), ElementsAre("donation", "wants blueprints", "donation"));

  // Bea left and came back before the clan was loaded. The late event is only added to the log, and she stays a member.
  server.Tell(EvLeave{{8, In(-2000)}, "Bea"});
  EXPECT_TRUE(clan.GetMember(8));
  server.Tell(EvLeave{{8, In(6)}, "Bea"});
  EvJoin joined;
  joined.UserID = 8;
  joined.Time = In(7);
  joined.Name = "Bea";
  server.Tell(joined);
  EXPECT_THAT(TakeRaised(), ElementsAre("log: left", "left", "log: left", "joined", "log: joined"));
  EXPECT_GT(manager.NotificationManager.NewClanChatEventsCount(), 0);
}

TEST_F(ClanNetwork, ThereIsNoBadgeForRequestsThatThePlayerCannotAnswerAnyMore) {
  EnterClan();
  Connect();
  const auto unseen = [this] { return manager.NotificationManager.NewClanEntranceRequestsCount(); };
  server.Tell(EvAddInvite{{9, In(1)}, 9, 5, "Cleo", 12});
  server.Tell(EvAddInvite{{11, In(1)}, 11, 5, "Dan", 12});
  EXPECT_EQ(unseen(), 2);
  server.Tell(EvDeclineInvite{{8, In(2)}, 9, 9});
  EXPECT_GT(unseen(), 0);
  server.Tell(EvDeclineInvite{{8, In(2)}, 11, 11});
  EXPECT_EQ(unseen(), 0);

  server.Tell(EvAddInvite{{9, In(3)}, 9, 5, "Cleo", 12});
  EXPECT_EQ(unseen(), 1);
  server.Tell(EvChangeMemberLevel{{8, In(4)}, kUser, MemberAccessLevel::User});
  EXPECT_EQ(unseen(), 0);
}

TEST_F(ClanNetwork, ThePlayerComesAndGoes) {
  Connect();  // the player has no clan
  EXPECT_THAT(asked, IsEmpty());
  LoggedLines log;
  server.Send({.code = 99});  // squad events are ignored here
  server.Tell(EvLeave{{8, In(1)}, "Bea"});
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre("[ClanNetworkManager.OnMemberLeft] Local user clan is null. "
                                                     "data=[EvLeave] UserID=8, Time=" +
                                                     std::to_string(In(1)) + ", Name=Bea"));

  // The player's request is refused, then accepted.
  std::vector<ClanNotificationsManager::EventType> noticed;
  manager.NotificationManager.OnSomeChangesOccurred.Add(
      &receiver, [&](ClanNotificationsManager::EventType type, const Clan*) { noticed.push_back(type); });
  server.Answer(OperationCode::AcceptInvite, {{1, 3}}, 1);
  FrameLoop::Run(1);
  EXPECT_FALSE(LocalUserClan::Clan());
  server.Answer(OperationCode::AcceptInvite, {{1, 3}});
  FrameLoop::Run(1);
  ASSERT_TRUE(LocalUserClan::Clan());
  EXPECT_EQ(noticed.back(), ClanNotificationsManager::EventType::LocalUserEntranceRequestAccepted);
  EXPECT_THAT(asked, ElementsAre("/clan/i/&cid=3", "/clan/reqjoin/&cid=3", "/clan/gmreqsc/&cid=3", "/clan/i/&cid=3"));

  bool hadClan = true;
  manager.OnClanMemberRemovedEvent.Add(&receiver, [&](ClanMember&) { hadClan = LocalUserClan::Clan(); });
  server.Tell(EvRemove{{8, In(2)}, kUser, "Ann"});
  EXPECT_FALSE(hadClan);
  FrameLoop::Run(1);
  EXPECT_THAT(asked.back(), testing::EndsWith("&cid=0"));

  // The player joins again, and the clan server's event arrives first.
  EvJoin joined;
  joined.UserID = kUser;
  joined.Time = In(3);
  joined.ClanID = 3;
  server.Tell(joined);
  FrameLoop::Run(1);
  ASSERT_TRUE(LocalUserClan::Clan());
  // The server sends its time again. This must not change the time at which the clan was loaded. Otherwise the client
  // would ignore the next event, because it would seem to be older than the loaded clan.
  server.Answer(OperationCode::Join, {{239, UnixTime::GetLocalUnixSeconds() + 10}});
  server.Tell(EvChangeDescription{{8, UnixTime::CurrentClanServerTime()}, "We fly"});
  EXPECT_EQ(LocalUserClan::Clan()->Desc, "We fly");

  // A reply after Dispose is ignored.
  LocalUserClan::RemoveClan(false);
  webDelay = 0.5f;
  server.Tell(joined);
  manager.Dispose();
  FrameLoop::Run(1);
  EXPECT_FALSE(LocalUserClan::Clan());
}

TEST_F(ClanNetwork, AMemberWhoJoinsWhileTheListIsLoadedIsInIt) {
  EnterClan();
  Connect();
  webDelay = 0.5f;
  server.Answer(OperationCode::Join, {{239, start + 10}});  // requests the clan, of which Cleo is not a member yet
  clanReply.insert(clanReply.rfind(']'), R"(,{"uid":9,"n":"Cleo","mlvl":2})");
  EvJoin joined;
  joined.UserID = joined.MemberID = 9;
  joined.Time = In(1);
  joined.Name = "Cleo";
  server.Tell(joined);
  FrameLoop::Run(2);
  EXPECT_TRUE(LocalUserClan::Clan()->GetMember(9));
}

TEST_F(ClanNetwork, WhoeverJoinsAnOpenClanAsksForNothingAnyMore) {
  EnterClan();
  Connect();
  server.Tell(EvAddInvite{{9, In(1)}, 9, 5, "Cleo", 12});
  ASSERT_EQ(LocalUserClan::Clan()->Requests.size(), 1u);
  EvJoin joined;
  joined.UserID = joined.MemberID = 9;
  joined.Time = In(2);
  joined.Name = "Cleo";
  server.Tell(joined);
  EXPECT_THAT(LocalUserClan::Clan()->Requests, IsEmpty());
}

TEST_F(ClanNetwork, ARestartEndsARequestWithoutAWord) {
  EnterClan();
  webDelay = 5;
  bool isTold = false;
  ClansAjaxManager::Instance().LeaveClan(*LocalUserClan::Clan(), {&receiver, [&](ClanRequestState) { isTold = true; }});
  FrameLoop::Run(0.1f);
  Ajax::CancelAll();
  EXPECT_FALSE(isTold);
}

TEST_F(ClanNetwork, ChatIsCutButNeverBlank) {
  EnterClan();
  Connect();
  server.Take();
  const std::string full(500, 'x');
  EXPECT_TRUE(manager.SendChatMessage("[b]" + full));
  EXPECT_TRUE(manager.SendChatMessage("\t"));
  EXPECT_FALSE(manager.SendChatMessage("   "));
  FrameLoop::Run(0.1f);
  EXPECT_THAT(server.Take(), ElementsAre("200 {100=" + full + "}", "200 {100=\t}"));

  // Lines that the server would refuse as too fast are not sent.
  EXPECT_TRUE(manager.SendChatMessage("three"));
  EXPECT_FALSE(manager.SendChatMessage("four"));
  FrameLoop::Run(2);
  EXPECT_TRUE(manager.SendChatMessage("four"));
}

TEST_F(ClanNetwork, AClockThatRunsAheadLosesNoNews) {
  const int64_t serverNow = start - 3600;
  server.onOperation = [&](ServerClient& client, const OperationRequest& request) {
    if (request.code == 255) client.Send(OperationResponse{.code = 255, .parameters = {{239, serverNow}}});
  };
  EnterClan();
  Connect();
  Hear(manager.OnMemberAccessLevelChangedEvent, "rank");
  Hear(manager.OnBlueprintDonatedEvent, "donation");
  Hear(manager.NotificationManager.OnSomeChangesOccurred, "badge");
  EvChangeMemberLevel rank{{kUser, serverNow + 5}};
  rank.MemberId = 8;
  server.Tell(rank);
  EvDonateBlueprint donation{{kUser, serverNow + 5}};
  donation.RequestId = 1;
  donation.Count = 1;
  server.Tell(donation);
  server.Tell(EvChatMessage{{8, serverNow + 5}, "hello"});
  EXPECT_THAT(raised, testing::IsSupersetOf({"rank", "donation", "badge"}));
}

TEST_F(ClanNetwork, ATearDownForgetsTheBattle) {
  EnterClan();
  manager.SendMemberChangedState(40, 50);
  manager.Dispose();
  Connect();
  EXPECT_THAT(server.Take(), testing::Contains("201 {10=0, 9=0}"));
}
