#include "game/debug/SocialConsole.h"

#include <ranges>

#include "engine/base/Log.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/session/BattleManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/social/FriendsManager.h"
#include "game/social/FriendsTempDateManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"

using namespace engine;

namespace {

SocialNetworkManager& Social() {
  return ConnectionManager::SocialNetworkManager();
}

social::SquadProfile OwnProfile() {
  const ClanExtended* const clan = LocalUserClan::Clan();
  return {.Name = LocalUser::Name(),
          .Tag = clan ? clan->Tag : "",
          .UserLevel = LocalUser::Level(),
          .ClanLogoId = clan ? clan->LogoID : 0};
}

bool CreateSquad(Squad::LobbyType type) {
  return Social().SendOpCreateSquad(OwnProfile(), type, Squad::GetDefaultMapMode(), "Default");
}

void ShowPlayers() {
  std::string text = Format("{0} ({1})", LocalUser::Name(), LocalUser::UserID());
  const auto add = [&text](const char* group, const auto& players) {
    text += Format("\n{0}:", group);
    for (const auto& player : players) text += Format(" {0} ({1})", player->Name, player->UserID);
  };
  if (const ClanExtended* clan = LocalUserClan::Clan()) {
    size_t chatLines = 0;
    for (const auto& [sender, lines] : clan->ChatMessages) chatLines += lines.size();
    add(Format("Clan {0}, {1} chat lines", clan->Name, chatLines).c_str(), std::views::values(clan->Members));
  }
  if (const Squad* squad = SquadController::Instance().CurrentSquad()) add("Squad", squad->Members());
  add("Friends", FriendsManager::Instance().Friends());
  add("Want to be friends", FriendsManager::Instance().InboxRequests());
  add("Asked to be friends", FriendsManager::Instance().OutboxRequests());
  text += "\nIn the last battle:";
  for (const auto& player : FriendsTempDateManager::Instance().LastBattleFriendsManager.LastBattlePlayers())
    text += Format(" {0} ({1})", player.Name, player.ID);
  if (const BattleManager* battle = ConnectionManager::BattleServerConnectionController().Battle()) {
    text += Format("\nRoom of {0}:", battle->BattlePlayers().size());
    for (const auto& player : battle->BattlePlayers())
      text += Format(" {0} ({1})", player->UserName(), player->UserID());
  }
  Log::Info("[SocialConsole] {0}", text);
}

}  // namespace

void SocialConsole::OnStart() {
  Console::AddAction(this, "Show players", &ShowPlayers);
  SquadController::Instance().OnInvitationReceivedEvent.Add(this, [this](const Squad::ReceivedInvitation& invitation) {
    Log::Info("[SocialConsole] {0} invites to squad {1}", invitation.InviterName, invitation.SquadID);
    _invitingSquad = invitation.SquadID;
  });
  const auto add = [this](const char* name, std::function<bool()> send) {
    Console::AddAction(this, name, [=] {
      if (!send()) Log::Error("[SocialConsole] Not sent: {0}", name);
    });
  };
  add("Clan chat", [this] { return ConnectionManager::ClanNetworkManager().SendChatMessage(_chatText.Get()); });
  add("Set clan logo", [this] {
    const ClanExtended* const clan = LocalUserClan::Clan();
    return clan && ClansAjaxManager::Instance().SetLogoId(*clan, _clanLogo.Get(), {}) == ClanRequestState::OK;
  });
  add("Upgrade clan", [] {
    const ClanExtended* const clan = LocalUserClan::Clan();
    return clan && ClansAjaxManager::Instance().UpgradeClan(*clan) == ClanRequestState::OK;
  });
  add("Create squad", [] { return CreateSquad(Squad::LobbyType::Open); });
  add("Create private squad", [] { return CreateSquad(Squad::LobbyType::Private); });
  add("Accept squad invitation",
      [this] { return _invitingSquad != 0 && Social().SendOpJoinSquad(_invitingSquad, OwnProfile()); });
  add("Invite to squad", [this] { return Social().SendOpInviteToSquad(_otherUser.Get()); });
  add("Squad chat", [this] { return Social().SendOpSquadChatMessage(_chatText.Get()); });
  add("Leave squad", [] { return Social().SendOpLeaveSquad(); });
  add("Ask to be friends", [this] { return Social().SendOpAddFriendRequest(_otherUser.Get()); });
  add("Accept friend", [this] { return Social().SendOpAcceptFriendRequest(_otherUser.Get()); });
  add("Remove friend", [this] { return Social().SendOpRemoveFriendRequest(_otherUser.Get()); });
  add("Private chat",
      [this] { return Social().SendOpSendPrivateChatMessageRequest(_otherUser.Get(), _chatText.Get()); });
}
