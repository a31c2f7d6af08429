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

// The squad's type, mode and map, which the owner can change.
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

// Online friends and clan members, with buttons to invite them.
class OnlineUsersPanelV2 : public engine::Component {
 public:
  void Fill(const Squad& squad);
  static void Describe(engine::ClassBuilder<OnlineUsersPanelV2>& is);

 private:
  static PotentialSquadMemberStatus StatusOf(const Player& user, const Squad& squad);

  engine::ListOf<OnlineUsersPanelScrollListItemV2> _grid;
  engine::Ref<engine::Text> _onlineUsersCount;
};

// The squad's chat. While the window is open, it also shows who joins and leaves.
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

// The squad's lobby before a battle. The back button leaves the squad.
class SquadWindowV2 : public WindowBaseV2 {
 public:
  // Whether the player may open the window. The minimum level applies only to creating a squad. Members of any level
  // can open theirs.
  static bool CanOpen();
  static void Open();               // creates a squad if the player has none
  static void OpenFor(int userID);  // also invites this friend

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
