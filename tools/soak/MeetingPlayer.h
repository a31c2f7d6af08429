#pragma once

#include <string>
#include <vector>

#include "backend/LineReader.h"
#include "engine/base/Object.h"
#include "tools/soak/AutoPlayer.h"

namespace soak {

// Controls one real client of a Meeting, and fights with its keys and mouse. It exchanges lines with the Meeting:
//
//   receives  "search MODE"; "watch USER"; "cut": lose the connection without a message; "quit"
//   sends     "at lobby USER", "at room ROOM ACTOR" or "at SCENE POPUP" whenever that changes; "scores TEXT" as the
//             results show them; "account JSON" before it quits; "error TEXT" and "threw TEXT" from its log
class MeetingPlayer : public engine::Object {
 public:
  static constexpr const char* kOption = "--attend";
  // Runs the client until it quits. The arguments are the program, the option and the ClientOptions as JSON.
  static int Run(std::vector<std::string> arguments);

  MeetingPlayer();

 private:
  void OnFrame();
  void ExecuteOrder(const std::string& order);

  backend::LineReader _orders;
  std::string _lastPlace;
  AutoPlayer _autoPlayer;
};

}  // namespace soak
