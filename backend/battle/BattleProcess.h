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

// Battle servers in a process of their own, so that no frame of the game, no loading map and no slow disk delays their
// rooms. It runs this same program, and ends with the process that started it, even if that one crashes.
//
//   int main(int argc, char** argv) {
//     if (BattleProcess::IsRequested(argc, argv)) return BattleProcess::Run();
class BattleProcess : public engine::Object {
 public:
  static constexpr const char* kOption = "--run-battle-servers";
  static bool IsRequested(int argc, char** argv);
  // Runs the servers until the parent process ends. Returns the exit code.
  static int Run();

  // Starts this program a second time, and waits until the servers in that process listen. `arguments` must make its
  // main function call Run.
  BattleProcess(const BattleHostSetup& setup, const std::vector<std::string>& arguments);
  ~BattleProcess() override;

  // The servers for the login's list. Empty if the process or one of its servers could not start.
  const std::vector<JSON_SrvItem>& Items() const { return _items; }
  // Restarts the process on the same ports if it has ended. Call it often.
  void Watch();
  engine::Event<> OnEnded;  // raised when the process has ended, before it is restarted
  void DropClients() const;
  void RunInItsConsole(const std::string& line) const;
  // Sets a console variable in that process, and again after each restart.
  void Set(const engine::ConsoleVariableBase& variable);

 private:
  std::vector<JSON_SrvItem> Start();
  void Stop();

  const std::unique_ptr<BattleHostSetup> _setup;
  const std::vector<std::string> _arguments;
  double _nextCheck = 0;  // when Watch next checks the process, in seconds on the real clock
  int _process = 0;       // process id; 0: not running
  int _socket = -1;       // the socket to the process; -1: none
  std::vector<JSON_SrvItem> _items;
  std::map<std::string, std::string> _settings;  // console variables that were set, by name
  // One console variable for each server of the process. Setting it to false stops the server.
  std::vector<std::unique_ptr<engine::ConsoleVariable<bool>>> _switches;
  std::unique_ptr<BattleServerConsole> _battleConsole;  // settings of the process's battles
};

}  // namespace backend
