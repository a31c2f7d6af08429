/*
 * Lets testers pick servers and watch rooms. One tab stores its battle and game-logic choices in
 * ServerConfigManager, outside the window. The other takes that battle server as its starting
 * choice, but keeps later clicks to itself, and joins as a spectator by room id or by user id.
 * Both build their rows with FillServers, and a click stores the server and fills the grid again
 * to move the frame. Entered ids pass through TakeId, so the join calls receive only positive
 * numbers.
 */
#include "game/ui/menu/rooms/ServerTabs.h"

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/rooms/RoomConnectorsFactory.h"

using namespace engine;

ENGINE_DESCRIBE(BattleModesSettingsTabV2) {
  using Self = BattleModesSettingsTabV2;
  is.Base<TabViewBaseV2>();
  is.Fields<&Self::_battlServersGrid, &Self::_gmGrid>();
  is.Methods<&Self::ResetSelectedBattleServerBtnClicked, &Self::ResetSelectedGMServerBtnClicked>();
}
ENGINE_DESCRIBE(BattleModesSpectateTab) {
  using Self = BattleModesSpectateTab;
  is.Base<TabViewBaseV2>();
  is.Fields<&Self::_battlServersGrid, &Self::_inputRoomID, &Self::_inputUserID, &Self::_spectateRoomBtn,
            &Self::_findUsersRoomIDBtn>();
  is.Methods<&Self::OnSpectateBtnClicked, &Self::OnFindUsersRoomBtnClicked>();
}

namespace {

using ServerChoice = Callback<const ServerConfigPtr&>;

void FillServers(const ListOf<ServerViewItemV2>& grid, ServerNetworkType type, const ServerConfigPtr& selected,
                 const ServerChoice& choose) {
  const BaseServersConfig::List& servers = ServerConfigManager::Instance().GetServers(type);
  FillList(grid, static_cast<int>(servers.size()), [&](int index, ServerViewItemV2& row) {
    const ServerConfigPtr& server = servers[index];
    // Servers are compared by content, and a null selection frames no row. The callback copies
    // both the pointer and `choose`, because it outlives this call. It has no owner itself; the
    // owner is the one bound in `choose`.
    row.Fill(*server, selected && *selected == *server, {kNoOwner, [server, choose] { choose(server); }});
  });
}

// Reads a positive id. If the text is not one, shows an error, clears the field and returns an empty optional. `what`
// is "Room" or "User".
std::optional<int> TakeId(InputField& input, const std::string& what, const char* method) {
  const std::string text = input.GetText();
  const auto id = ParseNumber<int>(text);
  if (id && *id > 0) return id;
  // An id that is present here was parsed but is not positive. For "Room", the text "-3" reports
  // ParsedRoomID=-3, while "abc" reports that the room id can't be parsed.
  const std::string error = id ? Format("{0} id must be greater then 0! Parsed{0}ID={1}", what, *id)
                               : Format("Can't parse {0} id from string '{1}'!", ToLower(what), text);
  Log::Error("[SpectateRoomTab.{0}] {1}", method, error);
  ShowGameError({.title = "Error!", .text = error});
  input.SetText("");
  return std::nullopt;
}

}  // namespace

// --- the servers to play on

void BattleModesSettingsTabV2::Fill() {
  const ServerConfigManager& servers = ServerConfigManager::Instance();
  FillServers(_battlServersGrid, ServerNetworkType::Battle, servers.BattleServerForTest,
              {this, &BattleModesSettingsTabV2::OnBattleServerClicked});
  FillServers(_gmGrid, ServerNetworkType::GameLogic, servers.GameLogicServerForTest,
              {this, &BattleModesSettingsTabV2::OnGMServerClicked});
}

void BattleModesSettingsTabV2::OnBattleServerClicked(const ServerConfigPtr& server) {
  ServerConfigManager::Instance().BattleServerForTest = server;
  // Moves the frame to the new server, or removes it after a reset with null.
  Fill();
}

void BattleModesSettingsTabV2::OnGMServerClicked(const ServerConfigPtr& server) {
  ServerConfigManager::Instance().GameLogicServerForTest = server;
  // The new server is stored before the connection is dropped, so whatever connects next finds the
  // new choice.
  GMNetworkManager::Instance().Disconnect();
  Fill();
}

// --- watching

void BattleModesSpectateTab::OnCreate() {
  // Submitting a field runs the same handler as its button, with the same checks.
  _inputRoomID->OnSubmit.Add(this, [this](const std::string&) { OnSpectateBtnClicked(); });
  _inputUserID->OnSubmit.Add(this, [this](const std::string&) { OnFindUsersRoomBtnClicked(); });
}

void BattleModesSpectateTab::OnEnable() {
  // Only positive ids are ever saved here, so 0 means that there is nothing to restore.
  if (const int user = Preferences::GetInt(LAST_SPECTATED_USER_ID)) _inputUserID->SetText(ToText(user));
  GMNetworkManager::Instance().OnChangeConnectionState.Add(_news, [this] { UpdateSpectateBtnState(); });
  // The event reports changes only, so the current state has to be read once.
  UpdateSpectateBtnState();
  FillBattleServersList();
}

void BattleModesSpectateTab::UpdateSpectateBtnState() {
  _spectateRoomBtn->SetInteractable(GMNetworkManager::Instance().Connected());
}

void BattleModesSpectateTab::FillBattleServersList() {
  // A battle server chosen for tests replaces this tab's selection whenever the tab is enabled.
  // Without one, the earlier selection remains, which is null at first.
  if (const ServerConfigPtr& forced = ServerConfigManager::Instance().BattleServerForTest) _selectedServer = forced;
  FillServers(_battlServersGrid, ServerNetworkType::Battle, _selectedServer,
              {this, &BattleModesSpectateTab::OnBattleServerClicked});
}

// Selects the server for this tab only, not for the player's own battles.
void BattleModesSpectateTab::OnBattleServerClicked(const ServerConfigPtr& server) {
  _selectedServer = server;
  // Fills the grid directly. FillBattleServersList would put the test server back in place of the
  // one just clicked.
  FillServers(_battlServersGrid, ServerNetworkType::Battle, _selectedServer,
              {this, &BattleModesSpectateTab::OnBattleServerClicked});
}

void BattleModesSpectateTab::OnSpectateBtnClicked() {
  if (!_selectedServer) {
    Log::Error("[SpectateRoomTab.OnSpectateBtnClicked] Select needed server!");
    return ShowGameError({.title = "Error!", .text = "Select needed server!"});
  }
  const std::optional<int> room = TakeId(*_inputRoomID, "Room", "OnSpectateBtnClicked");
  // If the id was rejected or joining did not start, the button stays enabled for another try.
  if (room && RoomConnectorsFactory::JoinRoomAsSpectator(_selectedServer, *room)) {
    _spectateRoomBtn->SetInteractable(false);
  }
}

void BattleModesSpectateTab::OnFindUsersRoomBtnClicked() {
  const std::optional<int> user = TakeId(*_inputUserID, "User", "OnFindUsersRoomBtnClicked");
  if (!user) return;
  // Saved before the search starts, so the id is offered again even if the player is not found.
  Preferences::SetInt(LAST_SPECTATED_USER_ID, *user);
  // Unlike watching by room id, this works without a selected server, because a user id can be
  // looked up on any of them.
  const bool isSearching = _selectedServer
                               ? RoomConnectorsFactory::FindUsersRoomAndJoinItAsSpectator(_selectedServer, *user)
                               : RoomConnectorsFactory::FindUsersRoomOnAnyServerAndJoinAsSpectator(*user);
  _findUsersRoomIDBtn->SetInteractable(!isSearching);
}
