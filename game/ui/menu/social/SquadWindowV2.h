#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/ui/List.h"
#include "game/social/Squad.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/ui/menu/social/ChatView.h"
#include "game/ui/menu/social/UserRows.h"

class MembersListPanelV2;
namespace engine {
class Button;
class CanvasGroup;
class Graphic;
class Image;
class LocalisedText;
class Text;
}  // namespace engine

// What the squad will fight: its kind, the mode and the map. The owner changes them here.
class SquadWindowHeadV2 : public engine::Component {
 public:
  void Fill(const Squad& squad);

  void OnLobbyTypeBtnClicked();
  void OnGameModeBtnClicked();
  void OnMapBtnClicked();
  static void Describe(engine::ClassBuilder<SquadWindowHeadV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _lobbyTypeLocLabel, _gameModeLocLabel, _mapNameLocLabel;
  engine::Ref<engine::Image> _lobbyTypeIcon, _gameModeIco, _mapTex;
  engine::Ref<engine::Graphic> _gameModeTint;
  std::vector<engine::Ref<engine::Button>> _buttons;
  std::vector<engine::Ref<engine::SceneObject>> _arrows;
};

// Friends and clan members who are there, and can be invited.
class OnlineUsersPanelV2 : public engine::Component {
 public:
  void Fill(const Squad& squad);
  static void Describe(engine::ClassBuilder<OnlineUsersPanelV2>& is);

 private:
  static PotentialSquadMemberStatus StatusOf(const Player& user, const Squad& squad);

  engine::ListOf<OnlineUsersPanelScrollListItemV2> _grid;
  engine::Ref<engine::Text> _onlineUsersCount;
};

// What the squad says. Who comes and goes is told, too, as long as the window is open.
class ChatPanelV2 : public engine::Component {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<ChatPanelV2>& is);

 private:
  void Add(const Squad::ChatMessage& message);
  void AddUserJoinedOrLeftMsgView(const Squad::Member& member, bool joined);

  engine::Ref<ChatView> _chat;
  std::vector<ChatView::Line> _lines;
  engine::Subscriptions _news;
};

// The room in which a squad gathers before its battles. Whoever leaves the window leaves the squad.
class SquadWindowV2 : public WindowBaseV2 {
 public:
  // The level is needed only to found a squad: a member may always open his own.
  static bool CanOpen();
  static void Open();               // founds a squad if the player has none
  static void OpenFor(int userID);  // and invites this friend

  void OnStartBattleBtnClicked();
  void OnLeaveSquadBtnClicked();
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SquadWindowV2>& is);

 private:
  void Fill();
  static void InvitePending();

  engine::Ref<OnlineUsersPanelV2> _onlineUsersPanel;
  engine::Ref<SquadWindowHeadV2> _head;
  engine::Ref<MembersListPanelV2> _openLobbyMembersListPanel, _privateLobbyMembersListPanel;
  engine::Ref<engine::Button> _startBattleBtn;
  engine::Ref<engine::SceneObject> _waitForOwner;
  engine::Ref<engine::LocalisedText> _needMore;
  engine::Subscriptions _news;
};
