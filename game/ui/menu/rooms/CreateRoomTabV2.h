#pragma once

#include <memory>

#include "engine/ui/List.h"
#include "game/maps/settings/MyRoomSettings.h"
#include "game/ui/menu/frame/WindowBaseV2.h"
#include "game/ui/menu/rooms/ChoiceView.h"
#include "game/ui/menu/social/SquadPopups.h"
#include "game/uikit/views/Tabs.h"

namespace engine {
class Button;
class ScrollView;
}  // namespace engine

class CreateRoomTabItemV2 : public SelectSquadMapPopupScrollItem {
 public:
  static void Describe(engine::ClassBuilder<CreateRoomTabItemV2>& is);
};

// Creates a room with the selected mode, map and settings, or a room with fixed settings for a quick test.
class CreateRoomTabV2 : public TabViewBaseV2 {
 public:
  void SelectMode(GameModeType mode);  // also resets the map to "any map"
  void SelectMap(const MapPtr& map);
  const MyRoomSettings& Settings() const { return *_roomSettings; }

  void OnCreateRoomBtnClicked() { CreateRoom(*_roomSettings); }
  void OnCreateRoomFromPresetBtnClicked() { CreateRoom(_preset); }
  void OnOpenRoomSettingsBtnClicked();
  void OnCreate() override;
  void OnEnable() override { Fill(); }
  static void Describe(engine::ClassBuilder<CreateRoomTabV2>& is);

 private:
  bool IsLocked(GameModeType mode) const;
  void Fill();
  void CreateRoom(const MyRoomSettings& data);

  engine::ListOf<CreateRoomTabModeItemV2> _modesListGrid;
  engine::ListOf<CreateRoomTabItemV2> _mapsGrid;
  engine::Ref<engine::ScrollView> _mapsScrollRect;
  engine::Ref<engine::Button> _createBattleBtn, _createBattleFromPresetBtn;
  engine::Ref<engine::Text> _settingsLabel, _presetLabel;
  GameModeType _defaultMode = GameModeType::TEAM_DEATHMATCH;
  bool _takeLevel = false;  // locks modes that need a higher level

  std::vector<GameModeType> _modes;
  std::shared_ptr<MyRoomSettings> _roomSettings;  // shared with BattleSettingsWindowV2, which changes them
  MyRoomSettings _preset{RoomConnectionMode::Create};
};

// More settings for a new room: the number of players, the time limit, who controls the bots, and whether it is hidden.
class BattleSettingsWindowV2 : public WindowBaseV2 {
 public:
  void Init(std::shared_ptr<MyRoomSettings> roomSettings);
  static void Describe(engine::ClassBuilder<BattleSettingsWindowV2>& is);

 private:
  void Fill();
  void FillGroup(const engine::ListOf<ChoiceView>& group, const std::vector<std::string>& captions, int selected,
                 const std::function<void(MyRoomSettings&, int index)>& choose);

  engine::ListOf<ChoiceView> _maxPlayersCount, _roundTime, _worldMode, _hiddenRoom;
  std::shared_ptr<MyRoomSettings> _roomSettings;
};
