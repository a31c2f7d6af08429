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

// This folder has the window shown while the game searches for a battle and loads it, and the window's panels.

class RestartGamePopup;
namespace engine {
class Image;
class LocalisedText;
class Sprite;
class Text;
}  // namespace engine

// The screen of the scene "LoadingBattle", shown between the battle button and the map. A room connector finds it with
// Scenes::FindComponent and sets its state. It loads no map and sends no requests.
class LoadingBattleWindowV2 : public engine::Component, public engine::BackHandler {
 public:
  ENGINE_NESTED_ENUM(ViewState, int32_t, None, Searching, BattleFound, WaitingPlayers, MapLoading);

  // Called while the menu loads. Loads the template and the backdrop, so that the first search starts without a delay.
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
  // 0 to 1. Adds a few hundredths that depend on the RoomConnectionMode, so that a screenshot of a stuck search shows
  // the mode.
  void SetProgress(float progress);
  float Progress() const { return _progress; }
  ViewState CurrentViewState() const { return _currentViewState; }

  // Shows the battle-found view and then the map, two seconds each, and calls the handler.
  void OnBattleFoundSequence();
  void OnWaitingForPlayersSequence();
  void SetOnUIFakeActionsWillBeDoneHandler(engine::Callback<> handler);
  bool IsReadyToLoadBattleScene() const { return _isReadyToLoadBattleScene; }

  // --- for the player
  void OnCancelSearchBtnClicked();
  void OnCancelWaitingPlayersBtnClicked();
  void OnBackBtnClicked();  // cancels only while the searching view is shown

  bool OnBack() override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnFrame() override;
  static void Describe(engine::ClassBuilder<LoadingBattleWindowV2>& is);

  // The widgets of one state. Those that a state does not use are null.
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
  engine::Ref<RestartGamePopup> _restartPopup;                         // open while joining takes too long
  bool _isReadyToLoadBattleScene = false;
};
