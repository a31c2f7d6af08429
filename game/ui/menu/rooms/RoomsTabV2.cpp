/*
 * Lists the rooms that the battle servers report, and lets a tester play in or watch the selected
 * one. From OnEnable to OnDisable the tab listens to the connection, the servers and the room
 * list. Most events and clicks end in Fill, which collects, filters and sorts the rooms again,
 * drops a selection that has disappeared and then updates the buttons. While the game-logic server
 * is disconnected, Fill leaves the room rows as they are and refreshes only the sorting options,
 * the visible panel and the buttons.
 */
#include "game/ui/menu/rooms/RoomsTabV2.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/core/types/GameModes.h"
#include "game/core/utils/GameModeTypeUtils.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/rooms/discovery/BattleServersManager.h"
#include "game/rooms/discovery/RoomListManager.h"
#include "game/uikit/popups/WaitingPopupV2.h"

using namespace engine;

ENGINE_DESCRIBE(RoomsTabItemV2) {
  using Self = RoomsTabItemV2;
  is.Base<ChoiceView>();
  is.Fields<&Self::_nameLocLabel, &Self::_gameModeLocLabel, &Self::_roomIDLabel, &Self::_playersCountLabel>();
}
ENGINE_DESCRIBE(RoomsTabV2) {
  using Self = RoomsTabV2;
  is.Base<TabViewBaseV2>();
  is.Fields<&Self::_filters, &Self::_grid, &Self::_listGO, &Self::_statsGO, &Self::_statsLabel, &Self::_roomsCountLabel,
            &Self::_totalUsersInRoomsCountLabel, &Self::_maxRoomsToShowInListLabel, &Self::_filterInput,
            &Self::_inBattleBtn, &Self::_spectateBtn>();
  is.Methods<&Self::OnInBattleBtnClicked, &Self::OnSpectateBtnClicked, &Self::ToggleStates>();
}

void RoomsTabItemV2::Fill(const ResponseRoom& room, bool isSelected, Callback<> onClicked) {
  // A room without a known server gets an empty caption.
  ChoiceView::Fill(room.Server ? "Srv " + ServerViewItemV2::TextOf(*room.Server) : "", isSelected,
                   std::move(onClicked));
  _nameLocLabel->SetTerm(room.MapName());
  _gameModeLocLabel->SetTerm(GameModeTypeUtils::GameModeLocaliaztionTerm(room.GameMode));
  _roomIDLabel->SetText(Format("{0} : {1}", room.RoomID, room.RoomState));
  // The level range is shown only if it excludes someone. A range of 1 to 32767 is left out, while
  // 5 to 32767 adds "lvl 5 - 32767" on a second line.
  const bool isForAll = room.UserLvlMin <= 1 && room.UserLvlMax == std::numeric_limits<int16_t>::max();
  _playersCountLabel->SetText(
      Format("<color=#F9BE33>{0}</color>/{1}", room.UserOnline, room.UserMax) +
      (isForAll ? std::string() : Format("\n<size=18>lvl {0} - {1}</size>", room.UserLvlMin, room.UserLvlMax)));
}

void RoomsTabV2::SortRoomsList(std::vector<ResponseRoomPtr>& rooms, SortingType type) {
  // The sort is stable, so rooms with equal keys, such as the same map, keep the order in which
  // they were collected.
  const auto by = [&](auto key) { std::ranges::stable_sort(rooms, {}, key); };
  switch (type) {
    case SortingType::None:
      return;
    case SortingType::Map:
      return by([](const ResponseRoomPtr& room) { return room->MapSystemName; });
    case SortingType::RoomID:
      return by([](const ResponseRoomPtr& room) { return room->RoomID; });
    case SortingType::GameMode:
      return by([](const ResponseRoomPtr& room) { return room->GameMode; });
    case SortingType::Server:
      return by([](const ResponseRoomPtr& room) { return room->Server ? room->Server->Host() : std::string(); });
  }
}

void RoomsTabV2::OnCreate() {
  _maxRoomsToShowInListLabel->SetText(Format("Max ROOMS to show in list: {0}", MAX_ROOMS_COUNT_TO_SHOW));
  _filterInput->OnChanged.Add(this, [this](const std::string&) { Fill(); });
}

void RoomsTabV2::OnEnable() {
  // Only the failure flag is reset. _isFilled stays true after the first answer, so reopening the
  // tab later shows the known rooms without a waiting popup.
  _isFailed = false;
  GMNetworkManager& gameLogic = GMNetworkManager::Instance();
  gameLogic.OnChangeConnectionState.Add(_news, [this] { Fill(); });
  // A failure has to end the waiting popup too, because no answer may ever set _isFilled.
  gameLogic.OnConnectionFailed.Add(_news, [this] {
    _isFailed = true;
    UpdateButtons();
  });
  // Accepts any arguments, so that one handler can serve two events.
  const auto onAnswered = [this](auto&&...) {
    _isFilled = true;
    Fill();
  };
  BattleServersManager::Instance().UpdateServerRooms(true).OnServersRefreshingStepDone.Add(_news, onAnswered);
  RoomListManager::Instance().OnRoomsListChanged.Add(_news, onAnswered);
  // Shows what is already known before any event arrives.
  Fill();
  if (!_isFilled) WaitingPopupV2::ShowPopupWhile({this, [this] { return !_isFilled && !_isFailed; }}, 300);
}

void RoomsTabV2::OnDisable() {
  // Ends the subscriptions first, so that no later event fills a hidden tab.
  _news.End();
  _selectedRoom = nullptr;
  if (BattleServersManager::HasInstance()) BattleServersManager::Instance().DisposeRoomsUpdaterIfNeeded();
}

std::vector<ResponseRoomPtr> RoomsTabV2::FilteredRooms() const {
  std::vector<ResponseRoomPtr> rooms;
  for (const auto& entry : RoomListManager::Instance().Rooms()) {
    rooms.insert(rooms.end(), entry.Rooms.begin(), entry.Rooms.end());
  }
  // Text that is not a number, such as "abc", filters nothing. With "12" only rooms with the id 12
  // remain.
  if (const auto id = ParseNumber<int>(_filterInput->GetText())) {
    std::erase_if(rooms, [&](const ResponseRoomPtr& room) { return room->RoomID != *id; });
  }
  return rooms;
}

void RoomsTabV2::Fill() {
  using enum SortingType;
  static constexpr SortingType kOrders[] = {None, Map, RoomID, GameMode, Server};
  FillList(_filters, static_cast<int>(std::size(kOrders)), [&](int index, ChoiceView& order) {
    const SortingType type = kOrders[index];
    order.Fill(EnumName(type), type == _currentSortingType, {this, [this, type] {
                                                               _currentSortingType = type;
                                                               Fill();
                                                             }});
  });
  _listGO->SetActive(_showList);
  _statsGO->SetActive(!_showList);
  // Joining needs the game-logic server. Keeps the old list until it is connected again.
  if (!GMNetworkManager::Instance().Connected()) return UpdateButtons();

  std::vector<ResponseRoomPtr> rooms = FilteredRooms();
  SortRoomsList(rooms, _currentSortingType);
  // The search covers all filtered rooms, not just the visible rows. A selected room therefore
  // stays selected when another order moves it beyond the row limit, but not when the id filter
  // removes it.
  if (std::ranges::count(rooms, _selectedRoom) == 0) _selectedRoom = nullptr;
  int players = 0;
  for (const ResponseRoomPtr& room : rooms) players += room->UserOnline;
  // Both totals include rooms beyond the row limit: with 35 rooms the label says 35, although 20
  // rows are shown.
  _roomsCountLabel->SetText(Format("Rooms: {0}", rooms.size()));
  _totalUsersInRoomsCountLabel->SetText(Format("Players: {0}", players));

  FillList(_grid, std::min(static_cast<int>(rooms.size()), MAX_ROOMS_COUNT_TO_SHOW),
           [&](int index, RoomsTabItemV2& row) {
             const ResponseRoomPtr& room = rooms[index];
             // Captures the pointer by value, because the local list is destroyed when Fill
             // returns.
             row.Fill(*room, room == _selectedRoom, {this, [this, room] {
                                                       _selectedRoom = room;
                                                       Fill();
                                                     }});
           });
  std::string counts;
  for (const GameModeFacts& facts : GameModeFacts::All()) {
    // Played modes without a room still get a line, with a count of 0.
    if (!facts.IsPlayed()) continue;
    counts +=
        Format("[{0}] RoomsCount={1}\n", facts.mode, std::ranges::count(rooms, facts.mode, &ResponseRoom::GameMode));
  }
  _statsLabel->SetText(counts);
  UpdateButtons();
}

void RoomsTabV2::UpdateButtons() {
  // The statistics view hides the rows, so both buttons are disabled there even though the
  // selection is kept. This check also comes first to protect the dereferences below from a null
  // selection.
  const bool isChosen = _selectedRoom && _showList;
  _inBattleBtn->SetInteractable(isChosen && !_selectedRoom->IsRoomFull() &&
                                AccessLimiter::IsGameModeAccessible(_selectedRoom->GameMode, LocalUser::Level()) &&
                                _selectedRoom->IsRoomMapAvailByLevel());
  _spectateBtn->SetInteractable(isChosen && GMNetworkManager::Instance().Connected());
}

void RoomsTabV2::ToggleStates() {
  _showList = !_showList;
  Fill();
}

void RoomsTabV2::OnInBattleBtnClicked() {
  // Holds its own pointer, so the room stays valid even if joining leads to an event that clears
  // _selectedRoom.
  const ResponseRoomPtr room = _selectedRoom;
  if (room && RoomConnectorsFactory::JoinRoom(*room)) _inBattleBtn->SetInteractable(false);
}

void RoomsTabV2::OnSpectateBtnClicked() {
  const ResponseRoomPtr room = _selectedRoom;
  if (!room) return;
  Log::Info("[SpectateRoomTab.OnSpectateBtnClicked] _selectedRoomModel={0}", *room);
  if (RoomConnectorsFactory::JoinRoomAsSpectator(room->Server, room->RoomID)) {
    // Disabled only after a successful start. The next UpdateButtons decides anew.
    _spectateBtn->SetInteractable(false);
  } else {
    Log::Error("[SpectateRoomTab.OnSpectateBtnClicked] Can't join room! _selectedRoomModel={0}", *room);
  }
}
