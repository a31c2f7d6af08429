#pragma once

#include <cstdint>

#include "game/core/singletons/SceneSingleton.h"

namespace battle {
struct SnapshotEvent;
}

// Turns the tick numbers of the server's snapshots into a smooth estimate of its simulation's time, against which other
// fighters are drawn. On the way it measures the connection. Times are milliseconds.
class ServerNetworkSyncMonitor : public SceneSingleton<ServerNetworkSyncMonitor> {
 public:
  static inline bool ShowStats = false;  // over the picture

  // Stays idle, with an error, while the server has told no SimulationConfig.
  void StartWork();
  void StopWork() { _state = {}; }
  // False for a snapshot that cannot be placed in time, or that a newer one has overtaken.
  bool UpdateServerTickID(const battle::SnapshotEvent& snapshotEv, int rtt);

  // --- The time. It goes on where the 16 bits of the tick number begin anew.
  int LastServerSimTime() const;  // of the newest snapshot
  int EstimatedServerSimTime() const { return static_cast<int>(_state.estServerSimTime); }
  uint16_t LastServerFullTickID() const { return _state.lastServerFullTickID; }
  uint16_t LastServerTickID() const { return static_cast<uint16_t>(_state.lastServerTick); }
  uint16_t EstimatedServerTickID() const { return _state.estimatedServerTickID; }

  // --- The connection
  float SyncError() const { return _state.syncError; }  // how far the estimate was behind at the last snapshot
  float SmoothedRTT() const { return _state.smoothedRTT; }
  float Jitter() const { return _state.jitter; }
  float PacketLossPercent() const { return _state.packetLossPercent; }
  float DelayedPacketPercent() const { return _state.delayedPacketPercent; }  // -1: too few came to tell

  void OnCreate() override;
  void OnFrame() override;

 private:
  void CountLateness(int rtt);
  bool TakeTickID(const battle::SnapshotEvent& snapshotEv);  // false for one that was overtaken
  void CorrectEstimate();
  void DrawStats();

  struct State {
    bool isWorking = false, hasAnyServerTickIDData = false;
    uint16_t lastServerFullTickID = 0, estimatedServerTickID = 0;
    int lastServerTick = 0;
    double estServerSimTime = 0;
    float syncError = 0, smoothedRTT = 0, jitter = 0;

    float packetLossPercent = 0, packetLossTimeLeft = 0, receivedPacketCount = 0;
    float delayedPacketPercent = 0, delayedPacketTimeLeft = 0, normalPacketCount = 0, delayedPacketCount = 0;
    double lastTimePacketReceived = 0;  // seconds
  };
  State _state;
};
