#pragma once

#include <array>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>

#include "game/core/types/GameModeType.h"
#include "tools/soak/ChildProcess.h"

namespace soak {

// Four real clients play battle after battle on one backend_server, from the search to the results and back. Each
// battle starts with two of them, and one of these loses his connection and returns. The third client joins late, and
// the fourth watches.
class Meeting {
 public:
  explicit Meeting(std::filesystem::path folder);
  // Returns whether all went well. Throws if a client makes no progress.
  bool Run(int battles);

 private:
  struct Seat {
    std::string name;
    int user = 0;
    std::unique_ptr<ChildProcess> process = {};
    std::string place = {}, scores = {}, account = {};  // the latest reports of the MeetingPlayer
    bool isCut = false;  // the player's connection is cut; errors are expected until he is back

    bool IsAt(std::string_view kind) const { return place.starts_with(kind); }
    std::string Word(int index) const;  // the word of `place` with this index
  };

  void Gather();
  void Play(GameModeType mode, Seat& steady, Seat& unlucky);
  void SendHome();

  void Await(const Seat& seat, std::string_view place);
  void AwaitThat(const std::string& what, const std::function<bool()>& isDone);
  void Pause(double seconds);
  void ReadServersOutput();
  void Hear(Seat& seat);
  void Fail(const std::string& why);

  const std::filesystem::path _folder;
  std::unique_ptr<ChildProcess> _servers;
  std::ofstream _serversLog;
  std::string _address;
  std::array<Seat, 4> _seats{{{"ann"}, {"bob"}, {"late"}, {"watcher"}}};
  bool _hasPassed = true;
};

}  // namespace soak
