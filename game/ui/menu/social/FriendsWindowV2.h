/*
 * Declares the window that joins the friends list with the chat, requests and search tabs, and
 * holds the subscriptions that keep them current while it is enabled.
 */
#pragma once

#include "engine/base/Event.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class FriendsListPanelV2;
class FriendsWindowChatTabV2;
class FriendsWindowRequestsTabV2;
class FriendsWindowSearchTabV2;
class SmallNotificationViewV2;
class TabStripView;

// The friends on the left; tabs for private chat, friend requests and search on the right.
class FriendsWindowV2 : public WindowBaseV2 {
 public:
  // The values are compared with the tab strip's index, so their order must match the order of the
  // tabs there.
  enum Tab { Chat, Requests, Search };

  static void OpenChat(int userID);  // can be called in any window

  void ShowChat(int userID);
  void WriteTo(int userID);
  void OnCreateSquadBtnClicked();
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<FriendsWindowV2>& is);

 private:
  void Fill();

  engine::Ref<SmallNotificationViewV2> _messageNotificationView, _requestsNotificationView;
  engine::Ref<FriendsListPanelV2> _friendsListPanel;
  engine::Ref<TabStripView> _tabs;
  engine::Ref<FriendsWindowChatTabV2> _chatTab;
  engine::Ref<FriendsWindowRequestsTabV2> _requestsTab;
  engine::Ref<FriendsWindowSearchTabV2> _searchTab;
  engine::Ref<engine::SceneObject> _activeState, _inactiveState, _createSquadBtn;
  // Lives as long as the window object, so closing and reopening the window doesn't choose a
  // starting tab anew.
  bool _isFirstShowing = true;
  engine::Subscriptions _news;
};
