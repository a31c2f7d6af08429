#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/base/Enum.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Resources.h"
#include "engine/ui/Pointer.h"
#include "game/core/types/RoomConnectionMode.h"
#include "game/rooms/loading/BestPlayersView.h"

// This folder is the window that stands while a battle is searched and loaded, with its panels.

namespace engine {
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// The screen of the scene "LoadingBattle": what the player sees between his click and the map. A room connector finds
// it with Scenes::FindComponent and tells it how the search stands; it loads nothing and asks no server.
class LoadingBattleWindowV2 : public engine::Component, public engine::BackHandler {
 public:
  ENGINE_NESTED_ENUM(ViewState, int32_t, None, Searching, BattleFound, WaitingPlayers, MapLoading);

  // While the menu loads: reads and paints what would hold up the first search.
  static void Preload();

  // --- for the room connectors
  void Init(RoomConnectionMode roomMode, engine::Callback<> onCancelSearchingBtnClickedHandler,
            engine::Callback<> onCancelWaitingPlayersBtnClickedHandler);
  void FillMapInfo(std::string_view mapSystemName, std::string_view mapNameLocTerm, std::string_view gameModeLocTerm);
  void OnSearchingForRoom();
  void OnWaitingForPlayers();
  void OnBattleFound();
  void OnBattleMapLoading();
  void HideCurrentState();
  void SetSearchingForRoomCancelBtnState(bool active);
  void SetWaitingPlayersCancelBtnState(bool active);
  // 0..1. Each way into a room adds a few hundredths, so that a picture of a standstill tells which it was.
  void SetProgress(float progress);
  float Progress() const { return _progress; }
  ViewState CurrentViewState() const { return _currentViewState; }

  // Shows "found" and then the map, two seconds each, and calls the handler.
  void OnBattleFoundSequence();
  void OnWaitingForPlayersSequence();
  void SetOnUIFakeActionsWillBeDoneHandler(engine::Callback<> handler);
  bool IsReadyToLoadBattleScene() const { return _isReadyToLoadBattleScene; }

  // --- for the player
  void OnCancelSearchBtnClicked();
  void OnCancelWaitingPlayersBtnClicked();
  void OnBackBtnClicked();  // cancels a search, and nothing that comes after it

  bool OnBack() override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<LoadingBattleWindowV2>& is);

  // The widgets of one state; a state leaves out those that it has no use for.
  struct View {
    engine::Ref<engine::SceneObject> mainPanel, cancelBtn;
    engine::Ref<engine::LocalisedText> mapName, mapMode;
    engine::Ref<engine::Text> percentLoading;
    engine::Ref<engine::Image> mapImage, progressBar;
    static void Describe(engine::ClassBuilder<View>& is);
  };

 private:
  View* ViewOf(ViewState state);
  void ChangeViewState(ViewState state);
  void LoadMapPicture();
  void ShowMapPicture(engine::Sprite* picture);
  void DropPoster();
  void BeginSearch();
  void ShowSearchingTime();
  engine::Routine ShowFoundAndMap();

  View _searchingView, _battleFoundView, _waitingPlayersView, _mapLoadingView;
  engine::Ref<engine::LocalisedText> _averageSearchingTime, _versionText, _serverText;
  engine::Ref<engine::Text> _searchingCurrentTimeLabel, _regionLabel;
  engine::Ref<engine::SceneObject> _regionContainer, _questsPanel;
  engine::Ref<BestPlayersView> _bestPlayersView;

  RoomConnectionMode _roomMode = RoomConnectionMode::Fast;
  ViewState _currentViewState = ViewState::None;
  engine::Callback<> _onCancelSearching, _onCancelWaitingPlayers, _onSequenceDone;
  engine::RoutineHandle _sequence;
  std::string _mapSystemName;
  engine::Ref<engine::Sprite> _poster;
  engine::LoadHandle _posterLoad;
  float _progress = 0;
  float _searchingTime = 0, _timerToRestart = 0, _timeToRestart = 90;  // seconds
  bool _needRestartGame = false, _isReadyToLoadBattleScene = false;
};
