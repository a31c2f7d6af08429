#pragma once

#include "engine/ui/List.h"
#include "game/maps/settings/ResponseRoom.h"
#include "game/ui/menu/rooms/ChoiceView.h"
#include "game/uikit/views/Tabs.h"

namespace engine {
class Button;
class InputField;
class LocalisedText;
}  // namespace engine

class RoomsTabItemV2 : public ChoiceView {
 public:
  void Fill(const ResponseRoom& room, bool isSelected, engine::Callback<> onClicked);
  static void Describe(engine::ClassBuilder<RoomsTabItemV2>& is);

 private:
  engine::Ref<engine::LocalisedText> _nameLocLabel, _gameModeLocLabel;
  engine::Ref<engine::Text> _roomIDLabel, _playersCountLabel;
};

// Lists the rooms of all battle servers, for joining or watching. Updates itself while it is shown.
class RoomsTabV2 : public TabViewBaseV2 {
 public:
  static constexpr int MAX_ROOMS_COUNT_TO_SHOW = 20;
  ENGINE_NESTED_ENUM(SortingType, int32_t, None, Map, RoomID, GameMode, Server);
  // If sorted by server, rooms with an unknown server come first.
  static void SortRoomsList(std::vector<ResponseRoomPtr>& rooms, SortingType type);

  void OnInBattleBtnClicked();
  void OnSpectateBtnClicked();
  void ToggleStates();  // switches between the list of rooms and the number of rooms per mode
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<RoomsTabV2>& is);

 private:
  void Fill();
  void UpdateButtons();
  std::vector<ResponseRoomPtr> FilteredRooms() const;

  engine::ListOf<ChoiceView> _filters;  // one for each SortingType
  engine::ListOf<RoomsTabItemV2> _grid;
  engine::Ref<engine::SceneObject> _listGO, _statsGO;
  engine::Ref<engine::Text> _statsLabel, _roomsCountLabel, _totalUsersInRoomsCountLabel, _maxRoomsToShowInListLabel;
  engine::Ref<engine::InputField> _filterInput;  // shows only the room with this id
  engine::Ref<engine::Button> _inBattleBtn, _spectateBtn;

  SortingType _currentSortingType = SortingType::None;
  ResponseRoomPtr _selectedRoom;
  bool _showList = true;
  bool _isFilled = false, _isFailed = false;
  engine::Subscriptions _news;
};
