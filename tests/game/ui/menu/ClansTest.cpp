#include "engine/ui/InputField.h"
#include "engine/ui/ScrollView.h"
#include "game/social/ClanExtended.h"
#include "game/social/LocalUserClan.h"
#include "game/social/net/clan/ClanListener.h"
#include "game/ui/menu/clan/ClanLeadersWindows.h"
#include "game/ui/menu/clan/ClanManagerWrapper.h"
#include "game/ui/menu/clan/ClanPopups.h"
#include "game/ui/menu/clan/ClanWindowV2.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/ui/menu/social/ChatView.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

namespace {

class ClansMenu : public MenuTest {
 protected:
  static SceneObject& OfPopup(std::string_view part) { return *Ref(Templates::FindPart(Popup()->Owner(), part)); }
  static void Write(std::string_view part, std::string_view text) {
    OfPopup(part).GetComponent<InputField>()->SetText(text);
  }
  void OpenClans() {
    Windows().ShowInstantly(WindowType::Lobby);
    FrameLoop::Step();
    Click("Lobby/Clan");
    AwaitFade();
  }
};

}  // namespace

TEST_F(ClansMenu, APlayerFoundsAClanAndLeadsIt) {
  Start();
  OpenClans();
  ASSERT_EQ(Active(), WindowType::ClanSearch);
  Click("ClanSearch/Create");
  ASSERT_TRUE(dynamic_cast<ClanCreatePopupV2*>(Popup()));
  const int credits = player.info.vcur;

  // Errors are shown below their fields, and nothing is charged.
  Write("Name", "a@b#c");
  Write("Tag", "OWL");
  Click(OfPopup("Pay"));
  EXPECT_NE(OfPopup("NameError").GetComponent<Text>()->GetText().find("@#"), std::string::npos);
  Write("Name", "Owls");
  EXPECT_FALSE(OfPopup("NameError").IsActiveSelf());
  Click(OfPopup("Pay"));
  Settle();
  AwaitFade();
  ASSERT_TRUE(LocalUserClan::Clan());
  EXPECT_EQ(Active(), WindowType::ClanMenu);
  EXPECT_FALSE(Popup());
  EXPECT_LT(player.info.vcur, credits);
  EXPECT_EQ(LocalUser::VCur(), player.info.vcur);

  // The clan server sends the chat line back to its author.
  InputField& input = Part<InputField>("ClanWindow/Talk/Input");
  input.SetText("Hello");
  Click("ClanWindow/Talk/Send");
  Settle();
  EXPECT_EQ(input.GetText(), "");
  ASSERT_EQ(LocalUserClan::Clan()->ChatMessages.size(), 1u);

  // Another player's request to join is accepted, and then he is promoted.
  backend::Clan& clan = *backend.accounts.FindClan(player.clan);
  clan.access = static_cast<int>(ClanAccessType::ByInvite);
  backend::Account& gull = backend.accounts.Create("Gull");
  gull.info.lvl = 10;
  backend.web.Answer(
      Format("/clan/addinvite/&cid={0}&ccid={1}&cckey={2}", clan.id, gull.Id(), backend.accounts.OpenSession(gull)),
      "");
  Settle();
  Windows().ShowInstantly(WindowType::ClanRequestsHandling);
  FrameLoop::Step();
  ASSERT_EQ(Part("ClanRequests").GetComponentsInChildren<ClanRequestItemViewV2>(false).size(), 1u);
  Part("ClanRequests").GetComponentInChildren<ClanRequestItemViewV2>()->OnAcceptBtnClicked();
  Settle();
  EXPECT_TRUE(Part("ClanRequests").GetComponentsInChildren<ClanRequestItemViewV2>(false).empty());
  Windows().ShowInstantly(WindowType::ClanMenu);
  Part<TabStripView>("ClanWindow/Tabs").ShowTab(ClanWindowV2::Info);
  FrameLoop::Step();
  const auto members = Part("ClanWindow").GetComponentsInChildren<ClanMemberItemViewV2>(false);
  ASSERT_EQ(members.size(), 2u);
  members[1]->OnOptionBtnClicked();
  FrameLoop::Run(0.5f);
  for (MenuActionRow* row : Part("ClanWindow/Options").GetComponentsInChildren<MenuActionRow>(false)) {
    if (row->Owner().GetComponentInChildren<LocalisedText>()->Term() == "Clans/btnMake_Moder") {
      row->OnClicked();
      break;
    }
  }
  Settle();
  EXPECT_EQ(clan.RankOf(gull.Id()), MemberAccessLevel::Moder);

  // The rules for joining are sent when the settings close.
  Windows().ShowInstantly(WindowType::ClanSettings);
  Click("ClanSettings/MinLevel/Right");
  Windows().ShowInstantly(WindowType::ClanMenu);
  Settle();
  EXPECT_EQ(LocalUserClan::Clan()->MinUserLevelToEnterClan, 1);

  // A click on the clan's name in the profile opens the clan's window.
  PlayerInfoWindowV2::Open(LocalUser::UserID());
  AwaitFade();
  Click("PlayerInfo/ClanName");
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::ClanMenu);
}

TEST_F(ClansMenu, ItsLeaderRaisesItAndChoosesItsCoatOfArms) {
  constexpr int kGull = 3;  // a logo that needs clan level 2
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", player);
  for (const char* name : {"Ann", "Ben", "Cem", "Dan"}) backend.accounts.Create(name).clan = clan.id;
  Start();
  Windows().ShowInstantly(WindowType::ClanSettings);
  Click("ClanSettings/MinLevel/Right");
  const int credits = player.info.vcur;
  Click("ClanSettings/Upgrade");
  const Ref pay = OfPopup("Pay").GetComponent<Button>();
  pay->Click();
  pay->Click();
  Settle();
  EXPECT_EQ(clan.level, 2);
  EXPECT_EQ(player.info.vcur, credits - 20'000);
  EXPECT_EQ(LocalUser::VCur(), player.info.vcur);
  EXPECT_FALSE(Popup());

  // Nothing is charged for the old name, and no error says that another clan has it.
  Click("ClanSettings/ChangeName");
  OfPopup("Pay").GetComponent<Button>()->Click();
  Settle();
  EXPECT_FALSE(Popup());
  EXPECT_EQ(player.info.vcur, credits - 20'000);

  Click("ClanSettings/ChangeLogo");
  for (ClanLogoItemView* logo : Popup()->Owner().GetComponentsInChildren<ClanLogoItemView>(false)) {
    if (logo->Logo() == kGull) logo->OnItemClicked();
  }
  Settle();
  EXPECT_EQ(clan.logo, kGull);
  EXPECT_EQ(LocalUserClan::Clan()->LogoID, kGull);

  // The change of the minimum level above was sent as well.
  Windows().ShowInstantly(WindowType::ClanMenu);
  Settle();
  EXPECT_EQ(clan.minLevel, 1);
}

TEST_F(ClansMenu, TwoLeadersWhoRaiseTheClanAtOnceDoNotRaiseItTwice) {
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", player);
  for (int number = 1; number <= 8; ++number) backend.accounts.Create(Format("Owl{0}", number)).clan = clan.id;
  backend::Account& ann = backend.accounts.Create("Ann");
  ann.clan = clan.id;
  ann.info.vcur = 20'000;
  clan.ranks[ann.Id()] = static_cast<int>(MemberAccessLevel::Admin);
  Start();
  Windows().ShowInstantly(WindowType::ClanSettings);
  Click("ClanSettings/Upgrade");
  const int credits = player.info.vcur;
  backend.web.Answer(
      Format("/clan/ucl/&cid={0}&l=1&ccid={1}&cckey={2}", clan.id, ann.Id(), backend.accounts.OpenSession(ann)), "");
  Settle();
  ASSERT_EQ(LocalUserClan::Clan()->ClanLevel, 2);

  // The popup still shows the price of level 2. Level 3 is more expensive.
  Ref(OfPopup("Pay").GetComponent<Button>())->Click();
  Settle();
  EXPECT_EQ(clan.level, 2);
  EXPECT_EQ(player.info.vcur, credits);
  EXPECT_FALSE(Popup());
}

TEST_F(ClansMenu, WhoHasJoinedAnotherClanIsNotInTheWayWhenAllAreLetIn) {
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", player);
  backend::Account &ann = backend.accounts.Create("Ann"), &ben = backend.accounts.Create("Ben");
  for (const backend::Account* each : {&ann, &ben}) clan.applicants.push_back({.user = each->Id()});
  ben.clan = backend.accounts.CreateClan("Jays", "JAY", backend.accounts.Create("Cem")).id;
  Start();
  Windows().ShowInstantly(WindowType::ClanRequestsHandling);
  FrameLoop::Step();
  Ref(Windows().ActiveWindow()->GetComponent<ClanRequestsHandlingWindowV2>())->OnApproveAllRequestsBtnClicked();
  dynamic_cast<PromptPopupV2&>(*Ref(Popup())).OnYesBtnClicked();
  Settle();
  EXPECT_EQ(ann.clan, clan.id);
  EXPECT_TRUE(clan.applicants.empty());
  EXPECT_FALSE(Popup());
}

TEST_F(ClansMenu, WhoLosesHisRankWhileHeReadsAProfileReturnsToTheClanInsteadOfTheRequests) {
  backend::Account& ann = backend.accounts.Create("Ann");
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", ann);
  player.clan = clan.id;
  clan.ranks[player.Id()] = static_cast<int>(MemberAccessLevel::Admin);
  Start();
  Windows().ShowInstantly(WindowType::ClanRequestsHandling);
  PlayerInfoWindowV2::Open(ann.Id());
  AwaitFade();
  backend.web.Answer(Format("/clan/cmaccess/&uid={0}&cid={1}&mlvl={2}&ccid={3}&cckey={4}", player.Id(), clan.id,
                            static_cast<int>(MemberAccessLevel::User), ann.Id(), backend.accounts.OpenSession(ann)),
                     "");
  Settle();
  ASSERT_EQ(LocalUserClan::ClanMember()->MemberAccessLevel(), MemberAccessLevel::User);
  Press("escape");
  FrameLoop::Run(2);
  EXPECT_EQ(Active(), WindowType::ClanMenu);
  EXPECT_FALSE(Part("ClanRequests").IsActiveSelf());
}

TEST_F(ClansMenu, TheMembersOfAnotherClanAreShownFromTheFirstOne) {
  std::vector<int> clans;
  for (const char* tag : {"OWL", "JAY"}) {
    clans.push_back(backend.accounts.CreateClan(tag, tag, backend.accounts.Create(Format("{0}0", tag))).id);
    for (int number = 1; number < 20; ++number) {
      backend.accounts.Create(Format("{0}{1}", tag, number)).clan = clans.back();
    }
  }
  Start();
  const auto open = [this](int clan) {
    ClanInfoWindowV2::Open(clan);
    AwaitFade();
    Settle();
  };
  open(clans[0]);
  auto& members = Part<ScrollView>("ClanInfo/Members");
  members.SetVerticalPosition(0);
  ASSERT_NEAR(members.VerticalPosition(), 0, 0.01f);
  open(clans[1]);
  EXPECT_NEAR(members.VerticalPosition(), 1, 0.01f);
}

TEST_F(ClansMenu, AClanThatHasChangedItsDoorIsShownAnewAfterTheRefusal) {
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", backend.accounts.Create("Ann"));
  clan.access = static_cast<int>(ClanAccessType::Open);
  Start();
  ClanInfoWindowV2::Open(clan.id);
  AwaitFade();
  auto& window = *Ref(Windows().ActiveWindow()->GetComponent<ClanInfoWindowV2>());
  clan.access = static_cast<int>(ClanAccessType::ByInvite);
  window.OnEnterTheClanBtnClicked();
  Settle();
  ASSERT_TRUE(dynamic_cast<GameErrorPopupV2*>(Popup()));
  Popup()->Destroy();
  window.OnEnterTheClanBtnClicked();
  Settle();
  EXPECT_TRUE(clan.FindApplicant(player.Id()));
}

TEST_F(ClansMenu, NoHintInvitesToWhatThePlayerMayNotDo) {
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", backend.accounts.Create("Ann"));
  player.clan = clan.id;
  clan.ranks[player.Id()] = static_cast<int>(MemberAccessLevel::Admin);
  Start();
  Windows().ShowInstantly(WindowType::ClanSettings);
  EXPECT_FALSE(Part("ClanSettings/SavedHint").IsActive());
  LocalUserClan::RemoveClan(false);
  for (const bool hasFoundedOne : {false, true}) {
    LocalUserClan::SetHaveUserCreatedClan(hasFoundedOne);
    Windows().ShowInstantly(WindowType::ClanSearch);
    EXPECT_EQ(Part("ClanSearch/CreateHint").IsActive(), !hasFoundedOne);
    Windows().ShowInstantly(WindowType::Lobby);
  }
}

TEST_F(ClansMenu, AFounderWhoComesBackNeedNotAsk) {
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", player);
  clan.access = static_cast<int>(ClanAccessType::ByInvite);
  player.clan = 0;
  Start();
  ClanInfoWindowV2::Open(clan.id);
  AwaitFade();
  Settle();
  EXPECT_EQ(Part<LocalisedText>("ClanInfo/Apply/Label").Term(), "Clans/btnJoinOpenedClan");
  Click("ClanInfo/Apply");
  Settle();
  EXPECT_EQ(player.clan, clan.id);
}

TEST_F(ClansMenu, APopupOfTheClanClosesWithTheMembership) {
  backend.accounts.CreateClan("Owls", "OWL", player);
  Start();
  Windows().ShowInstantly(WindowType::ClanSettings);
  for (const char* button : {"ChangeName", "ChangeLogo"}) {
    Click(Format("ClanSettings/{0}", button));
    EXPECT_TRUE(Popup());
    if (std::string_view(button) == "ChangeName") Popup()->Destroy();
  }
  LocalUserClan::RemoveClan(false);
  EXPECT_FALSE(Popup());
}

TEST_F(ClansMenu, TheHeadShowsWhatOthersHaveChanged) {
  backend::Account &ann = backend.accounts.Create("Ann"), &ben = backend.accounts.Create("Ben");
  ann.info.vcur = ann.info.rcur = 1'000'000;
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", ann);
  player.clan = clan.id;
  clan.applicants.push_back({.user = ben.Id()});
  Start();
  Windows().ShowInstantly(WindowType::ClanMenu);
  FrameLoop::Step();
  EXPECT_THAT(TextOf("Head/Way/Title"), testing::EndsWith("Owls"));
  EXPECT_THAT(TextOf("Head/Clan/Online"), testing::HasSubstr("/2"));
  const std::string session =
      Format("&cid={0}&ccid={1}&cckey={2}", clan.id, ann.Id(), backend.accounts.OpenSession(ann));
  backend.web.Answer(Format("/clan/accept/&uid={0}{1}", ben.Id(), session), "");
  backend.web.Answer("/clan/cnamtag/" + session, "&data[name]=Hawks&data[tag]=HWK");
  Settle();
  EXPECT_THAT(TextOf("Head/Way/Title"), testing::EndsWith("Hawks"));
  EXPECT_THAT(TextOf("Head/Clan/Online"), testing::HasSubstr("/3"));
}

TEST_F(ClansMenu, ItsChatShowsWhichSendersAreOnline) {
  backend::Account& ann = backend.accounts.Create("Ann");
  player.clan = backend.accounts.CreateClan("Owls", "OWL", ann).id;
  Start();
  for (int line = 0; line < 40; ++line) LocalUserClan::Clan()->ProcessChatMessage({{ann.Id(), line + 1}, "Hello"});
  Windows().ShowInstantly(WindowType::ClanMenu);
  FrameLoop::Run(0.5f);
  const auto status = [] {
    const std::string& line = Ref(Part("ClanWindow/Log").GetComponentInChildren<ChatLineView>())
                                  ->Owner()
                                  .GetComponentInChildren<Text>()
                                  ->GetText();
    return line.find("Online") != line.npos ? "online" : line.find("In battle") != line.npos ? "in battle" : "";
  };
  EXPECT_STREQ(status(), "");

  ClanListener other(PeerProtocol::Udp);
  Connect(other, ann, *backend.Servers(ServerNetworkType::Clan)[0], "Clan");
  other.OperationRequest(clan::OperationCode::Join, player.clan, backend.clans.ApproveEntry(ann));
  FrameLoop::Run(1);
  other.OperationChangeState(0, 0);
  FrameLoop::Run(1);
  EXPECT_STREQ(status(), "online");
  // A changed status is no new message for a player who reads older ones.
  Part<ScrollView>("ClanWindow/Log").SetVerticalPosition(1);
  FrameLoop::Run(0.1f);
  other.OperationChangeState(5, 1);
  FrameLoop::Run(1);
  EXPECT_STREQ(status(), "in battle");
  EXPECT_FALSE(Part("ClanWindow/Newest").IsActive());
  other.Disconnect();
  FrameLoop::Run(1);
  EXPECT_STREQ(status(), "");
}

TEST_F(ClansMenu, TheSearchIsEmptiedByItsButtonAndFromTheBestClans) {
  Start();
  Windows().ShowInstantly(WindowType::ClanSearch);
  auto& query = Part<InputField>("ClanSearch/Query");
  EXPECT_FALSE(Part("ClanSearch/Clear").IsActive());
  query.SetText("Owls");
  Click("ClanSearch/Clear");
  EXPECT_EQ(query.GetText(), "");
  EXPECT_FALSE(Part("ClanSearch/Clear").IsActive());

  query.SetText("Owls");
  Windows().ShowInstantly(WindowType::ClanTopList);
  dynamic_cast<ClanTopListWindowV2&>(*Windows().ActiveWindow()).OnSearchBtnClicked();
  AwaitFade();
  EXPECT_EQ(Active(), WindowType::ClanSearch);
  EXPECT_EQ(query.GetText(), "");
}

TEST_F(ClansMenu, ItsMembersAreShownWithTheirCurrentNames) {
  backend::Account& ann = backend.accounts.Create("Ann");
  player.clan = backend.accounts.CreateClan("Owls", "OWL", ann).id;
  Start();
  const auto showMembers = [&] {
    Windows().ShowInstantly(WindowType::ClanMenu);
    Part<TabStripView>("ClanWindow/Tabs").ShowTab(ClanWindowV2::Info);
    Settle();
  };
  const auto names = [] {
    std::vector<std::string> texts;
    for (const Text* text : Part("ClanWindow").GetComponentsInChildren<Text>(false)) texts.push_back(text->GetText());
    return texts;
  };
  showMembers();
  ASSERT_THAT(names(), testing::Contains("Ann"));
  Windows().ShowInstantly(WindowType::Lobby);
  ann.info.un = "Eve";
  showMembers();
  EXPECT_THAT(names(), testing::Contains("Eve"));
  EXPECT_THAT(names(), testing::Not(testing::Contains("Ann")));
}

TEST_F(ClansMenu, AnOfficerWhoIsExcludedWhileHeReadsTheRequestsIsLedOutOfTheClan) {
  backend::Account& ann = backend.accounts.Create("Ann");
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", ann);
  player.clan = clan.id;
  clan.ranks[player.Id()] = static_cast<int>(MemberAccessLevel::Moder);
  Start();
  Windows().ShowInstantly(WindowType::ClanRequestsHandling);
  FrameLoop::Step();
  backend.web.Answer(Format("/clan/remove/&uid={0}&cid={1}&ccid={2}&cckey={3}", player.Id(), clan.id, ann.Id(),
                            backend.accounts.OpenSession(ann)),
                     "");
  Settle();
  AwaitFade();
  EXPECT_FALSE(LocalUserClan::Clan());
  EXPECT_EQ(Active(), WindowType::Lobby);
}

TEST_F(ClansMenu, WhoeverWasExcludedWhileHeWasAwayIsToldOnce) {
  backend::Account& ann = backend.accounts.Create("Ann");
  const int clan = player.clan = backend.accounts.CreateClan("Owls", "OWL", ann).id;
  const auto exclude = [&] {
    const std::string session = Format("&ccid={0}&cckey={1}", ann.Id(), backend.accounts.OpenSession(ann));
    backend.web.Answer(Format("/clan/remove/&uid={0}&cid={1}{2}", player.Id(), clan, session), "");
    ASSERT_EQ(player.clan, 0);
  };
  const auto readsNotice = [](float seconds) {
    return FrameLoop::RunUntil([] { return TextOf("TopNotifications/Clan/Name") == "[OWL] Owls"; }, seconds, 0.05f);
  };
  exclude();
  Start();
  EXPECT_TRUE(readsNotice(30));
  FrameLoop::Run(10);
  Restart();
  EXPECT_FALSE(readsNotice(10));

  // The connections are lost, but the game runs on.
  player.clan = clan;
  Restart();
  ASSERT_TRUE(LocalUserClan::Clan());
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Part("TopNotifications").IsActive(); }));
  backend.DropClients();
  FrameLoop::Step();
  exclude();
  EXPECT_TRUE(readsNotice(30));
  Settle();
  EXPECT_FALSE(LocalUserClan::Clan());
  EXPECT_EQ(player.excludedFrom, 0);
}

TEST_F(ClansMenu, WhoeverGetsNoAnswerIsTold) {
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", player);
  Start();
  backend.faults.dropEveryNth.Set(1);
  ClanManagerWrapper::LeaveClan();
  dynamic_cast<PromptPopupV2&>(*Ref(Popup())).OnYesBtnClicked();
  Settle();
  EXPECT_EQ(player.clan, clan.id);
  EXPECT_TRUE(dynamic_cast<GameErrorPopupV2*>(Popup()));

  // A list without a reply shows an error, not "nobody found".
  for (const WindowType list : {WindowType::ClanSearch, WindowType::ClanTopList, WindowType::Leadersboard}) {
    while (Popup()) Popup()->Destroy();
    Windows().ShowInstantly(list);
    FrameLoop::Run(0.1f);
    EXPECT_FALSE(Templates::FindPart(Windows().ActiveWindow()->Owner(), "Empty")->IsActive()) << "nobody knows yet";
    Settle();
    EXPECT_TRUE(dynamic_cast<GameErrorPopupV2*>(Popup())) << ToText(list);
  }
}
