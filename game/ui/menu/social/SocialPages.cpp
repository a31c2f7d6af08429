// The player's company in the gallery.

#include "engine/scene/FrameLoop.h"
#include "game/social/FriendsManager.h"
#include "game/ui/gallery/Gallery.h"
#include "game/ui/gallery/SamplePlayer.h"
#include "game/ui/menu/frame/MenuGallery.h"
#include "game/ui/menu/social/FriendsWindowV2.h"
#include "game/uikit/views/Tabs.h"

using namespace engine;

namespace {

using social::FriendEntry, social::Entries;

Dictionary SampleUser(int id, const char* name, int level, UserOnlineStatus state) {
  // Going through a record gives the sample the shape of loaded data. Each sample has the same
  // trophy count; just the id, name, level and state vary.
  return WriteRecord(FriendEntry{.UserId = id,
                                 .Name = name,
                                 .UserLevel = static_cast<int16_t>(level),
                                 .Trophy = 900,
                                 .State = static_cast<int>(state)});
}

void MeetFriends(bool hasAny) {
  using enum UserOnlineStatus;
  FriendsManager& friends = FriendsManager::Instance();
  // Returns before any message is added, as there is no friend to hold a conversation.
  if (!hasAny) return friends.InitFriendsList({});
  // Three friends can be written to and two are offline; 1001 and 1004 serve the two chat pages.
  // The two requests come from people outside the friends list.
  friends.InitFriendsList(
      {.Friends = {{SampleUser(1001, "Anchor_Anna", 12, Online), SampleUser(1002, "WWWWWWWWWWWWWWWW", 74, InBattle),
                    SampleUser(1003, "<size=99>Marks", 3, Online), SampleUser(1004, "Gull", 31, Offline),
                    SampleUser(1005, "Old Salt", 55, Offline)}},
       .InboxRequests = {{SampleUser(1006, "Dock_Rat", 7, Online), SampleUser(1007, "Lighthouse", 22, Offline)}}});
  // Each received message carries the same time, so the order of the calls gives the order of the
  // talk.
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
  // The sample friends are loaded from the callback that ShowWindow receives. The cast to a
  // reference throws if the window is of another type, so a wrong type can't go unnoticed.
  auto& window = dynamic_cast<FriendsWindowV2&>(MenuGallery::ShowWindow(WindowType::Friends, SamplePlayer::kNewcomer,
                                                                        [&](WindowBaseV2&) { MeetFriends(hasAny); }));
  const auto connect = [&] {  // the gallery has no servers
    window.Owner().Find("Connected")->SetActive(true);
    window.Owner().Find("Disconnected")->SetActive(false);
  };
  // Called before the frames run, so that the tabs are active and can wake, and once more at the
  // end, because filling the window restores the disconnected look.
  connect();
  FrameLoop::Run(0.1f);  // the tabs wake
  window.Owner().GetComponentInChildren<TabStripView>(true)->ShowTab(tab);
  // With 0 no friend is chosen here, and the window decides by itself whom the chat shows.
  if (talkWith) window.ShowChat(talkWith);
  connect();
}

// SocialChat opens a friend who is online and SocialChatOffline one who is not, so the pages show
// the input both open and closed.
const Gallery::Pages pages = {
    {"SocialChat", [] { ShowFriends(FriendsWindowV2::Chat, 1001); }},
    {"SocialChatOffline", [] { ShowFriends(FriendsWindowV2::Chat, 1004); }},
    {"SocialRequests", [] { ShowFriends(FriendsWindowV2::Requests); }},
    {"SocialSearch", [] { ShowFriends(FriendsWindowV2::Search); }},
    {"SocialNoFriends", [] { ShowFriends(FriendsWindowV2::Search, 0, false); }},
    {"SocialDisconnected", [] { MenuGallery::ShowWindow(WindowType::Friends, SamplePlayer::kNewcomer); }},
};

}  // namespace
