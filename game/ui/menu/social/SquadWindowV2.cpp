#include "game/ui/menu/social/SquadWindowV2.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/render/Sprite.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/assets/Ico.h"
#include "game/core/config/Configuration.h"
#include "game/core/services/BadWordFilter.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClanMember.h"
#include "game/social/FriendsManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/SquadController.h"
#include "game/social/SquadInvitationManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/PreHomeSteps.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/modes/ModeLook.h"
#include "game/ui/menu/profile/PlayerInfoWindowV2.h"
#include "game/ui/menu/social/SocialNews.h"
#include "game/ui/menu/social/SquadMembersPanels.h"
#include "game/ui/menu/social/SquadPopups.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

ENGINE_DESCRIBE(SquadWindowHeadV2) {
  using Self = SquadWindowHeadV2;
  is.Fields<&Self::_lobbyTypeLocLabel, &Self::_gameModeLocLabel, &Self::_mapNameLocLabel, &Self::_lobbyTypeIcon,
            &Self::_gameModeIco, &Self::_mapTex, &Self::_gameModeTint, &Self::_buttons, &Self::_arrows>();
  is.Methods<&Self::OnLobbyTypeBtnClicked, &Self::OnGameModeBtnClicked, &Self::OnMapBtnClicked>();
}
ENGINE_DESCRIBE(OnlineUsersPanelV2) {
  is.Fields<&OnlineUsersPanelV2::_grid, &OnlineUsersPanelV2::_onlineUsersCount>();
}
ENGINE_DESCRIBE(ChatPanelV2) {
  is.Fields<&ChatPanelV2::_chat>();
}
ENGINE_DESCRIBE(SquadWindowV2) {
  using Self = SquadWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_onlineUsersPanel, &Self::_head, &Self::_openLobbyMembersListPanel,
            &Self::_privateLobbyMembersListPanel, &Self::_startBattleBtn, &Self::_waitForOwner, &Self::_needMore>();
  is.Methods<&Self::OnStartBattleBtnClicked, &Self::OnLeaveSquadBtnClicked>();
}

namespace {

SquadController& Squads() {
  return SquadController::Instance();
}

bool IsInSquad(int userID) {
  return Squads().CurrentSquad() && Squads().CurrentSquad()->FindMember(userID);
}

// Shows the squad again when the menu opens, for instance after a battle.
Routine ReturnToSquad() {
  if (Squads().CurrentSquad()) SquadWindowV2::Open();
  co_return;
}
[[maybe_unused]] const bool returnsToSquad = PreHomeSteps::Add(PreHomeStep::Squad, &ReturnToSquad);

}  // namespace

// --- options

void SquadWindowHeadV2::Fill(const Squad& squad) {
  for (const Ref<Button>& button : _buttons) button->SetInteractable(squad.IsLocalUserSquadOwner());
  for (const Ref<SceneObject>& arrow : _arrows) arrow->SetActive(squad.IsLocalUserSquadOwner());
  const bool isPrivate = squad.Type == Squad::LobbyType::Private;
  _lobbyTypeLocLabel->SetTerm(isPrivate ? "Popups/txtSquadCustomGame" : "Popups/txtSquadRatingGame");
  _lobbyTypeIcon->SetSprite(SpriteAtlasCache::Sign(isPrivate ? "IcoPrivateLobby" : "ico_SquadRatingGame"));
  const GameModeType mode = squad.MyRoomSettings.GameMode();
  _gameModeLocLabel->SetTerm(GameModeTypeUtils::GameModeLocaliaztionTerm(mode));
  _gameModeIco->SetSprite(ModeLook::Icon(mode));
  _gameModeTint->SetColor(ModeLook::Of(mode).color);
  const MapPtr& map = squad.MyRoomSettings.Map();
  _mapNameLocLabel->SetTerm(map->NameLocTerm());
  _mapTex->Owner().SetActive(!map->IsDefault());
  if (!map->IsDefault()) _mapTex->SetSprite(map->Ico().Sprite());
}

void SquadWindowHeadV2::OnLobbyTypeBtnClicked() {
  if (!Squads().CurrentSquad()) return;
  auto* const popup = PopupManagerV2::Instance().Show<SelectSquadLobbyTypePopup>();
  if (!popup) return;
  popup->AddDestroyEventListener(this, [](const std::string& result, const std::any& data) {
    const Squad* const squad = Squads().CurrentSquad();
    if (result != SelectSquadLobbyTypePopup::LOBBY_TYPE_CHANGED || !squad) return;
    const auto type = std::any_cast<Squad::LobbyType>(data);
    if (!squad->CanSetLobbyType(type)) return;
    const bool losesMembers = type == Squad::LobbyType::Open && squad->Members().size() > 1;
    if (!losesMembers) {
      Squads().SetSquadType(type);
      return;
    }
    auto* const question = PopupManagerV2::Instance().Show<PromptPopupV2>();
    question->FillWithLocalization("Popups/allSquadPlayersWillBeKicked_title",
                                   "Popups/allSquadPlayersWillBeKicked_desc");
    question->FillButtonsWithLocalization("Gui/btnOk", "Popups/btnCancel");
    question->AddDestroyEventListener(question, [type](const std::string& answer, const std::any&) {
      if (answer == PromptPopupV2::YES_BTN_CLICKED) Squads().SetSquadType(type);
    });
  });
}

void SquadWindowHeadV2::OnGameModeBtnClicked() {
  const Squad* const squad = Squads().CurrentSquad();
  auto* const popup = squad ? PopupManagerV2::Instance().Show<SelectSquadGameModePopup>() : nullptr;
  if (!popup) return;
  popup->Fill(squad->MyRoomSettings.GameMode());
  popup->AddDestroyEventListener(this, [](const std::string& result, const std::any& data) {
    const Squad* const current = Squads().CurrentSquad();
    if (result != SelectSquadGameModePopup::GAME_TYPE_CHOOSED || !current) return;
    const auto mode = std::any_cast<GameModeType>(data);
    if (mode != current->MyRoomSettings.GameMode()) Squads().SetGameMode(mode);
  });
}

void SquadWindowHeadV2::OnMapBtnClicked() {
  const Squad* const squad = Squads().CurrentSquad();
  auto* const popup = squad ? PopupManagerV2::Instance().Show<SelectSquadMapPopup>() : nullptr;
  if (!popup) return;
  std::vector<MapPtr> maps = MapList::GetAllowedMaps(squad->MyRoomSettings.GameMode());
  maps.push_back(Map::GetDefaultMap());
  std::ranges::sort(maps, [](const MapPtr& a, const MapPtr& b) { return *a < *b; });
  popup->Fill(maps, squad->MyRoomSettings.Map());
  popup->AddDestroyEventListener(this, [](const std::string& result, const std::any& data) {
    if (result == SelectSquadMapPopup::MAP_CHANGED) Squads().SetMap(std::any_cast<MapPtr>(data));
  });
}

// --- players to invite

PotentialSquadMemberStatus OnlineUsersPanelV2::StatusOf(const Player& user, const Squad& squad) {
  using enum PotentialSquadMemberStatus;
  if (squad.IsFull()) return CantSendInvitation;
  if (squad.FindMember(user.UserID)) return InviteHasBeenSent;
  if (user.OnlineStatus() == UserOnlineStatus::InBattle) return InBattle;
  const bool isInvited = ConnectionManager::SquadInvitationManager().HaveSentInvitation(squad.ID, user.UserID);
  return isInvited ? InviteHasBeenSent : InviteHasNotBeenSent;
}

void OnlineUsersPanelV2::Fill(const Squad& squad) {
  std::vector<const Player*> users;
  const auto add = [&](const Player& user) {
    const bool isListed = std::ranges::count(users, user.UserID, [](const Player* each) { return each->UserID; }) > 0;
    if (user.UserID != LocalUser::UserID() && user.OnlineStatus() != UserOnlineStatus::Offline && !isListed) {
      users.push_back(&user);
    }
  };
  if (const ClanExtended* const clan = LocalUserClan::Clan()) {
    for (const auto& [id, member] : clan->Members) add(*member);
  }
  for (const auto& each : FriendsManager::Instance().Friends()) add(*each);

  const BaseUsersListPanelScrollItemV2::Callbacks callbacks = {
      .onClicked = {this, [](int userID) { PlayerInfoWindowV2::Open(userID); }},
      .onFirst = {this, [](int userID) { Squads().InviteMember(userID); }}};
  FillList(_grid, static_cast<int>(users.size()), [&](int index, OnlineUsersPanelScrollListItemV2& row) {
    const Player& user = *users[index];
    row.Fill(user, callbacks);
    row.UpdateMemberStatus(user.OnlineStatus(), IsInSquad(user.UserID));
    row.SetStatus(StatusOf(user, squad));
  });
  _onlineUsersCount->SetText(ToText(users.size()));
}

// --- chat

void ChatPanelV2::OnCreate() {
  _chat->OnWritten = [](const std::string& text) { return Squads().SendChatMessage(text); };
}

void ChatPanelV2::OnEnable() {
  _lines.clear();
  if (const Squad* const squad = Squads().CurrentSquad()) {
    for (const Squad::ChatMessage& message : squad->ChatMessages()) Add(message);
  }
  _chat->Fill(_lines);
  Squads().OnNewChatMessageReceivedEvent.Add(_news, [this](const Squad::ChatMessage& message) {
    Add(message);
    _chat->Fill(_lines);
  });
  Squads().OnNewMemberJoinedEvent.Add(_news, [this](Squad::Member& who) { AddUserJoinedOrLeftMsgView(who, true); });
  Squads().OnMemberLeftEvent.Add(_news, [this](Squad::Member& who) { AddUserJoinedOrLeftMsgView(who, false); });
  Squads().OnMemberHasBeenKickedEvent.Add(
      _news, [this](Squad::Member& who, Squad::Member*) { AddUserJoinedOrLeftMsgView(who, false); });
}

void ChatPanelV2::Add(const Squad::ChatMessage& message) {
  _lines.push_back({message.SenderID, message.SenderName, message.Text});
}

void ChatPanelV2::AddUserJoinedOrLeftMsgView(const Squad::Member& member, bool joined) {
  const char* const term = joined ? "Clans/txtUserJoinedTheClan" : "Clans/txtUserLeftTheClan";
  _lines.push_back({.text = member.FullName() + " " + Localisation::Translate(term)});
  _chat->Fill(_lines);
}

// --- the window

bool SquadWindowV2::CanOpen() {
  return Squads().CurrentSquad() || LocalUser::Level() >= Configuration::MinLevelToUseSquads;
}

void SquadWindowV2::Open() {
  if (!CanOpen()) {
    return Log::Error(
        "[SquadWindow.Open()] Can`t open squad window because user level is too low. LocalUser.Level={0}, "
        "MinLevelToUseSquads={1}",
        LocalUser::Level(), Configuration::MinLevelToUseSquads);
  }
  const auto show = [] {
    if (Squads().CurrentSquad() && WindowsManagerV2::Instance())
      WindowsManagerV2::Instance()->Show(WindowType::SquadWindow);
  };
  if (Squads().CurrentSquad()) return show();
  Squads().CreateSquad(Squad::LobbyType::Open, Squad::GetDefaultMapMode(), "map_Default_name",
                       {kNoOwner, [show](bool isCreated) {
                          if (isCreated) show();
                        }});
}

void SquadWindowV2::OpenFor(int userID) {
  Open();
  Squads().InviteFriendOnSquadCreated = userID;
  InvitePending();
}

// Sends the pending invitation once the squad is ready and the friend is online.
void SquadWindowV2::InvitePending() {
  const Friend* const other = FriendsManager::Instance().FindFriend(Squads().InviteFriendOnSquadCreated);
  const Squad* const squad = Squads().CurrentSquad();
  if (!other || other->OnlineStatus() != UserOnlineStatus::Online || !squad || !squad->IsInited()) return;
  Squads().InviteFriendOnSquadCreated = 0;
  if (!squad->FindMember(other->UserID)) Squads().InviteMember(other->UserID);
}

void SquadWindowV2::OnEnable() {
  const auto refresh = [this] { Fill(); };
  FollowSquad(_news, refresh);
  FollowFriends(_news, [this] {
    Fill();
    InvitePending();
  });
  FollowClanPresence(_news, refresh);
  Squads().OnMemberTeamChangedEvent.Add(_news, [](Squad::Member&) { InvitePending(); });
  const auto toLobby = [] { WindowsManagerV2::Instance()->Show(WindowType::Lobby); };
  Squads().OnLocalUserLeftEvent.Add(_news, [toLobby](bool) { toLobby(); });
  Squads().OnMemberHasBeenKickedEvent.Add(_news, [toLobby](Squad::Member& who, Squad::Member*) {
    if (who.UserID == LocalUser::UserID()) toLobby();
  });
  if (MainMenuHeadV2* const head = WindowsManagerV2::Instance()->Head()) {
    head->SetBackBtnClickHandler({this, &SquadWindowV2::OnLeaveSquadBtnClicked});
  }
  Fill();
  InvitePending();
  const auto isMakingSquad = [this] {
    const Squad* const squad = Squads().CurrentSquad();
    return Owner().IsActive() && squad && !squad->IsInited();
  };
  if (isMakingSquad()) WaitingPopupV2::ShowPopupWhile({this, isMakingSquad}, 300);
}

void SquadWindowV2::OnDisable() {
  _news.End();
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  if (windows && windows->Head()) windows->Head()->SetBackBtnClickHandler({});
}

void SquadWindowV2::Fill() {
  const Squad* const squad = Squads().CurrentSquad();
  if (!squad) return;
  const bool isPrivate = squad->Type == Squad::LobbyType::Private;
  _head->Fill(*squad);
  _openLobbyMembersListPanel->Owner().SetActive(!isPrivate);
  _privateLobbyMembersListPanel->Owner().SetActive(isPrivate);
  (isPrivate ? _privateLobbyMembersListPanel : _openLobbyMembersListPanel)->Fill(*squad);
  _onlineUsersPanel->Fill(*squad);
  const bool isOwner = squad->IsLocalUserSquadOwner(), hasOtherMembers = squad->Members().size() > 1;
  _startBattleBtn->Owner().SetActive(isOwner);
  _startBattleBtn->SetInteractable(hasOtherMembers);
  _waitForOwner->SetActive(!isOwner);
  _needMore->Owner().SetActive(isOwner && !hasOtherMembers);
  const Friend* const awaited = FriendsManager::Instance().FindFriend(Squads().InviteFriendOnSquadCreated);
  const bool isInBattle = awaited && awaited->OnlineStatus() == UserOnlineStatus::InBattle;
  _needMore->SetTerm(isInBattle ? "Social/txtInvitedLater" : "Social/txtNeedMore");
  if (isInBattle) _needMore->SetParameter("NAME", Text::WithoutMarks(BadWordFilter::Check(awaited->Name, true)));
}

void SquadWindowV2::OnStartBattleBtnClicked() {
  Squad* const squad = Squads().CurrentSquad();
  if (squad && squad->IsLocalUserSquadOwner()) RoomConnectorsFactory::FindSquadRoom(squad);
}

// Leaves the squad. OnLocalUserLeftEvent then shows the lobby. Without a squad, the lobby is shown at once.
void SquadWindowV2::OnLeaveSquadBtnClicked() {
  if (!Squads().LeaveCurrentSquad({}) && !Squads().CurrentSquad()) {
    WindowsManagerV2::Instance()->Show(WindowType::Lobby);
  }
}
