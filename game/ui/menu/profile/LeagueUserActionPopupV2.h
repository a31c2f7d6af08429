#pragma once

#include <string>

#include "game/uikit/PopupInfoV2.h"

namespace engine {
class Button;
class LocalisedText;
class Text;
}  // namespace engine

// Actions for a player in a league's table. The closing result is the chosen action, and the caller carries it out.
class LeagueUserActionPopupV2 : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::LeagueUserActionPopup;
  static constexpr const char *ADD_TO_FRIENDS = "ADD_TO_FRIENDS", *INSPECT_USER = "INSPECT_USER";

  void Fill(const std::string& userName, int id);
  void OnInspectUserBtnClicked() { Destroy(INSPECT_USER); }
  void OnAddToFriendsBtnClicked() { Destroy(ADD_TO_FRIENDS); }
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<LeagueUserActionPopupV2>& is);

 private:
  engine::Ref<engine::Text> _userNameLabel;
  engine::Ref<engine::LocalisedText> _userIDLocParams;
  engine::Ref<engine::Button> _addToFriendsBtn;
};
