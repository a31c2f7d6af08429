#pragma once

#include <cstdint>

#include "game/core/singletons/SceneSingleton.h"

namespace battle {
struct SnapshotEvent;
}

// Estimates the server's simulation time from the tick numbers of its snapshots. Remote fighters are interpolated by
// this time. It also measures the quality of the connection. Times are in milliseconds.
class ServerNetworkSyncMonitor : public SceneSingleton<ServerNetworkSyncMonitor> {
 public:
  static inline bool ShowStats = false;  // as an overlay on the screen

  // If the server has not sent a SimulationConfig, logs an error and stays inactive.
  void StartWork();
  void StopWork() { _state = {}; }
  // Returns false if the snapshot has no usable tick number, or if a newer one has arrived before.
  bool UpdateServerTickID(const battle::SnapshotEvent& snapshotEv, int rtt);

  // --- Time. It keeps increasing when the 16-bit tick number wraps around.
  int LastServerSimTime() const;  // of the newest snapshot
  int EstimatedServerSimTime() const { return static_cast<int>(_state.estServerSimTime); }
  uint16_t LastServerFullTickID() const { return _state.lastServerFullTickID; }
  uint16_t LastServerTickID() const { return static_cast<uint16_t>(_state.lastServerTick); }
  uint16_t EstimatedServerTickID() const { return _state.estimatedServerTickID; }

  // --- The connection
  // how far the estimate was behind when the last snapshot arrived
  float SyncError() const { return _state.syncError; }
  float SmoothedRTT() const { return _state.smoothedRTT; }
  float Jitter() const { return _state.jitter; }
  float PacketLossPercent() const { return _state.packetLossPercent; }
  float DelayedPacketPercent() const { return _state.delayedPacketPercent; }  // -1: too few packets to tell

  void OnCreate() override;
  void OnFrame() override;

 private:
  void CountLateness(int rtt);
  bool TakeTickID(const battle::SnapshotEvent& snapshotEv);  // returns false if a newer snapshot has arrived before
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
