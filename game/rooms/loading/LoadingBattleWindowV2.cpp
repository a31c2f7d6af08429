/*
 * Guides the player from the search for a room to the loading of the map, showing one view at a
 * time. The connectors call Init and then report each stage; every change of stage goes through
 * ChangeViewState, which swaps the panels and restarts the restart timer. OnBattleFoundSequence
 * instead plays two stages on a timer and calls a handler at the end. Map details and progress are
 * written to the waiting and loading views together, so both are current whichever is shown.
 * Cancel buttons lead back to the handlers given to Init.
 */
#include "game/rooms/loading/LoadingBattleWindowV2.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/App.h"
#include "engine/render/Texture.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/Template.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Widgets.h"
#include "game/assets/AssetManager.h"
#include "game/assets/audio/SoundManager.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/assets/pools/ResourceLoader.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/SceneNames.h"
#include "game/core/config/Configuration.h"
#include "game/core/utils/Utils.h"
#include "game/maps/settings/MapList.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/SpriteAtlasCache.h"
#include "game/uikit/popups/RestartGamePopup.h"
#include "game/uikit/views/Backgrounds.h"

using namespace engine;
using Utils::ChangeSceneObjectActiveState;

namespace {

using Window = LoadingBattleWindowV2;

constexpr const char* kTemplate = "Gui/LoadingBattleWindowV2";
constexpr float kSequenceStepSeconds = 2;

// The offset makes the last digit of the percentage depend on the mode: 0.5 is shown as 52% for
// Fast and as 54% for Join. Other modes add nothing.
float ProgressOffset(RoomConnectionMode mode) {
  static constexpr std::pair<RoomConnectionMode, float> offsets[] = {{RoomConnectionMode::Create, 0.01f},
                                                                     {RoomConnectionMode::Fast, 0.02f},
                                                                     {RoomConnectionMode::Friend, 0.03f},
                                                                     {RoomConnectionMode::Join, 0.04f}};
  for (const auto& [known, offset] : offsets) {
    if (known == mode) return offset;
  }
  return 0;
}

// About a third of the maximum search time, with a random variation.
int EstimateSearchingSeconds() {
  const float timeout = Configuration::TimoutSecForGetBattleServerInfoResponse;
  const float delay = Configuration::DelaySecBeforeBattleServerInfoStartedToUpdate;
  const int attempts = Configuration::RefreshBattleServerAttemptsCount;
  const int rounds = Configuration::FindRoomIterationCount, pause = Configuration::FindRoomIterationTimeout;
  // Example with a timeout of 3, a delay of 1, 2 attempts, 3 rounds and a pause of 5: `refresh` is
  // 8, and the maximum is 8 + 24 + 15 = 47 seconds. A third of that is cut to 15, the spread is 5,
  // and the range starts at 10.
  const float refresh = (timeout + delay) * static_cast<float>(attempts);
  const float maxSeconds = refresh + refresh * static_cast<float>(rounds) + static_cast<float>(rounds * pause);
  Log::Info(
      "Room searching config:\nMaxSearchingTimeSec={0},\nFindRoomIterationCount={1}, FindRoomIterationTimeout={2},\n"
      "RefreshBattleServerAttemptsCount={3}, TimoutSecForGetBattleServerInfoResponse={4}, "
      "DelaySecBeforeBattleServerInfoStartedToUpdate={5}",
      maxSeconds, rounds, pause, attempts, timeout, delay);
  const int usualSeconds = static_cast<int>(maxSeconds * 0.33f);
  const int spread = std::min(5, usualSeconds / 2);  // at most half, so that the result stays above 0
  return Random::Range(usualSeconds - spread, usualSeconds + spread + 1);
}

void BuildScene() {
  Templates::Instantiate(kTemplate, &widgets::AddCanvas("LoadingBattle").Owner());
}
// Initialising this constant registers the scene at program start. The comma expression only
// supplies a value for it; the constant itself is not read.
[[maybe_unused]] const bool isDefined = (Scenes::Define(SceneNames::LoadingBattle, &BuildScene), true);

}  // namespace

ENGINE_DESCRIBE(LoadingBattleWindowV2::View) {
  is.Fields<&View::mainPanel, &View::cancelBtn, &View::mapName, &View::mapMode, &View::percentLoading, &View::mapImage,
            &View::progressBar>();
}

ENGINE_DESCRIBE(LoadingBattleWindowV2) {
  is.Fields<&Window::_searchingView, &Window::_battleFoundView, &Window::_waitingPlayersView, &Window::_mapLoadingView,
            &Window::_averageSearchingTime, &Window::_versionText, &Window::_serverText,
            &Window::_searchingCurrentTimeLabel, &Window::_regionLabel, &Window::_regionContainer,
            &Window::_questsPanel, &Window::_bestPlayersView, &Window::_timeToRestart>();
  is.Methods<&Window::OnCancelSearchBtnClicked, &Window::OnCancelWaitingPlayersBtnClicked>();
}

// --- lifecycle

void Window::Preload() {
  // This is the template that BuildScene instantiates, so call Preload before the scene is opened
  // to have it ready.
  Templates::Load(kTemplate);
  PreloadBackdrop("Backdrop");
}

void Window::OnStart() {
  ShopManager::Instance().UnloadResource();
  if (_versionText) _versionText->SetParameter("version", App::Version());
  if (_serverText) _serverText->SetParameter("name", Localisation::Translate("searching..."));
  // With a fast connection, the player may already have joined a room. In this case, keep the higher progress.
  if (_progress == 0) SetProgress(0.1f);
}

void Window::OnEnable() {
  BattleServerConnectionController& battle = BattleServerConnectionController::Instance();
  // Both handlers are registered with this window as the receiver, which lets OnDisable remove
  // them. SetProgress adds the mode's offset to these values.
  battle.OnJoinedToLobbyEvent.Add(this, [this](auto&&...) { SetProgress(0.5f); });
  battle.OnJoinedToRoomEvent.Add(this, [this](auto&&...) { SetProgress(0.9f); });
}

void Window::OnDisable() {
  // The controller may already be gone when the window is disabled, so its existence is checked
  // before it is used.
  if (BattleServerConnectionController::HasInstance()) {
    BattleServerConnectionController& battle = BattleServerConnectionController::Instance();
    battle.OnJoinedToLobbyEvent.RemoveReceiver(*this);
    battle.OnJoinedToRoomEvent.RemoveReceiver(*this);
  }
  if (SoundManager::HasInstance()) UISounds::StopMusic();
  // This also cancels a load in progress, so its callback does not reach a disabled window.
  DropPoster();
  MapList::Instance().UnloadResource();
}

void Window::OnFrame() {
  // The time is counted in every state, from Init or the last change of state. It stands still
  // while the popup exists, because the first condition is then false.
  if (!_restartPopup && (_timerToRestart += Time::Delta()) >= _timeToRestart)
    _restartPopup = PopupManagerV2::Instance().Show<RestartGamePopup>();
  if (_currentViewState != ViewState::Searching) return;
  // The label is rewritten only when the whole second changes, for example when 4.98 becomes 5.01.
  const int secondBefore = static_cast<int>(_searchingTime);
  _searchingTime += Time::Delta();
  if (static_cast<int>(_searchingTime) != secondBefore) ShowSearchingTime();
}

// --- called by the connectors

void Window::Init(RoomConnectionMode roomMode, Callback<> onCancelSearchingBtnClickedHandler,
                  Callback<> onCancelWaitingPlayersBtnClickedHandler) {
  // Both buttons are switched on again here, because an earlier battle may have left them hidden.
  SetSearchingForRoomCancelBtnState(true);
  SetWaitingPlayersCancelBtnState(true);
  _timerToRestart = 0;
  if (_bestPlayersView) _bestPlayersView->Refresh();
  // The new mode affects the shown percentage only at the next SetProgress.
  _roomMode = roomMode;
  _onCancelSearching = std::move(onCancelSearchingBtnClickedHandler);
  _onCancelWaitingPlayers = std::move(onCancelWaitingPlayersBtnClickedHandler);
}

void Window::FillMapInfo(std::string_view mapSystemName, std::string_view mapNameLocTerm,
                         std::string_view gameModeLocTerm) {
  for (const View* view : {&_waitingPlayersView, &_mapLoadingView}) {
    if (view->mapName) view->mapName->SetTerm(mapNameLocTerm);
    if (view->mapMode) view->mapMode->SetTerm(gameModeLocTerm);
  }
  // The exchange stores the new name, which LoadMapPicture reads, and returns the old one for the
  // comparison. Repeated calls for the same map therefore do not load its picture again.
  if (std::exchange(_mapSystemName, mapSystemName) != mapSystemName) LoadMapPicture();
}

// Shows the map's poster. Loading it takes several frames. Until then the map's small card is shown, which the menu has
// loaded.
void Window::LoadMapPicture() {
  // The previous load must be cancelled first, or a slow poster of the old map could replace the
  // new map's picture.
  DropPoster();
  const IAssetLoader& icons = *AssetManager::Instance().GetLoader(AssetGroupType::ItemIcons);
  Sprite* const card = icons.Load<Sprite>("Maps/" + _mapSystemName);
  ShowMapPicture(card ? card : SpriteAtlasCache::Sign("map_" + _mapSystemName));
  const auto onLoaded = [this](Sprite* poster) {
    // The poster is remembered so that DropPoster can unload it. If there is none, the card stays
    // visible.
    _poster = poster;
    if (!poster) return;
    poster->GetTexture()->DisableMipmaps();
    ShowMapPicture(poster);
  };
  _posterLoad = icons.LoadAsync<Sprite>("MapPosters/" + _mapSystemName, {this, onLoaded});
}

void Window::ShowMapPicture(Sprite* picture) {
  for (const View* view : {&_waitingPlayersView, &_mapLoadingView}) {
    if (view->mapImage) view->mapImage->SetSprite(picture);
  }
}

void Window::DropPoster() {
  _posterLoad.Cancel();
  Resources::Unload(_poster.Get());
}

void Window::SetProgress(float progress) {
  // The stored value includes the offset: 0.9 with Join becomes 0.94, shown as 94%.
  _progress = ProgressOffset(_roomMode) + progress;
  for (const View* view : {&_waitingPlayersView, &_mapLoadingView}) {
    if (view->percentLoading) view->percentLoading->SetText(Format("{0:0}%", _progress * 100));
    if (view->progressBar) view->progressBar->SetFillAmount(_progress);
  }
}

void Window::SetSearchingForRoomCancelBtnState(bool active) {
  ChangeSceneObjectActiveState(_searchingView.cancelBtn, active);
}

void Window::SetWaitingPlayersCancelBtnState(bool active) {
  ChangeSceneObjectActiveState(_waitingPlayersView.cancelBtn, active);
}

void Window::OnSearchingForRoom() {
  ChangeViewState(ViewState::Searching);
}

void Window::OnWaitingForPlayers() {
  ChangeViewState(ViewState::WaitingPlayers);
}

void Window::OnBattleFound() {
  // The button belongs to the view that may follow this one. It stays hidden there until Init or a
  // connector shows it again.
  SetWaitingPlayersCancelBtnState(false);
  ChangeViewState(ViewState::BattleFound);
}

void Window::OnBattleMapLoading() {
  Theme::OnSound("RoomFound", *this);
  // There may be no loader for this group, in which case the step is skipped.
  if (ResourceLoader* mapItems = PoolWrapper::Instance().GetLoader(GroupKey::MapItems)) mapItems->InitializeContent();
  ChangeViewState(ViewState::MapLoading);
}

// --- views

Window::View* Window::ViewOf(ViewState state) {
  // The state's number is the index here, so the order must match ViewState. A new state needs an
  // entry at its place. None has no view and gives null.
  View* const views[] = {nullptr, &_searchingView, &_battleFoundView, &_waitingPlayersView, &_mapLoadingView};
  return views[static_cast<int>(state)];
}

void Window::ChangeViewState(ViewState state) {
  // The quests panel is set before the early return, because OnWaitingForPlayersSequence can hide
  // it without a change of state.
  ChangeSceneObjectActiveState(_questsPanel, state == ViewState::Searching);
  // Reporting the same state again must not go further, or a repeated Searching would set the
  // clock back to zero.
  if (state == _currentViewState) return;
  HideCurrentState();
  _currentViewState = state;
  // Reaching another state is progress, so do not offer a restart, which would lose the battle.
  _timerToRestart = 0;
  if (_restartPopup) _restartPopup->Destroy();
  // `state` must not be None, which has no view.
  ChangeSceneObjectActiveState(ViewOf(state)->mainPanel, true);
  if (state == ViewState::Searching) BeginSearch();
}

void Window::HideCurrentState() {
  // The state is None from here until the caller sets the new one, so a second call hides nothing.
  if (const View* const view = ViewOf(std::exchange(_currentViewState, ViewState::None))) {
    ChangeSceneObjectActiveState(view->mainPanel, false);
  }
}

void Window::BeginSearch() {
  ChangeSceneObjectActiveState(_regionContainer, LocalUser::Permission().ChangeRegion);
  if (_regionLabel) _regionLabel->SetText(Localisation::Translate("Gui/region_" + WebUrls::CurrentRegion()));
  _searchingTime = 0;
  // Shows 00:00 at once; OnFrame would not write the label until the first full second.
  ShowSearchingTime();
  if (_averageSearchingTime) _averageSearchingTime->SetParameter("time", ToText(EstimateSearchingSeconds()));
}

void Window::ShowSearchingTime() {
  const int seconds = static_cast<int>(_searchingTime);
  if (!_searchingCurrentTimeLabel) return;
  // 125 seconds are shown as 02:05. The minutes wrap, so after a full hour the label starts again
  // at 00:00.
  _searchingCurrentTimeLabel->SetText(Format("{0:00}:{1:00}", seconds / 60 % 60, seconds % 60));
}

// --- the timed sequence

void Window::SetOnUIFakeActionsWillBeDoneHandler(Callback<> handler) {
  _onSequenceDone = std::move(handler);
}

void Window::OnWaitingForPlayersSequence() {
  // The panel is hidden here too, because the call below may return without changing the view.
  ChangeSceneObjectActiveState(_questsPanel, false);
  OnBattleFoundSequence();
}

void Window::OnBattleFoundSequence() {
  // If one of the sequence's stages is already shown, it continues undisturbed instead of starting
  // over.
  if (_currentViewState == ViewState::BattleFound || _currentViewState == ViewState::WaitingPlayers) return;
  _isReadyToLoadBattleScene = false;
  // Between calls the state may have moved on while an old routine still waits. Stopping it keeps
  // two sequences from changing the views.
  _sequence.Stop();
  _sequence = StartRoutine(ShowFoundAndMap());
}

Routine Window::ShowFoundAndMap() {
  // Each stage lasts 2 seconds, so the handler is called about 4 seconds after the start.
  for (const ViewState state : {ViewState::BattleFound, ViewState::WaitingPlayers}) {
    ChangeViewState(state);
    co_await WaitSeconds(kSequenceStepSeconds);
    // If something else changed the view during the wait, such as OnBattleMapLoading, the sequence
    // ends here. The flag then stays false and the handler is not called.
    if (_currentViewState != state) co_return;
  }
  // The flag is set before the call, so the handler already sees it as true.
  _isReadyToLoadBattleScene = true;
  _onSequenceDone();
}

// --- the player

// Calls a copy of the handler, because the handler may call Init, which replaces it.
void Window::OnCancelSearchBtnClicked() {
  const Callback<> handler = _onCancelSearching;
  handler();
}

void Window::OnCancelWaitingPlayersBtnClicked() {
  const Callback<> handler = _onCancelWaitingPlayers;
  handler();
}

void Window::OnBackBtnClicked() {
  // Going back cancels only a search. In the other states it does nothing, and waiting for players
  // is left with that view's own button.
  if (_currentViewState == ViewState::Searching) OnCancelSearchBtnClicked();
}

bool Window::OnBack() {
  OnBackBtnClicked();
  // The result is true in every state, also when nothing was cancelled.
  return true;
}
