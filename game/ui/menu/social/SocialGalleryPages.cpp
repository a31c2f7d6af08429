// Gallery pages of friends and squads.

#include "engine/scene/FrameLoop.h"
#include "game/maps/settings/MapList.h"
#include "game/social/FriendsManager.h"
#include "game/social/SquadController.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/social/FriendsWindowV2.h"
#include "game/ui/menu/social/SquadPopups.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/Tabs.h"

using namespace engine;

namespace {

using social::FriendEntry, social::Entries;

Dictionary SampleUser(int id, const char* name, int level, UserOnlineStatus state) {
  // Writes the same kind of record that InitFriendsList reads, so the samples take the normal
  // loading path. The cast is needed because braces don't allow an int to narrow to int16_t.
  return WriteRecord(FriendEntry{.UserId = id,
                                 .Name = name,
                                 .UserLevel = static_cast<int16_t>(level),
                                 .Trophy = 900,
                                 .State = static_cast<int>(state)});
}

void MeetFriends(bool hasAny) {
  using enum UserOnlineStatus;
  FriendsManager& friends = FriendsManager::Instance();
  // An empty list is loaded explicitly, since FriendsManager is shared and may still hold the
  // friends of a page shown before.
  if (!hasAny) return friends.InitFriendsList({});
  // The friends cover the three online states, with two of them offline. One name is very wide and
  // another contains a markup tag, which shows how the rows cope with such text.
  friends.InitFriendsList(
      {.Friends = {{SampleUser(1001, "Anchor_Anna", 12, Online), SampleUser(1002, "WWWWWWWWWWWWWWWW", 74, InBattle),
                    SampleUser(1003, "<size=99>Marks", 3, Online), SampleUser(1004, "Gull", 31, Offline),
                    SampleUser(1005, "Old Salt", 55, Offline)}},
       .InboxRequests = {{SampleUser(1006, "Dock_Rat", 7, Online), SampleUser(1007, "Lighthouse", 22, Offline)}}});
  // Received and own messages alternate, so both sides of the conversation appear. The friends
  // must be loaded first, because a conversation belongs to a Friend object.
  const auto say = [&](int from, const char* text) {
    friends.ProcessPrivateMessageReception({{.UserID = from, .Time = 1}, text});
  };
  say(1001, "Up for a round at the harbour?");
  friends.AddLocalUserMessageToFriendConversation(1001, "In a minute. Let me fit the new scope first.");
  say(1001,
      "<size=99>Take your time</size> - the second squad of tonight is still looking for somebody who can hold "
      "the crane, and I told them that you are the one to ask.");
  friends.AddLocalUserMessageToFriendConversation(1001, "Ready!");
}

void ShowFriends(FriendsWindowV2::Tab tab, int talkWith = 0, bool hasAny = true) {
  // MeetFriends runs inside ShowWindow, through the callback, so capturing hasAny by reference is
  // sound: the call ends before this function returns.
  auto& window = dynamic_cast<FriendsWindowV2&>(MenuGallery::ShowWindow(WindowType::Friends, SamplePlayer::kNewcomer,
                                                                        [&](WindowBaseV2&) { MeetFriends(hasAny); }));
  const auto connect = [&] {  // shows the window as connected, although the gallery has no servers
    window.Owner().Find("Connected")->SetActive(true);
    window.Owner().Find("Disconnected")->SetActive(false);
  };
  connect();
  FrameLoop::Run(0.1f);  // lets the tabs initialise
  window.Owner().GetComponentInChildren<TabStripView>(true)->ShowTab(tab);
  // ShowChat switches to the Chat tab itself, so a talkWith other than 0 overrides the tab
  // requested above.
  if (talkWith) window.ShowChat(talkWith);
  // Changing the tab or the friend runs the window's Fill, which sets the state from the real
  // connection and undoes the first call. This must therefore stay the last step.
  connect();
}

// Creates a squad of either type. The player is its owner if `owner` is 7.
void GatherSquad(Squad::LobbyType type, GameModeType mode, int owner, const char* map) {
  // Members 1001 and 1002 are thereby friends of the player too, while 1008 and 1009 are not.
  MeetFriends(true);
  // Just the member with card 2 gets a clan tag, so the list shows names with and without one.
  const auto member = [](int id, const char* name, int team, int card, int level) {
    return WriteRecord(social::SquadPlayerEntry{.UserId = id,
                                                .Name = name,
                                                .Team = team,
                                                .Tag = card == 2 ? "GULL" : "",
                                                .CardId = card,
                                                .UserLevel = static_cast<int16_t>(level)});
  };
  Entries members = {member(7, "Ranger_07", 1, 1, 12), member(1001, "Anchor_Anna", 2, 2, 31)};
  // An open squad keeps two members, one in each team. A private one gets three more, which makes
  // three in team 1 (7, 1002, 1009) and two in team 2 (1001, 1008).
  if (type == Squad::LobbyType::Private) {
    members.push_back(member(1002, "WWWWWWWWWWWWWWWW", 1, 3, 74));
    members.push_back(member(1008, "<size=99>Marks", 2, 5, 3));
    members.push_back(member(1009, "Lighthouse", 1, 4, 22));
  }
  SquadController& squads = SquadController::Instance();
  // The controller is shared by the pages. Unsubscribing first means it ends up subscribed once,
  // however many squad pages ran before, and it must be listening before the join result below is
  // raised.
  squads.Unsubscribe();
  squads.Subscribe();
  SocialNetworkManager& server = SocialNetworkManager::Instance();
  // Raises the results that a server would send, so the squad is built by the controller's own
  // handlers and not written into it directly.
  server.OnJoinedToSquadOpDone({5, members, type, mode, map, owner}, social::ReturnCode::Ok);
  server.OnNewSquadChatMessageEvent({{.UserID = 1001, .Time = 1}, 5, "Who takes the crane?"});
  server.OnNewSquadChatMessageEvent({{.UserID = 7, .Time = 2}, 5, "Me."});
}

void ShowSquad(Squad::LobbyType type, GameModeType mode, int owner = 7, const char* map = "Harbor") {
  MenuGallery::ShowWindow(WindowType::SquadWindow, SamplePlayer::kNewcomer,
                          [&](WindowBaseV2&) { GatherSquad(type, mode, owner, map); });
  // Announces a member who is already in the squad, after the window is open. Both dereferences
  // rely on GatherSquad, which creates a squad with member 1001 for either type.
  SquadController::Instance().OnNewMemberJoinedEvent(*SquadController::Instance().CurrentSquad()->FindMember(1001));
}

void ShowInvitation() {
  MenuGallery::ShowWindow(WindowType::Friends, SamplePlayer::kNewcomer);
  // The window must be open before the invitation arrives, and the frames run afterwards let its
  // effects play out.
  SquadController::Instance().OnInvitationReceivedEvent({5, 1001, "WWWWWWWWWWWWWWWW", "GULL"});
  FrameLoop::Run(1);
}

template <class Popup>
Popup& ShowChoice() {
  // Popups are shown without a window around them, so the sample player has to be signed in here.
  // The reference returned lets a page fill the popup with its own data.
  SamplePlayer::SignIn(SamplePlayer::kNewcomer);
  return *PopupManagerV2::Instance().Show<Popup>();
}

// Each entry pairs a page name with the function that builds it. SocialDisconnected calls
// ShowWindow directly, because ShowFriends would switch the window to its connected look.
const Gallery::Pages pages = {
    {"SocialChat", [] { ShowFriends(FriendsWindowV2::Chat, 1001); }},
    {"SocialChatOffline", [] { ShowFriends(FriendsWindowV2::Chat, 1004); }},
    {"SocialRequests", [] { ShowFriends(FriendsWindowV2::Requests); }},
    {"SocialSearch", [] { ShowFriends(FriendsWindowV2::Search); }},
    {"SocialNoFriends", [] { ShowFriends(FriendsWindowV2::Search, 0, false); }},
    {"SocialInvitation", &ShowInvitation},
    {"SocialSquad", [] { ShowSquad(Squad::LobbyType::Open, GameModeType::DEATHMATCH); }},
    {"SocialSquadGuest", [] { ShowSquad(Squad::LobbyType::Open, GameModeType::TEAM_DEATHMATCH, 1001, "Default"); }},
    {"SocialSquadTeams", [] { ShowSquad(Squad::LobbyType::Private, GameModeType::TEAM_DEATHMATCH); }},
    {"SocialSquadAll", [] { ShowSquad(Squad::LobbyType::Private, GameModeType::DEATHMATCH); }},
    {"SocialSquadKind", [] { ShowChoice<SelectSquadLobbyTypePopup>(); }},
    {"SocialSquadMode", [] { ShowChoice<SelectSquadGameModePopup>().Fill(GameModeType::TEAM_DEATHMATCH); }},
    {"SocialSquadMap",
     [] {
       auto& popup = ShowChoice<SelectSquadMapPopup>();
       std::vector<MapPtr> maps = MapList::GetAllowedMaps(GameModeType::TEAM_DEATHMATCH);
       // The default map goes to the front of the choices. It also keeps the list from being
       // empty, so maps.back() below is valid; with no allowed maps, the default one is selected.
       maps.insert(maps.begin(), Map::GetDefaultMap());
       popup.Fill(maps, maps.back());
     }},
    {"SocialDisconnected", [] { MenuGallery::ShowWindow(WindowType::Friends, SamplePlayer::kNewcomer); }},
};

}  // namespace
