#pragma once

#include "engine/ui/List.h"
#include "game/ui/menu/rooms/ChoiceView.h"
#include "game/uikit/views/Tabs.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

// Ties the player to one battle server and one game-logic server. That lasts until he frees himself, also without this
// window; for the game-logic server it ends with the next login.
class BattleModesSettingsTabV2 : public TabViewBaseV2 {
 public:
  void OnBattleServerClicked(const ServerConfigPtr& server);  // null: any
  void OnGMServerClicked(const ServerConfigPtr& server);      // connects anew
  void ResetSelectedBattleServerBtnClicked() { OnBattleServerClicked(nullptr); }
  void ResetSelectedGMServerBtnClicked() { OnGMServerClicked(nullptr); }
  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<BattleModesSettingsTabV2>& is);

 private:
  void Fill();

  engine::ListOf<ServerViewItemV2> _battlServersGrid, _gmGrid;
};

// Watches a room whose id is known, or wherever a player is.
class BattleModesSpectateTab : public TabViewBaseV2 {
 public:
  static constexpr const char* LAST_SPECTATED_USER_ID = "LAST_SPECTATED_USER_ID";  // a preference

  void OnBattleServerClicked(const ServerConfigPtr& server);
  void OnSpectateBtnClicked();       // needs a server
  void OnFindUsersRoomBtnClicked();  // asks the chosen server, or all of them
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override { _news.End(); }
  static void Describe(engine::ClassBuilder<BattleModesSpectateTab>& is);

 private:
  void FillBattleServersList();
  void UpdateSpectateBtnState();

  engine::ListOf<ServerViewItemV2> _battlServersGrid;
  engine::Ref<engine::InputField> _inputRoomID, _inputUserID;
  engine::Ref<engine::Button> _spectateRoomBtn, _findUsersRoomIDBtn;
  ServerConfigPtr _selectedServer;
  engine::Subscriptions _news;
};
