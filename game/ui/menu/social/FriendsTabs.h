#pragma once

#include "engine/ui/List.h"
#include "game/records/JsonRatings.h"
#include "game/ui/menu/social/UserRows.h"
#include "game/uikit/views/Tabs.h"

class ChatView;
namespace engine {
class InputField;
class LocalisedText;
class Text;
}  // namespace engine

// The private chat with one friend.
class FriendsWindowChatTabV2 : public TabViewBaseV2 {
 public:
  int ActiveFriend() const { return _friendID; }  // 0: none
  void SetFriend(int userID);
  void Write();  // gives the input field the keyboard focus
  void Fill();

  void OnCreate() override;
  static void Describe(engine::ClassBuilder<FriendsWindowChatTabV2>& is);

 private:
  engine::Ref<BaseUsersListPanelScrollItemV2> _friendRow;
  engine::Ref<ChatView> _chatPanel;
  engine::Ref<engine::SceneObject> _chat, _addFriendsToUseChatWarningMsg, _selectAnyFriendToUseChatMsg;
  int _friendID = 0;
};

// Incoming friend requests.
class FriendsWindowRequestsTabV2 : public TabViewBaseV2 {
 public:
  void Fill();
  static void Describe(engine::ClassBuilder<FriendsWindowRequestsTabV2>& is);

 private:
  engine::ListOf<FriendsWindowRequestsTabScrollItemV2> _grid;
};

// Searches for players by part of their name, or by their id.
class FriendsWindowSearchTabV2 : public TabViewBaseV2 {
 public:
  static constexpr size_t kMaxQueryLength = 30;
  bool Search(std::string name);  // returns false if no request was sent
  void Fill();

  void OnSearchBtnClicked();
  void OnOwnIDClicked();  // copies the id, so that the player can send it to friends
  void OnCreate() override;
  static void Describe(engine::ClassBuilder<FriendsWindowSearchTabV2>& is);

 private:
  void OnSearchCompleted(const std::string& reply);

  engine::Ref<engine::InputField> _queryInput;
  engine::ListOf<FriendsWindowSearchTabScrollItemV2> _searchingResultsGrid;
  engine::Ref<engine::LocalisedText> _emptyResultsState, _ownID;
  std::vector<JSON_Friend> _found;
  bool _isSearching = false;
};
