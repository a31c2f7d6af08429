#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "backend/LineReader.h"
#include "backend/ProcessStats.h"
#include "engine/base/Object.h"
#include "tools/soak/AutoPlayer.h"
#include "tools/soak/Client.h"

namespace soak {

// Faults that a client causes on purpose, to show that the soak notices them.
inline constexpr std::string_view kClientFaults[] = {"account", "crash", "error", "hang", "leak", "secret"};

// Controls one real client in place of a player. It exchanges lines with the soak run:
//
//   receives  "calm": do nothing more, and return to the lobby; "quit"; "spoil KIND"
//   sends     "hello"; "at PLACE" every second; "did ACTION"; "secret TEXT"; "stats COUNTS"; "threw ERROR";
//             once it is calm, "account JSON" if no request is pending, otherwise "busy WITH_WHAT";
//             "bye" before it quits
class Player : public engine::Object {
 public:
  static constexpr const char* kOption = "--play";
  // Runs the client until it quits. The arguments are the program, the option and the ClientOptions as JSON.
  static int Run(std::vector<std::string> arguments);

  explicit Player(ClientOptions clientOptions);

 private:
  void Listen();
  void OnFrame();
  void Fight(double now);
  void ExecuteOrder(std::string_view order);
  void CauseFault(std::string_view kind);
  void Report();
  backend::ProcessStats CollectStats();
  void NoteObjects();
  void Act();
  void Quit();

  const ClientOptions _options;
  backend::LineReader _orders;
  bool _isCalm = false, _isListening = false, _isLeaking = false;
  bool _isInRoom = false, _hasSeenRoom = false, _isAlive = false, _hasHeardItself = false;
  double _nextAct = 0, _nextReport = 0, _leavesRoom = 0;  // seconds on the real clock
  // Numbers of consecutive reports: those without a pending request, and those from the menu's scene.
  int _quietReports = 0, _reportsFromMenu = 0;
  AutoPlayer _autoPlayer;
  size_t _triedOn = 0;
  int _objects = 0;  // number of scene objects when the last stats were sent
  std::map<std::string, int> _objectsByName;
  std::vector<std::string> _leaked;
};

}  // namespace soak
