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

// Battle servers in a process of their own, so that no frame of the game, no map that loads and no slow disk holds
// their rooms up. It is this very program once more, and it ends with the one that has started it, however that ends.
//
//   int main(int argc, char** argv) {
//     if (BattleProcess::IsAskedFor(argc, argv)) return BattleProcess::Run();
class BattleProcess : public engine::Object {
 public:
  static constexpr const char* kOption = "--run-battle-servers";
  static bool IsAskedFor(int argc, char** argv);
  // The new process's whole life; returns its exit code.
  static int Run();

  // Starts the program with these arguments, which must lead it to Run, and waits until its servers listen.
  BattleProcess(const BattleHostSetup& setup, const std::vector<std::string>& arguments);
  ~BattleProcess() override;

  // As a login lists them; none when the process or one of its servers could not start.
  const std::vector<JSON_SrvItem>& Items() const { return _items; }
  // To be called often. Notices when the process has ended, and starts it again on the same ports.
  void Watch();
  engine::Event<> OnEnded;  // before it starts again
  void DropClients() const;
  void RunInItsConsole(const std::string& line) const;
  // There, too; also when it has started again.
  void Set(const engine::ConsoleVariableBase& variable);

 private:
  std::vector<JSON_SrvItem> Start();
  void Stop();

  const std::unique_ptr<BattleHostSetup> _setup;
  const std::vector<std::string> _arguments;
  double _nextLook = 0;  // on the real clock
  int _process = 0;      // the system's number; 0: there is none
  int _line = -1;        // a socket to it
  std::vector<JSON_SrvItem> _items;
  std::map<std::string, std::string> _settings;  // its console's variables that were set, by name
  std::vector<std::unique_ptr<engine::ConsoleVariable<bool>>> _switches;  // stand here for those of its servers
  std::unique_ptr<BattleServerConsole> _battleConsole;                    // and for those of its battles
};

}  // namespace backend
