#pragma once

#include <array>
#include <filesystem>
#include <fstream>
#include <functional>
#include <memory>

#include "game/core/types/GameModeType.h"
#include "tools/soak/ChildProcess.h"

namespace soak {

// Four real clients meet on one backend_server for battle after battle, from the search to the results and back. In
// each, two begin, of whom one loses his line and returns; the third joins late; the fourth watches.
class Meeting {
 public:
  explicit Meeting(std::filesystem::path folder);
  // Whether all went well. It throws where somebody does not get on.
  bool Run(int battles);

 private:
  struct Seat {
    std::string name;
    int user = 0;
    std::unique_ptr<ChildProcess> process = {};
    std::string place = {}, scores = {}, account = {};  // as the MeetingPlayer has told them last
    bool isCut = false;                                 // until he is back: errors are his due

    bool IsAt(std::string_view kind) const { return place.starts_with(kind); }
    std::string Word(int index) const;  // of his place
  };

  void Gather();
  void Play(GameModeType mode, Seat& steady, Seat& unlucky);
  void SendHome();

  void Await(const Seat& seat, std::string_view place);
  void AwaitThat(const std::string& what, const std::function<bool()>& isDone);
  void Pause(double seconds);
  void HearServers();
  void Hear(Seat& seat);
  void Fail(const std::string& why);

  const std::filesystem::path _folder;
  std::unique_ptr<ChildProcess> _servers;
  std::ofstream _serversLog;
  std::string _address;
  std::array<Seat, 4> _seats{{{"ann"}, {"bob"}, {"late"}, {"watcher"}}};
  bool _isWell = true;
};

}  // namespace soak
