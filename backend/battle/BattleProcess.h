#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/debug/Console.h"
#include "game/net/protocol/ServerRecords.h"

namespace backend {

class BattleServerConsole;
struct BattleHostSetup;

// Runs the battle servers in a separate process, so that a slow frame, a loading map or a slow disk cannot delay their
// rooms. That process runs the same program as this one, and ends when this one ends or crashes.
//
//   int main(int argc, char** argv) {
//     if (BattleProcess::IsRequested(argc, argv)) return BattleProcess::Run();
class BattleProcess : public engine::Object {
 public:
  static constexpr const char* kOption = "--run-battle-servers";
  static bool IsRequested(int argc, char** argv);
  // Runs the servers until the parent process ends. Returns the exit code.
  static int Run();

  // Starts this program a second time, and waits until the servers in the new process accept connections. Pass the
  // `arguments` with which the program's main function calls Run.
  BattleProcess(const BattleHostSetup& setup, const std::vector<std::string>& arguments);
  ~BattleProcess() override;

  // The servers for the login's list. Empty if the process or one of its servers could not start.
  const std::vector<JSON_SrvItem>& Items() const { return _items; }
  // Restarts the process on the same ports if it has ended. Call it often.
  void Watch();
  engine::Event<> OnEnded;  // raised when the process has ended unexpectedly, before it is restarted
  void DropClients() const;
  void RunInItsConsole(const std::string& line) const;
  // Sets a console variable in that process, and again after each restart.
  void Set(const engine::ConsoleVariableBase& variable);

 private:
  std::vector<JSON_SrvItem> Start();
  void Stop();

  const std::unique_ptr<BattleHostSetup> _setup;
  const std::vector<std::string> _arguments;
  double _nextCheck = 0;  // when Watch next checks whether the process still runs, in seconds on the real clock
  int _process = 0;       // process id; 0: not running
  int _socket = -1;       // the socket to the process; -1: none
  std::vector<JSON_SrvItem> _items;
  std::map<std::string, std::string> _settings;  // console variables that were set, by name; set again after a restart
  // For each server of the process, a console variable that stops the server while it is false.
  std::vector<std::unique_ptr<engine::ConsoleVariable<bool>>> _switches;
  std::unique_ptr<BattleServerConsole> _battleConsole;  // console variables for the battles' settings
};

}  // namespace backend
