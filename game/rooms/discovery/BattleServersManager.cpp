/*
 * Asks many battle servers at the same time and reports when all of them have replied or failed.
 * Refresh creates one listener for each server and starts a coroutine, which polls the listeners
 * on physics steps and repeats the attempt while no server is available. The state controls this:
 * the coroutine goes on only while it is Refreshing, and Dispose sets it to Done. Derived updaters
 * choose the type of listener, and so what is asked. BattleServersManager holds the current
 * updater of each type and disposes of the old one before it starts another.
 */
#include "game/rooms/discovery/BattleServersManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/TaskQueue.h"
#include "game/core/config/Configuration.h"
#include "game/rooms/discovery/RoomListManager.h"

using namespace engine;

// --- the updaters

void BaseBattleServersUpdater::SetState(State state) {
  _state = state;
  Log::Info("[BaseBattleServersUpdater._State_set] __state = {0}", state);
}

void BaseBattleServersUpdater::Refresh(Component& owner, const BaseServersConfig::List& servers, bool infiniteUpdate) {
  // A second call would replace the listeners while the coroutine is still polling them.
  if (_state == State::Refreshing) {
    Log::Error("[BaseBattleServersUpdater.Refresh] Refreshing is active...");
    return;
  }
  // An empty list is logged but not refused. The coroutine then goes through its attempts with
  // nothing pending and reports failure through the events, as it does when no server is
  // available.
  if (servers.empty()) Log::Error("[BaseBattleServersUpdater.InitInfoListenersList] ERROR! servers.Count=0");
  _listeners.clear();
  for (const ServerConfigPtr& server : servers) _listeners.push_back(CreateListener(server));
  Log::Info("[BaseBattleServersUpdater.InitInfoListenersList] Added {0} new servers", _listeners.size());
  _isInfiniteUpdate = infiniteUpdate;
  // This is in the base class, so a ping refresh clears the room list as well.
  RoomListManager::Instance().Clear();
  // Must come before the coroutine starts, because the coroutine ends when it finds another state.
  SetState(State::Refreshing);
  _updateRoutine = owner.StartRoutine(UpdateServers());
}

void BaseBattleServersUpdater::Dispose() {
  Log::Info("[BaseBattleServersUpdater.Dispose] _Listeners.Count={0}", _listeners.size());
  _updateRoutine.Stop();
  // Dispose may be called from an event that the coroutine itself is raising. When control returns
  // there, this state ends its loop.
  SetState(State::Done);
  // With the receivers gone, an event that the coroutine still raises reaches nobody. For example,
  // if a receiver of the failure report disposes of the updater, OnAllServersFailedToRefresh has
  // no receivers left.
  OnServersRefreshingStepDone.RemoveAll();
  OnAllServersFailedToRefresh.RemoveAll();
  for (const auto& listener : _listeners) listener->Disconnect();
}

Routine BaseBattleServersUpdater::UpdateServers() {
  constexpr int kAttempts = Configuration::RefreshBattleServerAttemptsCount;
  for (int attempt = 1; attempt <= kAttempts; ++attempt) {
    StartListeners();
    co_await WaitSeconds{Configuration::DelaySecBeforeBattleServerInfoStartedToUpdate};
    while (_pendingCount > 0) {
      co_await NextPhysicsStep();
      ServiceListeners();
    }
    // The updater may have been disposed of during the polling; nothing must be reported then.
    if (_state != State::Refreshing) co_return;
    Log::Info("[BaseBattleServersUpdater.CheckRefreshingFinish] FINISHED");
    // A server that has replied but is not available does not count. If two of three servers fail
    // and the third is unavailable, the count is 0 and all three are started again, until
    // kAttempts is reached.
    if (CountRefreshed() == 0) {
      Log::Error("[BaseBattleServersUpdater.FinishOrTryRefreshingAgain] (UPDATER) ATTEMPT #{0} IS DONE!", attempt);
      continue;
    }
    // Set before the event, so that receivers see a finished refresh and the loop below is
    // skipped. An infinite update stays in Refreshing, and Refresh therefore rejects further
    // calls.
    if (!_isInfiniteUpdate) SetState(State::Done);
    OnServersRefreshingStepDone(*this, true);
    while (_state == State::Refreshing) {
      co_await NextPhysicsStep();
      // Only an infinite update gets here. The listeners must still be polled, and each step with
      // a new outcome is reported once, however many listeners had one.
      if (ServiceListeners()) OnServersRefreshingStepDone(*this, true);
    }
    co_return;
  }
  SetState(State::Done);
  Log::Error(
      "[BaseBattleServersUpdater.FinishOrTryRefreshingAgain] (UPDATER) ALL BATTLE SERVERS WERE FAILED TO REFRESH! "
      "refreshed servers count=0, total servers to refresh=0, listeners count={0}, _failedAttempsCount=0",
      _listeners.size());
  OnServersRefreshingStepDone(*this, false);
  OnAllServersFailedToRefresh(*this);
}

void BaseBattleServersUpdater::StartListeners() {
  // Starts each listener exactly once and counts those whose Start returned true. If four of five
  // can start, the coroutine waits for four outcomes, and the fifth does not hold it up.
  _pendingCount = static_cast<int>(
      std::ranges::count_if(_listeners, [this](const auto& listener) { return listener->Start(_isInfiniteUpdate); }));
  Log::Info("[BaseBattleServersUpdater.Refresh] _serversListToRefresh.Count={0}, _BattleServerInfoListeners.Count={1}",
            _pendingCount, _listeners.size());
}

// Returns whether any listener has finished or lost its connection.
bool BaseBattleServersUpdater::ServiceListeners() {
  bool hasOutcome = false;
  for (const auto& listener : _listeners) {
    listener->Update();
    // If the state changed during Update, the refresh is over, and the other listeners are left
    // alone.
    if (_state != State::Refreshing) return false;
    if (!listener->TakeOutcome()) continue;
    hasOutcome = true;
    // Failures lower the count too, so a server that cannot be reached does not block the end of
    // the attempt.
    --_pendingCount;
    if (listener->Error().empty()) {
      OnServerRefreshedSuccessfully(*listener);
    } else {
      Log::Info(
          "[BaseBattleServersUpdater.OnServerRefreshingError] reason={0}, Host={1}, _serversListToRefresh.Count={2}",
          listener->Error(), listener->ServerConfig->Host(), _pendingCount);
    }
  }
  return hasOutcome;
}

void BaseBattleServersUpdater::OnServerRefreshedSuccessfully(const BaseServerInfoListener& listener) {
  Log::Info("[BaseBattleServersUpdater.OnServerRefreshedSuccessfully] Host={0}, _serversListToRefresh.Count={1}",
            listener.ServerConfig->Host(), _pendingCount);
}

int BaseBattleServersUpdater::CountRefreshed() const {
  int count = 0;
  for (const auto& listener : _listeners) {
    if (listener->IsAvailable()) {
      ++count;
    } else {
      Log::Error(
          "[BaseBattleServersUpdater.CheckRefreshingFinish] SERVER HAS BEEN IGNORED! Host={0}, IsAvailable=False",
          listener->ServerConfig->Host());
    }
  }
  return count;
}

std::unique_ptr<BaseServerInfoListener> BattleServersPingUpdater::CreateListener(const ServerConfigPtr& server) const {
  return std::make_unique<BattleServerPingListener>(server);
}

ServerConfigPtr BattleServersPingUpdater::GetBestServer() const {
  const BaseServerInfoListener* best = nullptr;
  for (const auto& listener : GetListeners()) {
    Log::Info(
        "[BattleServersPingUpdater.GetBestServer] IsAvailable={0}, IsRefreshed={1}, Host={2}, Ping={3}, MaxPing={4}",
        listener->IsAvailable(), listener->IsRefreshed(), listener->ServerConfig->Host(), listener->Ping(),
        Configuration::GAME_SRV_MAX_PING);
    // The comparison is strict, so the earlier server wins a tie. With pings of 80, 50 and 50, the
    // second server is chosen.
    if (listener->IsAvailable() && listener->IsRefreshed() && (!best || listener->Ping() < best->Ping())) {
      best = listener.get();
    }
  }
  // Happens if no server is both available and refreshed, so callers must be ready for null.
  if (!best) {
    Log::Error("[BattleServersPingUpdater.GetBestServer] bestServer is null");
    return nullptr;
  }
  Log::Info("[BattleServersPingUpdater.GetBestServer] bestServer.ServerConfig={0}", *best->ServerConfig);
  return best->ServerConfig;
}

std::unique_ptr<BaseServerInfoListener> BattleServersRoomsUpdater::CreateListener(const ServerConfigPtr& server) const {
  return std::make_unique<BattleServerInfoListener>(server);
}

void BattleServersRoomsUpdater::OnServerRefreshedSuccessfully(const BaseServerInfoListener& listener) {
  Log::Info("[BattleServersRoomsUpdater.OnServerRefreshedSuccessfully] Added rooms from {0}, added {1} rooms. Ping={2}",
            listener.ServerConfig->Host(), RoomListManager::Instance().GetRoomsCountForServer(listener.ServerConfig),
            listener.ServerConfig->TavroPing);
}

// --- BattleServersManager: one running updater of each type

namespace {

// Ends the update, and destroys the updater in the next frame, because it may be the caller.
template <class Updater>
void DisposeAndDestroyLater(std::unique_ptr<Updater>& updater) {
  // After the move below the pointer is null, so a repeated call does nothing.
  if (!updater) return;
  // Closes the connections and removes the receivers now. Only the destruction waits.
  updater->Dispose();
  TaskQueue::DropLater(std::move(updater));
}

}  // namespace

BattleServersPingUpdater& BattleServersManager::UpdateServersPing() {
  DisposePingUpdaterIfNeeded();
  // The old updater has already been moved out. Otherwise this assignment would destroy it at
  // once, perhaps inside one of its own events.
  _currentPingUpdater = std::make_unique<BattleServersPingUpdater>();
  _currentPingUpdater->Refresh(*this, ServerConfigManager::Instance().GetAllBattleServers(), false);
  // Refresh raises no event before it returns, so the caller can still subscribe. The reference
  // must not be kept after this updater has been disposed of.
  return *_currentPingUpdater;
}

BattleServersRoomsUpdater& BattleServersManager::UpdateServerRooms(bool infiniteUpdate) {
  return UpdateServerRooms(ServerConfigManager::Instance().GetAllBattleServers(), infiniteUpdate);
}

BattleServersRoomsUpdater& BattleServersManager::UpdateServerRooms(const ServerConfigPtr& server) {
  return UpdateServerRooms({server}, false);
}

BattleServersRoomsUpdater& BattleServersManager::UpdateServerRooms(const BaseServersConfig::List& servers,
                                                                   bool infiniteUpdate) {
  // Ends the previous update before Refresh clears the room list, so that its listeners add no
  // more rooms.
  DisposeRoomsUpdaterIfNeeded();
  _currentRoomsUpdater = std::make_unique<BattleServersRoomsUpdater>();
  _currentRoomsUpdater->Refresh(*this, servers, infiniteUpdate);
  return *_currentRoomsUpdater;
}

void BattleServersManager::DisposePingUpdaterIfNeeded() {
  DisposeAndDestroyLater(_currentPingUpdater);
}

void BattleServersManager::DisposeRoomsUpdaterIfNeeded() {
  DisposeAndDestroyLater(_currentRoomsUpdater);
}

void BattleServersManager::Dispose() {
  DisposePingUpdaterIfNeeded();
  DisposeRoomsUpdaterIfNeeded();
}
