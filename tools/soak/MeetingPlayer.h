#pragma once

#include <string>
#include <vector>

#include "backend/LineReader.h"
#include "engine/base/Object.h"
#include "tools/soak/AutoPlayer.h"

namespace soak {

// Sits before one real client of a Meeting, and fights with its keys and its mouse. It talks to the host in lines:
//
//   it hears  "search MODE"; "watch USER"; "cut": its line goes dead without a word; "quit"
//   it says   "at lobby USER", "at room ROOM ACTOR" or "at SCENE POPUP" whenever that changes; "scores TEXT" as the
//             results show them; "account JSON" before it quits; "error TEXT" and "threw TEXT" from its log
class MeetingPlayer : public engine::Object {
 public:
  static constexpr const char* kOption = "--attend";
  // The client's whole life; the arguments are the program, the option and the ClientOptions as JSON.
  static int Run(std::vector<std::string> arguments);

  MeetingPlayer();

 private:
  void OnFrame();
  void Obey(const std::string& order);

  backend::LineReader _orders;
  std::string _place;
  AutoPlayer _autoPlayer;
};

}  // namespace soak
