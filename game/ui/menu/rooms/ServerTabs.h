#pragma once

#include "engine/ui/List.h"
#include "game/ui/menu/rooms/ChoiceView.h"
#include "game/uikit/views/Tabs.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

// Lets testers select the battle server and the game-logic server. Both selections remain after the window is closed,
// until they are reset. The next login also resets the game-logic server.
class BattleModesSettingsTabV2 : public TabViewBaseV2 {
 public:
  void OnBattleServerClicked(const ServerConfigPtr& server);  // null resets the selection
  void OnGMServerClicked(const ServerConfigPtr& server);      // also reconnects
  void ResetSelectedBattleServerBtnClicked() { OnBattleServerClicked(nullptr); }
  void ResetSelectedGMServerBtnClicked() { OnGMServerClicked(nullptr); }
  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<BattleModesSettingsTabV2>& is);

 private:
  void Fill();

  engine::ListOf<ServerViewItemV2> _battlServersGrid, _gmGrid;
};

// Watches the room with an entered id, or the room of a player.
class BattleModesSpectateTab : public TabViewBaseV2 {
 public:
  static constexpr const char* LAST_SPECTATED_USER_ID = "LAST_SPECTATED_USER_ID";  // key in Preferences

  void OnBattleServerClicked(const ServerConfigPtr& server);
  void OnSpectateBtnClicked();       // a server must be selected
  void OnFindUsersRoomBtnClicked();  // searches the selected server, or all servers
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
