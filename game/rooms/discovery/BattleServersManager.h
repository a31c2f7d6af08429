#pragma once

#include "game/core/singletons/SceneSingleton.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/rooms/discovery/ServerInfoListener.h"

// This folder finds battle servers: which answer, how fast, and what rooms they have.

// Asks many battle servers at once, and again while none answers. Each updater serves one refresh.
class BaseBattleServersUpdater : public engine::Object {
 public:
  ENGINE_NESTED_ENUM(State, int32_t, None, Refreshing, Done = 100);

  // The component runs the refresh. With `infiniteUpdate` the connections stay after the answers. Nothing is raised
  // inside this call.
  void Refresh(engine::Component& owner, const BaseServersConfig::List& servers, bool infiniteUpdate);
  // Takes leave of all servers. Nothing is raised any more.
  void Dispose();

  // True: every server has answered or failed, and at least one takes players. Raised again when a connection that was
  // to stay is lost. False: all attempts failed, which the second event says as well.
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
  int _awaitedCount = 0;  // listeners whose outcome the current attempt still waits for
  Listeners _listeners;   // one for each server, in the list's order
};

// Finds out which servers take players, and how fast they are.
class BattleServersPingUpdater : public BaseBattleServersUpdater {
 public:
  // The fastest of those that take players, or null.
  ServerConfigPtr GetBestServer() const;

 private:
  std::unique_ptr<BaseServerInfoListener> CreateListener(const ServerConfigPtr& server) const override;
};

// Fills RoomListManager, and keeps it current in an infinite refresh.
class BattleServersRoomsUpdater : public BaseBattleServersUpdater {
 private:
  std::unique_ptr<BaseServerInfoListener> CreateListener(const ServerConfigPtr& server) const override;
  void OnServerRefreshedSuccessfully(const BaseServerInfoListener& listener) override;
};

// Runs at most one refresh of each kind: a new one ends the one before.
//
//   BattleServersManager::Instance().UpdateServerRooms(true).OnServersRefreshingStepDone.Add(
//       this, &RoomsTabV2::OnServersRefreshed);
class BattleServersManager : public SceneSingleton<BattleServersManager> {
 public:
  BattleServersPingUpdater& UpdateServersPing();
  BattleServersRoomsUpdater& UpdateServerRooms(bool infiniteUpdate);
  BattleServersRoomsUpdater& UpdateServerRooms(const ServerConfigPtr& server);

  // Harmless where there is none, and allowed inside the events that it raises.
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
