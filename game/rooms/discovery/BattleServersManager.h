#pragma once

#include "game/core/singletons/SceneSingleton.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/rooms/discovery/ServerInfoListener.h"

// This folder finds battle servers: which of them reply, their ping, and their rooms.

// Asks many battle servers at once, and retries if none replies. Each instance does one refresh.
class BaseBattleServersUpdater : public engine::Object {
 public:
  ENGINE_NESTED_ENUM(State, int32_t, None, Refreshing, Done = 100);

  // Starts the refresh as a coroutine of `owner`. With `infiniteUpdate` the connections stay open after the replies.
  // Raises no event inside this call.
  void Refresh(engine::Component& owner, const BaseServersConfig::List& servers, bool infiniteUpdate);
  // Disconnects from all servers. No event is raised afterwards.
  void Dispose();

  // Raised with true when every server has replied or failed, and at least one accepts players. In an infinite update
  // it is raised again when a connection is lost. Raised with false when all attempts have failed;
  // OnAllServersFailedToRefresh follows.
  engine::Event<BaseBattleServersUpdater&, bool> OnServersRefreshingStepDone;
  engine::Event<BaseBattleServersUpdater&> OnAllServersFailedToRefresh;

  State GetState() const { return _state; }

 protected:
  using Listeners = std::vector<std::unique_ptr<BaseServerInfoListener>>;
  virtual std::unique_ptr<BaseServerInfoListener> CreateListener(const ServerConfigPtr& server) const = 0;
  virtual void OnServerRefreshedSuccessfully(const BaseServerInfoListener& listener);
  const Listeners& GetListeners() const { return _listeners; }

 private:
  engine::Routine UpdateServers();
  void StartListeners();
  bool ServiceListeners();
  int CountRefreshed() const;
  void SetState(State state);

  engine::RoutineHandle _updateRoutine;
  State _state = State::None;
  bool _isInfiniteUpdate = false;
  int _pendingCount = 0;  // listeners that are still pending in the current attempt
  Listeners _listeners;   // one for each server passed to Refresh, in that order
};

// Finds out which servers accept players, and their ping.
class BattleServersPingUpdater : public BaseBattleServersUpdater {
 public:
  // The available server with the lowest ping, or null.
  ServerConfigPtr GetBestServer() const;

 private:
  std::unique_ptr<BaseServerInfoListener> CreateListener(const ServerConfigPtr& server) const override;
};

// Fills RoomListManager. An infinite refresh keeps it up to date.
class BattleServersRoomsUpdater : public BaseBattleServersUpdater {
 private:
  std::unique_ptr<BaseServerInfoListener> CreateListener(const ServerConfigPtr& server) const override;
  void OnServerRefreshedSuccessfully(const BaseServerInfoListener& listener) override;
};

// Runs at most one refresh of each kind. Starting a new one ends the previous one.
//
//   BattleServersManager::Instance().UpdateServerRooms(true).OnServersRefreshingStepDone.Add(
//       this, &RoomsTabV2::OnServersRefreshed);
class BattleServersManager : public SceneSingleton<BattleServersManager> {
 public:
  BattleServersPingUpdater& UpdateServersPing();
  BattleServersRoomsUpdater& UpdateServerRooms(bool infiniteUpdate);
  BattleServersRoomsUpdater& UpdateServerRooms(const ServerConfigPtr& server);

  // Idempotent. May be called from the updaters' own events.
  void DisposePingUpdaterIfNeeded();
  void DisposeRoomsUpdaterIfNeeded();
  void Dispose();
  void OnDestroy() override {
    SceneSingleton::OnDestroy();
    Dispose();
  }

 private:
  BattleServersRoomsUpdater& UpdateServerRooms(const BaseServersConfig::List& servers, bool infiniteUpdate);

  std::unique_ptr<BattleServersPingUpdater> _currentPingUpdater;
  std::unique_ptr<BattleServersRoomsUpdater> _currentRoomsUpdater;
};
