/*
 * Lets a tester choose a mode, a map and extra settings and sends them off as a new room. The tab
 * keeps its choices in one settings object: a click on a mode or map changes it and rebuilds both
 * lists and the summary label. The settings window receives the same object, so its edits reach
 * the room that the tab creates. A second settings object, filled once in OnCreate, serves the
 * quick-test button. OnCreate must run before the first Fill, which dereferences the shared
 * settings.
 */
#include "game/ui/menu/rooms/CreateRoomTabV2.h"

#include <algorithm>

#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "game/core/types/GameModes.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/maps/settings/RoomSettings.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"

using namespace engine;

ENGINE_DESCRIBE(CreateRoomTabItemV2) {
  is.Base<SelectSquadMapPopupScrollItem>();
}
ENGINE_DESCRIBE(CreateRoomTabV2) {
  using Self = CreateRoomTabV2;
  is.Base<TabViewBaseV2>();
  is.Fields<&Self::_modesListGrid, &Self::_mapsGrid, &Self::_mapsScrollRect, &Self::_createBattleBtn,
            &Self::_createBattleFromPresetBtn, &Self::_settingsLabel, &Self::_presetLabel, &Self::_defaultMode,
            &Self::_takeLevel>();
  is.Methods<&Self::OnCreateRoomBtnClicked, &Self::OnCreateRoomFromPresetBtnClicked,
             &Self::OnOpenRoomSettingsBtnClicked>();
}
ENGINE_DESCRIBE(BattleSettingsWindowV2) {
  using Self = BattleSettingsWindowV2;
  is.Base<WindowBaseV2>();
  is.Fields<&Self::_maxPlayersCount, &Self::_roundTime, &Self::_worldMode, &Self::_hiddenRoom>();
}

namespace {

// Describes a room's settings with the names that the server's log uses.
std::string TextOfRoom(const MyRoomSettings& room) {
  // The options after the first four are appended only if they are set. The test is for presence,
  // not for the value, so a hidden flag that is set to false is still printed, while an unset one
  // leaves no trace.
  std::string text = Format("{0}, {1}, AIMode={2}, MaxPlayers={3}", room.MapSystemName(), room.GameMode(), room.AIMode,
                            room.MaxPlayers());
  const auto add = [&](const char* name, const auto& value) {
    if (value) text += Format(", {0}={1}", name, *value);
  };
  add("Time", room.DBG_TimeLimit);
  add("IsHidden", room.DBG_HiddenRoom);
  add("WorldType", room.DBG_WorldType);
  return text;
}

}  // namespace

void CreateRoomTabV2::OnCreate() {
  using namespace RoomConnectorsFactory;
  for (const GameModeFacts& facts : GameModeFacts::All()) {
    if (facts.IsPlayed() && MapList::HaveAnySuitableMap(facts.mode)) _modes.push_back(facts.mode);
  }
  std::ranges::sort(_modes);

  _roomSettings =
      std::make_shared<MyRoomSettings>(CreateDefaultMyRoomSettings(RoomConnectionMode::Create, GameModeType::NONE));
  const auto isOpen = [this](GameModeType mode) { return !IsLocked(mode); };
  // The default mode wins if it is in the list and open. Otherwise the first open mode in sorted
  // order is taken. If every mode is locked, the settings keep NONE and Fill shows no maps.
  const auto first = std::ranges::count(_modes, _defaultMode) > 0 && isOpen(_defaultMode)
                         ? std::ranges::find(_modes, _defaultMode)
                         : std::ranges::find_if(_modes, isOpen);
  if (first != _modes.end()) _roomSettings->SetGameMode(*first);

  _preset = CreateDefaultMyRoomSettings(RoomConnectionMode::Create, GameModeType::TEAM_DEATHMATCH);
  _preset.SetMap(MapList::GetMap("Harbor"));
  _preset.SetSelectPlayerIndex(0);
  _preset.DBG_HiddenRoom = true;
  // Set directly as a value, while the settings window chooses a limit by its index among the
  // possible durations.
  _preset.DBG_TimeLimit = 20;
  _preset.DBG_WorldType = 4;
  _presetLabel->SetText(TextOfRoom(_preset));
}

bool CreateRoomTabV2::IsLocked(GameModeType mode) const {
  // Without _takeLevel no mode is locked, whatever the player's level is.
  return _takeLevel && !AccessLimiter::IsGameModeAccessible(mode, LocalUser::Level());
}

void CreateRoomTabV2::SelectMode(GameModeType mode) {
  // Rows of locked modes receive the click callback too, so the lock has to be enforced here.
  if (IsLocked(mode)) return;
  _roomSettings->SetGameMode(mode);
  _mapsScrollRect->SetVerticalPosition(1);
  // The old map may not suit the new mode. SelectMap also calls Fill, so no separate refresh is
  // needed.
  SelectMap(nullptr);
}

void CreateRoomTabV2::SelectMap(const MapPtr& map) {
  _roomSettings->SetMap(map);
  Fill();
}

void CreateRoomTabV2::Fill() {
  const GameModeType chosen = _roomSettings->GameMode();
  FillList(_modesListGrid, static_cast<int>(_modes.size()), [&](int index, CreateRoomTabModeItemV2& row) {
    const GameModeType mode = _modes[index];
    // The mode is captured by value because the callback runs long after this loop has ended.
    row.Fill(mode, mode == chosen, IsLocked(mode), {this, [this, mode] { SelectMode(mode); }});
  });
  std::vector<MapPtr> maps;
  if (chosen != GameModeType::NONE) {
    maps = MapList::GetAllowedMaps(chosen);
    // The default map is added to the allowed ones so that the tester can return to it after
    // choosing a specific map. The sort below then decides its place.
    maps.push_back(Map::GetDefaultMap());
    std::ranges::stable_sort(maps, [](const MapPtr& a, const MapPtr& b) { return *a < *b; });
  }
  FillList(_mapsGrid, static_cast<int>(maps.size()), [&](int index, CreateRoomTabItemV2& row) {
    // Compares the maps themselves, not the pointers. Map() is dereferenced even after
    // SelectMap(nullptr), so it must still return a map then.
    row.Fill(maps[index], *maps[index] == *_roomSettings->Map(), {this, &CreateRoomTabV2::SelectMap});
  });
  _settingsLabel->SetText(TextOfRoom(*_roomSettings));
}

// Creates the room and leaves the menu. If this fails immediately, for example because a weapon is missing, the buttons
// remain enabled.
void CreateRoomTabV2::CreateRoom(const MyRoomSettings& data) {
  // Both buttons follow the result, so once one room is on its way, neither button can request
  // another.
  const bool isLeaving = RoomConnectorsFactory::MatchMakerDevCreateRoom(RoomSettingsRequest::Of(data));
  _createBattleBtn->SetInteractable(!isLeaving);
  _createBattleFromPresetBtn->SetInteractable(!isLeaving);
}

void CreateRoomTabV2::OnOpenRoomSettingsBtnClicked() {
  // The window gets the shared pointer, not a copy of the settings. The label of this tab shows
  // the changes at its next Fill. The cast throws if the window type belongs to another class.
  WindowsManagerV2::Instance()->Show(
      WindowType::BattleSettings_DEV,
      {this, [this](WindowBaseV2& window) { dynamic_cast<BattleSettingsWindowV2&>(window).Init(_roomSettings); }});
}

// --- the settings

void BattleSettingsWindowV2::Init(std::shared_ptr<MyRoomSettings> roomSettings) {
  _roomSettings = std::move(roomSettings);
  // The mode may have changed to one without the selected time limit.
  if (!_roomSettings->DBG_TimeLimit ||
      std::ranges::count(_roomSettings->PossibleRoundDurations(), *_roomSettings->DBG_TimeLimit) == 0) {
    _roomSettings->SetTimeLimitIndex(0);
  }
  Fill();
}

void BattleSettingsWindowV2::FillGroup(const ListOf<ChoiceView>& group, const std::vector<std::string>& captions,
                                       int selected, const std::function<void(MyRoomSettings&, int)>& choose) {
  FillList(group, static_cast<int>(captions.size()), [&](int index, ChoiceView& choice) {
    // The callback copies `choose`, since the parameter refers to a temporary that is gone when
    // FillGroup returns. After a choice the whole window is refilled, which moves the frame to the
    // new row.
    choice.Fill(captions[index], index == selected, {this, [this, choose, index] {
                                                       choose(*_roomSettings, index);
                                                       Fill();
                                                     }});
  });
}

void BattleSettingsWindowV2::Fill() {
  const MyRoomSettings& room = *_roomSettings;
  const auto numbers = [](const auto& values) {
    std::vector<std::string> texts;
    for (const int16_t value : values) texts.push_back(ToText(value));
    return texts;
  };
  FillGroup(_maxPlayersCount, numbers(Map::AvailPlayers), room.SelectPlayerIndex(),
            [](MyRoomSettings& to, int index) { to.SetSelectPlayerIndex(index); });
  const auto durations = room.PossibleRoundDurations();
  // If the limit is not among the durations, find returns the end. With three durations the index
  // is then 3, while the rows run from 0 to 2, so no row is framed.
  const auto time = std::ranges::find(durations, room.DBG_TimeLimit.value_or(0));
  FillGroup(_roundTime, numbers(durations), static_cast<int>(time - durations.begin()),
            [](MyRoomSettings& to, int index) { to.SetTimeLimitIndex(index); });
  // Row 0 stands for "not set", so values are shifted by one: world type 4 selects row 5, and a
  // click on row 5 stores 4 again. The captions must stay in this order.
  FillGroup(_worldMode, {"NULL", "0 - NONE", "1 - BOT SINGLE", "2 - BOT MULTIPLAYER", "3 - BOT PVE", "4 - BOT DEBUG"},
            room.DBG_WorldType ? *room.DBG_WorldType + 1 : 0, [](MyRoomSettings& to, int index) {
              to.DBG_WorldType = index > 0 ? std::optional(static_cast<uint8_t>(index - 1)) : std::nullopt;
            });
  // Three states share one optional flag: row 0 clears it, row 1 stores true and row 2 stores
  // false. Clearing and storing false are therefore different choices.
  FillGroup(
      _hiddenRoom, {"NULL", "YES", "NO"},
      !room.DBG_HiddenRoom   ? 0
      : *room.DBG_HiddenRoom ? 1
                             : 2,
      [](MyRoomSettings& to, int index) { to.DBG_HiddenRoom = index > 0 ? std::optional(index == 1) : std::nullopt; });
}
